"""The pen: it turns rows into SVG. Every drawing word of the recipes is a function that is given a row and the pen.

    @word
    def lamp(row, pen):
        return pen.fill(oval(*row.numbers("at"), 7), "gold")

Units are points, y grows downward, angles turn clockwise, light falls from the upper left.
"""
import contextlib
import math

from colours import INK, downward, gradient, toned
from shapes import outline, short

WORDS = {}
AROUND = set()    # the words that something may stand below
LIBRARY = {}      # shapes that recipes name with "use": {name: row}
PALETTE = {}      # {name: flat colour or gradient}
EVERYTHING = "M-2000-2000H4000V4000H-2000Z"


def word(function):
    """Makes a function a word of the recipes; a trailing underscore keeps Python's own names free."""
    WORDS[function.__name__.strip("_")] = function
    return function


def around(function):
    """As word, for one that does something with the rows below it."""
    AROUND.add(function)
    return word(function)


class Pen:
    """Draws one picture: knows its size and language, and collects the gradients and clips that it needs."""
    words = WORDS

    def __init__(self, width, height, language="cn", colours=None):
        self.width, self.height, self.language = width, height, language
        self.colours = dict(colours or {})
        self.slice = None           # borders that stay unstretched, in points
        self.room = width - 6       # how wide a caption may get
        self.turned = 0             # how far what is drawn now is turned: the light isn't
        self.flipped = False        # and whether it is mirrored
        self.tier = 1               # which make of a thing is drawn: rows with in= belong to some only
        self.manner = {}            # options that all parts of a thing share
        self.edge = 5.4             # width of the outline round a thing
        self.kept = {}

    # ---- what the parts share

    def keep(self, element):
        """Puts a definition (its id written "@") into the picture once, and gives its id."""
        return self.kept.setdefault(element, "d%d" % len(self.kept))

    def colour(self, name):
        """A colour as SVG wants it: "gold", "#ffcc00", "main.shade", "#ffffff>#c9791b"."""
        base, *tones = name.split(".")
        own = self.colours.get(base, base)
        value = downward(own) if ">" in own else PALETTE.get(own, own)
        if value[0] == "<":
            return "url(#%s)" % self.keep(value)
        return toned(value, tones)

    def document(self, body, scale=1):
        kept = "".join(element.replace('"@"', '"%s"' % name) for element, name in self.kept.items())
        return ('<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 %s %s" width="%d" height="%d" '
                'font-family="Noto Sans CJK SC" font-weight="bold"><defs>%s</defs>%s</svg>') % (
                    short(self.width), short(self.height), round(self.width * scale), round(self.height * scale), kept, body)

    # ---- the few ways to put colour on it

    def rows(self, rows):
        return "".join(self.row(row) for row in self.shown(rows))

    def shown(self, rows):
        """The rows that belong to the make that is drawn: in=3 to the third, in=4-6 to some, in=7- to the seventh and later."""
        return [row for row in rows if not row.has("in") or within(self.tier, row.option("in"))]

    @contextlib.contextmanager
    def turning(self, angle, flip=False):
        """What is drawn meanwhile will be turned, and mirrored before that."""
        before = self.turned, self.flipped
        self.turned += -angle if self.flipped else angle
        self.flipped ^= flip
        yield
        self.turned, self.flipped = before

    def row(self, row):
        if row.word not in self.words:
            row.fail("no such drawing word")
        draw = self.words[row.word]
        if row.rows and draw not in AROUND:
            row.rows[0].fail("nothing can stand below %r: each part of a picture has a line of its own" % row.word)
        with row.understood(draw.__doc__):
            return draw(row, self) or ""

    def fill(self, path, colour, opacity=1, join=False):
        """What overlaps in one path is a hole, unless it is joined."""
        return '<path d="%s" fill="%s"%s%s/>' % (
            path, self.colour(colour), faint(opacity, "fill-opacity"), "" if join else ' fill-rule="evenodd"')

    def line(self, path, colour, width, opacity=1, ends="round"):
        return '<path d="%s" fill="none" stroke="%s" stroke-width="%s"%s stroke-linecap="%s" stroke-linejoin="round"/>' % (
            path, self.colour(colour), short(width), faint(opacity, "stroke-opacity"), ends)

    def clip(self, path, inside):
        name = self.keep('<clipPath id="@"><path clip-rule="evenodd" d="%s"/></clipPath>' % path)
        return '<g clip-path="url(#%s)">%s</g>' % (name, inside) if inside else ""

    def blur(self, inside, amount):
        name = self.keep('<filter id="@" x="-50%%" y="-50%%" width="200%%" height="200%%">'
                         '<feGaussianBlur stdDeviation="%s"/></filter>' % short(amount))
        return '<g filter="url(#%s)">%s</g>' % (name, inside)

    def glow(self, colour, x, y, radius, strength=1):
        colour = self.colour(colour)
        stops = "".join('<stop offset="%g" stop-color="%s" stop-opacity="%.3g"/>' % (at, colour, o * strength)
                        for at, o in ((0, 1), (.4, .42), (.7, .12), (1, 0)))
        name = self.keep('<radialGradient id="@">%s</radialGradient>' % stops)
        return '<circle cx="%s" cy="%s" r="%s" fill="url(#%s)"/>' % (*map(short, (x, y, radius)), name)

    def part(self, path, colour, inside="", shade=.26, light=.5, lit=(-3, -3.6), rim=(1.5, 1.8), line=1.6, ink=INK,
             dark="#2a0f4a"):
        """The one way to paint a part: its colour, its details, then shade and rim light over them, then its line.
        Both tones are what the same shape leaves free when it is moved a little toward the light, or away from it."""
        for (x, y), tone, strength in ((lit, dark, shade), (rim, "#ffffff", light)):
            if strength:
                x, y = turned(x, y, -self.turned)
                x = -x if self.flipped else x
                inside += '<path transform="translate(%s %s)" fill="%s" fill-opacity="%s" fill-rule="evenodd" d="%s%s"/>' % (
                    short(x), short(y), self.colour(tone), short(strength), EVERYTHING, path)
        drawn = self.fill(path, colour) + self.clip(path, inside)
        return drawn + (self.line(path, ink, line) if line else "")

    def place(self, inside, x=0, y=0, turn=0, scale=1, middle=(0, 0)):
        """Moves, turns and scales what was drawn; it turns and scales about its middle."""
        steps = ["translate(%s %s)" % (short(x), short(y))] if x or y else []
        if turn:
            steps.append("rotate(%s %s %s)" % (short(turn), *map(short, middle)))
        if scale != 1:
            steps.append("translate(%s %s) scale(%.4g)" % (*(short(m * (1 - scale)) for m in middle), scale))
        return '<g transform="%s">%s</g>' % (" ".join(steps), inside) if steps else inside

    def use(self, name, x=0, y=0, size=64, colours=(), tier=None):
        """A shape of the library with its upper left corner at x, y; the library draws on a 64 x 64 grid.
        Colours by name take the place of the shape's own; the tier tells which make of the thing it is."""
        before = self.colours, self.tier
        given = {name: self.colours.get(colour, colour) for name, colour in dict(colours).items()}
        self.colours, self.tier = {**self.colours, **given}, self.tier if tier is None else tier
        drawn = self.rows(LIBRARY[name].rows)
        self.colours, self.tier = before
        return self.place(drawn, x, y, scale=size / 64)


