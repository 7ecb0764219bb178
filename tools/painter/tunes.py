"""Tunes: a few written parts, and players who accompany them by their chords.

    tune bgm_01 tempo=80
      part verse
        chords F C/e Dm7 Bbmaj7,C            one for each bar of four beats, or two
        lead a5:3 g5:1 f5:4 | ...            notes and how many eighths they last, - is a rest
      rhythm soft drum:80 x.......o....... shaker:7000 ..o...o...o...o.      sixteenths: x loud, o soft
      play verse lead=flute broken=harp held=strings:.6 roots=bass rhythm=soft

"play" names who does what: an instrument, and how loud. The end of a tune rings on into its beginning.
"""
import functools
import random
import re

import numpy as np

from instruments import INSTRUMENTS
from sounds import GROUPS, Mix, Sound, paths, pitch
from works import maker

CHORD = re.compile(r"([A-G][#b]?)(m7|maj7|m|7|sus|add9|)(?:/([a-g][#b]?))?")
STEPS = {"": (0, 4, 7), "m": (0, 3, 7), "7": (0, 4, 7, 10), "m7": (0, 3, 7, 10), "maj7": (0, 4, 7, 11), "sus": (0, 5, 7),
         "add9": (0, 4, 7, 14)}
BAR = 8                         # eighths
SIDES = {"harp": -.35, "musicbox": .45, "pizzicato": .3, "marimba": .35, "horn": -.2, "fiddle": .15,
         "shaker": .4, "block": -.45}


def key(name):
    """A note's number; 69 is the a above middle c."""
    return round(69 + 12 * np.log2(pitch(name) / 440))


def hertz(number):
    return 440 * 2 ** ((number - 69) / 12)


class Chord:
    def __init__(self, text):
        name = CHORD.fullmatch(text)
        root = key(name[1].lower() + "3")
        self.tones = sorted({(root + step) % 12 for step in STEPS[name[2]]})
        self.root = key((name[3] or name[1].lower()) + "2")

    def between(self, low, high):
        return [number for number in range(low, high + 1) if number % 12 in self.tones]


# ---------------------------------------------------------------- players: (when, how long, note, how loud), in eighths

def broken(chord, length, dice):
    """Up and down through the chord, as on a harp."""
    tones = chord.between(chord.root + 12, chord.root + 36)[:6]
    way = [0, 2, 3, 4, 5, 4, 3, 2] if dice.random() < .7 else [0, 1, 3, 4, 5, 3, 4, 2]
    for i in range(length):
        yield i, 2.5, tones[way[i % 8] % len(tones)], .95 if i == 0 else .62 + .14 * dice.random()


def held(chord, length, dice):
    for number in chord.between(55, 70)[:4]:
        yield 0, length, number, .55


def roots(chord, length, dice):
    yield 0, length * .62, chord.root, 1
    if length == BAR:
        yield 5, 2.6, chord.root + (7 if (chord.root + 7) % 12 in chord.tones else 12), .6


def striding(chord, length, dice):
    """A bass that walks with a marching band."""
    for i in range(0, length, 2):
        yield i, 1.5, chord.root + (0 if i % 4 == 0 else 7 if (chord.root + 7) % 12 in chord.tones else 12), 1 if i % 4 == 0 else .7


def pulse(chord, length, dice):
    """Short and steady, with a skip at the end of the bar."""
    tones = chord.between(57, 74)
    for i, step in enumerate([0, 2, 1, 2, 0, 2, 3, 2][:length]):
        yield i, .8, tones[step % len(tones)], .95 if i % 4 == 0 else .55
    if length == BAR and dice.random() < .5:
        yield 7.5, .5, tones[1], .4


def sparkle(chord, length, dice):
    """A few high notes, never quite the same."""
    for i in range(1, length, 2):
        if dice.random() < .36:
            yield i + dice.choice((0, .5)), 2, dice.choice(chord.between(79, 93)), .4 + .3 * dice.random()


PLAYERS = {player.__name__: player for player in (broken, held, roots, striding, pulse, sparkle)}


class Part:
    """Some bars: their chords, and the notes of the lead."""

    def __init__(self, row):
        rows = {inner.word: inner for inner in row.rows}
        self.chords, self.lead, bar = [], [], 0
        for words in rows["chords"].words:
            names = words.split(",")
            for i, name in enumerate(names):
                self.chords.append((bar + i * BAR // len(names), BAR // len(names), Chord(name)))
            bar += BAR
        self.length, at = bar, 0
        for word in rows["lead"].words if "lead" in rows else ():
            if word != "|":
                name, _, length = word.partition(":")
                if name != "-":
                    self.lead.append((at, int(length), key(name), .9 if at % 4 else 1))
                at += int(length)
            elif at % BAR:
                row.fail("a bar of %s ends after %d eighths" % (row.first(), at % BAR))
        if at not in (0, bar):
            row.fail("the lead has %d eighths, the chords have %d" % (at, bar))

    def second(self):
        """A second voice under the lead, in the chords' notes."""
        for at, length, number, loud in self.lead:
            chord = next(chord for begin, size, chord in self.chords if begin <= at < begin + size)
            yield at, length, max(chord.between(number - 10, number - 3)), loud * .7

    def played(self, task, dice):
        if task == "lead":
            return self.lead
        if task == "second":
            return self.second()
        return [(begin + at, length, number, loud) for begin, size, chord in self.chords
                for at, length, number, loud in PLAYERS[task](chord, size, dice)]


@functools.lru_cache(None)
def note(instrument, number, seconds):
    """One note; drums are named by hertz, all others by a note's number."""
    tone = number if isinstance(number, float) else hertz(number)
    return INSTRUMENTS[instrument](tone, seconds).astype(np.float32)


def music(row):
    parts = {inner.first(): Part(inner) for inner in row.rows if inner.word == "part"}
    rhythms = {inner.first(): inner.words[1:] for inner in row.rows if inner.word == "rhythm"}
    plays = [inner for inner in row.rows if inner.word == "play"]
    eighth = 30 / row.number("tempo")
    mix = Mix(sum(parts[play.first()].length for play in plays) * eighth, loop=True)
    dice, begin = random.Random(4), 0
    for play in plays:
        part = parts[play.first()]
        for task, who in play.pairs().items():
            instrument, _, loud = who.partition(":")
            if task == "rhythm":
                for at, name, tone, strength in beats(rhythms[instrument], part.length):
                    mix.add(note(name, tone, .35), (begin + at) * eighth, strength * float(loud or 1), SIDES.get(name, 0))
                continue
            for at, length, number, strength in part.played(task, dice):
                late = dice.uniform(0, .012)        # nobody plays like a clock
                mix.add(note(instrument, number, round(length * eighth, 3)), (begin + at) * eighth + late, strength * float(loud or 1),
                        SIDES.get(instrument, 0))
        begin += part.length
    mix.answer(row.number("room", 1), 1.7)
    return mix.finished(GROUPS["tune"])


def beats(words, length):
    """(when, instrument, hertz, how loud) of a rhythm, repeated to the part's end."""
    for who, pattern in zip(words[::2], words[1::2]):
        name, _, tone = who.partition(":")
        for i in range(length * 2):
            strength = {"x": 1, "o": .5}.get(pattern[i % len(pattern)], 0)
            if strength:
                yield i / 2, name, float(tone), strength


@maker
def tune(row, folder):
    yield Sound(paths(row, folder)[0], row, music)
