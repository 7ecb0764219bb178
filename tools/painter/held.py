"""What hands hold: how it falls when they let go, and how the string of a bow is drawn."""
import math

import rigs

# A thing gains GRAVITY units a frame as it falls. Near the ground it turns flat, and it jumps up once with a part of its speed.
# LYING is how high it looks when it lies, seen from a little above.
GRAVITY, FASTEST_RISE, SETTLING, NEAR, BOUNCE, LYING = 2, 6, .3, 120, .3, .5
# How far above the line on which its owner stood a thing lies: what the near hand held lies nearer to who looks on.
GROUND = {"near_thing": -7, "far_thing": 6, "shield": -3}


def falling(hands, begin, speed, ground):
    """Where a thing is that a hand lets go at a frame and throws forward, given the hand's place at every frame. Seen from the
    hand: x, y upward, turn, and how high it looks."""
    a, b, _, _, x, y = hands[begin]
    rise = max(-FASTEST_RISE, min(0, y - hands[begin - 1][5]))
    angle = math.degrees(math.atan2(b, a))
    flat, high, turn = 180 * round(angle / 180), 1, 0
    found = [(0, 0, 0, 1)] * begin
    for a, b, c, d, hand_x, hand_y in hands[begin:]:
        size, dx, dy = a * d - b * c, x - hand_x, y - hand_y
        off = angle - math.degrees(math.atan2(b, a))
        turn = off + 360 * round((turn - off) / 360)        # the short way from the frame before
        found.append(((d * dx - c * dy) / size, (b * dx - a * dy) / size, turn, high))
        x, y, rise = x + speed, y + rise, rise + GRAVITY
        settled = SETTLING * max(0, min(1, 1 - (-ground - y) / NEAR))
        angle += (flat - angle) * settled
        high += (LYING - high) * settled
        if y >= -ground:
            y, speed, rise = -ground, speed * .4, -rise * BOUNCE if rise > 2 * GRAVITY else 0
    return found


def string(pull):
    """How far half a string turns about the tip of its bow when the hand draws it back, and how much longer it gets."""
    share = pull / (rigs.BOW_TIP[1] * rigs.thing_size("light"))
    return math.degrees(math.atan(share)), math.hypot(1, share)
