"""Instruments: each makes samples from a pitch in hertz, which may slide, and a length in seconds.

    @instrument
    def harp(pitch, seconds): ...
"""
import functools

import numpy as np

RATE = 44100
TABLE = 8192
HIGHEST = 14000         # hertz of the highest harmonics
INSTRUMENTS = {}


def instrument(function):
    INSTRUMENTS[function.__name__] = function
    return function


# ---------------------------------------------------------------- what they are made of

def clock(seconds):
    return np.arange(max(1, round(seconds * RATE))) / RATE


def along(pitch, t):
    """The pitch at every sample; one that slides keeps its end while the note rings on."""
    pitch = np.atleast_1d(np.asarray(pitch, float))
    return np.concatenate([pitch[:len(t)], np.full(max(0, len(t) - len(pitch)), pitch[-1])])


@functools.cache
def cycle(harmonics):
    turn = np.arange(TABLE) * (2 * np.pi / TABLE)
    return sum(share * np.sin(turn * (i + 1)) for i, share in enumerate(harmonics)).astype(np.float32)


def swing(pitch, t, harmonics=(1,), vibrato=0, late=.25):
    """A steady tone of these harmonics; vibrato= how far it sways, once it has stood for a while."""
    pitch = along(pitch, t)
    if vibrato:
        pitch = pitch * (1 + vibrato * np.clip((t - late) * 4, 0, 1) * np.sin(2 * np.pi * 5.2 * t))
    turns = np.cumsum(pitch) * (TABLE / RATE)
    return cycle(harmonics)[turns.astype(np.int64) % TABLE]


def swell(t, attack, release):
    """Rises, stands, and ends in silence."""
    left = t[-1] - t
    return np.clip(t / attack, 0, 1) ** .7 * np.clip(left / release, 0, 1) ** 1.4


def fade(t, ring):
    """Rings out, ring= seconds until a third is left; what still rings at the end of the note goes softly in its last quarter."""
    return np.exp(-t / ring) * np.clip(t / .002, 0, 1) * np.clip((t[-1] - t) / (.25 * t[-1] + .001), 0, 1)


def bowed(pitch, top):
    """Harmonics of a string, most of them below a frequency; a little air is left above it."""
    base = float(np.mean(pitch))
    return tuple(round((np.exp(-i * base / top) + .05) / i, 4) for i in range(1, max(2, min(48, int(HIGHEST / base)))))


def plucked(pitch, t, ring, bright):
    """A plucked string: its harmonics fade the sooner the higher they are. bright= how slowly they get weaker upward."""
    base, sound = float(np.mean(pitch)), 0
    for first, last, share in ((1, 2, 1), (3, 5, .6), (6, 11, .34), (12, 40, .17)):
        harmonics = [0] * (first - 1) + [round(i ** -bright, 4) for i in range(first, min(last, int(HIGHEST / base)) + 1)]
        if len(harmonics) >= first:
            sound = sound + swing(pitch, t, tuple(harmonics)) * fade(t, ring * share)
    return sound


def struck(pitch, t, partials, ring):
    """Partials that fit no scale, as of metal and glass; high ones fade first."""
    return sum(share * swing(np.asarray(pitch) * ratio, t) * fade(t, ring / ratio ** .6) for ratio, share in partials
               if np.max(pitch) * ratio < 15000)


def rushing(pitch, t, wide, seed=7):
    """Noise round a pitch that may slide; wide= octaves that it fills."""
    size, half = 1024, 512
    count = len(t) // half + 2
    dice = np.random.default_rng(seed)
    pitch = along(pitch, t)
    middle = pitch[np.minimum(np.arange(count) * half, len(t) - 1)][:, None]
    heard = np.log2(np.maximum(np.fft.rfftfreq(size, 1 / RATE), 20) / middle)
    frames = np.fft.irfft(np.fft.rfft(dice.standard_normal((count, size))) * np.exp(-(heard / wide) ** 2), axis=1)
    frames *= np.hanning(size + 1)[:-1] / (np.sqrt(np.mean(frames ** 2, axis=1, keepdims=True)) + 1e-9)
    out = np.zeros(half * (count + 1))
    for i, frame in enumerate(frames):
        out[i * half:i * half + size] += frame
    return out[half:half + len(t)] * .3


# ---------------------------------------------------------------- with a tune

@instrument
def harp(pitch, seconds):
    t, ring = clock(seconds + .9), (330 / np.mean(pitch)) ** .4
    nail = rushing(6500, t[:1800], .8) * fade(t[:1800], .006)
    sound = plucked(pitch, t, .62 * ring, .95) * .4
    sound[:len(nail)] += nail * .34
    return sound


