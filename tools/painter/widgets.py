"""Parts of the interface by name: panels, buttons, slots, frames, bars, ribbons, tabs, fields.

Each fills its picture unless at=x,y,width,height gives it a place in it. Panels keep 8 free points all round for their shadow.
A button's face lies exactly in the middle of its picture, 4 free points at its sides, 9 above and below, and so does a ribbon's, 28
and 10: a caption laid over the picture's middle sits right. Everything else reaches to its picture's edge.
"""
from colours import NIGHT
from drawing import around, word
from shapes import box, oval, spark
from texts import base_line, label

#          face, ink, lip
BUTTONS = {
    "gold": ("button-gold", "#6b3406", "#b8630c"),
    "blue": ("button-blue", "#10285e", "#1b479c"),
    "red": ("button-red", "#5a0f1c", "#8f1a2c"),
    "green": ("button-green", "#0e4a22", "#1a7036"),
    "night": ("night-up", NIGHT, "#141b33"),
    "off": ("button-off", "#2c3450", "#48526f"),
}
DEPTH = (.40, .29, .20, .13, .08, .04)          # how strong the rings of an inner shadow are, from the edge inward
PAPER_DEPTH = (.60, .40, .27, .18, .11, .06)
PRESSED_DEPTH = (.5, .34, .22, .12, .06)


def area(row, pen, *margin):
    """Where a widget lies: at=x,y,width,height, or the whole picture inside a margin."""
    if row.has("at"):
        return row.numbers("at")
    left, top, right, low = margin if len(margin) == 4 else margin * 4
    return left, top, pen.width - left - right, pen.height - top - low


def inner_shadow(pen, x, y, width, height, corner, colour=NIGHT, depth=DEPTH):
    drawn = ""
    for i, strength in enumerate(depth):
        k = i + .5
        drawn += pen.line(box(x + k, y + k, width - 2 * k, height - 2 * k, corner - k), colour, 1, strength)
    return drawn


def drop_shadow(pen, x, y, width, height, corner, lower=3.5, blur=2.6, strength=.5):
    return pen.blur(pen.fill(box(x, y + lower, width, height, corner), "#050816", strength), blur)


def rimmed(pen, x, y, width, height, corner, fill="night", rim="rim", thick=2.5, ink=1.5):
    """Ink, a rim inside it, and the ground inside that."""
    return (pen.fill(box(x - ink, y - ink, width + 2 * ink, height + 2 * ink, corner + ink), NIGHT)
            + pen.fill(box(x, y, width, height, corner), rim)
            + pen.fill(box(x + thick, y + thick, width - 2 * thick, height - 2 * thick, corner - thick), fill))


# ---------------------------------------------------------------- panels

@word
def panel(row, pen):
    """panel [COLOUR] [stars] [flat]: a night-blue window with a gold rim; stars put a bracket and the game's star in each
    corner, flat leaves its shadow out."""
    x, y, width, height = area(row, pen, 8)
    ground = next((w for w in row.words if w not in ("stars", "flat")), "night")
    pen.slice = (36,) * 4 if row.has("stars") else (22,) * 4
    drawn = drop_shadow(pen, x, y, width, height, 10) if not row.has("flat") else ""
    drawn += rimmed(pen, x, y, width, height, 10, ground) + inner_shadow(pen, x + 2.5, y + 2.5, width - 5, height - 5, 7.5)
    return drawn + (corner_stars(pen, x, y, width, height) if row.has("stars") else "")


def corner_stars(pen, x, y, width, height):
    drawn = ""
    for right in (0, 1):
        for low in (0, 1):
            px, dx = (x + width - 11.5, -1) if right else (x + 11.5, 1)
            py, dy = (y + height - 11.5, -1) if low else (y + 11.5, 1)
            bracket = "M%g %gV%gQ%g %g %g %gH%g" % (px - 4 * dx, py + 17 * dy, py + 4 * dy, px + 4 * dx, py + 4 * dy,
                                                  px + 4 * dx, py - 4 * dy, px + 17 * dx)
            drawn += pen.line(bracket, "#d9a94a", 1.5, .75, "butt") + pen.fill(spark(px - 1.5 * dx, py - 1.5 * dy, 4.5, .3), "#ffe6a0")
    return drawn


