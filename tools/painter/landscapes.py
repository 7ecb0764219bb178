"""What landscapes need besides shapes: skylines and floors whose ends fit together, the air before what is far away, and things
strewn over the ground."""
import math
import random

from colours import channels
from drawing import around, outlined, part_options, word
from shapes import box, oval, points, shape, short

BEYOND = 260        # what stands nearer to an end than this looks in from the other one


@shape
def ridge(left, right, y, low, depth, waves=3, seed=1, peaks=0):
    """Rolling land from left to right and a little beyond, closed below at low; its ends fit together. Peaks make its tops sharp,
    up to 1."""
    dice, count = random.Random(seed), round((right - left) / 12)
    swings = [(wave, dice.uniform(.5, 1) / (1 + .4 * i), dice.uniform(0, 2 * math.pi))
              for i, wave in enumerate((int(waves), int(waves) + 1, 2 * int(waves) + 1))]
    total = sum(share for _, share, _ in swings)

    def height(i):
        turns = [share * pointed(wave * 2 * math.pi * i / count + start, peaks) for wave, share, start in swings]
        return y - depth * sum(turns) / total
    ground = [(left + (right - left) * i / count, height(i)) for i in range(-2, count + 3)]
    return points([(ground[0][0], low), *ground, (ground[-1][0], low)])


def pointed(angle, peaks):
    """A sine whose tops grow toward those of a roof."""
    roof = 2 / math.pi * math.asin(math.sin(angle))
    return (1 - peaks) * math.sin(angle) + peaks * roof


@shape
def joints(left, right, seed, width, *rows):
    """The joints of a paved floor: courses between the given heights, whose stones grow toward the player. All of them lean the
    same way, so that the floor can glide, and its ends fit together. Draw it as a line."""
    path = ""
    for above, below, edges in courses(left, right, seed, width, rows):
        path += "M%s %sH%s" % (short(left - 9), short(below), short(right + 9))
        path += "".join("M%s %sL%s %s" % tuple(map(short, (x, above, x - LEAN * (below - above), below))) for x in edges)
    return path


@shape
def stones(left, right, seed, width, *rows):
    """Every fourth stone or so of the floor that joints gives for the same numbers, for a tint."""
    dice, path = random.Random(seed + 1), ""
    for above, below, edges in courses(left, right, seed, width, rows):
        tinted = [dice.random() < .28 for _ in edges[2:]]
        for i, (x, end) in enumerate(zip(edges, edges[1:])):
            if tinted[i % len(tinted)]:
                lean = LEAN * (below - above)
                path += points([(x, above), (end, above), (end - lean, below), (x - lean, below)])
    return path


def courses(left, right, seed, width, rows):
    """(upper edge, lower edge, where its joints begin) of each course; the first stone comes again as the last one."""
    dice = random.Random(seed)
    for above, below in zip(rows, rows[1:]):
        count = round((right - left) / (width * (.62 + (above - 300) / 420)))
        start, step = dice.random(), (right - left) / count
        edges = [left + step * (i + start + dice.uniform(-.16, .16)) for i in range(count)]
        yield above, below, [edges[-1] - right + left, *edges, edges[0] + right - left]


@shape
def plates(left, right, seed, gap, *rows):
    """Six-sided plates between the given heights, with gaps between them; the ends fit together."""
    count = round((right - left) / 152)
    cell, path = (right - left) / count, ""

    def corner(i, k):
        dice = random.Random(seed + 97 * i + 13 * (k % (2 * count)))
        high = (rows[min(i + 1, len(rows) - 1)] - rows[max(i - 1, 0)]) * .11 * (i > 0)
        return left + k * cell / 2 + dice.uniform(-9, 9), rows[i] + (high if (i + k) % 2 == 0 else -high) + dice.uniform(-3, 3)
    for i in range(len(rows) - 1):
        inset = gap + .8 * i
        for k in range(i % 2 - 2, 2 * count + 2, 2):
            ring = [corner(i, k), corner(i, k + 1), corner(i, k + 2), corner(i + 1, k + 2), corner(i + 1, k + 1), corner(i + 1, k)]
            x, y = (sum(values) / 6 for values in zip(*ring))
            path += points([(a + (x - a) * 2 * inset / cell, b + (y - b) * 1.5 * inset / (rows[i + 1] - rows[i])) for a, b in ring])
    return path