@instrument
def musicbox(pitch, seconds):
    t = clock(seconds + 1.2)
    pin = rushing(8000, t[:1200], .6) * fade(t[:1200], .004)
    sound = struck(pitch, t, ((1, 1), (2.001, .2), (3.01, .1), (5.4, .3), (8.9, .16), (13.3, .1), (18.6, .06)), .7) * .4
    sound[:len(pin)] += pin * .34
    return sound


@instrument
def bell(pitch, seconds):
    t = clock(seconds + 2)
    return struck(pitch, t, ((.5, .35), (1, 1), (1.19, .35), (1.5, .25), (2, .5), (2.74, .25), (4.1, .12)), 1.1) * .3


@instrument
def glass(pitch, seconds):
    t = clock(seconds + 1)
    return struck(pitch, t, ((1, 1), (2.32, .4), (4.25, .22), (6.63, .1)), .6) * .4


@instrument
def marimba(pitch, seconds):
    t = clock(min(seconds, .5) + .3)
    return struck(pitch, t, ((1, 1), (3.93, .3), (9.2, .08)), .19 * (330 / np.mean(pitch)) ** .3) * .7


@instrument
def pizzicato(pitch, seconds):
    t = clock(.5)
    return swing(pitch, t, (1, .6, .4, .28, .2, .14, .1, .07, .05)) * fade(t, .1 * (300 / np.mean(pitch)) ** .4) * .62


@instrument
def flute(pitch, seconds):
    t = clock(seconds + .1)
    breath = rushing(np.asarray(pitch) * 2, t, .5) * .05 + rushing(7000, t, .9, 8) * (.08 + .16 * np.exp(-t / .05))
    return (swing(pitch, t, (1, .45, .26, .16, .1, .07, .05, .035, .025), .006) + breath) * swell(t, .07, .14) * .4


@instrument
def ocarina(pitch, seconds):
    t = clock(seconds + .08)
    breath = rushing(np.asarray(pitch) * 3, t, .4) * .03 + rushing(6500, t, .9, 8) * (.09 + .22 * np.exp(-t / .04))
    return (swing(pitch, t, (1, .1, .16, .03, .05, .01, .02), .007) + breath) * swell(t, .045, .11) * .45


@instrument
def fiddle(pitch, seconds):
    t = clock(seconds + .1)
    string = bowed(pitch, 4300)
    return (swing(pitch, t, string, .007, .15) + .5 * swing(np.asarray(pitch) * 1.002, t, string)) * swell(t, .07, .14) * .5


@instrument
def horn(pitch, seconds):
    t = clock(seconds + .12)
    open_ = swell(t, .16, .3)
    bright = swing(pitch, t, (0, .3, .42, .36, .26, .18, .12, .08, .05), .003) * open_
    return (swing(pitch, t, (1, .5, .2, .06), .003) + bright) * swell(t, .07, .16) * .28


@instrument
def strings(pitch, seconds):
    t = clock(seconds + .5)
    both = swing(np.asarray(pitch) * 1.0016, t, bowed(pitch, 2400), .003) + swing(np.asarray(pitch) * .9985, t, bowed(pitch, 2400))
    return both * swell(t, .5, .7) * .34


@instrument
def choir(pitch, seconds):
    t = clock(seconds + .5)
    base = float(np.mean(pitch))
    vowel = ((500, 320, 1), (1000, 240, .5), (2700, 500, .12))
    sung = tuple(round(.02 + sum(share * np.exp(-((i * base - at) / width) ** 2) for at, width, share in vowel), 3)
                 for i in range(1, max(2, min(20, int(5000 / base)))))
    voices = sum(swing(np.asarray(pitch) * off, t, sung, .008, 0) for off in (1, 1.004, .9965))
    return voices * swell(t, .28, .6) * .14


@instrument
def bass(pitch, seconds):
    t = clock(seconds + .1)
    return swing(pitch, t, (1, .45, .16, .05)) * fade(t, .9) * swell(t, .008, .12) * .9


# ---------------------------------------------------------------- without one

@instrument
def drum(pitch, seconds):
    """A skin: its pitch falls as it swings out."""
    t = clock(seconds)
    body = swing(along(pitch, t) * (1 + 1.4 * np.exp(-t * 38)), t) * fade(t, seconds * .28)
    return body + rushing(900, t, 1.2) * fade(t, .012) * .5


