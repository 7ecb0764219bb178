"""Effects: skeletons of light that come and go. A row of a recipe is a handful of equal pictures with one way to move.

What sets a fighter's blows and skills alight stands in art/figures/fights.art, everything else in recipes that begin with
"effect".
"""
import functools
import math
import random

import canvas
import drawing
import movements
import works
from drawing import Pen
from rows import LANGUAGES, Row, read

FRAME = 190             # points: the box in which the pictures of an effect are drawn, so that all share one middle
DOUBLED = "effect"      # the game shows what is called so at twice its size
STEPS = (0, .12, .3, .5, .75, 1)
ROUND = tuple(i / 12 for i in range(13))


class Glimpse:
    """One picture of an effect on its short way; art/figures/fights.art tells the options."""

    def __init__(self, row, index, count, dice):
        self.picture, self.begin = row.word, row.number("from") + index * row.number("every")
        self.life, self.soft, self.add = row.number("life", 12), row.has("soft"), row.has("add")
        self.steady, self.orbit, self.phase = row.has("steady"), row.numbers("orbit"), index / count
        self.size, self.flat = row.numbers("size", (1, 1, 1)), row.number("flat", 1)
        self.strength = row.number("o", 1)
        x, y = row.numbers("at", (0, 0))
        dx, dy = row.numbers("to", (0, 0))
        turn = (row.numbers("turn", (0,)) * 2)[:2]
        if row.has("spread"):
            wide, high = row.numbers("spread")
            place = ((index * .618 + .31) % 1 if count > 2 else index) - .5
            if row.has("sides"):
                place = math.copysign(.3 + abs(place) * .4, 1 if index % 2 else -1)
            x, y = x + wide * place, y + high * (dice.random() - .5 if count > 2 else place)
        if row.has("ring"):
            first, last, begin, end = (row.numbers("ring") + [0, 360])[:4]
            share = index / count if end - begin >= 360 else (index + .5) / count
            angle = begin + (end - begin) * share + dice.uniform(-8, 8)
            cos, sin = math.cos(math.radians(angle)), -math.sin(math.radians(angle))
            far = last * dice.uniform(.8, 1.15)
            x, y, dx, dy = x + first * cos, y + first * sin, dx + (far - first) * cos, dy + (far - first) * sin
            if row.has("out"):
                turn = [value + angle + 90 for value in turn]
        self.way, self.turn = (x, y, dx, dy), turn

    def at(self, share, unit, grown):
        """Place, turn, size and opacity when a share of its life is over; it slows down as it goes. Of a figure that is larger
        than others all places lie further away; the pictures themselves grow less, or their lines would get coarse."""
        x, y, dx, dy = self.way
        gone = share if self.steady else share * (2 - share)
        if self.orbit:
            angle = 2 * math.pi * (share + self.phase)
            x, y = x + self.orbit[0] * math.cos(angle), y + self.orbit[1] * math.sin(angle)
        begin, middle, end = self.size
        size = begin + (middle - begin) * share * (4 - 4 * share) if share < .5 else middle + (end - middle) * (share - .5) * 2
        size *= math.sqrt(grown)
        fade = 1 if self.steady else min(1, share / .2 if self.soft else 1, (1 - share) / .4)
        opacity = 255 * self.strength * fade
        bone = {"at": [movements.number((x + dx * gone) * unit * grown), movements.number((y + dy * gone) * unit * grown)],
                "scale": [movements.number(size, 2), movements.number(size * self.flat, 2)]}
        if any(self.turn):
            bone["turn"] = movements.number(self.turn[0] + (self.turn[1] - self.turn[0]) * gone)
        return bone, round(opacity)

    def keys(self, frames, loop, unit, grown):
        """(bone keys, slot keys) within a movement; in a loop a life may go on from its end to its beginning."""
        moments = [(self.begin + self.life * share, share) for share in (ROUND if self.orbit else STEPS)]
        if loop and moments[-1][0] > frames:
            seam = (frames - self.begin) / self.life
            early = [(frame, share) for frame, share in moments if frame < frames] + [(frames, seam)]
            late = [(0, seam)] + [(frame - frames, share) for frame, share in moments if frame > frames]
            parts = [late, early]
        else:
            parts = [moments]
        bones, slots = [], []
        for part in parts:
            for i, (frame, share) in enumerate(part):
                bone, opacity = self.at(share, unit, grown)
                frame = min(frames, round(frame))
                if bones and bones[-1]["frame"] == frame:
                    continue
                bones.append({"frame": frame, **bone})
                slots.append({"frame": frame, "show": self.picture + ".png", "opacity": opacity, **({"add": True} if self.add else {})})
            if share == 1 and not self.steady:
                slots[-1] = {"frame": slots[-1]["frame"], "show": "", "opacity": 0}
        if slots[0]["frame"] > 0:
            slots.insert(0, {"frame": 0, "show": ""})
        return bones, slots


