"""Words that many tables share: texts in two languages, and what a reward is."""

COINS, DIAMONDS, STAMINA, ITEM, SKILL_POINTS, EXPERIENCE = 1, 2, 3, 4, 6, 8
SOULS, HERO, DRAGON_SOULS, HONOUR, TALENT = 17, 18, 19, 20, 21

# What a sentence calls the attributes, by their ids.
ATTRIBUTE_WORDS = {11: ("血量", "HP"), 12: ("攻击", "attack"), 13: ("命中", "accuracy"), 14: ("闪避", "dodge"), 15: ("暴击", "crit"),
                   16: ("抗暴", "crit resistance"), 17: ("格挡", "block"), 18: ("破击", "block break"),
                   19: ("物防", "physical defence"), 20: ("魔防", "magic defence"), 21: ("速度", "speed")}


def said(column, chinese, english):
    return {column + "_CN": chinese, column + "_EN": english}


def rewards(*given, slots):
    """Columns of numbered reward slots; a reward is (kind, count) or (kind, count, id)."""
    cells = {}
    for n in range(slots):
        kind, count, thing = (*given[n], 0)[:3] if n < len(given) else (0, 0, 0)
        slot = "EncResID%d" % (n + 1)
        cells.update({slot: kind, slot + "Param1": count, slot + "Param2": thing})
    return cells


def table(columns, *rows):
    """Rows of one width; columns are names parted by blanks."""
    names = columns.split()
    for row in rows:
        assert len(row) == len(names), row
    return [dict(zip(names, row)) for row in rows]


def steps(*pairs):
    """Value of each position of a run-length list: steps((2, 6), (3, 12)) is 6, 6, 12, 12, 12."""
    return [value for count, value in pairs for _ in range(count)]
