"""The arena: attempts, rank rewards, rules, rivals, computer teams, and what honour buys."""
import itertools

from ._cells import COINS, DIAMONDS, HONOUR, SKILL_POINTS, rewards, said, table
from ._ids import ARENA, BOSS, DAMAGE, EXP_LARGE, GEM_TYPES, HEROES, SKILL_NOTES, SUPPORT, TANK, gear, gem, monster

# Best and worst rank of a band, and what part of the first rank's reward it pays, in percent.
RANKS = [(1, 1, 100), (2, 2, 95), (3, 3, 90), (4, 10, 80), (11, 20, 70), (21, 50, 60), (51, 100, 55), (101, 200, 50),
         (201, 500, 45), (501, 1000, 40), (1001, 2000, 35), (2001, 5000, 30), (5001, 10000, 25)]
FIRST_RANK = [(COINS, 15000), (DIAMONDS, 10000), (HONOUR, 1250), (SKILL_POINTS, 500)]

# The rules panel leaves two lines after a Chinese text of more than 74 bytes, else one: the English must fit the same room.
RULES = [
    ("每位玩家每天有5次免费挑战机会，次数在每天的0:00重新计算。", "You have 5 free fights a day. The count starts again at 0:00."),
    ("挑战其他玩家，不论是胜是负都能获得技能点。", "Every fight earns skill points, won or lost."),
    ("如果进攻方获胜，而防守方的排名比进攻方更高，双方就会交换排名。", "Beat a player who ranks higher, and you swap ranks."),
    ("如果进攻方失败，双方的排名都不变，进攻方的队伍需要休整5分钟。", "Lose, and the ranks stay as they are. Your team rests for 5 minutes."),
    ("正在战斗中的玩家不能被选为挑战对手。", "A player who is fighting can't be challenged."),
    ("每晚21:00结算排名，结算后第一次进入竞技场时，就能领取排名奖励。", "Ranks are settled at 21:00. Collect your reward on your next visit."),
]

PAY = [         # ranks, coins of a win, coins of a loss
    (1, 10, 800, 1000, 640, 800), (11, 30, 700, 800, 560, 640), (31, 100, 600, 700, 480, 560), (101, 200, 500, 600, 400, 480),
    (201, 500, 400, 500, 320, 400), (501, 1000, 300, 400, 240, 320), (1001, 2000, 200, 300, 160, 240), (2001, 0, 100, 200, 80, 160),
]

# Own ranks, then the three windows from which rivals are drawn. The first column names begin with a digit.
RIVALS = """
1-1 6-10 4-5 1-3; 2-2 6-10 3-5 1-1; 3-4 3-5 2-2 1-1; 5-7 3-4 2-2 1-1; 8-10 5-7 3-4 1-2; 11-19 14-19 10-13 5-9;
20-20 16-19 11-15 1-10; 21-24 20-21 19-19 13-16; 25-28 23-25 22-23 16-20; 29-33 27-29 26-27 18-23; 34-39 31-34 30-31 21-27;
40-49 37-40 36-36 25-32; 50-52 46-50 44-45 31-40; 53-60 48-53 47-48 32-42; 61-70 55-61 54-55 37-48; 71-81 64-71 63-64 43-56;
82-94 74-82 72-74 50-65; 95-99 86-95 84-86 58-76; 100-126 91-100 88-90 61-80; 127-147 115-127 112-115 77-101;
148-172 134-148 130-134 89-118; 173-201 156-173 152-156 104-138; 202-234 182-202 177-182 122-161; 235-299 212-235 206-212 142-188;
300-318 271-300 263-270 181-240; 319-358 288-319 280-288 192-255; 359-403 324-359 315-324 216-287; 404-454 364-404 354-364 243-323;
455-511 410-455 399-410 274-364; 512-599 461-512 449-461 308-409; 600-647 541-600 526-540 361-480; 648-719 584-648 568-584 389-518;
720-800 649-720 631-648 433-576; 801-890 721-801 701-721 481-640; 891-989 802-891 780-802 535-712; 990-999 892-990 867-891 595-792;
1000-1222 901-1000 876-900 601-800; 1223-1358 1101-1223 1071-1101 734-978; 1359-1509 1224-1359 1190-1224 816-1087;
1510-1677 1360-1510 1322-1359 907-1208; 1678-1864 1511-1678 1469-1511 1007-1342; 1865-2072 1679-1865 1632-1679 1120-1492;
2073-2303 1866-2073 1814-1866 1244-1658; 2304-2559 2074-2304 2017-2074 1383-1843; 2560-3199 2305-2560 2241-2304 1537-2048;
3200-3999 2881-3200 2801-2880 1921-2560; 4000-4999 3601-4000 3501-3600 2401-3200; 5000-0 4501-5000 4001-4500 3001-4000
"""


def rivals():
    columns = [name + end for name in ("MyRank", "1stRank", "2stRank", "3stRank") for end in ("Min", "Max")]
    for band in RIVALS.split(";"):
        yield dict(zip(columns, (int(rank) for window in band.split() for rank in window.split("-"))))


FRONTS = list(itertools.permutations((TANK, DAMAGE, SUPPORT)))
BACKS = [(TANK, SUPPORT), (DAMAGE, TANK), (SUPPORT, DAMAGE), (TANK, DAMAGE), (DAMAGE, SUPPORT)]


