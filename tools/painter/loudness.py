"""How loud a sound is by ear, in LUFS after ITU-R BS.1770: what the ear hears, in blocks of 400 ms, without the quiet ones."""
import subprocess

import numpy as np

BLOCK, STEP = .4, .1        # seconds
PIECE, EARLIER = 1 << 16, 1 << 14       # samples that are filtered at once, and how many before them still have a say
SILENCE, QUIET = -70, -10   # blocks below the first, or so far below the others, don't count


def decoded(path):
    """The samples of an OGG file, left and right, between -1 and 1."""
    done = subprocess.run(["oggdec", "-Q", "-R", "-o", "-", path], capture_output=True, check=True)
    return np.frombuffer(done.stdout, "<i2").reshape(-1, 2).T / 32768


def ear(size, rate):
    """What the ear makes of each tone of a real FFT of that size: the head lifts high tones, and low ones are hardly heard."""
    z = np.exp(-2j * np.pi * np.arange(size // 2 + 1) / size)

    def filtered(tone, q, high, band, low):
        k = np.tan(np.pi * tone / rate)
        above = (high + band * k / q + low * k * k) + 2 * (low * k * k - high) * z + (high - band * k / q + low * k * k) * z * z
        return above / ((1 + k / q + k * k) + 2 * (k * k - 1) * z + (1 - k / q + k * k) * z * z)
    lift = 10 ** (4 / 20)
    # the second filter's own gain at high tones is a little above 1 in the standard
    return filtered(1681.97, .70718, lift, lift ** .49967, 1) * filtered(38.135, .50033, 1, 0, 0) * 1.00499


def loudness(sound, rate):
    """The loudness of two channels of samples between -1 and 1. Silence lies round the sound, so that short ones count as well."""
    block, step = round(BLOCK * rate), round(STEP * rate)
    size = sound.shape[1] + 2 * block
    padded = np.pad(sound, ((0, 0), (EARLIER + block, block + PIECE)))
    tones = ear(PIECE, rate)
    heard = np.concatenate([
        np.sum(np.fft.irfft(np.fft.rfft(padded[:, at:at + PIECE]) * tones, PIECE)[:, EARLIER:] ** 2, axis=0)
        for at in range(0, size, PIECE - EARLIER)])
    sums = np.concatenate([[0], np.cumsum(heard)])
    begins = np.arange(0, size - block + 1, step)
    power = (sums[begins + block] - sums[begins]) / block
    power = power[power > power_of(SILENCE)]
    if not len(power):
        return -np.inf
    power = power[power > np.mean(power) * 10 ** (QUIET / 10)]
    return -.691 + 10 * np.log10(np.mean(power))


def power_of(decibels):
    return 10 ** ((decibels + .691) / 10)


def impact(sound, rate):
    """The moment at which a sound strikes, in seconds: where it gets most louder within 20 ms."""
    window = round(.02 * rate)
    sums = np.concatenate([np.zeros(window + 1), np.cumsum(np.pad(np.sum(sound ** 2, axis=0), (0, window)))])
    power = np.maximum(sums[window:] - sums[:-window], 0) ** .5
    return int(np.argmax(power[window:] - power[:-window])) / rate


def length(sound, rate):
    """The moment until which a sound is heard: afterwards it stays 30 decibels below its peak."""
    loud = np.abs(sound).max(axis=0)
    return int(np.flatnonzero(loud > loud.max() * 10 ** (-30 / 20))[-1]) / rate
