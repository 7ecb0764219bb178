"""Sounds and tunes from recipes: mixes what the instruments play, gives all the same loudness, and writes OGG.

    sound SFX_019 SFX_020b                      one sound, under one name or several
      harp c5 e5 g5 c6 every=.07 long=.4        notes one after the other
      gust 300>2400 at=.1 long=.5 loud=.4       a pitch that slides
"""
import pathlib
import re
import subprocess

import numpy as np

from instruments import INSTRUMENTS, RATE, clock
from works import digest, maker

NOTES = {"c": 0, "d": 2, "e": 4, "f": 5, "g": 7, "a": 9, "b": 11}
NOTE = re.compile(r"([a-g])([#b]?)(\d)")
EFFECT, MUSIC = -17, -21        # loudness in decibels below the highest that a file can hold
KNEE, CEILING = .6, .89         # what stands out further is bent down softly, and never goes beyond
PROGRAM = digest(*(pathlib.Path(__file__).with_name(name).read_text("utf-8") for name in ("instruments.py", "sounds.py", "tunes.py")))


def pitch(word, seconds=0):
    """c5, f#4 or hertz; A>B slides from one to the other."""
    if ">" in word:
        begin, end = (pitch(part) for part in word.split(">"))
        return begin * (end / begin) ** (clock(seconds) / seconds)
    note = NOTE.fullmatch(word)
    if not note:
        return float(word)
    key = NOTES[note[1]] + {"": 0, "#": 1, "b": -1}[note[2]] + 12 * int(note[3])
    return 440 * 2 ** ((key - 57) / 12)


class Mix:
    """Two channels to which notes are added; in one that is a loop, what rings on beyond the end is heard at its beginning."""

    def __init__(self, seconds, loop=False):
        self.sound, self.loop = np.zeros((2, round(seconds * RATE))), loop

    def add(self, wave, at, loud=1, side=0):
        begin, size = round(at * RATE), self.sound.shape[1]
        shares = loud * np.array([[1 - max(0, side)], [1 + min(0, side)]])
        while len(wave):
            begin %= size if self.loop else size + 1
            part = wave[:size - begin]
            self.sound[:, begin:begin + len(part)] += shares * part
            wave, begin = wave[len(part):] if self.loop else (), 0

    def answer(self, share, seconds):
        """The room answers: fading noise, different on both sides, that has lost its high tones and rumble on the way."""
        t, dice = clock(1.6 * seconds), np.random.default_rng(11)
        walls = dice.standard_normal((2, len(t))) * np.exp(-t * 3 / seconds) * np.clip(t / .012, 0, 1)
        tones = np.fft.rfftfreq(len(t), 1 / RATE)
        walls = np.fft.irfft(np.fft.rfft(walls) / (1 + (tones / 3200) ** 2) * (tones / (tones + 160)), len(t))
        heard, size = folded(self.sound, walls), self.sound.shape[1]
        self.sound += heard[:, :size] * share * .018
        if self.loop:
            self.sound[:, :heard.shape[1] - size] += heard[:, size:] * share * .018

    def finished(self, decibels, window):
        """As loud as all others, by ear, and never beyond what a file can hold."""
        step = min(self.sound.shape[1], round(window * RATE))
        tones = np.fft.rfftfreq(step, 1 / RATE)
        # the ear hears little of the low tones, and a bit more of the high
        ear = (tones / (tones + 120)) ** 2 * (1 + .58 * tones ** 2 / (tones ** 2 + 1700 ** 2))
        loudest = max(np.sum(np.abs(np.fft.rfft(self.sound[:, at:at + step], step) * ear) ** 2)
                      for at in range(0, self.sound.shape[1], step))
        sound = self.sound * 10 ** (decibels / 20) * step / np.sqrt(loudest + 1e-12)
        out = np.abs(sound) > KNEE
        beyond = (np.abs(sound[out]) - KNEE) / (CEILING - KNEE)
        sound[out] = np.sign(sound[out]) * (KNEE + (CEILING - KNEE) * np.tanh(beyond))
        return sound


def folded(sound, answer, block=1 << 18):
    """Every sample followed by the answer, block by block."""
    fresh = block - answer.shape[1]
    spectrum, out = np.fft.rfft(answer, block), np.zeros((2, sound.shape[1] + block))
    for at in range(0, sound.shape[1], fresh):
        out[:, at:at + block] += np.fft.irfft(np.fft.rfft(sound[:, at:at + fresh], block) * spectrum, block)
    return out[:, :sound.shape[1] + answer.shape[1]]


class Sound:
    """One OGG file."""

    def __init__(self, path, row, mixed):
        self.path, self.row, self.mixed = path, row, mixed
        self.digest = digest(PROGRAM, *(inner.recipe() for inner in row.rows), str(row.pairs()))

    def files(self):
        return [self.path]

    def write(self, root):
        path = root / self.path
        path.parent.mkdir(parents=True, exist_ok=True)
        with self.row.understood(self.mixed.__doc__):
            samples = np.round(self.mixed(self.row) * 32767).astype("<i2").T.tobytes()
        subprocess.run(["oggenc", "--quiet", "--raw", "--raw-rate", str(RATE), "--quality", "4", "--serial", "1", "-o", path, "-"],
                       input=samples, check=True)


@maker
def sound(row, folder):
    """sound NAME ...: a name with a folder lies there, others where the recipe stands."""
    for name in row.words:
        yield Sound("%s.ogg" % (name if "/" in name else folder + "/" + name), row, effect)


def played(voice):
    """INSTRUMENT NOTE ...: c5, f#4, hertz, or A>B that slides. at= when it begins, every= when the next note follows, long= seconds of
    each, loud= 1 when left out, side= -1 left to 1 right."""
    at, seconds, every = voice.number("at"), voice.number("long", .3), voice.number("every")
    for i, word in enumerate(voice.words):
        wave = INSTRUMENTS[voice.word](pitch(word, seconds), seconds)
        yield wave, at + i * every, voice.number("loud", 1), voice.number("side")


def effect(row):
    """sound NAME ...: loud= decibels above or below the others, room= how much the walls answer."""
    notes = []
    for voice in row.rows:
        with voice.understood(played.__doc__):
            notes += played(voice)
    end = max(at + len(wave) / RATE for wave, at, _, _ in notes)
    mix = Mix(end + .6 * row.number("room", .5) + .02)
    for note in notes:
        mix.add(*note)
    mix.answer(row.number("room", .5), .5)
    done = mix.finished(EFFECT + row.number("loud"), .12)
    return done * np.clip((done.shape[1] - np.arange(done.shape[1])) / (.05 * RATE), 0, 1)
