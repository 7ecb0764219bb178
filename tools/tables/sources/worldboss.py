"""The raid on the demon lord: its schedule, growth, words, shop and rewards."""
import json

from ._cells import COINS, DRAGON_SOULS, DIAMONDS, rewards, said, table
from ._ids import EMBER_TYRANT, NIGHT_TYRANT, ROOT, TYRANT_BOXES

BOSSES = [EMBER_TYRANT, NIGHT_TYRANT]
NAMES = {EMBER_TYRANT: ("余烬暴君", "Ember Tyrant"), NIGHT_TYRANT: ("永夜暴君", "Night Tyrant")}
WORDS = {
    "Dsc": ("头戴王冠的红龙，尾巴上的火焰从不熄灭。", "A crowned red dragon. The flame on its tail has never gone out."),
    "RefleshString": ("{0}将于%s降临，勇士们，请做好准备！", "The {1} comes at %s. Heroes, make ready!"),
    "WarBeginString": ("{0}已经降临，讨伐开始！", "The {1} is here. Attack!"),
    "WarEndString": ("哈哈哈，就凭你们？下次再来吧！", "Ha! Is that all? Come back another time!"),
    "DeadString": ("{0}已被击败，参战奖励已发送至邮箱。", "The {1} has fallen. All who struck it have rewards in the mail."),
    "WeakString": ("{0}的血量低于30%，进入虚弱状态，受到的所有伤害翻倍！", "The {1} is below 30% HP and weak: all damage is doubled!"),
    "KillString": ("$%s#61,194,244#$给予了${0}#204,0,0#$致命一击！", "$%s#61,194,244#$ struck the last blow against the ${1}#204,0,0#$!"),
}
WORDS_OF_THE_SECOND = {"Dsc": ("余烬暴君倒下时，从影子里醒来的黑龙。", "When the Ember Tyrant falls, this black dragon wakes in its shadow.")}
TW_COLUMNS = ["Name", "Dsc", "RefleshString", "WarBeginString", "WarEndString", "DeadString", "WeakString"]


def boss(place, older=False):
    number, name = BOSSES[place], NAMES[BOSSES[place]]
    times = ("12.00,21.00", "12.30,21.30", "13.00,22.00") if place == 0 else ("00.30,00.00",) * 3
    if older and place == 0:
        times = ("16.30,21.30", "17.00,22.00", "18.00,23.00")
    words = {"Name": name, **WORDS, **(WORDS_OF_THE_SECOND if place else {})}
    texts = {column: said(column, *(text.replace("{0}", name[0]).replace("{1}", name[1]) for text in pair))
             for column, pair in words.items()}
    row = {
        "ID": 3 + place, "BossID": number, "FightOrder": place, **texts["Name"], **texts["Dsc"],
        "CostPhyStrength": 0, "EnterLevel": 20, "CDTime": 30 if older else 60, "GetLastEncTime": "12.31,20.31",
        "ReflashTime": times[0], "WarTime": times[1], "WarEndTime": times[2],
        "EncourageCoinRace": 10, "DeadEncourageCoinRage": 100, "DeadEncourageBossCoinRage": 5000,
        "BossRageHpRace": 30, "BossDecHpRate": 100,
        **{"Group_FmtIdx%d_MonsterID" % at: number if at == 5 else 0 for at in range(1, 7)},
        "SupportCoin": 1000,
    }
    for column in list(WORDS)[1:]:
        row.update(texts[column])
    if older:
        for column in ("Name_EN", "Dsc_EN", "KillString_CN", "KillString_EN"):
            del row[column]
        row.update({column + "_TW": "" for column in TW_COLUMNS})
    return row


# The boss grows with every kill: what it has after the first, and after the eighth.
GROWTH = {"Up_Hp": (72308, 115386), "Up_Attack": (146, 660), "Up_Hit": (21, 95), "Up_Dodge": (21, 95), "Up_Crit": (21, 95),
          "Up_DeCrit": (21, 95), "Up_Block": (21, 95), "Up_Break": (21, 95), "Up_PDefense": (81, 367), "Up_MDefense": (80, 361),
          "Up_SkillLevel1": (2, 9), "Up_SkillLevel2": (1, 5), "Up_SkillLevel3": (1, 3), "Up_SkillLevel4": (1, 2)}


