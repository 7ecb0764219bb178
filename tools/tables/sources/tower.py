"""The tower: its floors, its chests, and what the current floor may give."""
from ._cells import COINS, HERO, ITEM, table
from ._ids import EXP_LARGE, EXP_MEDIUM, GEM_POWDER, STAMINA_SMALL, TOWER_BOXES, gear, gem

PREVIEWS = table(   # by team level on the top floor, and so many levels less below it
    "Idx EncBoxID EncBoxID2 EncBoxID3 Item1Id Item1Num Item2Id Item2Num ItemProp1 ItemProp2 ItemProp3 ItemProp4 ItemProp5 ItemProp6",
    (1, 30103, 30102, 30104, 0, 500, 20008, 1, 21625, 21623, 21621, 3102, 3203, 0),
    (2, 30104, 30103, 30105, 0, 1000, 20008, 1, 21621, 21625, 21623, 3103, 3205, 0),
    (3, 30105, 30104, 30106, 0, 1000, 20008, 1, 21623, 21621, 21625, 3302, 3206, 0),
    (4, 30105, 30104, 30106, 0, 1500, 20008, 1, 21623, 21621, 21625, 3303, 3207, 0),
    (5, 30105, 30104, 30106, 0, 1500, 20008, 1, 21623, 21621, 21625, 3210, 3208, 0),
    (6, 30108, 30107, 30109, 0, 1500, 20008, 2, 21623, 21623, 21625, 3211, 3601, 0),
    (7, 30109, 30108, 30110, 0, 2000, 20008, 2, 21625, 21623, 21623, 3213, 3602, 0),
    (8, 30109, 30108, 30110, 0, 2000, 20008, 2, 21625, 21623, 21623, 3214, 3603, 0),
    (9, 30110, 30109, 30111, 0, 2000, 20008, 2, 21623, 21625, 21621, 3215, 3502, 0),
)
STONES = [11, 12, 19, 20, 15, 21]       # attributes of the gems that higher floors give


def previews():
    yield from PREVIEWS
    for level in range(10, 61):
        box = min(TOWER_BOXES[-2], TOWER_BOXES[0] + level)
        grade = 3 + (level > 30) + (level > 50)
        pieces, weapons = gear(grade), gear(grade, slot=2)
        stones = [gem(STONES[(level + n) % len(STONES)], 2 + (level > 25) + (level > 45)) for n in range(3)]
        yield {"Idx": level, "EncBoxID": box, "EncBoxID2": box - 1, "EncBoxID3": box + 1,
               "Item1Id": 0, "Item1Num": 250 * level // 500 * 500, "Item2Id": GEM_POWDER, "Item2Num": 2 + level // 15,
               **{"ItemProp%d" % n: thing for n, thing in enumerate(
                   [*stones, pieces[7 * level % len(pieces)], weapons[level % len(weapons)], EXP_LARGE if level > 30 else EXP_MEDIUM], 1)}}


CHEST_FLOORS = [4, 7, 10, 13, 16]
CHESTS = {          # team levels: what a chest may hold, with its weight; higher chests hold more
    (1, 15): [(COINS, 30000, 0, 100), (ITEM, 5, STAMINA_SMALL, 150), (ITEM, 6, GEM_POWDER, 150), (ITEM, 5, EXP_MEDIUM, 150), (HERO, 1, 2, 1)],
    (16, 30): [(ITEM, 9, GEM_POWDER, 100), (COINS, 32000, 0, 100), (ITEM, 1, STAMINA_SMALL, 150), (ITEM, 8, EXP_MEDIUM, 150), (HERO, 1, 10, 1)],
    (31, 45): [(COINS, 35000, 0, 100), (ITEM, 12, GEM_POWDER, 100), (ITEM, 1, STAMINA_SMALL, 150), (ITEM, 6, EXP_LARGE, 150), (HERO, 1, 8, 1)],
    (46, 60): [(COINS, 45000, 0, 100), (ITEM, 16, GEM_POWDER, 100), (ITEM, 1, STAMINA_SMALL, 150), (ITEM, 10, EXP_LARGE, 150), (HERO, 1, 24, 1)],
}


def chests():
    number = 0
    for place, floor in enumerate(CHEST_FLOORS):
        for (least, most), prizes in CHESTS.items():
            for kind, count, thing, weight in prizes:
                number += 1
                count = count if kind == HERO else count * (4 + place) // 4
                yield {"ID": number, "EncResID": kind, "Param1": count, "Param2": thing, "Rate": weight, "NumFlag": 0, "Num": "0",
                       "MinPlayerLevel": least, "MaxPlayerLevel": most, "Idx": floor, "Type": 0}


TABLES = {
    "towerbaseprop": [{"MaxTowerNum": 15, "ResetGold": "0", "OpenTeamNeedID": 10}],
    "towerboxbaseprop": [{"Idx": floor, "GoodNum1": 2, "GoodNum2": 2, "ReOpenNeedGold": "100,200,200,400,400,800,800,1600,1600,3200"}
                         for floor in CHEST_FLOORS],
    "towerencprop": list(previews()),
    "towerprop": [{"Idx": floor, "EncBoxID": TOWER_BOXES[floor - 1]} for floor in range(1, 61)],
    "towerboxencprop": list(chests()),
}
