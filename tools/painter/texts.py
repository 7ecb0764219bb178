"""Words for texts: outlined labels, captions that fit a button, painted digits."""
import functools
import html
import math

from colours import NIGHT
from drawing import word
from shapes import box, short

SMALLEST = .72       # a text may shrink this far to fit, then it is a fault


@functools.cache
def face():
    from PIL import ImageFont
    return ImageFont.truetype("/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc", 100, index=2)


def text_width(text, size):
    return face().getlength(text) * size / 100


def fitted(row, text, size, room):
    """The size at which a text fits its room; a text that would get too small is a fault in its recipe."""
    width = text_width(text, size)
    if width <= room:
        return size
    if width * SMALLEST > room:
        row.fail("the text %r needs %d points and has %d" % (text, width, room))
    return size * room / width


def label(pen, text, x, y, size, colour="#ffffff", ink=NIGHT, width=None, drop=0, align="middle"):
    """A text on its base line y, its outline below it; drop adds a copy of the outline that much lower."""
    width = max(2.4, size * .2) if width is None else width
    place = 'x="%s" text-anchor="%s" font-size="%s"' % (short(x), align, short(size))
    text, drawn = html.escape(text), ""
    for lower in ([drop, 0] if drop else [0]):
        drawn += '<text y="%s" %s fill="%s" stroke="%s" stroke-width="%s" stroke-linejoin="round">%s</text>' % (
            short(y + lower), place, pen.colour(ink), pen.colour(ink), short(width), text)
    return drawn + '<text y="%s" %s fill="%s">%s</text>' % (short(y), place, pen.colour(colour), text)


def base_line(middle, size):
    """The base line on which capitals and Han characters stand in the middle of a height."""
    return middle + size * .36


# captions on buttons: text, outline
CAPTIONS = {
    "gold": ("#ffffff", "#6b3406"), "blue": ("#ffffff", "#10285e"), "red": ("#ffffff", "#5a0f1c"),
    "green": ("#ffffff", "#0e4a22"), "off": ("#d5dbea", "#2c3450"), "night": ("#ffffff", NIGHT),
    "quiet": ("#c3cfee", NIGHT), "title": ("#ffe6a0", NIGHT), "ribbon": ("#fff6d8", "#5a0f1c"),
    "reward": ("reward", "#6b3406"), "warning": ("#ffd35a", "#5a0f1c"), "loss": ("#ff9a8a", "#4d0612"),
}


@word
def caption(row, pen):
    """caption LOOK SIZE : text: one line in the middle of the picture, made smaller if it doesn't fit.
    at=x,y its middle, room= its width, align=start or end."""
    look = CAPTIONS[row.first("gold")]
    size = float(row.words[1]) if len(row.words) > 1 else 18
    x, y = row.numbers("at", (pen.width / 2, pen.height / 2))
    text = row.texts(pen.language)
    size = fitted(row, text, size, row.number("room", pen.room))
    pen.slice = None
    outline = size * .24 if row.first("gold") in ("gold", "blue", "red", "green", "off", "ribbon", "reward") else None
    return label(pen, text, x, base_line(y, size), size, *look, width=outline, drop=1 if outline else 0,
                 align=row.option("align", "middle"))


# words of great moments: colour, light edge, ink
TITLES = {"gold": ("reward", "#fff6d0", "#6b3406", "#3a1206"), "cold": ("digits-blue", "#eef4ff", "#2b3a78", "#121a44")}


@word
def title(row, pen):
    """title LOOK SIZE : text: the word of a great moment, gold or cold; at=x,y its middle, room= its width."""
    colour, edge, ink, shade = TITLES[row.first("gold")]
    text = row.texts(pen.language)
    size = fitted(row, text, float(row.words[1]), row.number("room", pen.room))
    x, y = row.numbers("at", (pen.width / 2, pen.height / 2))
    place = 'x="%s" text-anchor="middle" font-size="%s" stroke-linejoin="round"' % (short(x), short(size))
    layers = ((size * .09, shade, shade, size * .24), (0, ink, ink, size * .22), (0, edge, edge, size * .05), (0, colour, None, 0))
    return "".join('<text y="%s" %s fill="%s"%s>%s</text>' % (
        short(base_line(y, size) + lower), place, pen.colour(fill),
        ' stroke="%s" stroke-width="%s"' % (pen.colour(line), short(width)) if line else "", html.escape(text))
                   for lower, fill, line, width in layers)


# painted digits: fill, ink, cream line between them, lean, width of the outline as a share of the size
DIGITS = {
    "plain": ("#ffffff", NIGHT, None, 0, .2),
    "white": ("digits-white", "#27335e", None, 0, .2),
    "blue": ("digits-blue", "#0d2c6e", None, 0, .2),
    "golden": ("reward", "#6b3406", None, 0, .21),
    "plump": ("digits-plump", "#5a2a08", None, 0, .26),
    "arena": ("digits-arena", "#4a1c08", "#fff6d0", 0, .24),
    "damage": ("damage", "#4d0612", "#fff3d0", -8, .22),
    "heal": ("heal", "#0b4420", "#f4ffe0", -8, .22),
}


def numerals(pen, text, x, y, size, look):
    """Lato Black with a thick outline; y is the base line."""
    colour, ink, cream, lean, share = DIGITS[look]
    width = size * share
    place = ('text-anchor="middle" font-family="Lato" font-weight="900" font-size="%s" letter-spacing="%s" '
             'stroke-linejoin="round"') % (short(size), short(size * .03))
    text = html.escape(text)
    layers = [(size * .06, ink, width), (0, ink, width)] + ([(0, cream, width * .36)] if cream else [])
    drawn = "".join('<text y="%s" fill="%s" stroke="%s" stroke-width="%s">%s</text>' % (
        short(low), pen.colour(c), pen.colour(c), short(w), text) for low, c, w in layers)
    drawn += '<text fill="%s">%s</text>' % (pen.colour(colour), text)
    skew = " skewX(%g)" % lean if lean else ""
    return '<g transform="translate(%s %s)%s" %s>%s</g>' % (short(x), short(y), skew, place, drawn)


@word
def digits(row, pen):
    """digits LOOK SIZE : 0123: in the middle of the picture; at=x,y their middle."""
    size = float(row.words[1]) if len(row.words) > 1 else pen.height * .92
    x, y = row.numbers("at", (pen.width / 2, pen.height / 2))
    return numerals(pen, row.texts(pen.language), x, y + size * .36, size, row.first("plain"))


@word
def strip(row, pen):
    """strip LOOK SIZE : -0123: every letter in the middle of a cell of its own, side by side."""
    letters, size = row.texts(pen.language), float(row.words[1])
    cell = pen.width / len(letters)
    leaning = math.tan(math.radians(DIGITS[row.first()][3])) * size * .36      # letters lean around their base line
    return "".join(pen.clip(box(i * cell, 0, cell, pen.height),
                            numerals(pen, letter, (i + .5) * cell + leaning, pen.height / 2 + size * .36, size, row.first()))
                   for i, letter in enumerate(letters))