@shape
def planks(left, right, top, low, width):
    """The joints of boards that lie across a walk, all leaning the same way."""
    count = round((right - left) / width)
    return "".join("M%s %sL%s %s" % (short(x), short(top), short(x - 9), short(low))
                   for x in (left + (i + .25) * (right - left) / count for i in range(count + 1)))


@shape
def merlons(left, right, top, low, width):
    """The top of a castle's wall from left to right and a little beyond, closed below at low; its ends fit together."""
    count = round((right - left) / width)
    step = (right - left) / count
    path = [(left - step, low)]
    for x in (left + i * step for i in range(-1, count + 1)):
        path += [(x, top + 26), (x + step * .2, top + 26), (x + step * .2, top), (x + step * .78, top), (x + step * .78, top + 26)]
    return points([*path, (right + step, top + 26), (right + step, low)])


@shape
def vaults(left, right, foot, top, *columns):
    """What lies above pointed arches from column to column, up to top; its ends fit together beyond left and right."""
    length = right - left
    columns = [columns[-1] - length, *columns, columns[0] + length, columns[1] + length]
    path = "M%s %s" % (short(columns[0]), short(foot))
    for a, b in zip(columns, columns[1:]):
        rise, middle, a, b = foot + min(130, (b - a) * .4), (a + b) / 2, a + 12, b - 12
        path += "H%sC%s %s %s %s %s %sC%s %s %s %s %s %sH%s" % tuple(map(short, (
            a, a, foot - rise * .3, middle - 20, foot - rise * .5, middle, foot - rise * .5 - 18,
            middle + 20, foot - rise * .5, b, foot - rise * .3, b, foot, b + 12)))
    return path + "V%sH%sZ" % (short(top), short(columns[0]))


# The following lie on maps, which stand still: their ends needn't fit together.

@shape
def stripes(x, top, low, width):
    """Every other stripe of a mown lawn that grows toward the player; x is the middle, from which they spread."""
    path = ""
    for i in range(-8, 9):
        left, right = 2 * i * width, (2 * i + 1) * width
        path += points([(x + edge * (.7 + y / 900), y) for edge, y in ((left, top), (right, top), (right, low), (left, low))])
    return path


def ledge(left, right, y, seed):
    """The upper edge of old lava: level runs, each with a short fall or rise behind it."""
    dice, x, height = random.Random(seed), left - 40, y
    edge = [(x, height)]
    while x < right + 20:
        run, step = dice.uniform(46, 96), dice.choice((-1, 1)) * dice.uniform(7, 15)
        if abs(height + step - y) > 22:
            step = -step
        edge += [(x + run, height), (x + run + 10, height + step)]
        x, height = x + run + 10, height + step
    return edge


@shape
def ledges(left, right, y, low, seed):
    """A step of old lava, closed below at low."""
    edge = ledge(left, right, y, seed)
    return points([*edge, (edge[-1][0], low), (edge[0][0], low)])


@shape
def ribs(left, right, y, deep, seed):
    """The columns that stand under the edge which ledges gives for the same numbers. Draw them as a line."""
    path, edge = "", ledge(left, right, y, seed)
    for (x, height), (end, _) in zip(edge[::2], edge[1::2]):
        path += "".join("M%s %sv%s" % (short(x + 13 * i), short(height + 3), short(deep - 3 * (i % 2)))
                        for i in range(1, int((end - x) / 13) + 1))
    return path


@shape
def barrows(left, right, y, low, narrow, wide, seed):
    """Round hills beside each other, closed below at low."""
    dice, x = random.Random(seed), left - 60
    path = "M%s %s" % (short(x), short(y))
    while x < right + 16:
        width = dice.uniform(narrow, wide)
        x += width
        path += "A%s %s 0 0 1 %s %s" % tuple(map(short, (width * .62, width * .3, x, y + dice.uniform(-8, 8))))
    return path + "V%sH%sZ" % (short(low), short(left - 60))