@word
def parchment(row, pen):
    """parchment: where people read; lies on a panel and throws no shadow."""
    x, y, width, height = area(row, pen, 1.5)
    pen.slice = (16,) * 4
    return (pen.fill(box(x - 1.5, y - 1.5, width + 3, height + 3, 9.5), "#4a2f16")
            + pen.fill(box(x, y, width, height, 8), "parchment")
            + inner_shadow(pen, x, y, width, height, 8, "#9a6a2c", PAPER_DEPTH))


@word
def well(row, pen):
    """well: a sunken ground for lists and grids."""
    x, y, width, height = area(row, pen, 1)
    pen.slice = (16,) * 4
    return (pen.fill(box(x - 1, y - 1, width + 2, height + 2, 9), "#4a5889")
            + pen.fill(box(x, y, width, height, 8), "well") + inner_shadow(pen, x, y, width, height, 8))


@word
def plate(row, pen):
    """plate [chosen]: a raised row of a list, or a field that opens something; chosen has a gold rim."""
    x, y, width, height = area(row, pen, 1.5)
    pen.slice = (14, 14, 14, 14)
    rim = "rim" if row.has("chosen") else "#5a6a9e"
    return (rimmed(pen, x, y, width, height, 9, "night-up", rim, 2)
            + pen.fill(box(x + 3.5, y + 3.5, width - 7, height * .38, 5.5), "#ffffff", .06))


@word
def chosen(row, pen):
    """chosen: lies over a plate that is the chosen one of many: a gold rim with light inside, and a star in its upper left corner."""
    x, y, width, height = area(row, pen, 1.5)
    pen.slice = (30, 26, 14, 14)
    drawn = pen.fill(box(x, y, width, height, 9), "#7cc4ff", .2)
    drawn += "".join(pen.line(box(x + k, y + k, width - 2 * k, height - 2 * k, 9 - k), "#ffe08a", 1.4, strength)
                     for k, strength in ((3.4, .5), (4.6, .28), (5.8, .12)))
    drawn += pen.fill(box(x - 1.5, y - 1.5, width + 3, height + 3, 10.5) + box(x + 2.8, y + 2.8, width - 5.6, height - 5.6, 6.2), NIGHT)
    drawn += pen.fill(box(x, y, width, height, 9) + box(x + 2.6, y + 2.6, width - 5.2, height - 5.2, 6.4), "rim")
    flag = "M%g %gH%gL%g %gV%gA9 9 0 0 1 %g %gZ" % (x + 9, y, x + 26, x, y + 24, y + 9, x + 9, y)
    return drawn + pen.fill(flag, "rim") + pen.line("M%g %gL%g %g" % (x + 26, y, x, y + 24), NIGHT, 1.4) + pen.fill(
        spark(x + 9.5, y + 9, 7, .26), "#ffffff")


@word
def entry(row, pen):
    """entry: a box to type in."""
    x, y, width, height = area(row, pen, 1.5)
    pen.slice = (14, 14, 14, 14)
    return (rimmed(pen, x, y, width, height, 8, "well", "#6b7db8", 2)
            + inner_shadow(pen, x + 2, y + 2, width - 4, height - 4, 6))


@word
def pill(row, pen):
    """pill [COLOUR]: a round-ended dark ground for a text on a picture. o= its strength, rim= a thin rim."""
    x, y, width, height = area(row, pen, .8)
    pen.slice = (height / 2 + 2, height / 2, height / 2 + 2, height / 2)
    drawn = pen.fill(box(x, y, width, height, height / 2), row.first(NIGHT), row.number("o", .72))
    rim = row.option("rim")
    return drawn + (pen.line(box(x + .7, y + .7, width - 1.4, height - 1.4, height / 2), rim, 1.4) if rim else "")


