"""Ultimates: a hero's greatest moment stands whole in a file of his own. art/ultimates/README.md tells how one is written.

What happens at which moment becomes ultimates/HERO.json, which the fight reads; the names in it are those of src/battle/Timing.h.
"""
import json
import re

import cast
import effects
import figures
import movements
import works

FRAMES_A_SECOND = 24
MOMENT = re.compile(r"([a-z]\w*)([+-]\d+)?")
GROUPS = {"foes": 11, "team": 12, "middle": 13, "team_front": 14, "foes_front": 15}
PLACES = {"hero": {"ptype": 0}, "ground": {"ptype": 4}, "target": {"ptype": 6}, "targets": {"ptype": 6, "all": True},
          **{name: {"ptype": number} for name, number in GROUPS.items()}}
WAYS = ("straight", "thrown", "piercing", "linked")


class Score:
    """When everything of an ultimate happens. Rows name the moments of the hero's movement."""

    def __init__(self, row, body, frames):
        self.effect, self.events, self.lights = row.first() + "_ultimate", [], []
        self.shown = {"skillType": 3, "closer": row.has("near")}
        self.looks = {inner.first() for inner in row.rows if inner.word == "movement"}
        self.moments = {"start": 0, "end": frames}
        for pose in body.rows:
            frame, name = pose.words if pose.word == "moment" else (pose.word, pose.option("is"))
            if name in self.moments:
                pose.fail("there are two moments %r" % name)
            if name:
                self.moments[name] = int(frame)
        for at in row.rows:
            if at.word == "at":
                self.add(at)
        blows = [event["attack"] for event in sorted(self.events, key=lambda e: e["frameNum"]) if "attack" in event]
        for number, blow in enumerate(blows, 1):
            blow["last"] = number == len(blows)
        if row.has("movement"):                         # it answers an action, and so nothing announces it
            self.shown = {"bShow": False, "skillType": 0}
        elif not self.shown.keys() & {"endFrame", "frameNum"}:
            row.fail("nothing says when the field is bright again, or when everybody freezes")

    def add(self, row):
        """at MOMENT: what happens then stands below it."""
        with row.understood(Score.add.__doc__):
            self.now = self.frame(row, row.first())
            event = {}
            for deed in row.rows:
                make = DEEDS.get(deed.word)
                if not make:
                    deed.fail("nothing that can happen; there are " + ", ".join(DEEDS))
                if deed.word in event:
                    deed.fail("it happens twice at this moment")
                with deed.understood(make.__doc__):
                    event.update(make(self, deed) or {})
        if event:
            heard = event.get("heard") != "none" and bool(event.keys() & {"attack", "effect", "heard"})
            if not heard:
                event.pop("heard", None)
            self.events.append({"frameNum": self.now, **event, "sound": heard})

    def still(self):
        """The frame at which a picture shows what is only this hero's: the moment "still", or when his last blow lands."""
        return self.moments.get("still", max((event["frameNum"] for event in self.events if event.keys() & {"attack", "effect"}), default=0))

    def frame(self, row, name):
        found = MOMENT.fullmatch(name)
        if not found or found[1] not in self.moments:
            row.fail("there is no moment %r, only %s" % (name, ", ".join(self.moments)))
        return self.moments[found[1]] + int(found[2] or 0)

    def seconds(self, row, when):
        """From now until a moment; a number is a time of its own."""
        if when[0].isalpha():
            return round((self.frame(row, when) - self.now) / FRAMES_A_SECOND, 4)
        return float(when)

    def look(self, row, name):
        """MOVEMENT of the ultimate's own light, or FILE/MOVEMENT of any other effect."""
        file, _, movement = name.rpartition("/")
        if not file and movement not in self.looks:
            row.fail("the ultimate has no movement %r" % movement)
        return {"animation": file or self.effect, "mov": movement}


def options(row, **names):
    """What a row says of some options, under the names that the fight reads: z=("zorder", int)."""
    return {name: read(row.option(option)) for option, (name, read) in names.items() if row.has(option)}


def point(text):
    return [float(value) for value in text.split(",")]


def sound(score, row):
    """sound KEY: is heard instead of the skill's own; with "none" nothing is."""
    return {"heard": row.first()}


def light(score, row):
    """light MOVEMENT on=hero|ground|target|targets|foes|team|middle|team_front|foes_front pos=x,y z= again=TIMES stays=WHEN"""
    place = PLACES[row.option("on", "hero")]
    look = score.look(row, row.first())
    score.lights.append({"frameNum": score.now, "animName": look["animation"], "effectName": look["mov"], **place,
                         **options(row, pos=("pos", point), z=("zorder", int), again=("pnum", int),
                                   stays=("time", lambda when: score.seconds(row, when)))})


def attack(score, row):
    """attack [MOVEMENT] pos=x,y z= hurts=WHEN instant: a blow at every target, with a light where it lands. Below it may stand a
    missile, with which it lands, and buff MOVEMENT, the light of the buffs that the last blow brings."""
    blow = {}
    if row.words and row.first() != "instant":
        blow["hit"] = {**score.look(row, row.first()), **options(row, pos=("pos", point), z=("zorder", int)), "instant": row.has("instant")}
    if row.has("hurts"):
        blow["delay"] = score.seconds(row, row.option("hurts"))
    for inner in row.rows:
        if inner.word == "missile":
            with inner.understood(missile.__doc__):
                blow["bullet"] = missile(score, inner)
        elif inner.word == "buff":
            look = score.look(inner, inner.first())
            blow["buff"] = {"name": look["animation"], "mov": look["mov"]}
        else:
            inner.fail("a blow has a missile and a buff")
    return {"attack": blow}


