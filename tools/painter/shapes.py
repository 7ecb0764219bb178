"""Outlines as SVG path data, and the words that recipes use for them.

A place in a recipe is path data ("M4 4H60..."), a list of points for a soft curve ("3,4 8,9! 12,4", ! is a corner), or words
from here with their numbers: "oval 32,32,20 oval 32,32,12" is a ring.
"""
import math
import random

SHAPES = {}


def shape(function):
    SHAPES[function.__name__] = function
    return function


def short(value):
    """A number as short as it can be written."""
    text = "%.2f" % value
    text = text.rstrip("0").rstrip(".")
    return "0" if text in ("-0", "") else text


def points(pairs):
    return "M" + "L".join("%s %s" % (short(x), short(y)) for x, y in pairs) + "Z"


def polar(x, y, radius, angle):
    """The point that lies at an angle from x, y; 0 is to the right, 90 below."""
    t = math.radians(angle)
    return x + radius * math.cos(t), y + radius * math.sin(t)


@shape
def oval(x, y, rx, ry=None, turn=0):
    ry = rx if ry is None else ry
    (ax, ay), (bx, by) = polar(x, y, rx, turn), polar(x, y, rx, turn + 180)
    arc = "A%s %s %s 1 1 " % (short(rx), short(ry), short(turn))
    return "M%s %s%s%s %s%s%s %sZ" % tuple(
        v if isinstance(v, str) else short(v) for v in (bx, by, arc, ax, ay, arc, bx, by))


@shape
def box(x, y, width, height, corner=0):
    r = max(0, min(corner, width / 2, height / 2))
    right, low = x + width, y + height
    if not r:
        return points([(x, y), (right, y), (right, low), (x, low)])
    arc = "A%s %s 0 0 1 " % (short(r), short(r))
    steps = [("M", x + r, y), ("H", right - r), (arc, right, y + r), ("V", low - r), (arc, right - r, low),
             ("H", x + r), (arc, x, low - r), ("V", y + r), (arc, x + r, y)]
    return "".join(step[0] + " ".join(short(v) for v in step[1:]) for step in steps) + "Z"


@shape
def arch(x, y, width, height):
    """A door or a window that stands on x, y and is round above."""
    r = short(width / 2)
    return "M%s %sV%sA%s %s 0 0 1 %s %sV%sZ" % (
        short(x - width / 2), short(y), short(y - height + width / 2), r, r, short(x + width / 2), short(y - height + width / 2), short(y))


@shape
def star(x, y, outer, inner, count=5, turn=-90):
    return points([polar(x, y, inner if i % 2 else outer, turn + i * 180 / count) for i in range(int(2 * count))])


@shape
def fan(x, y, radius, count, wide, turn=0):
    """Wedges all round a point, each so many degrees wide."""
    return "".join(points([(x, y), polar(x, y, radius, a - wide / 2), polar(x, y, radius, a + wide / 2)])
                   for a in (turn - 90 + i * 360 / count for i in range(int(count))))


@shape
def spark(x, y, radius, waist=.16):
    """The four-pointed star, the game's own sign."""
    q = radius * waist
    tips = [(x, y - radius), (x + radius, y), (x, y + radius), (x - radius, y)]
    bends = [(x + q, y - q), (x + q, y + q), (x - q, y + q), (x - q, y - q)]
    path = "M%s %s" % (short(x), short(y - radius))
    for (bx, by), (tx, ty) in zip(bends, tips[1:] + tips[:1]):
        path += "Q%s %s %s %s" % tuple(map(short, (bx, by, tx, ty)))
    return path + "Z"


@shape
def scallop(x, y, rx, ry, count, swell=.62, turn=0):
    """A round thing made of bulges: foliage, smoke."""
    count = int(count)
    ring = [(x + rx * math.cos(t), y + ry * math.sin(t)) for t in (math.radians(turn + i * 360 / count) for i in range(count))]
    path = "M%s %s" % (short(ring[0][0]), short(ring[0][1]))
    for a, b in zip(ring, ring[1:] + ring[:1]):
        r = short(math.dist(a, b) * swell)
        path += "A%s %s 0 0 1 %s %s" % (r, r, short(b[0]), short(b[1]))
    return path + "Z"


