"""The Soul Tree: its monster groups by team level and difficulty, what they pay, and what revives cost."""
from ._cells import ATTRIBUTE_WORDS, said, table
from ._ids import COMMON, ELITE, EPIC, EXP_LARGE, EXP_MEDIUM, EXP_SMALL, FIELD, GEM_POWDER, SMALL, SUPPORT, TANK, DAMAGE, BOSS, CHIEF, gear, monster

TALENT_POINTS = 21

DIFFICULTIES = [    # name, English name, multipliers, their weights, team level
    ("简单", "easy", 1, 3, "30,40,30", 1), ("中等", "medium", 3, 5, "30,40,30", 25),
    ("困难", "hard", 5, 7, "55,35,10", 40), ("噩梦", "nightmare", 7, 8, "75,25", 55),
]

GROUPS = [          # kind as shown, names, what lies there, who stands there (career, or 0 for a mixed group)
    (0, "树下的夜客", "Night Guests", "它们被灵魂之树的光引来，赖着不走。", "The light of the Soul Tree drew them in. They won't leave.", 0),
    (1, "咒语绝缘", "Deaf to Spells", "咒语打在它们身上，就像雨点落在伞上。", "Spells run off them like rain off an umbrella.", TANK),
    (2, "钝刀难伤", "Hard to Cut", "刀剑砍上去只会弹回来，试试魔法吧。", "Blades bounce off. Try magic.", TANK),
    (3, "树影巫会", "Coven in the Shade", "别让它们念完咒语。", "Don't let them finish their verse.", SUPPORT),
    (4, "抢果子的强盗", "Fruit Robbers", "下手又快又重，先挡住第一轮。", "Quick hands, hard blows. Survive the first round.", DAMAGE),
    (5, "沉睡的大个子", "Sleeping Giants", "血很厚，起床气更大。", "Plenty of life, and cross when woken.", TANK),
    (0, "月光盗贼", "Moonlight Thieves", "每晚都来偷灵魂果，今晚被你撞见了。", "They steal soul fruit every night. Tonight you caught them.", 0),
]
BANDS = (15, *range(20, 61, 2))        # highest team level of a group; foes who grow by more at a time would be too strong at first
OLD_BANDS = range(15, 61, 5)
GIVEN = {           # the first three groups stand as they always did: coins, shoes, monsters, first skill level
    1: (205, 2601, (31112, 0, 31112, 12310, 0, 43212), 20),
    2: (207, 2602, (61213, 61113, 61213, 61113, 0, 0), 21),
    3: (210, 2603, (61114, 61114, 61214, 61214, 0, 0), 21),
}
PLACES = [(1, 2, 4, 6), (1, 2, 4, 5), (2, 3, 4, 6)]
COMPANY = {0: (TANK, DAMAGE, DAMAGE, SUPPORT), TANK: (TANK, TANK, SUPPORT, SUPPORT), DAMAGE: (DAMAGE, DAMAGE, TANK, TANK),
           SUPPORT: (SUPPORT, SUPPORT, DAMAGE, DAMAGE)}      # by the group's career: its leader and the other three


def monsters(career, level, difficulty, place):
    """A leader and three others; the server adds the fifth. Somebody who never pays wins nearly all fights on the first two
    difficulties, and half of them or more on the others once he has got used to a level."""
    field, leader, others = [(SMALL, COMMON, COMMON), (FIELD, BOSS, COMMON), (ELITE, CHIEF, COMMON), (EPIC, CHIEF, CHIEF)][difficulty]
    fighters = zip((leader, others, others, others), COMPANY[career])
    line = dict(zip(PLACES[place % 3], (monster(field, rank, each, level) for rank, each in fighters)))
    return tuple(line.get(at, 0) for at in range(1, 7))


