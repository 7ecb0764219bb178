"""Heroes and monsters: puts a figure together from its look (art/figures/looks.art) and the parts it wears.

A figure is a list of pieces, back to front. Each piece hangs on a bone of its rig and is drawn round the joint of that bone,
so the same pieces serve a still picture, a portrait and a skeleton that moves.
"""
import collections
import functools
import math

import drawing
import rigs
from colours import mix, toned
from drawing import Pen
from rows import read, table
from shapes import outline, points, polar, shape, short, soft

PARTS = ("hair", "hats", "weapons", "marks", "bodies", "creatures", "lair")

INK = "#2a1c2e"
SHADOW, RIM = "#4a1060", "#fff4cc"
THINGS = {"ink": INK, "white": "#ffffff", "cream": "#fff3da", "bone": "#fff0d2", "gold": "#ffd24d", "spark": "#fff3b0",
          "steel": "#dfe8f2", "wood": "#a5683f"}
SKINS = {"fair": "#ffdcbf", "tan": "#f3b98c", "brown": "#c98257", "dark": "#8f5740"}
CAREERS = {1: ("#8ecbff", "#2a62cc"), 2: ("#ffb46e", "#d2453a"), 3: ("#cfa8ff", "#6a38c4")}  # the light and the dark of the ground behind a portrait

LAYERS = ("cape", "back", "hairback", "farArm", "farWeapon", "farHand", "farLeg", "nearLeg", "torso", "collar", "skull", "paint",
          "face", "hair", "brow", "hat", "top", "shield", "string", "nearArm", "nearWeapon", "nearHand")
PAIRED = {"Arm": ("arm", "forearm"), "Hand": ("hand",), "Leg": ("thigh", "shin", "foot")}

# eyelids at the outer and the inner corner, brow at its outer and inner end, mouth
MOODS = {"bold": (1, .85, -2, 4, "grin"), "calm": (.66, .7, -1, 0, "smile"), "cheery": (1.05, 1.05, -4, -4, "open"),
         "stern": (.92, .7, -1, 5, "flat"), "sly": (.72, .62, -5, 3, "smirk"), "shy": (.9, 1.05, 3, -4, "small"),
         "sleepy": (.5, .5, 2, -1, "small"), "fierce": (1, .62, -4, 7, "fangs"), "proud": (.7, .8, -4, 0, "smirk"),
         "host": (.72, .8, -2, -1, "none"), "worry": (1.05, 1.1, 2, -6, "none"), "gentle": (.86, .92, -1, -2, "smile"), "jolly": (0, 0, -5, -5, "open"), "shout": (1.05, .75, -3, 7, "open"),
         "hurt": (-1, -1, 2, -2, "ouch"), "out": (-2, -2, 4, -3, "small")}
LAUGHING, SQUEEZED, CLOSED = 0, -1, -2
LIDS = {"hurt": SQUEEZED, "out": CLOSED, "blink": CLOSED}      # for eyes that belong to a creature's own head


# ---------------------------------------------------------------- the pen for living things

