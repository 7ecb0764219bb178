"""Paints the cast: for each figure the portraits, the full picture and the skeleton, and the rigs that they share."""
import json

import canvas
import effects
import figures
import movements
import works
from shapes import outline

UNIT = .58                      # points of a skeleton for one unit of a figure: a light hero is 150 high
INK = 2.1 / .85                 # width of a skeleton's outline in points; fighters stand on the field at 0.85
MOODS = ("blink", "shout", "hurt", "out")       # the faces that movements ask for
PORTRAIT, BADGE, FULL = (160, 128), (150, 150), (320, 300)
PORTRAIT_FACES, BADGE_FACES = (.6, .74), (.78, .9)      # the smallest and largest scale of a head in them
EDGE = 2                        # what stays free round a portrait's head
SHOULDERS = 7, 18               # how much of a portrait's height lies below the neck: less under a tall hat
FACE, ASIDE = 9, 12             # where a face's middle is, seen from the neck, and how far from it a portrait's middle may lie
CROWN = ("head", "hair", "tip")
LOOK_STEP = .2                  # pixels a unit when only the extent of a drawing is wanted
ROOM = (-340, -420, 700, 620)
TALL_ROOM = (-340, -520, 700, 720)      # which holds even the horns of dragons


def extent(figure, body, ink, room=ROOM):
    """The box that a drawing fills, a little too large: left, top, width, height."""
    box = canvas.image(figure.document(body, room, LOOK_STEP, ink)).getbbox()
    if not box:
        return None
    left, top, right, low = (v / LOOK_STEP for v in box)
    return left + room[0] - 6, top + room[1] - 6, right - left + 12, low - top + 12


class Parts:
    """The sheet of a skeleton: its parts, and of every other face only what differs from the usual one."""

    def __init__(self, path, parts, faces):
        self.path, self.parts, self.faces = path, parts, faces
        self.digest = works.digest("light", *parts, *parts.values(), *faces, *faces.values())

    def files(self):
        return [self.path + ".plist", self.path + ".png"]

    def write(self, root):
        pictures = {name: canvas.image(svg) for name, svg in self.parts.items()}
        for name, svg in self.faces.items():
            pictures[name] = canvas.changed(pictures["head.png"], canvas.image(svg))
        canvas.save_sheet(pictures, root / (self.path + ".plist"), {}, light=True, fleeting=True)


# ---------------------------------------------------------------- skeletons

def runs(figure):
    """Pieces that follow each other on one bone make one picture: [(slot, bone, svg)], back to front."""
    joined = []
    for piece in figure.pieces:
        if joined and joined[-1][0] == piece.bone:
            joined[-1][1].append(piece.svg)
        else:
            joined.append((piece.bone, [piece.svg]))
    slots, taken = [], set()
    for bone, drawn in reversed(joined):
        slot = "head" if bone == figure.look.rig.face[0] and "head" not in taken else bone
        while slot in taken:
            slot += "-back"
        taken.add(slot)
        slots.insert(0, (slot, bone, "".join(drawn)))
    return slots


def skeleton(look):
    figure, unit = figures.Figure(look), UNIT * look.size
    ink, scale = INK / unit, canvas.DENSITY * unit
    others = {mood: figures.Figure(look, mood) for mood in MOODS}
    slots, parts, faces = [], {}, {}
    for slot, bone, svg in runs(figure):
        box = extent(figure, svg, ink)
        if not box:
            continue
        x, y = look.rig.bones[bone].origin
        anchor = [movements.number((-x - box[0]) * unit), movements.number((y - box[1]) * unit)]
        slots.append({"name": slot, "bone": bone, "frame": slot + ".png", "anchor": anchor})
        parts[slot + ".png"] = figure.document(svg, box, scale, ink)
        if slot == "head":
            slots.append({"name": "face", "bone": bone, "frame": "", "anchor": anchor})
            for mood, other in others.items():
                head = next(svg for name, _, svg in runs(other) if name == slot)
                faces["face_%s.png" % mood] = other.document(head, box, scale, ink)
    height = -extent(figure, figure.posed(), ink)[1]
    about = {"rig": rig_file(look), "size": [round(look.rig.room * unit), round(height * unit)], "slots": slots}
    path = "animations/" + look.key
    return [works.Text(path + ".xml", movements.written(about)), Parts(path, parts, faces)]


def rig_file(look):
    size = "" if look.size == 1 else "_%d" % round(look.size * 100)
    return "rig_%s%s.xml" % (look.rig.name, size)


def rig_text(rig, unit):
    bones = [{"name": name, "parent": bone.parent or "", "at": [movements.number(bone.x * unit), movements.number(bone.y * unit)],
              **({"turn": bone.turn} if bone.turn else {})} for name, bone in rig.bones.items()]
    moves = {movement.name: movements.baked(movement, rig, unit) for movement in movements.movements(rig)}
    return movements.written({"bones": bones, "movements": moves})


