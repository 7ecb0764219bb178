"""Sounds and tunes from recipes: mixes what the instruments play, brings each group to its loudness, and writes OGG.

    sound SFX_019 SFX_020b group=jingle         one sound, under one name or several
      harp c5 e5 g5 c6 every=.07 long=.4        notes one after the other
      gust 300>2400 at=.1 long=.5 loud=.4       a pitch that slides
    sound SFX_031 hits=0 : a quick cut          what strikes says when; the text tells what it sounds like
"""
import pathlib
import re
import subprocess

import numpy as np

from instruments import INSTRUMENTS, RATE, clock
from loudness import impact, loudness
from works import digest, maker

NOTES = {"c": 0, "d": 2, "e": 4, "f": 5, "g": 7, "a": 9, "b": 11}
NOTE = re.compile(r"([a-g])([#b]?)(\d)")
# How loud a group is, in LUFS: steps on the ground are heard all the time, and a jingle ends a fight
GROUPS = {"step": -25, "tap": -18, "blow": -17, "jingle": -16, "tune": -22}
PUNCTUAL = .02                  # seconds by which an impact may miss the moment that hits= names
TOLERANCE = 2                   # what the check lets pass, and what loud= may give or take
KNEE, CEILING = .6, .89         # what stands out further is bent down softly, and never goes beyond
PROGRAM = digest(*(pathlib.Path(__file__).with_name(name).read_text("utf-8") for name in ("instruments.py", "loudness.py", "sounds.py", "tunes.py")))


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
        """The room answers: fading noise, different on both sides, that has lost some of its high tones and its rumble on the way."""
        t, dice = clock(1.6 * seconds), np.random.default_rng(11)
        walls = dice.standard_normal((2, len(t))) * np.exp(-t * 3 / seconds) * np.clip(t / .012, 0, 1)
        tones = np.fft.rfftfreq(len(t), 1 / RATE)
        walls = np.fft.irfft(np.fft.rfft(walls) / (1 + (tones / 7500) ** 2) * (tones / (tones + 160)), len(t))
        heard, size = folded(self.sound, walls), self.sound.shape[1]
        self.sound += heard[:, :size] * share * .018
        if self.loop:
            self.sound[:, :heard.shape[1] - size] += heard[:, size:] * share * .018

    def finished(self, decibels):
        """The mix as loud as asked for, in LUFS, and never beyond what a file can hold."""
        gain, sound = 1, self.sound
        for _ in range(6):          # what is bent down loses a little loudness, which the next round gives back
            gain *= 10 ** ((decibels - loudness(sound, RATE)) / 20)
            sound = gain * self.sound
            if np.abs(sound).max() < KNEE:
                break
            sound = bent(sound)
        return sound


def bent(sound):
    """The sound with what stands out bent down softly."""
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
    """sound NAME ...: a name with a folder lies there, others where the recipe stands. group= tells how loud it is."""
    for path in paths(row, folder):
        yield Sound(path, row, effect)


def paths(row, folder):
    return ["%s.ogg" % (name if "/" in name else folder + "/" + name) for name in row.words]


def group(row):
    """The group of a sound or tune; a sound that names none is a blow."""
    return "tune" if row.word == "tune" else row.option("group", "blow")


def played(voice):
    """INSTRUMENT NOTE ...: c5, f#4, hertz, or A>B that slides. at= when it begins, every= when the next note follows, long= seconds of
    each, loud= 1 when left out, side= -1 left to 1 right."""
    at, seconds, every = voice.number("at"), voice.number("long", .3), voice.number("every")
    for i, word in enumerate(voice.words):
        wave = INSTRUMENTS[voice.word](pitch(word, seconds), seconds)
        yield wave, at + i * every, voice.number("loud", 1), voice.number("side")


def effect(row):
    """sound NAME ...: group= step, tap, blow or jingle; loud= decibels above or below its group, up to 2; room= how much the walls
    answer; hits= seconds until the impact."""
    notes = []
    for voice in row.rows:
        with voice.understood(played.__doc__):
            notes += played(voice)
    end = max(at + len(wave) / RATE for wave, at, _, _ in notes)
    mix = Mix(end + .6 * row.number("room", .5) + .02)
    for note in notes:
        mix.add(*note)
    mix.answer(row.number("room", .5), .5)
    mix.sound *= np.clip((mix.sound.shape[1] - np.arange(mix.sound.shape[1])) / (.05 * RATE), 0, 1)
    if abs(row.number("loud")) > TOLERANCE:
        raise ValueError("loud= is more than %d" % TOLERANCE)
    sound = mix.finished(GROUPS[group(row)] + row.number("loud"))
    if row.has("hits") and abs(impact(sound, RATE) - row.number("hits")) > PUNCTUAL:
        raise ValueError("it strikes after %.3f seconds" % impact(sound, RATE))
    return sound