class Posed:
    """PICTURE, and below it its poses: "FRAME at=x,y size=both or x,y turn= o= ease=". What a pose leaves out stays as it was in the
    one before; ease= is the way to the next: in, out, both or step. as= takes the poses of a "motion" instead; from=, at=, size=
    and turn= on the picture's own row shift them. tint= colours it, add adds its light to what lies behind. Another picture below
    it hangs on it: it moves, turns, grows and fades with it, and its places count from the middle of the one that bears it."""

    def __init__(self, row):
        self.picture, self.add, self.tint, self.poses = row.word, row.has("add"), row.option("tint"), []
        begin, place, grown, turned = (row.numbers(name, usual) for name, usual in (
            ("from", (0,)), ("at", (0, 0)), ("size", (1,)), ("turn", (0,))))
        pose = {"at": (0, 0), "size": (1,), "turn": (0,), "o": (1,)}
        for inner in drawing.LIBRARY[row.option("as")].rows if row.has("as") else poses(row) or [RESTS]:
            with inner.understood(self.__doc__):
                pose = {name: inner.numbers(name, before) for name, before in pose.items()}
                bone = {"at": [movements.number(a + b) for a, b in zip(place, pose["at"])],
                        "scale": [movements.number(a * b, 3) for a, b in zip(both(grown), both(pose["size"]))],
                        "turn": turned[0] + pose["turn"][0], "ease": inner.option("ease", "line")}
                self.poses.append((int(begin[0]) + int(inner.word), bone, round(255 * pose["o"][0])))

    def keys(self, *_):
        """(bone keys, slot keys): the picture is there from its first pose on."""
        bones = [{"frame": frame, **bone} for frame, bone, _ in self.poses]
        look = {"show": self.picture + ".png", **({"add": True} if self.add else {}), **({"tint": self.tint} if self.tint else {})}
        slots = [{"frame": frame, "opacity": opacity, **look} for frame, _, opacity in self.poses]
        return bones, slots if slots[0]["frame"] == 0 else [{"frame": 0, "show": ""}, *slots]


RESTS = Row("0", "a picture without poses")


def poses(row):
    return [inner for inner in row.rows if inner.word.isdigit()]


def hanging(row):
    """The rows of the pictures that hang on a picture."""
    return [inner for inner in row.rows if not inner.word.isdigit()]


def pictured(row):
    """The rows of all pictures below a row."""
    for inner in hanging(row):
        yield inner
        yield from pictured(inner)


def both(size):
    """One size serves for width and height."""
    return (list(size) * 2)[:2]


def seen(keys, frame):
    """What a slot shows at a frame, and its opacity."""
    index = max((i for i, key in enumerate(keys) if key["frame"] <= frame), default=0)
    here, after = keys[index], keys[min(index + 1, len(keys) - 1)]
    begin, end = here.get("opacity", 255), after.get("opacity", 255)
    share = (frame - here["frame"]) / max(1, after["frame"] - here["frame"])
    return here, begin + (end - begin) * share if here["show"] else 0


def borne(keys, bearer):
    """The slot keys of a picture that hangs on another one: it is never clearer than its bearer, and gone when that is gone."""
    made = []
    for frame in sorted({key["frame"] for key in keys + bearer}):
        (key, opacity), (other, most) = seen(keys, frame), seen(bearer, frame)
        shows = key["show"] and other["show"]
        made.append({**key, "frame": frame, "opacity": round(opacity * most / 255)} if shows else {"frame": frame, "show": "", "opacity": 0})
    return made


def movement(name, row, unit, grown):
    """A movement row as a skeleton file has it, and its bones with their parents. Movements share their bones, except for those in
    which one picture hangs on another: their bones bear the name of the movement, or of its layer behind the fighter."""
    frames, loop, dice = int(row.words[1]), row.has("loop"), random.Random(row.first())
    prefix = name + "-" if any(hanging(inner) for inner in row.rows) else "p"
    bones, slots, parents = {}, {}, {}

    def add(inner, bearer):
        with inner.understood(Glimpse.__doc__):
            if not inner.number("show", 1):     # a row of an "each" that this one lacks
                inner.pairs()
                return
            many = int(inner.number("n", 1))
            rests = bearer and not inner.has("n") and not inner.has("life")
            for index in range(many):
                name = "%s%d" % (prefix, len(parents))
                shown = Posed(inner) if poses(inner) or inner.has("as") or rests else Glimpse(inner, index, many, dice)
                bones[name], slots[name] = shown.keys(frames, loop, unit, grown)
                parents[name] = bearer
                if bearer:
                    slots[name] = borne(slots[name], slots[bearer])
        for other in hanging(inner):
            add(other, name)

    for inner in row.rows:
        add(inner, "")
    return {"frames": frames, "loop": loop, "bones": bones, "slots": slots}, parents


def unit_of(name):
    return .5 if name.endswith(DOUBLED) else 1


def picture(row, colours, unit, box=FRAME, language="cn"):
    """One picture of an effect's sheet."""
    pen = Pen(box, box, language, colours)
    drawn = pen.place(pen.rows(row.rows), box / 2, box / 2)
    return works.Picture(row.first() + ".png", pen.document(drawn, canvas.DENSITY * unit))