# ---------------------------------------------------------------- still pictures

def bust(figure, size, faces, whole=False):
    """Head and shoulders, running out of the lower edge: (scale, box). All faces are nearly equally large, between the two scales.
    What a tall hat or wide hair needs beyond that runs out of the other edges, or makes a whole head smaller."""
    rig = figure.look.rig
    left, top, width, _ = extent(figure, figure.posed(bones=CROWN if "head" in rig.bones else None), 3, TALL_ROOM if whole else ROOM)
    middle, free = left + width / 2, (size[0] - 2 * EDGE, size[1] - 2 * EDGE)
    if "near_thigh" not in rig.bones:
        neck, below = rig.portrait, 2
        scale = min(.95, free[0] / width, (free[1] - below) / (neck - top))
    else:
        x, neck = rig.joints({})["head"][4:]
        scale = max(faces[0], min(faces[1], free[0] / width, (free[1] - SHOULDERS[1]) / (neck - top)))
        if whole:
            scale = min(scale, free[0] / width, (free[1] - SHOULDERS[0]) / (neck - top))
        below = max(SHOULDERS[0], min(SHOULDERS[1], free[1] - (neck - top) * scale))
        middle = max(x + FACE - ASIDE, min(x + FACE + ASIDE, middle))
    if whole:
        half = free[0] / scale / 2
        middle = max(left + width - half, min(left + half, middle))
    wide, high = size[0] / scale, size[1] / scale
    return scale, (middle - wide / 2, neck + below / scale - high, wide, high)


def shoulders(figure, without=()):
    """Somebody who sits for a portrait: upright and without limbs. Beasts are drawn whole, but for the bones that are left out."""
    bones = figure.look.rig.bones
    if "near_thigh" not in bones:
        return figure.posed({}, [bone for bone in bones if bone not in without])
    return figure.posed({"torso": -bones["torso"].turn, "head": -bones["head"].turn}, ("torso", *CROWN))


def still(look):
    """The portrait for cards, the one with a ground of its own, and the full picture."""
    figure = figures.Figure(look)
    scale, box = bust(figure, PORTRAIT, PORTRAIT_FACES, whole=True)
    body = shoulders(figure)
    yield works.Picture("textures/iconHead/%s.png" % look.key, figure.document(body, box, canvas.DENSITY * scale, 2.6 / scale))

    scale, box = bust(figure, BADGE, BADGE_FACES)
    left, top, width, height = box
    frame = outline("box %g,%g,%g,%g,%g" % (left, top, width, height, 16 / scale))
    light = figure.pen().keep('<radialGradient id="@" cx=".5" cy=".42" r=".7"><stop stop-color="%s"/><stop offset="1" stop-color="%s"/>'
                              '</radialGradient>' % figures.CAREERS[look.career])
    ground = '<path d="%s" fill="url(#%s)"/>' % (frame, light)
    yield works.Picture("textures/iconHead2/%s2.png" % look.key,
                        figure.document(ground + figure.pen().clip(frame, body), box, canvas.DENSITY * scale, 2.8 / scale))

    whole = extent(figure, figure.posed(), 3)
    scale = min(look.size, (FULL[0] - 4) / whole[2], (FULL[1] - 12) / -whole[1])
    width, height = FULL[0] / scale, FULL[1] / scale
    box = (whole[0] + whole[2] / 2 - width / 2, 8 / scale - height, width, height)
    yield works.Picture("textures/%s_img.png" % look.key, figure.document(figure.posed(), box, canvas.DENSITY * scale, 3))


# ---------------------------------------------------------------- recipes

@works.maker
def figure(row, folder):
    """figure KEY: all pictures of one of the cast."""
    looks = figures.looks()
    if row.first() not in looks:
        row.fail("figures/looks.art doesn't say how %s looks" % row.first())
    look = looks[row.first()]
    with look.row.understood(figures.Look.__doc__):
        return [*still(look), *skeleton(look), *effects.fight(look)]


@works.maker
def bystander(row, folder):
    """bystander KEY: only the skeleton, for who stands in a scene and never fights."""
    return skeleton(figures.looks()[row.first()])


@works.maker
def rigs(row, folder):
    """rigs: the bones and movements that figures share, each rig once, and those of their effects; and a list that tells the game
    whose blows are made of what."""
    kin = {look.key: {"element": look.element, "weapon": look.weapon} for look in figures.looks().values()}
    yield works.Text("animations/cast.json", json.dumps(kin, indent=1) + "\n")
    found = {rig_file(look): look for look in figures.looks().values()}
    for name, look in sorted(found.items()):
        yield works.Text("animations/" + name, rig_text(look.rig, UNIT * look.size))
    lights = {effects.shared_name(look): look for look in figures.looks().values() if effects.fight_moves(look)}
    for name, look in sorted(lights.items()):
        yield works.Text("effects/" + name, effects.shared_text(look))