class FigurePen(Pen):
    """Paints parts as figures want them: the outline lies below and is as wide as the whole picture needs it."""

    def __init__(self, colours, far=False, mood=None):
        super().__init__(0, 0, colours=colours)
        self.far, self.mood = far, mood

    def colour(self, name):
        base, *tones = name.split(".")
        value = THINGS.get(base) or self.colours.get(base) or base
        if len(value) == 1:
            raise ValueError("whoever wears this gives it no colour %r" % value)
        if self.far and base not in THINGS:
            tones = ["far", *tones]
        return toned(value, tones)

    def shown(self, rows):
        """Some rows belong to some faces only: mood=hurt,out; the face that nobody asked for is called usual."""
        return [row for row in super().shown(rows) if not row.has("mood") or (self.mood or "usual") in row.option("mood").split(",")]

    def limb(self, path, colour, inside="", lit=(-4, -4), rim=None, edge=None):
        """The one way to paint a part: outline, colour, details, then shade and rim light over all of them.
        Both tones are what the same shape leaves free when it is moved a little toward the light, or away from it."""
        rest = self.keep('<path id="@" fill-rule="evenodd" d="M-500-500H500V500H-500Z%s"/>' % path)
        rim = (-lit[0] * .42, -lit[1] * .42) if rim is None else rim
        for (x, y), tone, strength in ((lit, SHADOW, .30), (rim, RIM, .50)):
            if x or y:
                inside += '<use href="#%s" x="%.3g" y="%.3g" fill="%s" opacity="%g"/>' % (rest, x, y, tone, strength)
        # the width of the outline comes from the group round the figure; the colour hides its inner half
        drawn = '<path d="%s" fill="none" stroke="%s"%s/>' % (
            edge or path, self.colour(colour + ".ink"), ' stroke-linecap="butt"' if edge else "")
        return drawn + self.fill(path, colour) + self.clip(path, inside)


@shape
def cog(x, y, outer, inner, count):
    """A toothed wheel."""
    tooth = 360 / count
    return points([polar(x, y, radius, (i + share) * tooth) for i in range(int(count))
                   for share, radius in ((.08, inner), (.2, outer), (.52, outer), (.64, inner))])


def capsule(length, top, bottom, closed=True):
    """A limb from its joint 0,0 to the next joint below it."""
    k = .5523
    low = "M%g,0L%g,%gC%g,%g %g,%g 0,%gC%g,%g %g,%g %g,%gL%g,0" % (
        -top, -bottom, length, -bottom, length + bottom * k, -bottom * k, length + bottom, length + bottom,
        bottom * k, length + bottom, bottom, length + bottom * k, bottom, length, top)
    if not closed:
        return low
    return low + "C%g,%g %g,%g 0,%gC%g,%g %g,%g %g,0Z" % (
        top, -top * k, top * k, -top, -top, -top * k, -top, -top, -top * k, -top)


def part(row, pen):
    """part COLOUR PLACE: lit= shift of its shade, open= pieces of the edge without an outline, at the joint."""
    inside, place = pen.rows(row.rows), row.place()
    if row.has("open"):
        edge = "C".join(soft(place).rstrip("Z").split("C")[:-int(row.number("open"))])
        return pen.limb(outline(place), row.first(), inside, (-2.4, -2), (1.2, -1), edge)
    return pen.limb(outline(place), row.first(), inside, row.numbers("lit", (-4, -4)))


def limb(row, pen):
    """limb COLOUR LENGTH,RADIUS,RADIUS: from joint to joint; with open=1 its upper end has no outline."""
    size, free = [float(v) for v in row.words[1].split(",")], row.has("open")
    return pen.limb(capsule(*size), row.first(), pen.rows(row.rows), (-3, -1), (0, 0) if free else (1.2, -1),
                    capsule(*size, closed=False) if free else None)


def tips(row, pen):
    """tips COLOUR: the ends of the hair take a second colour."""
    if row.first() not in pen.colours:
        return ""
    name = pen.keep('<radialGradient id="@" gradientUnits="userSpaceOnUse" cx="4" cy="-56" r="104">'
                    '<stop offset=".55" stop-color="{0}" stop-opacity="0"/><stop offset=".85" stop-color="{0}"/>'
                    '</radialGradient>'.format(pen.colour(row.first())))
    return '<path d="M-300-300H300V300H-300Z" fill="url(#%s)"/>' % name


def eye_row(row, pen):
    """eye COLOUR X,Y,RX,RY: lids= height at the outer and the inner corner; far=1 for the eye on the far side."""
    lids = [LIDS[pen.mood]] * 2 if pen.mood in LIDS else row.numbers("lids")
    return eye(pen, *[float(v) for v in row.words[1].split(",")], *lids, row.first(), far=row.has("far"))


