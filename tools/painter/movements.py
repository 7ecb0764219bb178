"""Movements: turns the poses of art/figures/movements.art into the keys of a rig's bones.

Feet stay on the ground by themselves, and what hangs loose (hair, capes, tails) swings after the body like a pendulum, so
that a new movement needs poses of back, arms and legs only.
"""
import functools
import json
import math
import re

import held
import rigs
from rows import read

SHORT = {side[0] + letter: "%s_%s" % (side, bone) for side in ("near", "far") for letter, bone in (
    ("a", "arm"), ("f", "forearm"), ("h", "hand"), ("l", "thigh"), ("k", "shin"), ("t", "foot"))}
PLAIN = {"x": 0, "y": 0, "up": 0, "wide": 1, "high": 1, "flat": 0, "pull": 0}
PRESSED = .5                         # how much narrower a cape gets below who lies on it
TURN = re.compile(r"([a-z_]+?)([+-]\d+(?:\.\d+)?)")
EASES = {"line": lambda t: t, "in": lambda t: t * t, "out": lambda t: t * (2 - t), "both": lambda t: t * t * (3 - 2 * t),
         "step": lambda t: 0}

# what swings: which way it points (down 1, up -1), how much it hangs by its weight, how far it goes at most
LOOSE = {"hair": (1, .25, 17), "cape": (1, .45, 34), "tail": (1, .15, 26), "tip": (-1, 0, 16), "near_hem": (1, 0, 9),
         "far_hem": (1, 0, 9)}
STIFFNESS, DAMPING, PUSH, DRAG = .22, .26, .34, .5
SOLE = ((-12, -14), (20, -14))       # heel and toe, seen from the ankle
STRIDE, UPRIGHT = .55, .8            # how far a skirt turns with the leg below it, and against the back above it
HEIGHT = 40                          # of a thing that falls: a change of its height counts as much as one of its place


class Movement:
    """One movement's rows, read for a rig: complete poses at its key frames. Its name may differ when another one is like it."""

    def __init__(self, row, rig, name=None):
        self.name, self.frames = name or row.first(), int(row.words[1])
        self.loop, self.wind, self.stray = row.has("loop"), row.number("wind"), row.number("stray")
        shielded = not any(r.word == "gone" and r.words[1] == "shield" for r in row.rows)
        self.keys = [(int(r.word), r.first("line"), pose(r, rig, shielded)) for r in row.rows if r.word.isdigit()]
        self.events = [{"frame": int(r.first()), "name": r.words[1].replace(row.first().capitalize(), self.name.capitalize())}
                       for r in row.rows if r.word == "at"]
        self.gone = [(int(r.first()), r.words[1], r.word == "back") for r in row.rows if r.word in ("gone", "back")]
        self.dropped = next(((int(r.first()), float(r.words[1])) for r in row.rows if r.word == "drop"), None)
        self.faces = [(int(r.first()), r.words[1] if len(r.words) > 1 else "") for r in row.rows if r.word == "face"]

    def around(self, frame):
        """The keys before and after a frame, and how far the way between them is gone."""
        after = next((i for i, key in enumerate(self.keys) if key[0] > frame), len(self.keys) - 1)
        before = max(0, after - 1)
        (begin, ease, a), (end, _, b) = self.keys[before], self.keys[after]
        return a, b, EASES[ease](max(0, min(1, (frame - begin) / max(1, end - begin))))

    def pose_at(self, frame):
        a, b, share = self.around(frame)
        return {name: a[name] + (b[name] - a[name]) * share for name in a if name != "grounded"}


def pose(row, rig, shielded):
    """A row's complete pose: turns seen from rest by bone, and the plain values."""
    turns = {name: 0 for name in rig.bones}
    values = {**PLAIN, "grounded": "near_foot" in rig.bones and not row.has("y") and rig.build not in FLOATING}
    pointing = {}
    for name, value in row.pairs().items():
        if name in PLAIN:
            values[name] = float(value)
        elif name in ("nw", "fw"):
            pointing[name] = float(value)
        else:
            bone = SHORT.get(name, name)
            if bone in turns:
                turns[bone] = float(value) - rig.bones[bone].turn
    for word in row.words[1:]:
        name, value = TURN.fullmatch(word).groups()
        if name in ("nw", "fw"):
            pointing[name] = resting(rig, name) + float(value)
        elif SHORT.get(name, name) in turns:
            turns[SHORT.get(name, name)] += float(value)
    if "shield" in turns:
        steady_shield(rig, turns, shielded)
    for name, angle in pointing.items():
        point(rig, turns, "near" if name == "nw" else "far", angle)
    return {**turns, **values}


FLOATING = ("ghost", "spirit")


def steady_shield(rig, turns, seen):
    """A shield hangs upright whatever its arm does. As long as it is seen, its arm never holds it before the face."""
    if rig.guarded and seen:
        for bone, (low, high) in (("far_arm", rigs.GUARDED_ARM), ("far_forearm", (rigs.GUARDED_FOREARM, 45))):
            rest = rig.bones[bone].turn
            turns[bone] = max(low, min(high, rest + turns[bone])) - rest
    turns["shield"] = -sum(turns["far_" + name] for name in ("arm", "forearm", "hand"))