def growth():
    for number in BOSSES:
        for kills in range(1, 9):
            yield {"ID": kills + 8 * BOSSES.index(number), "BossID": number, "MinNum": kills, "MaxNum": kills,
                   **{column: first + (last - first) * (kills - 1) // 7 for column, (first, last) in GROWTH.items()}}


LAST_REWARDS = [(1, 1, 1000, 50000, 2500), (2, 2, 900, 25000, 2250), (3, 3, 800, 10000, 2000), (4, 10, 700, 5000, 1500),
                (11, 100, 600, 3000, 1250), (101, 999999, 500, 2000, 1000)]


def last_rewards():
    for first, number in ((33, EMBER_TYRANT), (41, NIGHT_TYRANT)):
        for place, (best, worst, souls, coins, diamonds) in enumerate(LAST_REWARDS):
            yield {"ID": first + place, "Month": 3, "BossID": number, "MaxRank": best, "MinRank": worst,
                   **rewards((DRAGON_SOULS, souls), (COINS, coins), (DIAMONDS, diamonds), slots=3)}


RANKS = [(1, 1, 1000), (2, 2, 900), (3, 3, 800), (4, 10, 700), (11, 100, 600), (101, 500, 400), (501, 1000, 300), (1000, 999999, 200)]


def armoury():
    """Four chests a rank, through four seasons of a server's life."""
    number = 0
    for days in ((1, 14), (15, 28), (29, 56), (57, 999999)):
        for boss_id in BOSSES:
            for grid in range(1, 5):
                for place, (best, worst, souls) in enumerate(RANKS):
                    number += 1
                    yield {"ID": number, "SeverDayMin": days[0], "SeverDayMax": days[1], "MinRank": best, "MaxRank": worst,
                           "BossID": boss_id, "GridId": grid, "EncBoxID": TYRANT_BOXES[4 * (grid - 1) + min(place, 3)],
                           "EncResID": DRAGON_SOULS, "EncResIDParam1": souls, "EncResIDParam2": 0, "InterRate": 100}


SHOP = [        # goods, count, weight, price in dragon souls
    (20008, 10, 40, 60), (20003, 5, 40, 50), (21002, 5, 40, 40), (21006, 5, 40, 40), (21010, 5, 40, 40), (21012, 5, 10, 100),
    (21611, 2, 40, 20), (21612, 2, 40, 20), (21621, 1, 10, 40), (21623, 1, 10, 40), (21625, 1, 10, 40), (21631, 1, 5, 160),
    (30003, 1, 5, 300),
]

SOULS = [3, 13, 17, 21, 26, 37]       # heroes whose souls the trader sells, three at a time


def shop():
    goods = [(1, *row) for row in SHOP] + [(2, hero, 3, 20, 180) for hero in SOULS]
    return table("ID GridId MainType GoodId MinNum MaxNum Rate BossCoin",
                 *[(n, 3, kind, good, count, count, weight, price) for n, (kind, good, count, weight, price) in enumerate(goods, 1)])


PROMPTS = json.loads((ROOT / "res/texts/prompts.json").read_text("utf-8"))


def rule(number):
    """The rules stand among the prompts, where the raid's screen reads them."""
    key = "boss_rule%d" % number
    text = PROMPTS[key]
    return {"Idx": number, "PromptKey": key, **said("Dsc", "%d.%s" % (number, text["CN"]), "%d. %s" % (number, text["EN"]))}


TABLES = {
    "bosswarprop": [boss(0), boss(1)],
    "bosswarprop_tg": [boss(0, older=True), boss(1, older=True)],
    "bosswarbossup": list(growth()),
    "bosslastencprop": list(last_rewards()),
    "bossarmoryprop": list(armoury()),
    "bossshopprop": shop(),
    "bossshoptimeprop": [{
        "ID": 0, "BossShopRefreshTime": "21.00", "BossShopRefreshBossCoin": "50,120,360,360,560,560,720", "BossWarCDRefreshBossCoin": 10,
        **said("BossWarLastTimeString", "距离下次讨伐还有%s", "Next raid in %s"),
        **said("BossWaringString", "魔龙降临，快来参战！", "The dragon is here. Join the fight!"),
        **said("BossShopRefreshTimeDec", "0", "0"),
    }],
    "bosskillerencprop": [
        {"ID": 1, "BossID": EMBER_TYRANT, **rewards((DRAGON_SOULS, 300), (COINS, 20000), slots=6)},
        {"ID": 2, "BossID": NIGHT_TYRANT, **rewards((DRAGON_SOULS, 500), (COINS, 30000), slots=6)},
    ],
    "bossrulecontent": [rule(number) for number in range(1, 8)],
}