def lamp(row, pen):
    """lamp COLOUR X,Y,RX,RY PLACE: an eye that glows in a hollow of that shape."""
    x, y, rx, ry = [float(v) for v in row.words[1].split(",")]
    colour, place, side = row.first(), outline(row.place(2)), 1 if row.has("far") else -1
    if pen.mood in LIDS:
        lids = LIDS[pen.mood]
        return closed_eye(pen, x, y, rx * .9, lids, side, "skin.ink", 11) + closed_eye(pen, x, y, rx * .9, lids, side, colour, 4.6)
    wide = 1.25 if pen.mood == "shout" else 1
    light = "".join(pen.fill(outline("oval %g,%g,%g,%g" % (x + dx, y + dy, width * wide, height * wide)), hue) for dx, dy, width, height, hue in (
        (2, -1, rx * .5, ry * .55, colour), (1, -4, rx * .24, ry * .28, "white")))
    return pen.fill(place, "skin.ink") + pen.clip(place, pen.glow(colour, x + 2, y, ry * 1.2 * wide, .9) + light)


FigurePen.words = collections.ChainMap({"part": part, "limb": limb, "tips": tips, "eye": eye_row, "lamp": lamp}, drawing.WORDS)
drawing.AROUND.update((part, limb))


# ---------------------------------------------------------------- faces

def stroke(pen, points, width, colour=INK):
    return pen.line(soft(points, closed=False), colour, width)


def closed_eye(pen, x, y, rx, lids, side, colour="lid", width=4.4):
    if lids == SQUEEZED:
        corners = (x + side * rx * .8, y - 8, x - side * rx * .8, y, x + side * rx * .8, y + 8)
        return stroke(pen, "%g,%g! %g,%g! %g,%g!" % corners, width, colour)
    ends, middle = (3, -7) if lids == LAUGHING else (2, 8)
    return stroke(pen, "%g,%g %g,%g %g,%g" % (x - rx, y + ends, x, y + middle, x + rx, y + ends), width, colour)


def eye(pen, x, y, rx, ry, outer, inner, iris, lash=False, far=False):
    side = 1 if far else -1                         # where the outer corner is
    if outer <= 0:
        return closed_eye(pen, x, y, rx, outer, side)
    a, b = (inner, outer) if far else (outer, inner)
    lid = "M%g,%gC%g,%g %g,%g %g,%g" % (x - rx, y, x - rx, y - ry * 1.34 * a, x + rx, y - ry * 1.34 * b, x + rx, y)
    white = lid + "C%g,%g %g,%g %g,%gZ" % (x + rx, y + ry * 1.3, x - rx, y + ry * 1.3, x - rx, y)

    def spot(dx, dy, width, height, colour):
        place = "oval %g,%g,%g,%g" % (x + 1.4 + dx * rx, y + dy * ry, width * rx, height * ry)
        return pen.fill(outline(place), colour)

    iris = pen.colour(iris)
    inside = spot(0, .03, .84, .94, mix(iris, INK, .62)) + spot(0, .42, .66, .52, iris) + spot(0, .66, .44, .26, iris + ".light")
    inside += spot(0, .06, .36, .42, INK) + pen.line(lid, "#6a4a86", 8, .35)
    inside += spot(-.32, -.34 * min(a, b), .34, .25, "#ffffff") + spot(.36, .46, .16, .13, "#ffffff")
    drawn = pen.fill(white, "#fffdf8") + pen.clip(white, inside) + pen.line(lid, INK, 4)
    if lash:
        end = x + side * rx
        drawn += stroke(pen, "%g,%g %g,%g" % (end, y - 1, end + side * 5, y - 6 * outer), 3.2)
        drawn += stroke(pen, "%g,%g %g,%g" % (end - side * 1.5, y - 6 * outer, end + side * 3, y - 12 * outer), 2.4)
    return drawn


def expression(look, mood):
    """The five values of a mood; who blinks keeps everything else."""
    return (CLOSED, CLOSED, *MOODS[look.mood][2:]) if mood == "blink" else MOODS[mood]