FIRST_TEAMS = (35, 34, 33, 35, 34, 33, 35, 34, 33)
# place, level
LADDER = [(1, 55), (10, 52), (40, 48), (100, 44), (200, 38), (330, 33), (450, 28), (600, 24), (700, 20), (800, 15), (900, 4), (1000, 3)]


def level_at(place):
    (above, high), (below, low) = next(pair for pair in itertools.pairwise(LADDER) if place <= pair[1][0])
    return round(high + (low - high) * (place - above) / (below - above))


def computer_teams():
    """Whom a player meets on his way up: beginners at the foot, at the top those who have played for a month. The world ranks them
    by their power. A rank, a career and a level make a hero, so two fighters of one career have different levels: no team has the
    same hero twice."""
    for place in range(1000):
        level = FIRST_TEAMS[place] if place < len(FIRST_TEAMS) else level_at(place + 1 - len(FIRST_TEAMS))
        careers = FRONTS[place % len(FRONTS)] + BACKS[place % len(BACKS)]
        team = [level + more for more in (0, 0, 0, 2, 4)]
        rank = BOSS if place < len(FIRST_TEAMS) else 1 + place % 3
        yield {"Idx": place + 1,
               **{"FmtIdx%d_MonsterID" % n: monster(ARENA, rank, career, each) for n, (career, each) in enumerate(zip(careers, team), 1)},
               **{"Level%d" % n: each for n, each in enumerate(team, 1)},
               "RuneFmtID": 1174 + (place + 1) % 7 if place < len(FIRST_TEAMS) else 1140 + level, "FirFight": 0}


SHOP_FIRST = [(20008, 3, 40, 60), (20001, 10, 50, 9), (20002, 10, 40, 18), (20003, 10, 30, 45)]
SHOP_GEAR = list(zip([*range(3101, 3110), *range(3201, 3209), 3216],
                     [245, 202, 297, 285, 206, 239, 202, 226, 253, 222, 250, 281, 204, 237, 300, 221, 247, 218]))


SHOP_LATER = [(SKILL_NOTES, 5, 30, 80), (EXP_LARGE, 20, 30, 85)]


def shop():
    """The libraries: 6 everyday goods, 3 blue gear, 4 purple gear, 5 gems, 2 souls of heroes."""
    number = 0
    for library, kind, goods in ((6, 1, SHOP_FIRST), (3, 1, [(piece, 1, 10, price) for piece, price in SHOP_GEAR]),
                                 (6, 1, SHOP_LATER), (4, 1, [(piece, 1, 5, 900) for piece in gear(4)]),
                                 (5, 1, [(gem(attribute, 2), 1, 10, 180) for attribute in GEM_TYPES]),
                                 (2, 2, [(hero, 2, 10, 260) for hero in HEROES])):
        for good, count, weight, price in goods:
            number += 1
            yield {"ID": number, "LibType": library, "MainType": kind, "GoodId": good, "Num": count, "Rate": weight, "RaceFeats": price}


TABLES = {
    "racechallengenum": [{"MinRank": 1, "MaxRank": 99999, "MaxChallengeNumPerDay": 5, "NoVipBuyNumPerDay": 100,
                          "BuyCostGold": "10,50,50,120,120,200", "ChlgNumPerBuy": 5, "ChlgFailCD": 300}],
    "racerankenc": [{"MinRank": best, "MaxRank": worst, "EncCoin": "", "EncGold": "",
                     **rewards(*[(kind, amount * part // 100) for kind, amount in FIRST_RANK], slots=5)} for best, worst, part in RANKS],
    "raceruleprop": [{"Idx": n, **said("Desc", "%d.%s" % (n, text), "%d. %s" % (n, text_en))}
                     for n, (text, text_en) in enumerate(RULES, 1)],
    "racechallengeenc": [{
        "MinRank": best, "MaxRank": worst, "SuccCoinMin": win, "SuccCoinMax": win_most, "SuccSkillPMin": 50, "SuccSkillPMax": 60,
        "FailedCoinMin": loss, "FailedCoinMax": loss_most, "FailedSkillPMin": 25, "FailedSkillPMax": 30, "SuccFeats": 50, "FailedFeats": 30,
    } for best, worst, win, win_most, loss, loss_most in PAY],
    "racebeyondenc": table("Rank EncCoin EncGold", (10, 100000, 300), (50, 50000, 250), (100, 30000, 200), (500, 20000, 150),
                           (1000, 10000, 100), (2000, 8888, 50), (4000, 5888, 20), (5000, 3888, 10)),
    "racechallengesec": table("Min Max Interval", (1, 10, 1), (11, 50, 3), (51, 200, 5), (201, 300, 10), (301, 500, 15),
                              (501, 800, 20), (801, 1000, 25), (1001, 0, 30)),
    "racerivalprop": list(rivals()),
    "robotprop": list(computer_teams()),
    "racebase": [{"RaceModuleSaveNum": 100, "RaceModuleSaveInterval": 10, "ArtifactModuleSaveInterval": 6,
                  "RaceShopTypeConf": "0,1,1,1,1,2,1", "RaceShopRefreshCoin": "50,50,100,100,200,200,500",
                  "RaceShopFreeRefreshTime": "21:00", **said("RaceShopFreeRefreshTimeDes", "下次刷新：21:00", "Next refresh: 21:00")}],
    "raceshopprop": list(shop()),
}