@shape
def rampart(width, left, middle, right, low):
    """The top of a wall that runs over the land: its heights at both sides and where it bends between them."""
    def y(x):
        t = x / width
        return (1 - t) ** 2 * left + 2 * (1 - t) * t * middle + t ** 2 * right
    path = []
    for x in range(-30, round(width) + 30, 22):
        path += [(x, y(x)), (x, y(x) - 8), (x + 12, y(x + 12) - 8), (x + 12, y(x + 12))]
    return points([*path, (width + 36, y(width)), (width + 36, low), (-30, low)])


@word
def isles(row, pen):
    """isles x,y x,y ... and x,y ...: land only round these places, with a boardwalk from each to the next one; those behind "and"
    have none. sand=TOP,SIDE turf= foam= planks=TOP,SIDE are its colours; size=, seed=."""
    joined, _, alone = " ".join(row.words).partition(" and ")
    linked, more = ([tuple(map(float, place.split(","))) for place in places.split()] for places in (joined, alone))
    dice, size, land = random.Random(row.option("seed", "1")), row.number("size", 1), ""
    for x, y in linked + more:
        land += oval(x + dice.uniform(-7, 7), y + 23, dice.uniform(50, 60) * size, dice.uniform(23, 29) * size)
        land += oval(x + dice.choice((-1, 1)) * dice.uniform(22, 36) * size, y + 23 + dice.uniform(-6, 12),
                     dice.uniform(28, 40) * size, dice.uniform(15, 20) * size)

    def layer(colour, lower, grown, opacity=1):
        drawn = pen.fill(land, colour, join=True) + (pen.line(land, colour, 2 * grown) if grown else "")
        return '<g transform="translate(0 %s)" opacity="%s">%s</g>' % (lower, opacity, drawn)
    (top, side), (plank, under), foam = (row.option(name).split(",") for name in ("sand", "planks", "foam"))
    drawn = layer(*foam, 6, 10, .3) + layer(*foam, 5, 5, .55)
    for (x, y), (u, v) in (sorted(pair) for pair in zip(linked, linked[1:])):
        long, wide = math.hypot(u - x, v - y), 26 if abs(v - y) > abs(u - x) else 20
        boards = "".join(box(30 + 9.4 * i, -wide / 2, 7.6, wide, 2) for i in range(int((long - 60) / 9.4) + 1))
        walk = pen.line("M30 9H%s" % short(long - 30), under, wide + 7, ends="butt") + pen.fill(boards, plank)
        drawn += '<g transform="translate(%s %s) rotate(%s)">%s</g>' % (
            short(x), short(y + 3), short(math.degrees(math.atan2(v - y, u - x))), walk)
    return drawn + layer(side, 6, 2) + layer(top, 0, 1) + layer(row.option("turf"), -3, 0)


SOFT = {"shade": .16, "light": .45, "line": 0, "lit": (-4, -4), "rim": (1.6, 2), "dark": "#1a3a7a"}
LEAN = .7


@around
def soft(row, pen):
    """soft COLOUR: a thing of a landscape, with its outline in a dark tone of its own instead of ink, and mild shade.
    outline= its width; options of a part stand here for all parts in it."""
    return outlined(row, pen, {**SOFT, **part_options(row)}, row.first(), row.number("outline", 4))


def recoloured(row, pen, shares):
    """The rows below a row in other colours. shares= tells for red, green and blue what of each old one goes in, and what is added."""
    matrix = " ".join("%.3f %.3f %.3f 0 %.3f" % tuple(share) for share in shares)
    name = pen.keep('<filter id="@" x="-5%%" y="-5%%" width="110%%" height="110%%" color-interpolation-filters="sRGB">'
                    '<feColorMatrix values="%s 0 0 0 1 0"/></filter>' % matrix)
    return '<g filter="url(#%s)">%s</g>' % (name, pen.rows(row.rows))


def one_each(strength):
    """Shares that leave red, green and blue apart."""
    return [[value * (i == j) for j in range(3)] for i, value in enumerate(strength)]


@around
def haze(row, pen):
    """haze COLOUR share: the rows below it stand far away, and take on that share of the air's colour."""
    share = float(row.words[1])
    return recoloured(row, pen, [own + [air / 255 * share] for own, air in zip(one_each([1 - share] * 3), channels(row.first()))])


