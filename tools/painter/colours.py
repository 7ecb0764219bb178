"""Colours by name: gradients and flat tones from art/colours.art, a figure's own colours, and darker or lighter tones of them.

    gold   #fff3b0 #f9c84a@45 #c9791b       top to bottom; @ tells where in percent
    tip    across #1b244000 #1b2440         left to right
    forge  round #fff3b0 #c2260f            from the middle; round=x,y,radius in hundredths

A gradient that only one part needs stands where its colour is asked for: #fff3b0>#f9c84a@45>#c9791b.
"""
import re

FLAT = re.compile(r"#[0-9a-f]{6}", re.I)
INK = "#1b1233"      # the outline of things and people
NIGHT = "#0c1124"    # the outline of the interface


def channels(colour):
    return [int(colour[i:i + 2], 16) for i in (1, 3, 5)]


def joined(values):
    return "#" + "".join("%02x" % max(0, min(255, round(v))) for v in values)


def mix(a, b, share):
    return joined([x + (y - x) * share for x, y in zip(channels(a), channels(b))])


def shade(colour):
    return joined([v * k for v, k in zip(channels(colour), (.78, .67, .80))])


TONES = {
    "shade": shade,
    "light": lambda c: mix(c, "#fffbe6", .55),
    "ink": lambda c: mix("#2a1c2e", shade(c), .20),
    "far": lambda c: mix(c, "#3a1c5c", .20),
    "pale": lambda c: mix(c, "#ffffff", .5),
}


def stop(text, place):
    colour, _, at = text.partition("@")
    at = float(at) / 100 if at else place
    opacity = ' stop-opacity="%.3g"' % (int(colour[7:9], 16) / 255) if len(colour) == 9 else ""
    return '<stop offset="%.3g" stop-color="%s"%s/>' % (at, colour[:7], opacity)


def gradient(row):
    """A colour row as a gradient with "@" for its id; a row with one colour is that colour."""
    kind = row.first()
    colours = [w for w in row.words if w[0] == "#"]
    if len(colours) == 1:
        return colours[0]
    stops = "".join(stop(c, i / (len(colours) - 1)) for i, c in enumerate(colours))
    if row.has("round"):
        x, y, radius = (v / 100 for v in row.numbers("round", (50, 50, 50)))
        return '<radialGradient id="@" cx="%g" cy="%g" r="%g">%s</radialGradient>' % (x, y, radius, stops)
    x1, y1, x2, y2 = (0, 0, 1, 0) if kind == "across" else (v / 100 for v in row.numbers("way", (0, 0, 0, 100)))
    return '<linearGradient id="@" x1="%g" y1="%g" x2="%g" y2="%g">%s</linearGradient>' % (x1, y1, x2, y2, stops)


def downward(text):
    """A gradient from top to bottom, written as its colours with > between them."""
    colours = text.split(">")
    stops = "".join(stop(c, i / (len(colours) - 1)) for i, c in enumerate(colours))
    return '<linearGradient id="@" x1="0" y1="0" x2="0" y2="1">%s</linearGradient>' % stops


def toned(colour, tones):
    """A flat colour one or more tones darker or lighter: gold.shade, main.light.far."""
    if not FLAT.fullmatch(colour):
        raise ValueError("%r is neither a colour of colours.art nor #rrggbb" % colour)
    for tone in tones:
        colour = TONES[tone](colour)
    return colour