@word
def ribbon(row, pen):
    """ribbon: the red title ribbon; its ends hang behind it, and a star lies on both sides of the title. A caption
    beside it adds the title."""
    x, y, width, height = area(row, pen, 28, 10, 28, 10)
    pen.slice = (64, 26, 64, 26)
    drawn = ""
    for side, end in ((-1, x), (1, x + width)):
        def points(*pairs):
            return "L".join("%g %g" % (end + side * dx, y + dy) for dx, dy in pairs)
        notch = height / 2 + 8
        tail = "M" + points((-16, 9), (26, 9), (15, notch), (26, height + 7), (-16, height + 7)) + "Z"
        drawn += pen.fill(tail, "ribbon-back") + pen.line(tail, "#4d0d1c", 3) + pen.fill(tail, "ribbon-back")
        drawn += pen.line("M" + points((21, 13), (11, notch), (21, height + 3)), "#d9a94a", 1.5)
        drawn += pen.fill("M" + points((0, height), (-16, height), (-16, height + 7)) + "Z", "#3a0814")
    drawn += pen.fill(box(x - 1.5, y - 1.5, width + 3, height + 3, 6), "#4d0d1c") + pen.fill(box(x, y, width, height, 5), "ribbon")
    drawn += pen.line("M%g %gH%gM%g %gH%g" % (
        x + 2, y + 4.5, x + width - 2, x + 2, y + height - 4.5, x + width - 2), "#ffd98a", 1.6, 1, "butt")
    return drawn + "".join(pen.fill(spark(cx, y + height / 2, 8, .22), "#ffe6a0") for cx in (x + 24, x + width - 24))


# ---------------------------------------------------------------- buttons

@word
def button(row, pen):
    """button gold|blue|red|green|night [pressed]: "button off" is a disabled one. corner= its corners."""
    face, ink, lip = BUTTONS[row.first()]
    x, y, width, height = area(row, pen, 4, 9, 4, 4)        # with the lip, which is 5 high
    corner = min(row.number("corner", 12), height / 2)
    pen.slice, pen.room = (corner + 10, height * .5 + 2, corner + 10, corner + 12), width - 1.5 * corner
    pressed, off = row.has("pressed"), row.first() == "off"
    drawn = "" if pressed else drop_shadow(pen, x + 1, y, width - 2, height, corner, 2.4, 1.2, .45)
    drawn += pen.fill(box(x - 2, y - 2, width + 4, height + 4, corner + 2), ink)
    drawn += pen.fill(box(x, y, width, height, corner), ink if pressed else lip)
    if pressed:
        y, height = y + 3, height - 5
        drawn += pen.fill(box(x, y, width, height, corner), face) + pen.fill(box(x, y, width, height, corner), lip, .42)
        return drawn + inner_shadow(pen, x, y, width, height, corner, ink, PRESSED_DEPTH)
    height -= 5
    drawn += pen.fill(box(x, y, width, height, corner), face)
    drawn += pen.line(box(x + 1.2, y + 1.2, width - 2.4, height - 2.4, corner - 1.2), "#ffffff", 1.4, .28 if off else .5)
    return drawn + pen.fill(box(x + 4, y + 3.5, width - 8, height * .42, corner - 4), "gloss", .45 if off else 1)


@word
def disc(row, pen):
    """disc gold|blue|red|green|night|off [pressed]: a round button with a gold rim; its sign is the next row, "sign NAME"."""
    face, ink, lip = BUTTONS[row.first()]
    x, y, width, height = area(row, pen, 3)
    cx, cy, r = x + width / 2, y + height / 2, min(width, height) / 2
    pressed = row.has("pressed")
    shadow = "" if pressed else pen.blur(pen.fill(oval(cx, cy + 1.8, r - .5), "#050816", .5), 1)
    drawn = shadow + pen.fill(oval(cx, cy, r), NIGHT) + pen.fill(oval(cx, cy, r - 1.8), "rim")
    drawn += pen.fill(oval(cx, cy, r - 4.8), lip) + pen.fill(oval(cx, cy - (0 if pressed else .6), r - 5.6), face)
    if pressed:
        return drawn + pen.fill(oval(cx, cy, r - 5.6), lip, .42) + "".join(
            pen.line(oval(cx, cy, r - 6.1 - i), ink, 1, strength) for i, strength in enumerate(PRESSED_DEPTH))
    r -= 1.8
    drawn += pen.line(oval(cx, cy - .4, r - 4.8), "#ffffff", 1.2, .35)
    gloss = "M%g %gA%g %g 0 0 1 %g %gQ%g %g %g %gZ" % (
        cx - r * .66, cy - r * .12, r * .68, r * .68, cx + r * .66, cy - r * .12, cx, cy - r * .36, cx - r * .66, cy - r * .12)
    return drawn + pen.fill(gloss, "gloss", .7)


@word
def sign(row, pen):
    """sign SHAPE [share]: a shape of the library in the picture's middle, that share of its height. NAME=COLOUR recolours it."""
    size = min(pen.width, pen.height) * (float(row.words[1]) if len(row.words) > 1 else .6)
    return pen.use(row.first(), (pen.width - size) / 2, (pen.height - size) / 2, size, row.pairs())


