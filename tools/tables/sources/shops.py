"""The mysterious shop's wares and prices, and the store's."""
from ._cells import table
from ._ids import (EXP_LARGE, EXP_MEDIUM, EXP_SMALL, GEM_POWDER, GEM_TYPES, MATERIALS, SKILL_NOTES, SKILL_TOME,
                   STAMINA_SMALL, WEAPON, gear, gem, shard)


# Coins for what both sell. The shop, which has it only by chance, sells it for less. The guide buys the first gem, so it is cheap.
GEAR_PRICE, GEM_PRICE, FIRST_GEM, FIRST_GEM_PRICE = 3000, 2000, 12, 500


def mysterious():
    """Coins buy everyday things, diamonds the rare ones. An item and its count stand here once."""
    for place, good in enumerate(MATERIALS):
        yield 1, 60, good, 2, 6000 if place % 4 > 1 else 2000, 0, 40, 90
    yield 1, 60, EXP_SMALL, 4, 500, 0, 40, 90
    yield 1, 60, GEM_POWDER, 1, 3000, 0, 40, 90
    yield 10, 60, EXP_MEDIUM, 4, 2000, 0, 40, 100
    yield 20, 60, EXP_LARGE, 4, 5000, 0, 40, 100
    yield 13, 60, GEM_POWDER, 5, 0, 60, 20, 80
    yield 13, 60, SKILL_NOTES, 5, 0, 40, 20, 100
    yield 25, 60, SKILL_TOME, 2, 0, 75, 10, 80
    for kind in GEM_TYPES:
        yield 13, 60, gem(kind, 1), 1, FIRST_GEM_PRICE if kind == FIRST_GEM else GEM_PRICE, 0, 20, 80
        yield 25, 60, gem(kind, 2), 1, 0, 48, 10, 90
    for least, most, grade, price in ((13, 25, 2, GEAR_PRICE), (25, 60, 3, 60000)):
        for piece in gear(grade):
            yield least, most, piece, 1, price, 0, 10, 80
    for grade, least, coins, diamonds, weight in ((4, 30, 0, 30, 5), (5, 45, 0, 60, 5), (3, 25, 6000, 0, 2)):
        for piece in gear(grade):
            yield least, 60, shard(piece), 1, coins, diamonds, weight, 100


WEAPONS, ARMOUR, GEMS, MATERIAL = range(4)


def tab(piece):
    return WEAPONS if piece // 100 % 10 == WEAPON else ARMOUR


def store():
    """Item, level, a day's purchases, coins, diamonds, tab, hot, percent."""
    plain = [piece for piece in gear(1) if piece <= 1501]
    for place, piece in enumerate(plain):
        yield piece, 10, 1, 270 + 540 * place // (len(plain) - 1), 0, tab(piece), 0, 100
    for piece in gear(1):
        if piece > 1501:
            yield piece, 10, 1, 810, 0, tab(piece), 0, 100
    for piece in gear(2):
        yield piece, 15, 1, GEAR_PRICE, 0, tab(piece), 0, 100
    for piece in gear(3):
        yield piece, 30, 1, 0, 150, tab(piece), 0, 90
    yield gem(FIRST_GEM, 1), 13, 5, FIRST_GEM_PRICE, 0, GEMS, 1, 100
    for kind in GEM_TYPES:
        if kind != FIRST_GEM:
            yield gem(kind, 1), 13, 5, GEM_PRICE, 0, GEMS, 0, 100
    for kind in GEM_TYPES:
        yield gem(kind, 2), 25, 2, 0, 50, GEMS, 0, 100
        yield gem(kind, 3), 40, 1, 0, 240, GEMS, 0, 90
    for good, level, count, coins, diamonds, hot in (
            (EXP_SMALL, 10, 20, 200, 0, 0), (EXP_MEDIUM, 10, 10, 800, 0, 1), (EXP_LARGE, 20, 10, 0, 10, 0), (GEM_POWDER, 13, 10, 0, 15, 1),
            (SKILL_NOTES, 13, 5, 0, 10, 0), (STAMINA_SMALL, 13, 2, 0, 50, 2),
            *[(good, 13, 10, 1500 * (1 + place % 4), 0, 0) for place, good in enumerate(MATERIALS)]):
        yield good, level, count, coins, diamonds, MATERIAL, hot, 100


STORE = list(store())
TABLES = {
    "shopprop": [{"ShowGridNum": 12, "RefreshCD": 20, "RefreshCoin": 0, "RefreshGold": "50,70,90,110,150,200", "NoCDGold": 0,
                  "FreeRefreshTimePoints": "12,18,21", "ConsumeGoldFortunePoint": 50}],
    "shopitemprop": table("MinPlayerLevel MaxPlayerLevel Idx ItemID Num BuyCoin BuyGold Rate IsRecommend Percent",
                          *[(least, most, n, good, count, coins, diamonds, weight, 0, percent)
                            for n, (least, most, good, count, coins, diamonds, weight, percent) in enumerate(mysterious(), 1)]),
    "storeitemprop": table("ItemID NeedLevel Idx CoinNum BuyCoin BuyGold Type IsRecommend Percent",
                           *[(good, level, len(STORE) - n, count, coins, diamonds, page, hot, percent)     # larger ones are listed first
                             for n, (good, level, count, coins, diamonds, page, hot, percent) in enumerate(STORE)]),
}