def group(number, difficulty, band, place):
    kind, name, name_en, text, text_en, career = GROUPS[place]
    step = (band - BANDS[0]) // 5
    level = (band - 1, band + 2, band + 5, band + 4 - (band - 55) // 2)[difficulty]     # players grow slowly from level 55 on
    coins = 205 + 3 * place + 60 * step * (step + 1) + 100 * difficulty * (step + 1)
    shoes = gear(2 + step // 4, slot=6)
    shoe, line, skill = shoes[place % len(shoes)], monsters(career, level, difficulty, place), 20 + level // 2
    if number in GIVEN:
        coins, shoe, line, skill = GIVEN[number]
    prizes = [(shoe, 1), ((EXP_SMALL, EXP_MEDIUM, EXP_LARGE)[step // 4], 1 + difficulty), (TALENT_POINTS, 10 + 2 * step), (0, 0) if number in GIVEN else (GEM_POWDER, 1)]
    row = {"Idx": number, "MaxPlayerLevel": band, **said("Name", name, name_en), **said("Dsc", text, text_en),
           "CostPhyStrength": 6, "EncourageCoin": coins}
    for n, (thing, count) in enumerate(prizes, 1):
        row.update({"EncourageItem%d" % n: thing, "EncourageItem%dNum" % n: count, "EncourageItem%dRate" % n: 100 if thing else 0})
    row["MonsterPType"] = kind
    row.update({"Group1_FmtIdx%d_MonsterID" % at: each for at, each in enumerate(line, 1)})
    row.update({"BattleBG": str(1 + step), "MSkillLV1": skill, "MSkillLV2": 10 + step, "MSkillLV3": 4 + step // 2,
                "MStar": 1 + step // 3, "MColor": 1 + step, "MHeroID": 0, "LevelTypeID": difficulty + 1})
    return row


def groups():
    number = 0
    for difficulty in range(4):
        for band in (band for band in BANDS if band >= DIFFICULTIES[difficulty][5]):
            for place in range(len(GROUPS)):
                number += 1
                yield group(number, difficulty, band, place)


def old_sheet():
    """An older list in which every cell is a text."""
    rows = []
    bands = ((band, place) for band in OLD_BANDS for place in range(len(GROUPS)))
    for number, (band, place) in enumerate(bands, 1):
        row, step = group(number, 0, band, place), OLD_BANDS.index(band)
        cells = {key: row[key] for key in ("Idx", "MaxPlayerLevel", "Name_CN", "Dsc_CN", "CostPhyStrength", "EncourageCoin")}
        for n, thing in enumerate((row["EncourageItem1"], EXP_SMALL, EXP_MEDIUM, EXP_LARGE), 1):
            cells.update({"EncourageItem%d" % n: thing, "EncourageItem%dNum" % n: 1, "EncourageItem%dRate" % n: 20 if n == 4 else 10})
        cells["MonsterPType"] = 2
        line = [monster(SMALL, COMMON, career, 10 + 5 * step) for career in (TANK, DAMAGE, DAMAGE, SUPPORT)] + [0, 0]
        cells.update({"Group1_FmtIdx%d_MonsterID" % at: each for at, each in enumerate(line, 1)})
        cells["BattleBG"] = min(7, 1 + step)
        rows.append({key: str(value) for key, value in cells.items()})
    return rows


TIERS = [           # name, weight, hits, value and growth of life and attack, the same of the other nine
    ("初级", 5000, 0, (10, 2), (5, 1)), ("中级", 1000, 0, (20, 3), (7, 1)), ("高级", 500, 60, (30, 4), (10, 2)), ("特级", 100, 200, (40, 5), (12, 2)),
]


def bonuses():
    for tier, (name, weight, hits, strong, weak) in enumerate(TIERS):
        for n, (attribute, _) in enumerate(ATTRIBUTE_WORDS.values()):
            value, growth = strong if n < 2 else weak
            yield {"YAttrID": 11 * tier + n + 1, "AttrID": 11 + n, "Quality": tier + 1, "Rate": weight, "HitNum": hits,
                   "Value": value, "UpValue": growth, "RateValue": 0, "UpRateValue": 0, "Dsc": name + attribute}
    for n, (attribute, _) in enumerate(ATTRIBUTE_WORDS.values()):
        yield {"YAttrID": 45 + n, "AttrID": 11 + n, "Quality": 5 if n == 10 else 1, "Rate": 10 if n < 2 else 20, "HitNum": 1000,
               "Value": 0, "UpValue": 0, "RateValue": 300 if n < 2 else 200, "UpRateValue": 30 if n < 2 else 20, "Dsc": "宗师" + attribute}


def revive(number):
    diamonds, bonus = {1: (20, 5), 2: (40, 10), 3: (80, 20)}.get(number, (80, 10) if number < 7 else (74 + number, number + 4))
    return {"Num": number, "NeedGold": diamonds, **dict.fromkeys(("Attack", "PDefence", "MDefence", "HP"), bonus)}


TABLES = {
    "ygodbaseprop": [{"RefreshNum": 5, "ChalCD": 600, "MaxHeroID": 30, "MaxMulEnc": 6, "MulEncRate": "10,40,30,10,7,3",
                      "PerRefreshNum": 5, "NeedGold": "100,100,150,150,200,200", "ReliveNumLimit": 99}],
    "ygodlevelbaseprop": [{"TypeID": n, **said("Name", name, name_en), "MinMulEnc": least, "MaxMulEnc": most,
                           "MulEncRate": weights, "OpenLevel": level}
                          for n, (name, name_en, least, most, weights, level) in enumerate(DIFFICULTIES, 1)],
    "ygodinstanceprop": list(groups()),
    "ygodreliveprop": [revive(number) for number in range(1, 100)],
    "ygodprop": list(bonuses()),
    "ygodupgradeprop": table("Level NeedPlayerLevel YGodP",
                             (1, 1, 158), (2, 5, 218), (3, 10, 348), (4, 15, 558), (5, 20, 858), (6, 25, 1258), (7, 30, 1768), (8, 35, 2398),
                             (9, 40, 3158), (10, 45, 4058), (11, 50, 5108), (12, 55, 6318), (13, 60, 7698), (14, 60, 9138), (15, 60, 10638)),
    "sheet1": old_sheet(),
}
