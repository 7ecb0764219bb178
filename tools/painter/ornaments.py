"""Ornaments that repeat a shape round a middle: the faceted star, cut gems, the turning wheel, rays, scattered stars."""
import math
import random

from colours import INK
from drawing import word
from shapes import oval, points, polar, spark


@word
def facets(row, pen):
    """facets COLOUR x,y,outer,waist[,turn]: a four-pointed star cut like a gem. The light decides how bright each half of a
    point is. dark= its darkest tone, edge=COLOUR,WIDTH its line."""
    x, y, outer, waist, *turn = map(float, row.words[1].split(","))
    ring = [polar(x, y, outer * waist if i % 2 else outer, -90 + i * 45 + (turn[0] if turn else 0)) for i in range(8)]
    drawn = pen.fill(points(ring), row.first())
    for a, b in zip(ring, ring[1:] + ring[:1]):
        across, down = b[1] - a[1], a[0] - b[0]
        lit = -(across * .5 + down * .86) / math.hypot(across, down)
        tone, strength = ("#fffdf0", .75) if lit > 0 else (row.option("dark", "#c2410c"), .42)
        drawn += pen.fill(points([(x, y), a, b]), tone, abs(lit) * strength)
    edge, width = row.option("edge", INK + ",2").split(",")
    return drawn + pen.line(points(ring), edge, float(width))


@word
def gem(row, pen):
    """gem COLOUR x,y x,y ...: a stone with these corners, clockwise, whose facets are as bright as they face the light. table=
    the size of its flat middle."""
    ring = [tuple(map(float, corner.split(","))) for corner in row.words[1:]]
    x, y = (sum(corner[k] for corner in ring) / len(ring) for k in (0, 1))
    share = row.number("table", .56)
    table = [(x + (cx - x) * share, y + (cy - y) * share) for cx, cy in ring]
    drawn = pen.fill(points(ring), row.first())
    for i, (a, b) in enumerate(zip(ring, ring[1:] + ring[:1])):
        across, down = b[1] - a[1], a[0] - b[0]
        lit = -(across * .5 + down * .86) / math.hypot(across, down)
        tone, strength = ("#ffffff", .46) if lit > 0 else ("#240a4a", .54)
        drawn += pen.fill(points([a, b, table[(i + 1) % len(ring)], table[i]]), tone, round(abs(lit) * strength, 2))
    drawn += pen.fill(points(table), "#ffffff", .14) + pen.line(points(table), "#ffffff", 1.3, .7)
    glint = min(table, key=lambda corner: corner[0] + corner[1])
    drawn += pen.fill(spark(glint[0] + 3, glint[1] + 3.5, 6.5), "#ffffff", .95)
    return pen.line(points(ring), INK, 5.4) + drawn + pen.line(points(ring), INK, 1.6)


@word
def wheel(row, pen):
    """wheel N: thirteen beads round the star; in picture N the Nth is bright and the five behind it fade."""
    x, y, now = pen.width / 2, pen.height / 2, int(row.first())
    radius = min(x, y) / 1.2
    drawn = ""
    for i in range(13):
        age = (now - 1 - i) % 13
        strength = max(.25, 1 - age * .12)
        bead = oval(*polar(x, y, radius, i * 360 / 13 - 90), radius * (.1 + .09 * strength))
        drawn += pen.fill(bead, "#fff3b0" if age == 0 else "#ffc94a", strength)
    sign = spark(x, y, radius * .62, .24)
    return drawn + pen.line(sign, "#0c1124", 2.8) + pen.fill(sign, "#ffe6a0")


@word
def rays(row, pen):
    """rays COLOUR x,y,radius,count: beams of light that fade outward. wide= degrees of each, from= where they begin, o=."""
    x, y, radius, count = map(float, row.words[1].split(","))
    wide, colour = row.number("wide", 11) / 2, pen.colour(row.first())
    shape = "".join(points([(x, y), polar(x, y, radius * 1.05, a - wide), polar(x, y, radius * 1.05, a + wide)])
                    for a in (row.number("turn", 12) + i * 360 / count for i in range(int(count))))
    name = pen.keep('<radialGradient id="@" gradientUnits="userSpaceOnUse" cx="%g" cy="%g" r="%g"><stop offset="%g" stop-color="%s" '
                    'stop-opacity="%g"/><stop offset="1" stop-color="%s" stop-opacity="0"/></radialGradient>' % (
                        x, y, radius, row.number("from", .25), colour, row.number("o", .2), colour))
    return '<path d="%s" fill="url(#%s)"/>' % (shape, name)


@word
def scatter(row, pen):
    """scatter COLOUR left,top,right,low,count,smallest,largest: dots by chance, the same each time; seed=. fade= makes them
    fainter toward the lower edge."""
    left, top, right, low, count, small, large = map(float, row.words[1].split(","))
    dice, drawn = random.Random(row.option("seed", "1")), ""
    for _ in range(int(count)):
        x, y = dice.uniform(left, right), dice.uniform(top, low)
        strength = row.number("o", 1) * max(.15, 1 - row.number("fade") * (y - top) / (low - top))
        drawn += pen.fill(oval(x, y, dice.uniform(small, large)), row.first(), round(strength, 2))
    return drawn