@instrument
def shaker(pitch, seconds):
    t = clock(seconds)
    return rushing(pitch, t, .5) * fade(t, seconds * .2) * np.clip(t / .004, 0, 1) * .8


@instrument
def snare(pitch, seconds):
    t = clock(min(seconds, .3))
    return swing(pitch, t) * fade(t, .035) * .7 + rushing(4200, t, 1.1) * fade(t, .06) * 1.3


@instrument
def cymbal(pitch, seconds):
    """Two plates meet, and shimmer for long."""
    t = clock(seconds)
    metal = struck(pitch * .13, t, ((1, .3), (1.61, .4), (2.77, .3), (4.13, .3)), .5)
    return rushing(pitch, t, .7) * (fade(t, .06) + .5 * fade(t, seconds * .3)) + metal * .2


@instrument
def block(pitch, seconds):
    t = clock(seconds)
    return struck(pitch, t, ((1, 1), (1.51, .5), (2.6, .2)), .035) * .8


@instrument
def gust(pitch, seconds):
    """Air that swells and passes."""
    t = clock(seconds)
    return rushing(pitch, t, .55) * np.sin(np.pi * (t / t[-1]) ** .7) ** 1.5 if len(t) > 1 else t


@instrument
def burst(pitch, seconds):
    """Noise that breaks out at once."""
    t = clock(seconds)
    return rushing(pitch, t, 1) * fade(t, seconds * .3)


@instrument
def flames(pitch, seconds):
    """Fire: a rushing that flickers, and sparks in it."""
    t, dice = clock(seconds), np.random.default_rng(3)
    flicker = np.interp(t, np.linspace(0, seconds, max(3, int(seconds * 26))), dice.uniform(.45, 1, max(3, int(seconds * 26))))
    return (rushing(pitch, t, .9) * flicker + sparks(pitch, seconds) * .5) * np.sin(np.pi * (t / seconds) ** .5) ** .8


@instrument
def sparks(pitch, seconds):
    """Crackling: many small snaps by chance."""
    t, dice = clock(seconds), np.random.default_rng(5)
    snaps = np.zeros(len(t))
    for at in dice.uniform(0, .92, int(seconds * 60)):
        snap = rushing(3800 * dice.uniform(.5, 1.6), clock(.012), .8, int(at * 1e6)) * fade(clock(.012), .003)
        begin = int(at * len(t))
        end = min(len(t), begin + len(snap))
        snaps[begin:end] += snap[:end - begin] * dice.uniform(.3, 1.6)
    return snaps * 1.6


@instrument
def blade(pitch, seconds):
    """Steel that rings."""
    t = clock(seconds)
    return struck(pitch, t, ((1, .7), (1.34, .8), (1.87, .7), (2.41, .5), (3.3, .35), (4.6, .2)), seconds * .28) * .34


@instrument
def hum(pitch, seconds):
    """Current in the air."""
    t = clock(seconds)
    return swing(pitch, t, (1, .7, .5, .5, .3, .3, .2, .2, .1)) * (.7 + .3 * np.sin(2 * np.pi * 23 * t)) * swell(t, .12, .3) * .3


@instrument
def throat(pitch, seconds):
    """A small voice: a sigh, a squeak, a whimper."""
    t = clock(seconds)
    return (swing(pitch, t, (1, .8, .5, .2, .3, .2, .06), .02, 0) + rushing(1800, t, .6) * .16) * swell(t, .03, seconds * .5) * .3


# ---------------------------------------------------------------- voices of people and animals

# Where a mouth resounds: hertz, how wide, how strong
VOWELS = {"a": ((760, 160, 1), (1250, 200, .6), (2700, 400, .25)), "o": ((430, 120, 1), (820, 160, .5), (2500, 400, .08)),
          "u": ((320, 100, 1), (700, 140, .25), (2300, 400, .04)), "e": ((520, 140, 1), (1900, 260, .6), (2800, 400, .3))}


def voiced(pitch, t, begin, end, rough=0):
    """A voice that goes from one vowel to another; rough= how much it rattles."""
    dice = np.random.default_rng(17)
    sway = np.interp(t, np.linspace(0, t[-1] + .001, max(3, int(t[-1] * 40))), dice.standard_normal(max(3, int(t[-1] * 40))))
    pitch = along(pitch, t) * (1 + (.006 + .07 * rough) * sway)
    turn, way = 2 * np.pi * np.cumsum(pitch) / RATE, (t / (t[-1] + .001)) ** .8
    sound = np.zeros(len(t))
    for i in range(1, max(2, min(48, int(5200 / pitch.min())))):
        tone = i * pitch
        shares = [sum(share * np.exp(-((tone - at) / width) ** 2) for at, width, share in VOWELS[vowel]) for vowel in (begin, end)]
        sound += (shares[0] * (1 - way) + shares[1] * way + .3 / i ** 1.5) * np.sin(i * turn)
    return sound * (1 - rough * (.5 + .5 * np.sin(turn / 2)))