@word
def tab(row, pen):
    """tab [chosen] [whole]: stands on a panel's upper edge; a whole one has all its corners and lies half under any edge."""
    chosen, whole = row.has("chosen"), row.has("whole")
    x, y, width, height = area(row, pen, 1.5, 1.5 if chosen or whole else 5, 1.5, 1.5 if whole else 0)
    pen.slice = (16, 14, 16, 14 if whole else 4)

    def shape(k):
        if whole:
            return box(x + k, y + k, width - 2 * k, height - 2 * k, 9 - k)
        r = 9 - k * .6
        return "M%g %gV%ga%g %g 0 0 1 %g %gH%ga%g %g 0 0 1 %g %gV%gZ" % (
            x + k, y + height, y + 9 + k, r, r, r, -r, x + width - 9 - k * .4, r, r, r, r, y + height)
    if chosen:
        return (pen.fill(shape(-1.5), NIGHT) + pen.fill(shape(0), "rim") + pen.fill(shape(2.5), "button-gold")
                + pen.line("M%g %gH%g" % (x + 9, y + 4.5, x + width - 9), "#ffffff", 1.6, .75))
    return pen.fill(shape(-1.5), NIGHT) + pen.fill(shape(0), "#5a6a9e") + pen.fill(shape(1.8), "night-up")


# ---------------------------------------------------------------- bars and controls

@word
def trough(row, pen):
    """trough: the empty bar with its gold rim; a "filling" of the same size lies in it."""
    x, y, width, height = area(row, pen, 1.5)
    pen.slice = (height / 2 + 2, height / 2, height / 2 + 2, height / 2)
    return rimmed(pen, x, y, width, height, height / 2, "well", "rim", 2)


@word
def filling(row, pen):
    """filling COLOUR: what fills a trough of the same size."""
    x, y, width, height = area(row, pen, 4.5)
    pen.slice = (height / 2 + 5, height / 2, height / 2 + 5, height / 2)
    return (pen.fill(box(x, y, width, height, height / 2), row.first())
            + pen.fill(box(x + height * .3, y + 1, width - height * .6, height * .32, height * .15), "#ffffff", .5))


@word
def tick(row, pen):
    """tick [on]: a check box."""
    x, y, width, height = area(row, pen, 1.5, 5, 5, 1.5)
    drawn = rimmed(pen, x, y, width, height, 6, "well")
    return drawn + (pen.use("check", x + width * .02, y - width * .14, width * 1.08) if row.has("on") else "")


@word
def knob(row, pen):
    """knob: the handle of a slider."""
    r = min(pen.width, pen.height) / 2 - 2
    cx, cy = pen.width / 2, pen.height / 2
    return (pen.blur(pen.fill(oval(cx, cy + 1.2, r), "#050816", .5), .8) + pen.fill(oval(cx, cy, r), "#6b3406")
            + pen.fill(oval(cx, cy, r * .87), "gold") + pen.fill(oval(cx, cy, r * .5), "button-gold")
            + pen.line(oval(cx, cy, r * .5), "#ffffff", 1.4, .7))


@word
def dot(row, pen):
    """dot [: text]: the red mark that something waits."""
    x, y, width, height = area(row, pen, 2)
    r = height / 2
    pen.slice = (r + 2, r, r + 2, r)
    drawn = pen.fill(box(x - 2, y - 2, width + 4, height + 4, r + 2), "#ffffff") + pen.fill(box(x, y, width, height, r), "button-red")
    drawn += pen.fill(oval(x + width / 2, y + height * .27, width * .3, height * .15), "#ffffff", .45)
    if row.text:
        pen.slice = None
        drawn += label(pen, row.texts(pen.language), x + width / 2, base_line(y + r, height * .75), height * .75, ink="#8f1a2c", width=1.6)
    return drawn


# ---------------------------------------------------------------- slots

QUALITIES = ("white", "green", "blue", "purple", "orange")
QUALITY_LIGHT = dict(zip(QUALITIES, ("#ffffff", "#c4f98e", "#a6e0ff", "#edc4ff", "#ffe39a")))
QUALITY_GROUND = dict(zip(QUALITIES, ("#4a5578", "#12583c", "#163f8a", "#451b8c", "#a03c10")))


