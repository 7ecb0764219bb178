"""Attributes, levels, and the looks of what lasts on a fighter."""
from ._cells import steps, table

ATTRIBUTES = [(1, "力量", "Streth"), (2, "智力", "Intell"), (3, "敏捷", "Agility"), (11, "血量", "HP"), (12, "攻击", "Attack"),
              (13, "命中", "Hit"), (14, "闪避", "Dodge"), (15, "暴击", "Crit"), (16, "抗暴", "DeCrit"), (17, "格挡", "Block"),
              (18, "破击", "Break"), (19, "物防", "Pdefense"), (20, "魔防", "Mdefense"), (21, "速度", "Speed")]
SECOND = [key for id, _, key in ATTRIBUTES if id > 10]

HERO_EXP = [0, 27, 55, 84, 114, 145, 171, 203, 235, 285, 352, 437, 549, 716, 885, 1080, 1308, 1575, 1846, 2219, 2653, 3169, 3834, 4614,
            5573, 6784, 8347, 10262, 12529, 15137, 18035, 21326, 24987, 29066, 33484, 38361, 43619, 49385, 55464, 62211, 70021, 78832,
            88450, 99173, 110796, 123640, 137480, 152667, 168956, 186719, 205690, 226271, 248183, 271851, 296982, 324016, 352649,
            382338, 413534, 446237]
TEAM_EXP = [0, 12, 24, 36, 48, 60, 72, 84, 102, 120, 150, 190, 240, 305, 400, 495, 620, 745, 890, 1035, 1285, 1564, 1934, 2376, 2922, 3551,
            4298, 5140, 6116, 7200, 8435, 9793, 11320, 12984, 14838, 16846, 19063, 21453, 24074, 26837, 29904, 33454, 37459, 41831,
            46705, 51988, 57826, 64117, 71020, 78424, 86498, 95121, 104476, 114436, 125194, 136617, 148905, 161920, 175415, 189595]
STAMINA_BACK = steps((2, 6), (3, 12), (4, 18), (5, 24), (5, 30), (5, 36), (5, 42), (5, 48), (5, 54), (5, 60), (5, 70), (5, 80), (5, 90), (1, 100))
RUNE_EXP = steps((14, 0), (1, 200), (3, 50), *[(4, points) for points in range(60, 160, 10)], (2, 160))

# Buff kinds: 1 and 2 raise an attribute, 3 and 4 lower it; 5 poison, 7 healing, 21 ice, 22 stars round the head,
# 23 fire, 24 a shield, 25 a shield of fire, 26 a raised guard, 27 a challenge.
LOOKS = """
1 11 3208 e_healhalo e_healhalo 0 12 -1
{up}
1 11 1211 buff_state grow 1 4 -1
1 11 3215 buff_state grow 1 4 -1
1 11 0 buff_state heal 0 3 1000
{down}
3 11 0 buff_state weak 0 3 1000
5 0 0 buff_state poison 1 3 1000
7 0 0 buff_state heal 1 3 1000
21 0 0 buff_state freeze 1 4 1000
22 0 0 buff_state stun 1 1 1000
23 0 0 buff_state burn 1 3 1000
24 0 0 buff_state shield 1 3 1000
25 0 0 fire_shield fire_shield 1 3 1000
26 0 0 buff_state guard 1 2 1000
27 0 0 buff_state taunt 1 1 1000"""
ARROWS = {way: "\n".join("%d %d 0 buff_%s %s1,%s2 0,1 0,1 1000" % (kind, id, way, key, key) for id, _, key in ATTRIBUTES if id > 11)
          for kind, way in ((1, "up"), (3, "down"))}
COLUMNS = "BuffID AttrID SkillID Name Effect Loop Pos ZOrder"
NOTES = {1: "提升属性", 3: "降低属性"}


def buffs():
    for line in LOOKS.format(**ARROWS).strip().split("\n"):
        cells = dict(zip(COLUMNS.split(), line.split()))
        kind = int(cells["BuffID"])
        yield {"BuffID": kind, "AttrID": int(cells["AttrID"]), "SkillID": int(cells["SkillID"]), "Dsc": NOTES.get(kind, "状态"),
               **{name: cells[name] for name in ("Name", "Effect", "Loop", "Pos")}, "OffsetX": "0", "OffsetY": "0", "ZOrder": cells["ZOrder"]}


def old_buffs():
    """99 rows of an earlier version: the same at first, then looks of single skills."""
    rows = list(buffs())[:11]
    like = {**rows[1], "Dsc": "旧版"}
    rows.append({**like, "SkillID": 8105, "Name": "fire_power", "Effect": "red_buff", "Loop": "1", "Pos": "-1"})
    rows += [{**like, "SkillID": 8105 + n, "Loop": "1"} for n in range(1, 87)]
    return rows + [{**like, "BuffID": 25, "AttrID": 0, "SkillID": 8101, "Name": "fire_shield", "Effect": "fire_shield", "Loop": "1", "Pos": "2"}]


TABLES = {
    "attrprop": {id: {"AttrID": id, "Name_CN": cn, "Name_EN": key, "Dsc": "一级属性" if id < 10 else "二级属性", "IncIco": "0", "DecIco": "0",
                      "Effect": str(3301 + n)} for n, (id, cn, key) in enumerate(ATTRIBUTES)},
    "attr1to2prop": [{"Attr1ID": first, **{key: 11 if (first, key) == (2, "Hit") else 1 for key in SECOND}} for first in (1, 2, 3)],
    "heroupgradeprop": table("Level HeroExp PlayerExp RtnPhyStrength MaxPhyStrength RuneExp",
                             *[(n, *rest, 79 + n, runes) for n, (*rest, runes) in enumerate(zip(HERO_EXP, TEAM_EXP, STAMINA_BACK, RUNE_EXP), 1)]),
    "buffprop": list(buffs()),
    "buffprop_copy": old_buffs(),
}

EFFECTS = sorted({(row["Name"], movement) for row in buffs() for movement in row["Effect"].split(",")})
FILES = {"art/effects.tsv": "file\tmovement\n" + "".join("%s\t%s\n" % effect for effect in EFFECTS)}