@instrument
def laugh(pitch, seconds):
    """One "ha"."""
    t = clock(seconds)
    return voiced(pitch, t, "a", "a") * swell(t, .04, seconds * .6) * .3 + rushing(1500, t, .7) * np.exp(-((t - .012) / .018) ** 2) * .5


@instrument
def howl(pitch, seconds):
    t = clock(seconds)
    return (voiced(pitch, t, "u", "o") + rushing(900, t, .5) * .08) * swell(t, .1, .25) * .4


@instrument
def growl(pitch, seconds):
    """A deep, rattling throat: a roar, a grunt or a snore."""
    t = clock(seconds)
    return (voiced(pitch, t, "o", "a", .75) + rushing(700, t, .9) * .5) * swell(t, .04, seconds * .5) * .4


@instrument
def cry(pitch, seconds):
    """A sharp little voice, as of a gull or a mouse."""
    t = clock(seconds)
    return (voiced(pitch, t, "e", "a", .12) + rushing(2600, t, .5) * .08) * swell(t, .012, seconds * .4) * .3


# ---------------------------------------------------------------- things that bubble, break and creak

def scattered(seconds, each, thins, grain, seed):
    """Many small sounds by chance, each= how many a second; thins= above 1, most of them come early."""
    sound, dice = np.zeros(len(clock(seconds + .08))), np.random.default_rng(seed)
    for i in range(max(1, int(seconds * each))):
        wave = grain(dice) * dice.uniform(.3, 1)
        begin = int(dice.random() ** thins * seconds * RATE) if i else 0
        sound[begin:begin + len(wave)] += wave
    return sound


@instrument
def bubbles(pitch, seconds):
    middle = float(np.mean(pitch))

    def bubble(dice):
        t = clock(dice.uniform(.03, .07))
        return swing(middle * dice.uniform(.6, 1.9) * (1 + t * 11), t) * fade(t, .018)
    return scattered(seconds, 24, 1, bubble, 19) * .5


@instrument
def shards(pitch, seconds):
    """Something brittle breaks: ice when high, wood when low."""
    middle = float(np.mean(pitch))

    def shard(dice):
        t = clock(.06)
        splinter = rushing(middle * 1.6, t, .8, int(dice.integers(99))) * fade(t, .003)
        return struck(middle * dice.uniform(.6, 1.7), t, ((1, 1), (2.71, .5), (5.2, .2)), .012) + splinter
    return scattered(seconds, 70, 2.2, shard, 23) * .6


@instrument
def grains(pitch, seconds):
    """Snow, gravel or a biscuit is crushed."""
    middle = float(np.mean(pitch))

    def grain(dice):
        t = clock(.02)
        return rushing(middle * dice.uniform(.6, 1.6), t, .7, int(dice.integers(99))) * np.exp(-t / dice.uniform(.002, .006))
    t = clock(seconds + .08)
    return scattered(seconds, 190, 1, grain, 29) * np.sin(np.pi * np.clip(t / seconds, 0, 1) ** .6) ** .5 * .9


@instrument
def creak(pitch, seconds):
    """Wood, a hinge or a balloon that sticks and slips, pitch= how often in a second."""
    t, dice = clock(seconds), np.random.default_rng(31)
    slips = np.diff(np.floor(np.cumsum(along(pitch, t) * (1 + .12 * dice.standard_normal(len(t)))) / RATE), prepend=0) > 0
    pulses = slips * dice.uniform(.5, 1, len(t))
    body = sum(share * np.exp(-clock(.04) / ring) * np.sin(2 * np.pi * at * clock(.04))
               for at, ring, share in ((430, .008, 1), (1130, .006, .8), (2050, .004, .5)))
    size = 1 << (len(t) + len(body)).bit_length()
    return np.fft.irfft(np.fft.rfft(pulses, size) * np.fft.rfft(body, size), size)[:len(t)] * swell(t, .03, .08) * .5


@instrument
def spring(pitch, seconds):
    t = clock(seconds)
    wobble = along(pitch, t) * (1 + .3 * np.exp(-t * 5) * np.sin(2 * np.pi * 15 * t))
    return swing(wobble, t, (1, .5, .35, .2, .1)) * fade(t, seconds * .35) * .5