def face(look, pen, mood):
    outer, inner, _, _, mouth = expression(look, mood)
    cheek = mix(look.colours["face"], look.cheek, .42)
    drawn = pen.fill(outline("oval -8,-25,9,5.5"), cheek, .55) + pen.fill(outline("oval 45,-25,6,5.5"), cheek, .55)
    drawn += eye(pen, 3, -42, 12, 16, outer, inner, "eye", look.lash) + eye(pen, 38, -42, 9.6, 15.5, outer, inner, "eye", look.lash, True)
    mouth, nose = (pen.rows(kit()[name][0].rows) for name in ("mouth." + mouth, "nose." + look.nose))
    if look.nose == "beak":
        return drawn + nose
    return drawn + (pen.place(mouth, 0, 5) + nose if look.nose == "boar" else nose + mouth)


def brows(look, pen, mood):
    _, _, outer, inner, _ = expression(look, mood)
    near = "-10,%g 1,%g 12,%g" % (-62 + outer, -65.5 + (outer + inner) / 2, -62 + inner)
    far = "30,%g 39,%g 47,%g" % (-62 + inner, -64.5 + (outer + inner) / 2, -61 + outer)
    return "".join(stroke(pen, place, 4.6, look.brow + ".ink") for place in (near, far))


# ---------------------------------------------------------------- looks

class Look:
    """KEY MOOD: how somebody of the cast looks; the rows below it are what they wear, each with its colours. art/figures/README.md
    tells the options; weapon and build come from the cast list and stand in rigs.art."""

    def __init__(self, row, member):
        self.key, self.row = row.word, row
        self.career, self.weapon, self.build = int(member["career"]), member["weapon"], row.option("build", member["build"])
        self.element = member["element"]
        self.mood = row.first()
        self.wears = row.rows
        main = row.option("main", "#8a8a9a")
        self.colours = {name: row.option(name, default) for name, default in (
            ("skin", "fair"), ("eye", "#4a7fd0"), ("main", main), ("second", main), ("trim", "#f2b53c"), ("leather", "#96583a"),
            ("pants", mix(main, "#3a2a56", .55)))}
        skin = self.colours["skin"] = SKINS.get(self.colours["skin"], self.colours["skin"])
        self.colours.update(face=row.option("face", skin), crack=row.option("crack", toned(skin, ["shade", "shade"])),
                            hollow=row.option("hollow", INK), lid=row.option("lid", INK))
        hair = [worn.first() for worn in self.wears if worn.word.startswith("hair.") and worn.words]
        self.brow = row.option("brow", hair[0] if hair else "#5a3a2e")
        self.lash, self.cheek = row.has("lash"), row.option("cheek", "#f0486a")
        beast = "beast" if self.build == "beast" else "human"
        self.head, self.nose = row.option("head", beast), row.option("nose", beast)
        self.shield = any(worn.word.startswith("shield.") for worn in self.wears)
        self.hold = row.option("hold", self.weapon)
        self.size = row.number("size", 1)
        self.rig = rigs.rig(self.build, self.hold, self.shield)


@functools.lru_cache(None)
def kit():
    """All parts by name: {name: [row, ...]}; a part may consist of several pictures on several bones."""
    parts = {}
    for family in PARTS:
        for row in read("figures/%s.art" % family):
            parts.setdefault(row.word, []).append(row)
    return parts


@functools.lru_cache(None)
def looks():
    """Every figure by its key."""
    cast = {line["key"]: line for line in table("cast.tsv")}
    extra = {"career": 2, "weapon": "none", "element": "fire", "build": "tyrant"}
    found = {}
    for row in read("figures/looks.art"):
        with row.understood(Look.__doc__):
            found[row.word] = Look(row, cast.get(row.word) or {k: row.option(k, v) for k, v in extra.items()})
    return found


