"""Tunes: a few written parts, and players who accompany them by their chords.

    tune bgm_01 tempo=80
      part verse
        chords F C/e Dm7 Bbmaj7,C            one for each bar of four beats, or two
        lead a5:3 g5:1 f5:4 | ...            notes and how many eighths they last, - is a rest
        counter c5:4 a4:4 | ...              another melody, if there is one
      rhythm soft drum:80 x.......o....... shaker:7000 ..o...o...o...o.      sixteenths: x loud, o soft
      play verse lead=flute broken=harp held=strings:.6 roots=bass rhythm=soft fill=roll opens=cymbal

"play" names who does what: an instrument, and how loud. A rhythm that fills is heard in the last bar only, and what opens, at the
first beat. "play gate once" is an introduction: the tune goes round without it.
"""
import functools
import random
import re

import numpy as np

from instruments import INSTRUMENTS, RATE
from sounds import GROUPS, Mix, Sound, paths, pitch
from works import maker

CHORD = re.compile(r"([A-G][#b]?)(m7|maj7|m|7|sus|add9|)(?:/([a-g][#b]?))?")
STEPS = {"": (0, 4, 7), "m": (0, 3, 7), "7": (0, 4, 7, 10), "m7": (0, 3, 7, 10), "maj7": (0, 4, 7, 11), "sus": (0, 5, 7),
         "add9": (0, 4, 7, 14)}
BAR = 8                         # eighths
RINGS = 4                       # seconds until nothing is heard of the last note any more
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
        self.next = None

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


def walking(chord, length, dice):
    """A bass that is on its way: the step before the next chord leads there."""
    fifth = chord.root + (7 if (chord.root + 7) % 12 in chord.tones else 12)
    yield 0, 1.8, chord.root, 1
    if length == BAR:
        yield 2, .9, chord.root, .6
        yield 3, .9, chord.root + 12, .5
        yield 4, 1.8, fifth, .85
    goal = chord.next.root if chord.next else chord.root
    way = goal - chord.root
    yield length - 2, .9, fifth if length == BAR else chord.root, .6
    yield length - 1, .9, goal + (2 if way < 0 else -1 if way > 0 else 7), .7


def drive(chord, length, dice):
    """Sixteenths that never rest."""
    tones = chord.between(57, 76)
    for i in range(2 * length):
        yield i / 2, .45, tones[(0, 2, 1, 2, 3, 2, 1, 2)[i % 8] % len(tones)], .95 if i % 8 in (0, 3, 6) else .5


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


PLAYERS = {player.__name__: player for player in (broken, held, roots, striding, walking, drive, pulse, sparkle)}
MELODIES = ("lead", "counter")



class Part:
    """Some bars: their chords, and the notes of the melodies."""

    def __init__(self, row):
        rows = {inner.word: inner for inner in row.rows}
        self.chords, bar = [], 0
        for words in rows["chords"].words:
            names = words.split(",")
            for i, name in enumerate(names):
                self.chords.append((bar + i * BAR // len(names), BAR // len(names), Chord(name)))
            bar += BAR
        for (_, _, chord), (_, _, following) in zip(self.chords, self.chords[1:] + self.chords[:1]):
            chord.next = following
        self.length = bar
        self.melodies = {name: self.melody(name, rows[name]) for name in MELODIES if name in rows}

    def melody(self, name, row):
        """Its notes, which swell toward the middle of four bars as a singer would."""
        notes, at = [], 0
        for word in row.words:
            if word != "|":
                tone, _, length = word.partition(":")
                if tone != "-":
                    notes.append((at, int(length), key(tone), (.86 if at % 4 else .94) + .1 * np.sin(np.pi * (at % (4 * BAR)) / (4 * BAR))))
                at += int(length)
            elif at % BAR:
                row.fail("a bar ends after %d eighths" % (at % BAR))
        if at != self.length:
            row.fail("the %s has %d eighths, the chords have %d" % (name, at, self.length))
        return notes

    def second(self):
        """A second voice under the lead, in the chords' notes."""
        for at, length, number, loud in self.melodies["lead"]:
            chord = next(chord for begin, size, chord in self.chords if begin <= at < begin + size)
            yield at, length, max(chord.between(number - 10, number - 3)), loud * .7

    def played(self, task, dice):
        if task in MELODIES:
            return self.melodies[task]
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
    """After the end stands the beginning once more, for as long as the end rings on. From there a player goes back to the same moment."""
    begin, end = round_of(row)
    again = min(RINGS, end - begin)
    mix = Mix(end + again)
    for wave, at, loud, side in score(row):
        at = round(at * RATE) / RATE
        mix.add(wave, at, loud, side)
        if begin <= at < begin + again:
            mix.add(wave, at + end - begin, loud, side)
    mix.answer(row.number("room", 1), 1.7)
    return mix.finished(GROUPS["tune"])


def round_of(row):
    """The seconds at which a tune's round begins, after an introduction, and ends."""
    lengths = {part.first(): BAR * len(inner.words) for part in row.rows for inner in part.rows if inner.word == "chords"}
    plays = [(lengths[play.first()], play.has("once")) for play in row.rows if play.word == "play"]
    eighths = sum(length for length, once in plays if once), sum(length for length, _ in plays)
    return [round(at * 30 / row.number("tempo") * RATE) / RATE for at in eighths]


def score(row):
    """(samples, when, how loud, side) of every note."""
    parts = {inner.first(): Part(inner) for inner in row.rows if inner.word == "part"}
    rhythms = {inner.first(): inner.words[1:] for inner in row.rows if inner.word == "rhythm"}
    dice, begin, eighth = random.Random(4), 0, 30 / row.number("tempo")
    for play in (inner for inner in row.rows if inner.word == "play"):
        part = parts[play.first()]
        for task, who in play.pairs().items():
            instrument, _, loud = who.partition(":")
            loud, side = float(loud or 1), SIDES.get(instrument, 0)
            if task == "opens":
                yield note(instrument, 7000.0, 2.4), begin * eighth, loud, side
            elif task in ("rhythm", "fill"):
                for at, name, tone, strength in beats(rhythms[instrument], part.length):
                    if task == "rhythm" or at >= part.length - BAR:
                        yield note(name, tone, .35), (begin + at) * eighth, strength * loud, SIDES.get(name, 0)
            else:
                for at, length, number, strength in part.played(task, dice):
                    late = dice.uniform(0, .012)        # players are never exactly in time
                    yield note(instrument, number, round(length * eighth, 3)), (begin + at) * eighth + late, strength * loud, side
        begin += part.length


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
    begin, end = round_of(row)
    yield Sound(paths(row, folder)[0], row, music, "LOOPSTART=%d" % round((begin + min(RINGS, end - begin)) * RATE))