def chain(side):
    return ("hip", "torso", side + "_arm", side + "_forearm", side + "_hand")


def resting(rig, name):
    """Where a hand's thing points at rest."""
    return sum(rig.bones[bone].turn for bone in chain("near" if name == "nw" else "far") if bone in rig.bones)


def point(rig, turns, side, angle):
    """Turns a hand so that what it holds points somewhere on the screen."""
    hand = side + "_hand"
    if hand in turns and not (side == "far" and rig.guarded):
        turns[hand] = 0
        turns[hand] = angle - sum(turns[bone] + rig.bones[bone].turn for bone in chain(side))


# ---------------------------------------------------------------- what moves by itself

def grounded_height(rig, turns):
    """How far the hip must rise or sink so that the lower foot stands on the ground."""
    found = rig.joints({**turns, "x": 0, "y": 0, "wide": 1, "high": 1})
    size = rig.bones["near_shin"].y / -24
    lowest = max(f + b * x * size - d * y * size for side in ("near", "far") for x, y in SOLE
                 for _, b, _, d, _, f in [found[side + "_foot"]])
    return lowest


def heights(movement, rig):
    """The hip's place at every frame."""
    level = grounded_height(rig, {}) if "near_foot" in rig.bones else 0
    places = []
    for frame in range(movement.frames + 1):
        a, b, share = movement.around(frame)
        now = movement.pose_at(frame)

        def height(pose):
            return grounded_height(rig, pose) - level if pose["grounded"] else pose["y"]

        if a["grounded"] and b["grounded"]:
            y = grounded_height(rig, now) - level
        else:
            y = height(a) + (height(b) - height(a)) * share
        places.append((now["x"], y + now["up"]))
    return places


def swing(movement, rig, frames, bone):
    """How far a loose thing hangs off its rest at every frame: a pendulum dragged by its joint. frames= all joints of each."""
    way, weight, most = LOOSE[bone]
    joints = [(e, f, math.degrees(math.atan2(b, a)) - rig.bones[bone].turn) for a, b, _, _, e, f in (frame[bone] for frame in frames)]
    angle = speed = 0
    rest_lean = rig.joints({})[bone]
    lean = math.degrees(math.atan2(rest_lean[1], rest_lean[0])) - rig.bones[bone].turn
    found, count = [0], movement.frames
    for step in range(count * (5 if movement.loop else 1)):
        i = step % count
        before = joints[(i - 1) % count if movement.loop else max(0, i - 1)]
        here, after = joints[i], joints[i + 1]
        pull = after[0] - 2 * here[0] + before[0]
        turn = after[2] - here[2]
        tilt = here[2] - lean
        aim = -weight * tilt * max(0, 1 - abs(tilt) / 70) + movement.wind * (1 if way > 0 else -.5)     # who lies, lies on it
        speed += STIFFNESS * (aim - angle) - DAMPING * speed + way * PUSH * pull
        angle += speed - DRAG * turn * .5
        found.append(most * math.tanh(angle / most))
    if movement.loop:
        found = found[-count - 1:]
        found[0] = found[-1]
    elif movement.name != "die":                    # everything else ends as it began, so that nothing jumps
        for i in range(count + 1):
            found[i] *= min(1, (count - i) / 8)
    return found


def stride(movement, bone):
    """How far the near or the far half of a skirt is turned at every frame: it follows its leg and hangs down from a bent back."""
    leg = bone.replace("hem", "thigh")
    poses = (movement.pose_at(i) for i in range(movement.frames + 1))
    return [STRIDE * pose[leg] - UPRIGHT * pose["torso"] for pose in poses]


# ---------------------------------------------------------------- keys

def number(value, digits=1):
    value = round(value, digits)
    return int(value) if value == int(value) else value


def thinned(values, tolerance):
    """The frames at which a track needs a key, so that straight ways between them stay close to it."""
    keep = {0, len(values) - 1}
    open_parts = [(0, len(values) - 1)]
    while open_parts:
        a, b = open_parts.pop()
        worst, at = tolerance, None
        for i in range(a + 1, b):
            share = (i - a) / (b - a)
            off = max(abs(v - (p + (q - p) * share)) for v, p, q in zip(values[i], values[a], values[b]))
            if off > worst:
                worst, at = off, i
        if at is not None:
            keep.add(at)
            open_parts += [(a, at), (at, b)]
    return sorted(keep)


def straight(values, tolerance, make):
    """Keys with straight ways between them; nothing when the track rests."""
    if all(abs(v) < tolerance for value in values for v in value):
        return []
    return [{"frame": i, **make(values[i])} for i in thinned(values, tolerance)]


