"""Who guards the tower: line-ups, strengths and power bands by rank. The server reads them, the client doesn't."""
from ._cells import table
from ._ids import DAMAGE, SUPPORT, TANK, heroes_of, pick

ATTRIBUTES = ("HP", "Attack", "Hit", "Dodge", "Crit", "DeCrit", "Block", "Break", "Pdefense", "Mdefense", "Speed")
FIRST = {1: (30, 16, 8, 8, 8, 0, 0, 0, 10, 8, 8), 2: (62, 22, 10, 10, 10, 0, 0, 0, 15, 11, 10), 9: (285, 65, 25, 25, 25, 0, 0, 0, 44, 32, 25)}
LAST = (26076, 7130, 11363, 11363, 11363, 0, 0, 0, 3686, 3825, 2744)
BLOCKS, TOP = 45, 60


def strength(block, level):
    """Even steps at first, then ever steeper; each block a little stronger than the one before."""
    if block == 0 and level in FIRST:
        return FIRST[level]
    steep = (max(0, level - 9) / (TOP - 9)) ** 2 * (0.4 + 0.6 * block / (BLOCKS - 1))
    even = [one + (nine - one) * (level - 1) // 8 for one, nine in zip(FIRST[1], FIRST[9])]
    return tuple(value + int((last - value) * steep) if last > value else last for value, last in zip(even, LAST))


def guards():
    for block in range(BLOCKS):
        for level in range(1, TOP + 1):
            yield {"ID": block * TOP + level, "GroupID": 10000 + level, "CareerID": 0 if block == BLOCKS - 1 else 1 + block % 3,
                   "Streth": 0, "Intell": 0, "Agility": 0,
                   **dict(zip(ATTRIBUTES, strength(block, level))),
                   "Skill1Rank": level if block else 0, "Skill2Rank": level // 2 if block else 0, "Skill3Rank": level // 5 if block else 0}


def line(column, heroes):
    return {"%s%d_MonsterID" % (column, n): hero for n, hero in enumerate(heroes, 1)}


def line_up(number):
    """Six places of heroes: the tough in front, helpers behind."""
    team = []
    for place, career in enumerate((TANK, TANK, DAMAGE, SUPPORT, DAMAGE, SUPPORT), 1):
        team.append(pick([hero for hero in heroes_of(career) if hero not in team], "tower", number, place))
    return (team[0], 0 if number < 30 else team[1], *team[2:])


GIVEN_LINES = {1: (7, 0, 4, 2, 26, 3), 10: (37, 0, 36, 2, 26, 35)}
OLD_GROUPS = [2001 + 10 * (n // 3) + n % 3 for n in range(49)] + [2162]
OLD_LINES = {0: (7, 0, 0, 2, 0, 3), 49: (11, 0, 14, 22, 29, 28)}


def first_formation(rank):
    return 2001 + (0 if rank <= 10 else rank - 10 if rank <= 15 else rank - 5)


def team(rank):
    first = first_formation(rank)
    return 1100 + rank, 1000001 + 100 * rank, rank, 1, 1264 + 43 * (rank - 1), first, first + 2


def attributes(rank):
    values = {**dict.fromkeys(ATTRIBUTES, 0), "HP": 147 + 21 * rank, "Attack": 95 + 16 * rank,
              "Pdefense": 17 + 3 * rank, "Mdefense": 25 + 3 * rank, "Speed": 5 + 3 * rank}
    return {"ID": rank, "GroupID": 1000001 + 100 * rank, "CareerID": 1, "Streth": 0, "Intell": 0, "Agility": 0, **values,
            "Skill1Rank": rank, "Skill2Rank": rank // 2, "Skill3Rank": rank // 8, "Star": 1 + rank // 15, "Rank": rank, "Color": 1 + rank // 9}


GIVEN_POWER = {1: (164, 188), 15: (867, 997), 16: (1288, 1481), 25: (2661, 3060), 26: (9118, 11000), 27: (4274, 4915), 30: (4670, 5370)}


def power(rank):
    """Between the ranks that are fixed, power rises evenly; rank 26 is a trial of strength."""
    known = [each for each in GIVEN_POWER if each != 26]
    if rank in GIVEN_POWER:
        return GIVEN_POWER[rank]
    if rank > 30:
        return 4670 + 400 * (rank - 30), 5370 + 460 * (rank - 30)
    below, above = max(n for n in known if n < rank), min(n for n in known if n > rank)
    return tuple(a + (b - a) * (rank - below) // (above - below) for a, b in zip(GIVEN_POWER[below], GIVEN_POWER[above]))


FLOORS = [(10001, 10002, 10003, 0), (0, 10006, 10002, 10003), (10001, 0, 10004, 10006), (10004, 0, 10005, 10006), (10004, 10006, 0, 10001),
          (10002, 10005, 10008, 0), (0, 10002, 10008, 10006), (10005, 10002, 10002, 0), (10003, 0, 10006, 10006), (10004, 0, 10005, 10006),
          (10004, 10006, 0, 10001), (10002, 10005, 10008, 0)]

TABLES = {
    "towermonsterprop": list(guards()),
    "towermonsterprop2": [{"ID": n + 1, "GroupId": group, **line("Group1_FmtIdx", OLD_LINES.get(n) or line_up(n))}
                          for n, group in enumerate(OLD_GROUPS)],
    "towermonsterfmtprop": [{"ID": n, "FmtIdx": 2000 + n, **line("Group1_FmtIdx", GIVEN_LINES.get(n) or line_up(n)),
                             "RuneFmtID": 0 if n <= 10 else 1140 + n} for n in range(1, 61)],
    "towermonsterteamprop": table("ID GroupID Rank Idx Power MinFmtIdx MaxFmtIdx", *[team(rank) for rank in range(1, 61)]),
    "towermonsterattrprop": [attributes(rank) for rank in range(1, 61)],
    "towerpowerprop": table("ID Idx Rank MinPower MaxPower", *[(rank, 1, rank, *power(rank)) for rank in range(1, 61)]),
    "towerteamprop": [{"Idx": floor, "Name_CN": "%d层" % floor, "Name_EN": "Floor %d" % floor, "EncourageCoin": 1000 * floor,
                       "EncourageYGod": 10 * floor, "EncourageItem1": 30001, "EncourageItem1Num": 1, **line("Group1_FmtIdx", monsters)}
                      for floor, monsters in enumerate(FLOORS, 1)],
}
