"""Words that a fight calls out. The shape behind a word says it before anybody reads: copies left behind, a wall, a shell."""
import html

from colours import INK
from drawing import word
from shapes import oval, points, short, spark
from texts import text_width


@word
def shout(row, pen):
    """shout dodge|block|ward|armour SIZE : text: in the middle of the picture, as wide as its text asks for."""
    size, text = float(row.words[1]), row.texts(pen.language)
    width = text_width(text, size)
    drawn, (wide, high) = SHOUTS[row.first()](pen, text, size, width)
    if wide > pen.width or high > pen.height:
        row.fail("%r needs %d x %d points and has %d x %d" % (text, wide + 1, high + 1, pen.width, pen.height))
    return pen.place(drawn, pen.width / 2, pen.height / 2)


def letters(pen, text, size, colour, ink, lean=0):
    """The word with its middle at 0,0; from the back: ink, once more a little lower, a cream line, the colour."""
    drawn = ""
    for lower, fill, share in ((.07, ink, .27), (0, ink, .27), (0, "#fffdf0", .11), (0, colour, .025)):
        drawn += '<text text-anchor="middle" y="%s" font-size="%s" fill="%s" stroke="%s" stroke-width="%s" stroke-linejoin="round">%s</text>' % (
            short(size * (.36 + lower)), short(size), *[pen.colour(fill)] * 2, short(size * share), html.escape(text))
    return '<g transform="skewX(%s)">%s</g>' % (lean, drawn) if lean else drawn


def dodge(pen, text, size, width):
    """Leans away and leaves copies of itself."""
    drawn = ""
    for far, high in ((1.25, -.26), (1.6, .04), (1.1, .34)):
        left, right, y = -width / 2 - size * far, -width / 2 + size * .3, size * high
        drawn += pen.fill(points([(left, y), (right, y - size * .06), (right, y + size * .06)]), "#ffffff", .95)
    for far, strength in ((.62, .22), (.32, .42), (0, 1)):
        drawn += '<g transform="translate(%s 0)" opacity="%s">%s</g>' % (
            short(-far * size), strength, letters(pen, text, size, "shout-blue", "#0e3f7a", -14))
    return drawn, (width + size * 3.3, size * 1.5)


def block(pen, text, size, width):
    """Stands on a wall with battlements."""
    left, right = -width / 2 - size * .3, width / 2 + size * .3
    top, notch, low = -size * .78, -size * .56, size * .66
    count = max(4, round(width / size / .62))
    step = (right - left) / (2 * count - 1)
    edge = [(left, low), (left, top)]
    for i in range(count):
        edge.append((left + step * (2 * i + 1), top))
        if i < count - 1:
            edge += [(edge[-1][0], notch), (edge[-1][0] + step, notch), (edge[-1][0] + step, top)]
    wall = points([*edge, (right, low)])
    drawn = pen.line(wall, INK, 8) + pen.fill(wall, "steel")
    drawn += "".join(pen.line("M%s %sH%s" % tuple(map(short, (left, size * y, right))), "#3a4a78", 2, .45) for y in (-.12, .3))
    drawn += pen.line("M%s %sV%s" % tuple(map(short, (left + 2, size * .6, -size * .72))), "#ffffff", 2.4, .9)
    return drawn + letters(pen, text, size, "shout-yellow", "#5a2a08"), (right - left + 9, size * 1.6 + 9)


def shell(pen, text, size, path, far, dark, hue, light):
    drawn = pen.fill(path, dark, .8) + "".join(
        pen.line(path, colour, size * share) for colour, share in ((dark, .24), (hue, .13), (light, .045)))
    drawn += pen.line("M%s %sL%s %s" % tuple(map(short, (-far * .78, -size * .46, -far * .55, -size * .66))), "#ffffff", size * .09, .95)
    return drawn + letters(pen, text, size, "shout-yellow", "#5a2a08"), (2 * far + size * .5, size * 2.2)


def ward(pen, text, size, width):
    """Lies in a round shell, as those do whom magic can't harm."""
    far = width / 2 + size * .62
    drawn, room = shell(pen, text, size, oval(0, 0, far, size * .92), far, "#32106e", "#a266ff", "#f0dcff")
    star = spark(far * .9, -size * .66, size * .3, .2)
    return drawn + pen.line(star, "#32106e", size * .07) + pen.fill(star, "#ffffff"), room


def armour(pen, text, size, width):
    """Lies in a shell with corners, as those do whom steel can't harm."""
    far, high = width / 2 + size * .62, size * .92
    path = points([(-far, 0), (size * .5 - far, -high), (far - size * .5, -high), (far, 0), (far - size * .5, high), (size * .5 - far, high)])
    return shell(pen, text, size, path, far, "#5a2a08", "#f29a2e", "#fff0c0")


SHOUTS = {"dodge": dodge, "block": block, "ward": ward, "armour": armour}