def missile(score, row):
    """missile MOVEMENT lands=WHEN back=WHEN way=thrown|piercing|linked from=GROUP to=feet|GROUP start=x,y end=x,y anchor=x,y z= inturn"""
    when = lambda text: score.seconds(row, text)
    end = row.option("to")
    made = {**score.look(row, row.first()), "dis": row.has("inturn"), "eptype": 1 if end == "feet" else GROUPS[end] if end else 0,
            **options(row, lands=("ttime", when), back=("btime", when), way=("mtype", WAYS.index), start=("pos1", point),
                      end=("pos2", point), anchor=("anpos", point), z=("zOrder", int), **{"from": ("sptype", GROUPS.get)})}
    if row.has("back"):                                 # the fight counts the way back from the landing
        made["btime"] = round(made["btime"] - made["ttime"], 4)
    return made


def effect(score, row):
    """effect [MOVEMENT]: whatever the skill does besides its blows happens now, with that light on everybody whom it reaches."""
    return {"effect": score.look(row, row.first()) if row.words else {}}


def hide(score, row):
    """hide WHEN: he can't be seen until then."""
    return {"hide": score.seconds(row, row.first())}


def rush(score, row):
    """rush WHEN SECONDS: he runs to the edge of the screen until then, and comes back in so many seconds."""
    return {"moveHead": {"toTime": score.seconds(row, row.first()), "backTime": float(row.words[1])}}


def jump(score, row):
    """jump home|GROUP: he is somewhere else at once."""
    return {"change_pos": {"home": -1, **GROUPS}[row.first()]}


def carry(score, row):
    """carry MOVEMENT throws=WHEN back=WHEN to=x,y size= with=MOVEMENT: the first target goes up in a light, which is thrown to a
    point of the screen as the other movement"""
    return {"change": {**score.look(row, row.first()), **({"cast": score.look(row, row.option("with"))} if row.has("with") else {}),
                       "castTime": score.seconds(row, row.option("throws")), "delayTime": score.seconds(row, row.option("back")),
                       **options(row, to=("pos", point), size=("scale", float))}}


def copy(score, row):
    """copy MOVEMENT lands=WHEN light=FRAME: a copy of him runs at every target with another of his movements, whose own light begins
    at that frame."""
    return {"newRole": {"animation": score.effect.removesuffix("_ultimate"), "mov": row.first(),
                        "moveTime": score.seconds(row, row.option("lands")),
                        **({"effect": {"frameNum": int(row.number("light"))}} if row.has("light") else {})}}


def targets(score, row):
    """targets, and below it poses as lights have them (FRAME at=x,y size= turn= ease=): everybody whom the skill reaches is thrown,
    pressed or turned, and stands as before when the last one is over."""
    if any(pose.option("ease") == "step" for pose in row.rows):
        row.fail("nobody jumps from pose to pose")
    poses = [{"time": round(frame / FRAMES_A_SECOND, 4), **bone} for frame, bone, _ in effects.Posed(row).poses]
    return {"toss": poses}


def shake(score, row):
    """shake POINTS SECONDS: the ground jolts."""
    return {"shake": {"points": float(row.first()), "seconds": float(row.words[1])}}


def bright(score, row):
    """bright: the shade over everybody else ends, and they move on."""
    score.shown["endFrame"] = score.now


def dark(score, row):
    """dark: the shade begins only now."""
    score.shown["startFrame"] = score.now


def freeze(score, row):
    """freeze: instead of a shade, everybody and all light stand still for a second. What begins now moves."""
    score.shown.update(skillType=2, frameNum=score.now)


DEEDS = {make.__name__: make for make in (sound, light, attack, effect, hide, rush, jump, carry, copy, targets, shake, bright, dark, freeze)}


def played(row, look, name):
    """The hero's movement: rows of poses, or like= one that others have too."""
    source = row.filled({})
    source.words = [name, *row.words]
    if row.has("like"):
        source = movements.fitting(look.rig)[row.option("like")]
    made = movements.baked(movements.Movement(source, look.rig, name), look.rig, cast.UNIT * look.size)
    made.pop("events", None)
    return made


@works.maker
def ultimate(row, folder):
    """ultimate HERO near goes=WAY sound=KEY movement=NAME size= box=: what happens "at" which moment, how his "body" moves, and the
    pictures and movements of his light"""
    key = row.first()
    look = figures.looks()[key]
    bodies = [inner for inner in row.rows if inner.word == "body"]
    if len(bodies) != 1:
        row.fail("it needs one body, the movement of its hero")
    for name in ("goes", "sound"):                      # the tables read them
        row.option(name)
    name = row.option("movement", "ultimate")
    with bodies[0].understood(played.__doc__):
        moves = {name: played(bodies[0], look, name)}
    score = Score(row, bodies[0], moves[name]["frames"])
    yield works.Text("animations/%s_ultimate.xml" % key, movements.written({"figure": key + ".xml", "movements": moves}))
    yield works.Text("ultimates/%s.json" % key, json.dumps(
        {"movement": name, "still": score.still(), "shown": score.shown, "events": score.events, "lights": score.lights}, indent=1) + "\n")
    yield from effects.light(row, score.effect, "effects", fleeting=True)