@shape
def wobble(x, y, radius, depth, count, seed=3):
    """A circle whose edge goes softly in and out, never twice the same."""
    dice, ring, count = random.Random(seed), [], int(count)
    for i in range(count):
        ring.append(polar(x, y, radius + (depth if i % 2 else -depth) * dice.uniform(.5, 1), i * 360 / count - 90))
    middle = [((ax + bx) / 2, (ay + by) / 2) for (ax, ay), (bx, by) in zip(ring, ring[1:] + ring[:1])]
    path = "M%s %s" % tuple(map(short, middle[-1]))
    for (ax, ay), (mx, my) in zip(ring, middle):
        path += "Q%s %s %s %s" % tuple(map(short, (ax, ay, mx, my)))
    return path + "Z"


@shape
def cloudbank(left, right, y, low, small, large, seed=1):
    """A sea of clouds from left to right: heads of many sizes near y, closed below at low. Its ends fit together, so it can
    drift on for ever. Fill it with join=yes."""
    dice, x, path, width = random.Random(seed), left, "", right - left
    while x < right:
        r = dice.uniform(small, large)
        x += r * dice.uniform(.75, 1.1)
        top = y + r + dice.uniform(-6, 12) + (large - r) * .35
        path += "".join(oval(x + shift, top, r) for shift in (-width, 0, width) if left - r < x + shift < right + r)
        x += r * .5
    return path + box(left - 20, y + large * .9, width + 40, low - y - large * .9)


@shape
def corona(x, y, inner, outer, count, lean=10):
    """Tongues of flame all round a circle; lean tells by how many degrees their tips are blown to one side."""
    step, path = 360 / count, "M%s %s" % tuple(map(short, polar(x, y, inner, 0)))
    for a in (i * step for i in range(int(count))):
        path += "Q%s %s %s %sQ%s %s %s %s" % tuple(short(v) for radius, angle in (
            (inner * 1.16, a + 9), (outer, a + step / 2 + lean), (inner * 1.22, a + step / 2 + lean + 7), (inner, a + step))
            for v in polar(x, y, radius, angle))
    return path + "Z"


def soft(text, closed=True):
    """A soft curve through 'x,y x,y! ...'; a point with ! is a corner."""
    way = []
    for point in text.split():
        x, y = map(float, point.strip("!").split(","))
        way.append((x, y, "!" in point))
    n, path = len(way), "M%s %s" % tuple(map(short, way[0][:2]))
    if not closed and n > 2:        # an open line bends on evenly beyond its ends
        way += [tuple(3 * way[a][k] - 3 * way[b][k] + way[c][k] for k in (0, 1)) + (False,)
                for a, b, c in ((n - 1, n - 2, n - 3), (0, 1, 2))]
    if n == 2:
        return path + "L%s %s" % tuple(map(short, way[1][:2]))
    for i in range(n if closed else n - 1):
        before, a, b, after = (way[(i + k) % len(way)] for k in (-1, 0, 1, 2))
        c1 = [a[k] + ((b[k] - a[k]) / 3.6 if a[2] else (b[k] - before[k]) / 5.6) for k in (0, 1)]
        c2 = [b[k] - ((b[k] - a[k]) / 3.6 if b[2] else (after[k] - a[k]) / 5.6) for k in (0, 1)]
        path += "C" + " ".join(short(v) for v in (*c1, *c2, *b[:2]))
    return path + ("Z" if closed else "")


def outline(place, closed=True):
    """The path data of a place as recipes write it."""
    tokens = place.split()
    if not tokens:
        return ""
    if tokens[0] not in SHAPES and "," in tokens[0] and not tokens[0][0].isalpha():
        return soft(place, closed)
    path, rest = "", iter(tokens)
    for token in rest:
        if token in SHAPES or token.isalpha() and token.islower() and len(token) > 1:
            path += SHAPES[token](*map(float, next(rest).split(",")))
        else:
            path += token + " "
    return path.strip()
