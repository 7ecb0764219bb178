"""What landscapes need besides shapes: skylines whose ends fit together, and things strewn over the ground."""
import math
import random

from drawing import around
from shapes import points, shape, short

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