def within(tier, text):
    """3 is one tier, 4-6 are some, 7- is the seventh and all later ones."""
    first, dash, last = text.partition("-")
    return int(first) <= tier <= int(last or (999 if dash else first))


def faint(opacity, name):
    return "" if opacity == 1 else ' %s="%s"' % (name, short(opacity))


def turned(x, y, angle):
    t = math.radians(angle)
    return x * math.cos(t) - y * math.sin(t), x * math.sin(t) + y * math.cos(t)


# ---------------------------------------------------------------- the words that draw shapes

def part_options(row):
    """Options of a part: shade, light, line, ink, and lit=x,y, the way its shade is moved."""
    options = {name: row.number(name, None) for name in ("shade", "light", "line")}
    options.update({name: tuple(row.numbers(name)) or None for name in ("lit", "rim")})
    options.update({name: row.option(name) for name in ("ink", "dark")})
    return {name: value for name, value in options.items() if value is not None}


@around
def part(row, pen):
    """part COLOUR PLACE: a part with shade, rim light and line; rows below it lie inside it."""
    return pen.part(outline(row.place()), row.first(), pen.rows(row.rows), **{**pen.manner, **part_options(row)})


@word
def fill(row, pen):
    """fill COLOUR PLACE: flat, o= opacity; edge=COLOUR,WIDTH draws a line round it. Where its shapes overlap is a hole, unless
    join=yes."""
    path, colour = outline(row.place()), row.first()
    edge = row.option("edge", "").split(",")
    return pen.fill(path, colour, row.number("o", 1), row.has("join")) + (pen.line(path, edge[0], float(edge[1])) if edge[0] else "")


@word
def line(row, pen):
    """line COLOUR PLACE: w= width, o= opacity, ends=butt; dash=LONG,GAP,..."""
    path = outline(row.place(), closed=False)
    drawn = pen.line(path, row.first(), row.number("w", 2), row.number("o", 1), row.option("ends", "round"))
    dash = row.option("dash")
    return drawn.replace("<path ", '<path stroke-dasharray="%s" ' % dash.replace(",", " ")) if dash else drawn