def layered(moves):
    """What lies behind a fighter becomes a movement of its own, NAME_behind, to be played at the same time as NAME."""
    made = {}
    for name, row in moves.items():
        for layer in (name, name + "_behind"):
            copy = row.filled({})
            copy.rows = [inner for inner in row.rows if inner.has("behind") == (layer != name)]
            if copy.rows or layer == name:
                made[layer] = copy
    return made


def skeleton(moves, unit, grown=1):
    """The text of an effect's movements with the bones that they need."""
    made = {name: movement(name, row, unit, grown) for name, row in layered(moves).items()}
    parents = {}
    for _, hung in sorted(made.values(), key=lambda one: len(one[1])):
        parents.update(hung)
    bones = [{"name": name, "parent": parent, "at": [0, 0]} for name, parent in parents.items()]
    return {"bones": bones, "movements": {name: about for name, (about, _) in made.items()}}


def slots(bones, unit, box=FRAME):
    middle = movements.number(box * unit / 2)
    return [{"name": bone["name"], "bone": bone["name"], "frame": "", "anchor": [middle, middle]} for bone in bones]


# ---------------------------------------------------------------- what a fighter sets free

@functools.lru_cache(None)
def fights():
    found = {}
    for row in read("figures/fights.art"):
        found.setdefault(row.word, []).append(row)
    return found


def known_moves(look):
    """The movements of a fighter's body, and what is seen when something hard strikes it."""
    return {"chips", *(m.name for m in movements.movements(look.rig))}


def kinds(look):
    """What somebody's light may be made for besides his way of fighting."""
    return look.weapon, look.rig.build, look.element, look.key


def fight_moves(look):
    """The effects' movements for a fighter by name: what is made for its way of fighting comes first."""
    chosen = {}
    for row in fights()["movement"]:
        wanted = row.option("for")
        if not wanted and row.first() not in chosen or wanted in (look.rig.style, *kinds(look)):
            chosen[row.first()] = row
    known = known_moves(look)
    return {name: row for name, row in chosen.items() if name in known}


def shared_name(look):
    """Who fights in one way shares the light's movements, except for kinds that have some of their own."""
    known = known_moves(look)
    own = {row.option("for") for row in fights()["movement"] if row.first() in known}
    kind = "".join("_" + name for name in kinds(look) if name in own)
    return "light_%s%s%s.xml" % (look.rig.style, kind, "" if look.size == 1 else "_%d" % round(look.size * 100))


def shared_text(look):
    """The movements of light that all share who fight in one way and whose bodies have no light of their own."""
    return movements.written(skeleton(fight_moves(look), unit_of(DOUBLED), look.size))


def fight(look):
    """The files of a fighter's own effects."""
    unit = unit_of(DOUBLED)
    colours = {**look.colours, **next(row.pairs() for row in fights()["element"] if row.first() == look.element)}
    moves = fight_moves(look)
    shown = {inner.word for row in moves.values() for inner in pictured(row)}
    pictures = [picture(row, colours, unit) for row in fights()["picture"]
                if row.first() in shown and row.option("for", look.element) == look.element]
    bones = skeleton(moves, unit)["bones"]
    path = "effects/%s_effect" % look.key
    about = {"rig": shared_name(look), "size": [round(150 * unit)] * 2, "slots": slots(bones, unit)}
    return [works.Text(path + ".xml", movements.written(about)), works.Sheet(path, pictures)]


# ---------------------------------------------------------------- recipes

@works.maker
def effect(row, folder):
    """effect NAME: pictures and movements below it become a skeleton of light, or one for each language when its name ends in _cn.
    size= its box, 100,100 when left out; box= the room in which each picture is drawn, 190 when left out. fleeting saves pixels of
    what is only seen while it moves."""
    return light(row, row.first(), folder, row.has("fleeting"))


def light(row, name, folder, fleeting=False):
    """The files of an effect of that name, whose pictures and movements stand below the row."""
    box = row.number("box", FRAME)
    unit = unit_of(name) if folder.endswith("effects") else 1
    moves = {inner.first(): inner for inner in row.rows if inner.word == "movement"}
    drawn = [inner for inner in row.rows if inner.word == "picture"]
    known = {inner.first() for inner in drawn}
    for shown in (shown for move in moves.values() for shown in pictured(move) if shown.word not in known):
        shown.fail("the effect has no such picture")
    about = skeleton(moves, unit)
    about["size"] = [movements.number(v * unit) for v in row.numbers("size", (100, 100))]
    about["slots"] = slots(about["bones"], unit, box)
    languages = LANGUAGES if name.endswith("_cn") else LANGUAGES[:1]
    for language in languages:
        path = "%s/%s" % (folder, name[:-2] + language if len(languages) > 1 else name)
        yield works.Text(path + ".xml", movements.written(about))
        yield works.Sheet(path, [picture(inner, inner.pairs(), unit, box, language) for inner in drawn], True, fleeting)