def body(build):
    """The parts of a body; what it has no part of its own for comes from the body it is like. A part without rows keeps that away."""
    own, like = kit().get("body." + build, []), rigs.like(build)
    taken = {tuple(row.words[:2]) for row in own}
    borrowed = [row for row in kit().get("body.%s" % like, []) if tuple(row.words[:2]) not in taken]
    return [row for row in own if row.rows] + borrowed


# ---------------------------------------------------------------- pieces

class Piece:
    """One drawn part: its place in the order, its bone, and SVG with the bone's joint at 0,0."""
    __slots__ = ("order", "bone", "svg")

    def __init__(self, layer, bone, svg):
        self.order, self.bone, self.svg = LAYERS.index(layer), bone, svg


class Figure:
    """A look put together: its pieces for one mood, and the definitions that they share."""

    def __init__(self, look, mood=None):
        self.look, self.shared, self.pieces, self.mood = look, {}, [], mood
        mood = look.mood != "-" and (mood or look.mood)
        bone, x, y = look.rig.face
        self.wear(body(look.build), [look.colours[name] for name in ("main", "second", "trim")])
        if look.head != "none":
            self.wear(kit()["head." + look.head], [])
        if mood:
            self.add("face", bone, self.pen().place(face(look, self.pen(), mood), x, -y))
            if look.brow != "none":
                self.add("brow", bone, self.pen().place(brows(look, self.pen(), mood), x, -y))
        for worn in look.wears:
            with worn.understood("The parts that somebody can wear stand in art/figures/."):
                self.wear(kit()[worn.word], worn.words)
        self.pieces.sort(key=lambda piece: piece.order)

    def pen(self, colours=(), far=False):
        pen = FigurePen({**self.look.colours, **dict(zip("abcd", colours))}, far, self.mood)
        pen.kept = self.shared
        return pen

    def add(self, layer, bone, svg):
        self.pieces.append(Piece(layer, bone, svg))

    def wear(self, pictures, colours):
        big = rigs.thing_size(self.look.build)
        for row in pictures:
            layer, bone = row.words[:2]
            if layer in PAIRED:
                for side in ("far", "near"):
                    self.add(side + layer, side + "_" + bone, self.pen(colours, side == "far").rows(row.rows))
            elif layer in ("Weapon", "string"):
                drawn = self.pen(colours).rows(row.rows)
                drawn = '<g transform="translate(0 %g) rotate(90) scale(%g)">%s</g>' % (rigs.GRIP, big, drawn)
                for side in ("far", "near"):
                    if side + "_thing" in self.look.rig.bones:
                        self.add(side + layer if layer == "Weapon" else layer, side + "_" + bone, drawn)
            else:
                drawn = self.pen(colours).rows(row.rows)
                self.add(layer, bone, '<g transform="scale(%g)">%s</g>' % (big, drawn) if layer == "shield" else drawn)

    def document(self, body, box, scale, ink):
        """The picture of what lies in box (left, top, width, height), with outlines ink wide."""
        left, top, width, height = box
        kept = "".join(element.replace('"@"', '"%s"' % name) for element, name in self.shared.items())
        return ('<svg xmlns="http://www.w3.org/2000/svg" width="%d" height="%d" viewBox="%s %s %s %s" stroke-width="%s" '
                'stroke-linecap="round" stroke-linejoin="round"><defs>%s</defs>%s</svg>') % (
                    math.ceil(width * scale), math.ceil(height * scale), *map(short, (left, top, math.ceil(width * scale) / scale,
                    math.ceil(height * scale) / scale)), short(2 * ink), kept, body)

    def posed(self, pose=None, bones=None):
        """All pieces where a pose puts them, feet at 0,0; bones picks some of them."""
        places = self.look.rig.places(pose or {})
        return "".join('<g transform="matrix(%s)">%s</g>' % (" ".join("%.4g" % v for v in places[piece.bone]), piece.svg)
                       for piece in self.pieces if not bones or piece.bone in bones)