@word
def glow(row, pen):
    """glow COLOUR x,y,radius: light that fades outward, o= opacity in the middle."""
    return pen.glow(row.first(), *map(float, row.words[1].split(",")), row.number("o", 1))


@around
def clip(row, pen):
    """clip PLACE: the rows below it show only inside the place."""
    return pen.clip(outline(row.place(0)), pen.rows(row.rows))


@around
def at(row, pen):
    """at x,y: moves the rows below it; turn=, scale=, o=, flip turns them left to right."""
    x, y = map(float, row.first("0,0").split(","))
    turn = row.number("turn")
    with pen.turning(turn, row.has("flip")):
        inside = pen.rows(row.rows)
    if row.has("flip"):
        inside = '<g transform="scale(-1 1)">%s</g>' % inside
    drawn = pen.place('<g>%s</g>' % inside, x, y, turn, row.number("scale", 1))
    return drawn if not row.has("o") else '<g opacity="%s">%s</g>' % (row.option("o"), drawn)


@around
def upon(row, pen):
    """upon x,y,radius turn=: stands the rows below it on a circle, as the buildings stand on their planet."""
    x, y, radius = map(float, row.first().split(","))
    turn = row.number("turn")
    with pen.turning(turn):
        inside = pen.place(pen.rows(row.rows), 0, -radius, scale=row.number("scale", 1))
    return pen.place("<g>%s</g>" % inside, x, y, turn)


@around
def thing(row, pen):
    """thing: its parts with one thick outline round all of them. turn=, scale= about middle=x,y; outline= its width.
    Options of a part stand here for all parts in it."""
    return outlined(row, pen, part_options(row), row.option("ink", INK), row.number("outline", pen.edge))


def outlined(row, pen, manner, ink, width):
    """The rows below a row as one thing: its parts are painted in that manner, over their common outline."""
    turn, ink = row.number("turn"), pen.colour(ink)
    before, pen.manner = pen.manner, manner
    silhouette = "".join('<path d="%s"/>' % outline(r.place()) for r in pen.shown(row.rows) if r.word == "part")
    drawn = '<g fill="%s" fill-rule="evenodd" stroke="%s" stroke-width="%s" stroke-linejoin="round">%s</g>' % (
        ink, ink, short(width), silhouette) if width else ""
    with pen.turning(turn):
        drawn += pen.rows(row.rows)
    pen.manner = before
    return pen.place(drawn, 0, 0, turn, row.number("scale", 1), row.numbers("middle", (32, 32)))


@word
def use(row, pen):
    """use SHAPE x,y,size: a shape of the library; without numbers it fills the picture. NAME=OTHER puts another
    colour or shape in the place of one that it names, tier= tells which make of it. A shape that is drawn very large
    gets a thinner outline with outline=."""
    x, y, size = whole(pen) if len(row.words) < 2 else map(float, row.words[1].split(","))
    turn, edge = row.number("turn"), pen.edge
    pen.edge = row.number("outline", edge)
    with pen.turning(turn):
        drawn = pen.use(known(row, pen), x, y, size, row.pairs(), int(row.option("tier", pen.tier)))
    pen.edge = edge
    if turn:
        drawn = pen.place(drawn, turn=turn, middle=(x + size / 2, y + size / 2))
    return drawn if not row.has("o") else '<g opacity="%s">%s</g>' % (row.option("o"), drawn)


@word
def put(row, pen):
    """put SHAPE x,y: a shape of the library with its 0,0 there, in its own size; turn=, scale=. With "pair" it stands on the
    other side as well, mirrored about the middle of the 64 x 64 grid."""
    x, y = map(float, row.words[1].split(","))
    turn, scale, drawn = row.number("turn"), row.number("scale", 1), ""
    for flip in (True, False) if row.has("pair") else (False,):
        with pen.turning(0, flip), pen.turning(turn):
            one = pen.place("<g>%s</g>" % pen.use(known(row, pen), colours=row.pairs()), x, y, turn, scale)
        drawn += '<g transform="translate(64 0) scale(-1 1)">%s</g>' % one if flip else one
    return drawn


def known(row, pen):
    """The shape that a row names, or the one that was given in its place."""
    name = row.first()
    if pen.colours.get(name) in LIBRARY:
        return pen.colours[name]
    if name not in LIBRARY:
        row.fail("the library has no shape %r" % name)
    return name


def whole(pen):
    """The largest square in the picture's middle."""
    size = min(pen.width, pen.height)
    return (pen.width - size) / 2, (pen.height - size) / 2, size


def learn_colours(rows):
    for row in rows:
        if row.word in PALETTE:
            row.fail("the colour %r exists twice" % row.word)
        PALETTE[row.word] = gradient(row)