@around
def faded(row, pen):
    """faded COLOUR share: the rows below it lose their own colours and take on that share of this one."""
    share = float(row.words[1])
    return recoloured(row, pen, [[part * (1 - share) for part in (.36, .5, .14)] + [air / 255 * share] for air in channels(row.first())])


@around
def shining(row, pen):
    """shining: the rows below it give light themselves, so that `lit` leaves them as they are."""
    return '<g visibility="visible">%s</g>' % pen.rows(row.rows)


@around
def lit(row, pen):
    """lit COLOUR: the rows below it stand in light of that colour. What shines is drawn once more in front of them."""
    drawn = recoloured(row, pen, [own + [0] for own in one_each([light / 255 for light in channels(row.first())])])
    return '%s<g visibility="hidden">%s</g>' % (drawn, pen.rows(row.rows))


@around
def blurred(row, pen):
    """blurred POINTS: the rows below it are out of focus."""
    return pen.blur(pen.rows(row.rows), float(row.first()))


@around
def endless(row, pen):
    """endless LENGTH: the rows below it come again after that length, on both sides."""
    length, drawn = float(row.first()), pen.rows(row.rows)
    return "".join('<g transform="translate(%s 0)">%s</g>' % (short(shift), drawn) for shift in (-length, 0, length))


@around
def strew(row, pen):
    """strew left,right,top,low,count: sets the rows below it by turns on the ground, each round its own 0,0, the lower ones in
    front and larger: size=SMALL,LARGE; seed=. Left and right fit together. "flat" leaves them as they are, else some are mirrored."""
    left, right, top, low, count = map(float, row.first().split(","))
    small, large = row.numbers("size", (1, 1))
    dice, places = random.Random(row.option("seed", "1")), []
    for i in range(int(count)):
        depth = dice.random()
        x = left + (right - left) * (i + dice.uniform(.1, .9)) / count
        scale = (small + (large - small) * depth) * dice.uniform(.9, 1.1)
        places.append((top + (low - top) * depth, x, scale, row.rows[i % len(row.rows)], dice.random() < .5 and not row.has("flat")))
    drawn = ""
    for y, x, scale, what, flip in sorted(places, key=lambda place: place[0]):
        with pen.turning(0, flip):
            body = pen.row(what)
        for shift in (left - right, 0, right - left):
            if left - BEYOND < x + shift < right + BEYOND:
                drawn += '<g transform="translate(%s %s) scale(%.3g %.3g)">%s</g>' % (
                    short(x + shift), short(y), -scale if flip else scale, scale, body)
    return drawn


@around
def sector(row, pen):
    """sector ANGLE: the piece of a round world that lies there, brought to the top. The light comes along, so that pieces fit together
    when the game turns them back."""
    return '<g transform="rotate(%s)">%s</g>' % (short(-float(row.first())), pen.rows(row.rows))


@around
def planted(row, pen):
    """planted FROM,TO INNER,OUTER COUNT: sets the rows below it by turns on a round world whose middle is 0,0, each lit as if it stood
    on top. Angles run clockwise from there. size=SMALL,LARGE from the inside out; seed=; free=ANGLE,WIDE,... keeps places free."""
    (begin, end), (inner, outer) = (map(float, word.split(",")) for word in row.words[:2])
    first, last = row.numbers("size", (1, 1))
    free = row.numbers("free")
    dice, drawn = random.Random(row.option("seed", "1")), []
    count = int(row.words[2])
    for i in range(count):
        angle, share = begin + (end - begin) * (i + dice.uniform(.1, .9)) / count, dice.random()
        scale = (first + (last - first) * share) * dice.uniform(.85, 1.15)
        if any(abs(angle - at) < wide for at, wide in zip(free[::2], free[1::2])):
            continue
        with pen.turning(-pen.turned):
            body = pen.row(row.rows[i % len(row.rows)])
        drawn.append((-share, '<g transform="rotate(%s) translate(0 %s) scale(%.3g)">%s</g>' % (
            short(angle), short(-inner - (outer - inner) * share), scale, body)))
    return "".join(body for _, body in sorted(drawn, key=lambda one: one[0]))
