"""Rigs: the bones of a figure at rest, and where a pose puts them.

Everyone of the same build who carries a thing in the same way shares one rig, and with it all its movements.
"""
import functools
import math

from rows import read

GUARDED_ARM, GUARDED_FOREARM = (-34, 20), -56       # a shield never hides the face
WAIST = 14                                          # above the hip: there a robe's skirt begins
GRIP = 4                                            # how far below the joint of its hand a thing is held
BOW_TIP = (-24, 78)                                 # where the string is tied, in the bow's own measures


class Bone:
    """A joint: what it hangs on, where (upward), how it is turned at rest, and where the pictures that hang on it have
    their zero point, seen from the joint."""
    __slots__ = ("parent", "x", "y", "turn", "origin")

    def __init__(self, parent, x, y, turn=0, origin=(0, 0)):
        self.parent, self.x, self.y, self.turn, self.origin = parent, x, y, turn, origin


class Rig:
    """Bones by name, each after the one that it hangs on; face is the bone that carries the face, and where on it; a portrait
    of who has no neck is cut at some height, below 0 as in SVG."""
    face = ("head", 0, 0)
    portrait = None

    def __init__(self, name, build, style, room, bones, guarded=False):
        self.name, self.build, self.style, self.room, self.guarded = name, build, style, room, guarded
        self.bones = {"ground": Bone(None, 0, 0), **bones}

    def joints(self, pose):
        """Every joint as an SVG matrix (y downward). A pose gives turns by bone, seen from rest, and for the hip x and y,
        for the ground wide and high."""
        found = {}
        for name, bone in self.bones.items():
            x, y = bone.x, bone.y
            if name == "hip":
                x, y = x + pose.get("x", 0), y + pose.get("y", 0)
            matrix = turned(found.get(bone.parent, (1, 0, 0, 1, 0, 0)), x, -y, bone.turn + pose.get(name, 0))
            if name == "ground":
                wide, high = pose.get("wide", 1), pose.get("high", 1)
                matrix = (wide, 0, 0, high, 0, 0)
            found[name] = matrix
        return found

    def places(self, pose):
        """Where the pictures of every bone lie."""
        found = self.joints(pose)
        return {name: turned(found[name], bone.origin[0], -bone.origin[1], 0) for name, bone in self.bones.items()}


def turned(matrix, x, y, angle):
    a, b, c, d, e, f = matrix
    cos, sin = math.cos(math.radians(angle)), math.sin(math.radians(angle))
    return (a * cos + c * sin, b * cos + d * sin, c * cos - a * sin, d * cos - b * sin, a * x + c * y + e, b * x + d * y + f)


@functools.lru_cache(None)
def rows():
    found = {}
    for row in read("figures/rigs.art"):
        found.setdefault(row.word, {})[row.first()] = row
    return found


def like(build):
    return rows()["person"][build].option("like") if build in rows()["person"] else None


def person(row, hold, shield):
    """The bones of somebody on two legs."""
    hip, neck, half = row.number("hip"), row.number("neck"), row.number("hips")
    (wide, high), (arm, forearm), (thigh, shin) = (row.numbers(n) for n in ("shoulder", "arm", "leg"))
    stance = rows()["stance"][row.option("stance")]
    lean, nod = stance.numbers("lean", (0, 0))
    bones = {"hip": Bone("ground", 0, hip - stance.number("drop")), "torso": Bone("hip", 0, 0, lean),
             "head": Bone("torso", 2, neck, nod), "hair": Bone("head", 0, 0),
             "tip": Bone("head", 0, 100, 0, (0, -100)), "cape": Bone("torso", 0, neck - 6, 0, (0, 6 - neck)),
             "tail": Bone("torso", 0, 0)}
    for side, way in (("near", -1), ("far", 1)):
        a, b, c = hold.numbers(side)
        if shield and side == "far":
            a, b = max(GUARDED_ARM[0], min(GUARDED_ARM[1], a)), max(GUARDED_FOREARM, b)
        leg, foot = stance.numbers(side)
        for name, parent, x, y, turn in (
                ("arm", "torso", way * wide, high, a), ("forearm", side + "_arm", 0, -arm, b), ("hand", side + "_forearm", 0, -forearm, c),
                ("thigh", "hip", way * half, 0, leg), ("shin", side + "_thigh", 0, -thigh, 0), ("foot", side + "_shin", 0, -shin, foot)):
            bones["%s_%s" % (side, name)] = Bone(parent, x, y, turn)
        if side in hold.option("holds", "").split(","):
            bones[side + "_thing"] = Bone(side + "_hand", 0, 0)
    bones["shield"] = Bone("far_hand", 4, 0, -sum(bones["far_" + n].turn for n in ("arm", "forearm", "hand")))
    if row.has("robe"):
        bones.update((name, Bone("torso", 0, WAIST, 0, (0, -WAIST))) for name in ("far_hem", "near_hem"))
    if hold.first() == "bow":
        bones.update(bowstring(row.first()))
    return bones


def thing_size(build):
    """What hands hold is drawn for smaller hands."""
    return 1.2 if build == "giant" else 1.12


def bowstring(build):
    """The two halves of a bow's string, each tied to a tip of the bow, and the arrow on it. The bow lies across its hand."""
    back, high = (v * thing_size(build) for v in BOW_TIP)
    return {"far_string": Bone("far_thing", high, -back - GRIP, 0, (-high, back + GRIP)),
            "far_cord": Bone("far_thing", -high, -back - GRIP, 0, (high, back + GRIP)),
            "far_arrow": Bone("far_thing", 0, 0)}


def creature(row):
    return {r.word: Bone(r.first(), *map(float, r.words[1].split(",")), r.number("turn")) for r in row.rows}


@functools.lru_cache(None)
def rig(build, hold, shield):
    if build in rows()["creature"]:
        row, own = rows()["creature"][build], rows()["hold"].get(hold)
        name, style = ("%s_%s" % (build, hold), own.option("style")) if own else (build, row.option("style"))
        made = Rig(name, build, style, row.number("room"), creature(row))
        if row.has("face"):
            made.face = ("hip", *row.numbers("face"))
        made.portrait = row.number("portrait")
        return made
    row, held = rows()["person"][build], rows()["hold"][hold]
    name = "%s_%s%s" % (build, hold, "_shield" if shield else "")
    return Rig(name, build, held.option("style"), row.number("room"), person(row, held, shield), shield)
