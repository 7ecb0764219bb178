"""The Hero Altar's two packages and their pools, and where things come from outside the journey."""
from ._cells import said, table
from ._ids import (EXP_LARGE, EXP_MEDIUM, EXP_SMALL, GEM_POWDER, GEM_TYPES, HEROES, MATERIALS, SKILL_NOTES, TAVERN, gear, gem, shard)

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


STAGE_TASK = ("通关普通副本%d-%d的任务奖励", "The task reward for Normal stage %d-%d")
SOURCES = {
    1: ("达到VIP等级后，在VIP特权界面领取", "A gift on the VIP page, once you reach the level", 1),
    2: ("荣誉图腾每层通关后自动获得", "Every floor of the Totem Tower gives some", 1),
    3: ("商店购买或宝石粉合成", "The Shop, or fused from gem powder", 1),
    4: ("荣誉图腾挑战奖励", "Rewards of the Totem Tower", 1),
    5: ("灵魂之树或重复挑战副本", "The Soul Tree, or stages that you fight again", 1),
    6: ("魔王领地商店兑换", "The shop of the Demon Lair", 0),
    7: ("VIP充值礼包中的英雄", "A hero from the VIP top-up gift", 0),
    8: ("暂时无法获得", "Can't be found for now", 0),
    9: ("竞技场商店兑换", "The Arena shop", 1),
    10: ("公会商店兑换", "The guild shop", 1),
    21: tuple(text % (1, 2) for text in STAGE_TASK) + (1,),
    22: ("战队达到2级", "Team level 2", 1),
    **{n: tuple(text % (1, n - 20) for text in STAGE_TASK) + (1,) for n in range(23, 27)},
    27: ("战队达到4级", "Team level 4", 1),
    **{n: tuple(text % (1, n - 21) for text in STAGE_TASK) + (1,) for n in range(28, 32)},
    32: tuple(text % (2, 7) for text in STAGE_TASK) + (1,),
    TAVERN: ("酒馆（结识后可收集）", "The Tavern, once you have met there", 1),
}


def package(number, price, ten, wait, rates, free):
    return {"ID": number, "BuyType": number - 1, "Price": price, "GroupPrice": ten, "GroupNum": 10, "TimeCD": wait,
            **{"TypeRate%d" % n: rate for n, rate in enumerate((*rates, 4, 5), 1)}, "WishNum1": 10, "WishNum2": 40,
            "FreeLimit": free, "VipLevel": 0}


TABLES = {
    "packageprop": [package(1, 10000, 90000, 600, (45, 30, 25), 5), package(2, 1980, 18800, 172800, (60, 30, 10), 0)],
    "packagedetailprop": table("PackageID Type HeroType BusinessID NumMin NumMax HeroLevel Rate FirstTime", *pools()),
    "produceprop": [{"ID": number, **said("Path", path, path_en), "BusinessID": 0, "Flag": flag}
                    for number, (path, path_en, flag) in SOURCES.items()],
}