@word
def slot(row, pen):
    """slot [QUALITY]: the ground on which an item lies; without a quality it is an empty place. slot fragment: corners cut."""
    x, y, width, height = area(row, pen, 1.8)
    quality = row.first()
    corner = 9
    if quality == "fragment":
        return "".join(pen.fill(cut_corners(x + k, y + k, width - 2 * k, height - 2 * k, 15 - k * .6), colour)
                       for k, colour in ((-1.5, NIGHT), (0, "#4a5889"), (2, "well")))
    if not quality:
        return (rimmed(pen, x, y, width, height, corner, "well", "#4a5889", 2)
                + inner_shadow(pen, x + 2, y + 2, width - 4, height - 4, corner - 2, depth=(.5, .3, .15)))
    return (rimmed(pen, x, y, width, height, corner, QUALITY_GROUND[quality], "quality-" + quality, 3.6, 1.8)
            + pen.fill(box(x + 4.6, y + 4.6, width - 9.2, height - 9.2, corner - 4.4), "ground-" + quality)
            + pen.line(box(x + 1, y + 1, width - 2, height - 2, corner - 1), "#ffffff", 1, .45))


@word
def frame(row, pen):
    """frame QUALITY [fragment]: a quality's rim with its studs, open in the middle; it lies over an item's picture.
    The studs tell the quality without colour: none, one, two, four, four and a crown. A fragment's corners are cut off."""
    quality = row.first()
    margin = 5.5
    x, y, width, height = area(row, pen, margin)
    if row.has("fragment"):
        def outline(k):
            return cut_corners(x + k, y + k, width - 2 * k, height - 2 * k, 15 - k * .6)
    else:
        def outline(k):
            return box(x + k, y + k, width - 2 * k, height - 2 * k, 9 - k)
    drawn = ""
    if quality == "orange":
        drawn += pen.blur(pen.fill(outline(-1.5) + outline(3), "#ffb640", .8), 1.6)
    drawn += pen.fill(outline(-1.8) + outline(3.6), NIGHT) + pen.fill(outline(0) + outline(3.6), "quality-" + quality)
    drawn += pen.line(outline(1), "#ffffff", 1, .45) + pen.line(outline(4.1), QUALITY_GROUND[quality], 1.2)
    return drawn + studs(pen, x, y, width, height, quality, 3 if row.has("fragment") else 0)


def cut_corners(x, y, width, height, cut):
    right, low = x + width, y + height
    return "M%g %gH%gL%g %gV%gL%g %gH%gL%g %gV%gZ" % (
        x + cut, y, right - cut, right, y + cut, low - cut, right - cut, low, x + cut, x, low - cut, y + cut)


def studs(pen, x, y, width, height, quality, inward=0):
    """Small diamonds on the rim. In the corners of a fragment's frame they move inward with the cut."""
    light, scale = QUALITY_LIGHT[quality], min(width, height) / 76

    def stud(px, py, size=5.5):
        r = size * scale
        diamond = "M%g %gL%g %gL%g %gL%g %gZ" % (px, py - r, px + r, py, px, py + r, px - r, py)
        return pen.fill(diamond, light) + pen.line(diamond, NIGHT, 1.5)
    count, middle, e = QUALITIES.index(quality), x + width / 2, 2
    if count == 1:
        return stud(middle, y + e)
    if count == 2:
        return stud(x + e - .5, y + height / 2) + stud(x + width - e + .5, y + height / 2)
    c = e + 1.5 + inward * 1.6
    drawn = "".join(stud(px, py) for px in (x + c, x + width - c) for py in (y + c, y + height - c)) if count else ""
    return drawn + (stud(middle, y + e + 1.1, 7) if count == 4 else "")


@around
def scene(row, pen):
    """scene: a gold rim; the rows below it are the picture in it."""
    x, y, width, height = area(row, pen, 1.8)
    inside = box(x + 3.6, y + 3.6, width - 7.2, height - 7.2, 8.6)
    drawn = rimmed(pen, x, y, width, height, 12, NIGHT, "rim", 2.6, 1.8)
    drawn += pen.clip(inside, pen.rows(row.rows))
    return drawn + pen.line(box(x + 4.2, y + 4.2, width - 8.4, height - 8.4, 8), "#ffffff", 1.2, .28)
