"""Things of any size and shape in a place of a given size."""
import functools
import math

import canvas
from drawing import around

REACH = 160         # how far beyond the 64 x 64 grid a thing may stick out on each side


@around
def fit(row, pen):
    """fit x,y,size: the rows below it as large as fits into that square, in its middle; most= how much they may grow, so that
    icons of a kind keep outlines of one width."""
    x, y, size = map(float, row.first().split(","))
    drawn = pen.rows(row.rows)
    left, top, right, low = bounds(pen.document(drawn).partition("<defs>")[2])
    scale = min(size / (right - left), size / (low - top), row.number("most", math.inf))
    return '<g transform="translate(%.4g %.4g) scale(%.4g)">%s</g>' % (
        x + (size - (left + right) * scale) / 2, y + (size - (top + low) * scale) / 2, scale, drawn)


@functools.lru_cache(maxsize=None)
def bounds(content):
    """Left, top, right and lower edge of what is drawn, found by drawing it."""
    whole = 64 + 2 * REACH
    head = '<svg xmlns="http://www.w3.org/2000/svg" viewBox="%d %d %d %d" width="%d" height="%d"><defs>' % (
        -REACH, -REACH, whole, whole, whole, whole)
    box = canvas.image(head + content).getbbox()
    return [edge - REACH for edge in box]
