"""The Hero Altar's two packages and their pools."""
from ._cells import table
from ._ids import (EXP_LARGE, EXP_MEDIUM, EXP_SMALL, GEM_POWDER, GEM_TYPES, HEROES, MATERIALS, SKILL_NOTES, gear, gem, shard)

WHOLE_HERO, THING = 1, 2
FIRST_COIN_HERO, FIRST_DIAMOND_HERO = 3, 2          # who answers a new player's first two calls
RARE = [40, 26, 28, 30, 33, 36, 38, 39]
DRAWN = [hero for hero in HEROES if hero != 37]     # a guide teaches how to recruit her with souls
COMMON_HEROES = [hero for hero in DRAWN if hero not in RARE and hero != 7]


def pools():
    """Pool 1 is gear, 2 materials and potions, 3 gems and heroes; diamonds find better ones, and heroes in pool 1, too."""
    yield 1, 1, WHOLE_HERO, FIRST_COIN_HERO, 1, 1, 1, 100, 1
    for piece in [*range(2101, 2107), *range(2201, 2211)]:
        yield 1, 1, THING, piece, 1, 1, 0, 5, 0
    for piece in gear(2):
        if piece > 2210:
            yield 1, 1, THING, piece, 1, 1, 0, 5, 0
    for good, least, most, weight in ((EXP_SMALL, 3, 8, 100), (EXP_MEDIUM, 1, 4, 60), (GEM_POWDER, 1, 3, 40), (SKILL_NOTES, 1, 1, 20),
                                      *[(good, 1, 3, 12) for good in (*MATERIALS[:2], *MATERIALS[4:6], *MATERIALS[8:10])]):
        yield 1, 2, THING, good, least, most, 0, weight, 0
    for hero in COMMON_HEROES:
        yield 1, 3, WHOLE_HERO, hero, 1, 1, 1, 4, 0
    for attribute in GEM_TYPES:
        yield 1, 3, THING, gem(attribute, 1), 1, 1, 0, 50, 0

    yield 2, 1, WHOLE_HERO, FIRST_DIAMOND_HERO, 1, 1, 1, 100, 1
    for piece in gear(3):
        yield 2, 1, THING, piece, 1, 1, 0, 5, 0
    for piece in gear(4):
        yield 2, 1, THING, shard(piece), 5, 10, 0, 3, 0
        yield 2, 1, THING, piece, 1, 1, 0, 1, 0
    for hero in DRAWN:
        yield 2, 1, WHOLE_HERO, hero, 1, 1, 1, 2 if hero in RARE else 6, 0
    for good, least, most, weight in ((EXP_LARGE, 5, 10, 60), (GEM_POWDER, 5, 10, 60), (SKILL_NOTES, 3, 6, 40),
                                      *[(good, 5, 10, 12) for good in (*MATERIALS[1:3], *MATERIALS[5:7], *MATERIALS[9:11])]):
        yield 2, 2, THING, good, least, most, 0, weight, 0
    for hero in DRAWN:
        yield 2, 3, WHOLE_HERO, hero, 1, 1, 1, 2 if hero in RARE else 10, 0
    for attribute in GEM_TYPES:
        yield 2, 3, THING, gem(attribute, 2), 1, 2, 0, 8, 0


def package(number, price, ten, wait, rates, free):
    return {"ID": number, "BuyType": number - 1, "Price": price, "GroupPrice": ten, "GroupNum": 10, "TimeCD": wait,
            **{"TypeRate%d" % n: rate for n, rate in enumerate((*rates, 4, 5), 1)}, "WishNum1": 10, "WishNum2": 40,
            "FreeLimit": free, "VipLevel": 0}


TABLES = {
    "packageprop": [package(1, 10000, 90000, 600, (45, 30, 25), 5), package(2, 1980, 18800, 172800, (60, 30, 10), 0)],
    "packagedetailprop": table("PackageID Type HeroType BusinessID NumMin NumMax HeroLevel Rate FirstTime", *pools()),
}
