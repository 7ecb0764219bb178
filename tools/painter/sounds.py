"""Sounds and tunes from recipes: mixes what the instruments play, brings each group to its loudness, and writes OGG.

    sound SFX_019 SFX_020b group=jingle         one sound, under one name or several
      harp c5 e5 g5 c6 every=.07 long=.4        notes one after the other
      gust 300>2400 at=.1 long=.5 loud=.4       a pitch that slides
    sound SFX_032 hits=.05 : a chop             what strikes says after how many seconds; at= then counts from the impact
      gust 500>1900 at=-.05 long=.2
      drum 78 long=.26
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
GROUPS = {"step": -27, "tap": -20, "blow": -19, "jingle": -18, "tune": -24}
PUNCTUAL = .02                  # seconds by which an impact may miss the moment that hits= names
TOLERANCE = 2                   # what the check lets pass, and what loud= may give or take
CEILING = .6                    # no peak goes beyond, so that two sounds and a tune fit into the mix
REACH, HOP = .02, 64            # seconds round a peak in which all gets softer with it, and samples that are looked at together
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
    """Two channels to which notes are added. In one that is a loop, what rings on beyond the end is heard at its beginning."""

    def __init__(self, seconds, loop=False):
        self.sound, self.loop = np.zeros((2, round(seconds * RATE))), loop

    def add(self, wave, at, loud=1, side=0):
        self.put(loud * np.array([[1 - max(0, side)], [1 + min(0, side)]]) * wave, round(at * RATE))

    def put(self, waves, begin):
        while waves.shape[1]:
            part = waves[:, :max(0, self.sound.shape[1] - begin)]
            self.sound[:, begin:begin + part.shape[1]] += part
            if not self.loop:
                return
            waves, begin = waves[:, part.shape[1]:], 0

    def answer(self, share, seconds):
        """The room answers: fading noise, different on both sides, that has lost some of its high tones and its rumble on the way."""
        t, dice = clock(1.6 * seconds), np.random.default_rng(11)
        walls = dice.standard_normal((2, len(t))) * np.exp(-t * 3 / seconds) * np.clip(t / .012, 0, 1)
        tones = np.fft.rfftfreq(len(t), 1 / RATE)
        walls = np.fft.irfft(np.fft.rfft(walls) / (1 + (tones / 7500) ** 2) * (tones / (tones + 160)), len(t))
        self.put(folded(self.sound, walls) * share * .018, 0)

    def finished(self, decibels):
        """The mix as loud as asked for, in LUFS, and never beyond what a file can hold."""
        gain, sound = 1, self.sound
        for _ in range(6):          # what is held down loses a little loudness, which the next round gives back
            gain *= 10 ** ((decibels - loudness(sound, RATE)) / 20)
            sound = gain * self.sound
            if np.abs(sound).max() <= CEILING:
                break
            sound = held(sound)
        return sound


def held(sound):
    """The sound, softer for a moment wherever it stands out."""
    size, around = sound.shape[1], round(REACH * RATE / HOP)
    peaks = np.abs(np.pad(sound, ((0, 0), (0, -size % HOP)))).max(axis=0).reshape(-1, HOP).max(axis=1)
    wanted = np.minimum(1, CEILING / np.maximum(peaks, CEILING))
    lowest = np.lib.stride_tricks.sliding_window_view(np.pad(wanted, 2 * around, mode="edge"), 2 * around + 1).min(axis=1)
    smooth = np.convolve(lowest, np.full(2 * around + 1, 1 / (2 * around + 1)), "valid")
    return sound * np.interp(np.arange(size), (np.arange(len(smooth)) + .5) * HOP, smooth)


def folded(sound, answer, block=1 << 18):
    """Every sample followed by the answer, block by block."""
    fresh = block - answer.shape[1]
    spectrum, out = np.fft.rfft(answer, block), np.zeros((2, sound.shape[1] + block))
    for at in range(0, sound.shape[1], fresh):
        out[:, at:at + block] += np.fft.irfft(np.fft.rfft(sound[:, at:at + fresh], block) * spectrum, block)
    return out[:, :sound.shape[1] + answer.shape[1]]


class Sound:
    """One OGG file."""

    def __init__(self, path, row, mixed, comment="TITLE="):
        self.path, self.row, self.mixed, self.comment = path, row, mixed, comment
        self.digest = digest(PROGRAM, *(inner.recipe() for inner in row.rows), str(row.pairs()))

    def files(self):
        return [self.path]

    def write(self, root):
        path = root / self.path
        path.parent.mkdir(parents=True, exist_ok=True)
        with self.row.understood(self.mixed.__doc__):
            samples = np.round(self.mixed(self.row) * 32767).astype("<i2").T.tobytes()
        subprocess.run(["oggenc", "--quiet", "--raw", "--raw-rate", str(RATE), "--quality", "4", "--serial", "1",
                        "--comment", self.comment, "-o", path, "-"],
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
    """INSTRUMENT NOTE ...: c5, f#4, hertz, or A>B that slides. at= when it begins, negative before the impact; every= when the next note
    follows, long= seconds of each, loud= 1 when left out, side= -1 left to 1 right."""
    at, seconds, every = voice.number("at"), voice.number("long", .3), voice.number("every")
    for i, word in enumerate(voice.words):
        wave = INSTRUMENTS[voice.word](pitch(word, seconds), seconds)
        yield wave, at + i * every, voice.number("loud", 1), voice.number("side")


def effect(row):
    """sound NAME ...: group= step, tap, blow or jingle; loud= decibels above or below its group, up to 2; room= how much the walls
    answer; hits= seconds until the impact; loop= seconds after which it goes round."""
    notes = []
    for voice in row.rows:
        with voice.understood(played.__doc__):
            notes += played(voice)
    hits = row.number("hits")
    if min(at for _, at, _, _ in notes) + hits < -1e-9:
        raise ValueError("a note begins before the sound does")
    end = max(hits + at + len(wave) / RATE for wave, at, _, _ in notes)
    mix = Mix(row.number("loop"), loop=True) if row.has("loop") else Mix(end + .6 * row.number("room", .5) + .02)
    for wave, at, loud, side in notes:
        mix.add(wave, max(0, hits + at), loud, side)
    mix.answer(row.number("room", .5), .5)
    if not mix.loop:
        mix.sound *= np.clip((mix.sound.shape[1] - np.arange(mix.sound.shape[1])) / (.05 * RATE), 0, 1)
    if abs(row.number("loud")) > TOLERANCE:
        raise ValueError("loud= is more than %d" % TOLERANCE)
    sound = mix.finished(GROUPS[group(row)] + row.number("loud"))
    if row.has("hits") and abs(impact(sound, RATE) - hits) > PUNCTUAL:
        raise ValueError("it strikes after %.3f seconds" % impact(sound, RATE))
    return sound
