"""Line-ups, strengths and power bands of the tower's computer teams, which only the server reads."""
from ._cells import table
from ._ids import GIFT_BOXES

ATTRIBUTES = "HP Attack Hit Dodge Crit DeCrit Block Break Pdefense Mdefense Speed"
TANKS, OTHERS = (2, 7, 11, 14, 36, 37), (3, 4, 22, 26, 28, 29, 35)


def lineup(n):
    """At most five heroes: the second place in front stays free."""
    pick = lambda team, shift: team[(n * 3 + shift) % len(team)]
    return pick(TANKS, 1), 0, pick(OTHERS, 1), pick(TANKS, 0), pick(OTHERS, 3), pick(OTHERS, 0)


def groups():
    """Three line-ups for every ten numbers: 2001, 2002, 2003, 2011, ... and 2162 at the end."""
    for n in range(1, 51):
        team = {1: (7, 0, 0, 2, 0, 3), 50: (11, 0, 14, 22, 29, 28)}.get(n, lineup(n))
        yield n, 2001 + (n - 1) // 3 * 10 + (n - 1) % 3, *team


def formations():
    for n in range(1, 166):
        yield n, 2000 + n, *{1: (7, 0, 4, 2, 26, 3), 10: (37, 0, 36, 2, 26, 35)}.get(n, lineup(n + 5)), 0


def monsters():
    """60 levels of 45 groups, each on a curve through the first level and the last."""
    given = {1: (1, 30, 16, 10, 8, 8, 8), 2: (1, 62, 22, 15, 11, 10, 10), 9: (1, 285, 65, 44, 32, 25, 25)}
    for n in range(1, 2701):
        level, group = (n - 1) % 60 + 1, (n - 1) // 60
        if n == 2700:
            yield n, 10060, 0, 0, 0, 0, 26076, 7130, 11363, 11363, 11363, 0, 0, 0, 3686, 3825, 2744, 60, 30, 12
            continue
        more = 1 + group / 22
        career, life, attack, physical, magic, fine, speed = given.get(n) or (
            group % 3 + 1, *(round(value * more) for value in (
                32 * level + level * level, 10 + 6 * level, 5 + 4.4 * level, 5 + 3 * level, 6 + 2 * level, 6 + 2 * level)))
        ranks = (level, level // 2, level // 5) if n > 60 else (0, 0, 0)
        yield n, 10000 + level, career, 0, 0, 0, life, attack, fine, fine, fine, 0, 0, 0, physical, magic, speed, *ranks


def teams():
    for rank in range(1, 151):
        low = 2001 if rank <= 10 else 2001 + rank - 10 if rank <= 15 else 2012 + rank - 16
        yield 1100 + rank, 1000001 + rank * 100, rank, 1, 1264 + 43 * (rank - 1), low, low + 2


def team_attributes():
    for n in range(1, 151):
        more = 3 * (n - 1)
        yield (n, 1000001 + n * 100, 1, 0, 0, 0, 168 + 21 * (n - 1), 111 + 16 * (n - 1), 0, 0, 0, 0, 0, 0, 20 + more, 28 + more, 8 + more,
               n, n // 2, n // 8, min(5, 1 + n // 30), n, min(11, 1 + n // 14))


def bands():
    given = {1: (164, 188), 15: (867, 997), 16: (1288, 1481), 25: (2661, 3060), 26: (9118, 11000), 27: (4274, 4915), 30: (4670, 5370)}
    for rank in range(1, 151):
        low = 164 + round(50.2 * (rank - 1)) if rank < 16 else 1288 + round(152.5 * (rank - 16)) if rank < 26 else 4274 + 132 * (rank - 27)
        yield rank, 1, rank, *given.get(rank, (low, low * 115 // 100))


FLOORS = ((10001, 10002, 10003, 0), (0, 10006, 10002, 10003), (10001, 0, 10004, 10006), (10004, 0, 10005, 10006), (10004, 10006, 0, 10001),
          (10002, 10005, 10008, 0), (0, 10002, 10008, 10006), (10005, 10002, 10002, 0), (10003, 0, 10006, 10006), (10004, 0, 10005, 10006),
          (10004, 10006, 0, 10001), (10002, 10005, 10008, 0))
LINE = " ".join("Group1_FmtIdx%d_MonsterID" % n for n in range(1, 7))
BASE = "Streth Intell Agility " + ATTRIBUTES + " Skill1Rank Skill2Rank Skill3Rank"

TABLES = {
    "towermonsterprop": table("ID GroupID CareerID " + BASE, *monsters()),
    "towermonsterprop2": table("ID GroupId " + LINE, *groups()),
    "towermonsterfmtprop": table("ID FmtIdx " + LINE + " RuneFmtID", *formations()),
    "towermonsterteamprop": table("ID GroupID Rank Idx Power MinFmtIdx MaxFmtIdx", *teams()),
    "towermonsterattrprop": table("ID GroupID CareerID " + BASE + " Star Rank Color", *team_attributes()),
    "towerpowerprop": table("ID Idx Rank MinPower MaxPower", *bands()),
    "towerteamprop": [{"Idx": n, "Name_CN": "%d层" % n, "Name_EN": "", "EncourageCoin": 1000 * n, "EncourageYGod": 10 * n,
                       "EncourageItem1": GIFT_BOXES[0], "EncourageItem1Num": 1,
                       **{"Group1_FmtIdx%d_MonsterID" % spot: who for spot, who in enumerate(floor, 1)}} for n, floor in enumerate(FLOORS, 1)],
}