def posed_track(movement, make):
    """Keys at the movement's own frames with their eases; nothing when all of them are at rest."""
    track = []
    for frame, ease, pose in movement.keys:
        key = {"frame": frame, **make(pose)}
        if ease != "line":
            key["ease"] = ease
        track.append(key)
    return track if any(set(key) - {"frame", "ease"} for key in track) else []


def turn_of(bone):
    return lambda pose: {"turn": number(pose[bone])} if abs(pose[bone]) >= .05 else {}


def stretch(pose):
    return {"scale": [number(pose["wide"], 3), number(pose["high"], 3)]} if (pose["wide"], pose["high"]) != (1, 1) else {}


def cape_key(value):
    angle, pressed = value
    return {"turn": number(angle), **({"scale": [number(1 - PRESSED * pressed / 20, 2), 1]} if pressed else {})}


def fallen_key(unit):
    return lambda v: {"at": [number(v[0] * unit), number(v[1] * unit)], "turn": number(v[2]), "scale": [1, number(v[3] / HEIGHT, 2)]}


def drawn_bow(movement, unit):
    """The keys of the arrow on a bow and of both halves of its string."""
    def half(way):
        def key(pose):
            turn, longer = held.string(pose["pull"])
            return {"turn": number(way * turn), "scale": [number(longer, 3), 1]} if pose["pull"] else {}
        return posed_track(movement, key)

    return {"far_string": half(1), "far_cord": half(-1),
            "far_arrow": posed_track(movement, lambda pose: {"at": [0, number(pose["pull"] * unit)]} if pose["pull"] else {})}


def baked(movement, rig, unit):
    """The movement as a skeleton file has it; unit is the size of the parts' measures in points."""
    places = heights(movement, rig)
    frames = [rig.joints({**movement.pose_at(i), **dict.fromkeys(LOOSE, 0), "x": x, "y": y}) for i, (x, y) in enumerate(places)]
    bones = {"ground": posed_track(movement, stretch)}
    hip = straight(places, .7, lambda v: {"at": [number(v[0] * unit), number(v[1] * unit)]})
    if any(pose["hip"] for _, _, pose in movement.keys):
        turns = [(*places[i], movement.pose_at(i)["hip"]) for i in range(movement.frames + 1)]
        hip = straight(turns, .7, lambda v: {"at": [number(v[0] * unit), number(v[1] * unit)], "turn": number(v[2])})
    bones["hip"] = hip
    for bone in rig.bones:
        if bone == "cape":
            angles = zip(swing(movement, rig, frames, bone), (movement.pose_at(i)["flat"] * 20 for i in range(movement.frames + 1)))
            bones[bone] = straight(list(angles), .8, cape_key)
        elif bone in LOOSE:
            angles = swing(movement, rig, frames, bone)
            if bone.endswith("_hem"):
                angles = map(sum, zip(angles, stride(movement, bone)))
            bones[bone] = straight([(v,) for v in angles], .8, lambda v: {"turn": number(v[0])})
        elif bone in held.GROUND and movement.dropped:
            hands = [frame[bone] for frame in frames]
            path = [(x, y, turn, HEIGHT * high) for x, y, turn, high in held.falling(hands, *movement.dropped, held.GROUND[bone])]
            bones[bone] = straight(path, .8, fallen_key(unit))
        elif bone not in bones:
            bones[bone] = posed_track(movement, turn_of(bone))
    if "far_arrow" in rig.bones:
        bones.update(drawn_bow(movement, unit))
    made = {"frames": movement.frames, "loop": movement.loop, "bones": {name: keys for name, keys in bones.items() if keys}}
    if movement.stray:
        made["stray"] = movement.stray
    if movement.faces:
        shown = [{"frame": frame, "show": "face_%s.png" % mood if mood else ""} for frame, mood in movement.faces]
        made["slots"] = {"face": shown if shown[0]["frame"] == 0 else [{"frame": 0, "show": ""}, *shown]}
    for frame, bone, back in movement.gone:
        track = made.setdefault("slots", {}).setdefault(bone, [{"frame": 0}])
        track.append({"frame": frame} if back else {"frame": frame, "show": ""})
    if movement.events:
        made["events"] = movement.events
    return made


def written(about):
    """A skeleton file's text with one slot, bone or movement a line, so that it can be read and compared."""
    text = json.dumps(about)
    for mark in ('{"name"', '"slots": [', '"bones": [', '"movements"', '{"frames"'):
        text = text.replace(mark, "\n" + mark)
    return text + "\n"


@functools.lru_cache(None)
def rows():
    return read("figures/movements.art")


def fitting(rig):
    """The rows of the movements that fit a rig by name: what is made for its body or its way of fighting comes before what is made
    for all."""
    chosen = {}
    for row in rows():
        wanted = row.option("for", "").split(",")
        if rig.build in wanted or rig.style in wanted or wanted == [""] and "near_thigh" in rig.bones:
            if wanted != [""] or row.first() not in chosen:
                chosen[row.first()] = row
    return chosen


def movements(rig):
    chosen = fitting(rig)
    return [Movement(chosen[row.option("like", name)], rig, name) for name, row in chosen.items()]
