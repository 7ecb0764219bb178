"""Everyone who fights against the player. Strength grows with the level along one curve; field and rank
multiply it. What a monster looks like follows from the chapter where foes of its level live."""
import bisect

from . import heroes
from ._cells import said
from ._ids import (ARENA, BOSS, CAST, CHIEF, COMMON, DAMAGE, ELITE, EMBER_TYRANT, EPIC, FIELD, NIGHT_TYRANT, SMALL, SUPPORT, TANK,
                   TOP_MONSTER_LEVEL, heroes_of, monster)
from ._places import CHAPTERS, table

# The highest monster level of each chapter.
LAST_LEVEL = {FIELD: (9, 15, 21, 27, 33, 39, 45, 51, 57, 62), ELITE: (14, 20, 26, 32, 38, 44, 50, 56, 60, 63),
              EPIC: (33, 37, 41, 45, 49, 53, 57, 60, 62, 64)}
LAST_LEVEL[SMALL] = LAST_LEVEL[FIELD]
PLACES = [(*(list(map(int, looks.split()))), int(boss), boss_en, boss_cn) for *_, looks, boss, boss_en, boss_cn in table(CHAPTERS)]

# level: life, attack and fine skills (hit, dodge, crit, ...) of a common monster of the field
CURVE = {1: (60, 30, 8), 4: (185, 55, 11), 10: (250, 105, 18), 15: (380, 165, 30), 21: (900, 290, 44), 27: (1800, 500, 60), 33: (3800, 1030, 78),
         39: (6200, 1390, 98), 45: (8600, 1810, 120), 51: (11400, 2230, 143), 57: (14500, 2680, 169), 62: (18000, 3250, 196), 70: (21500, 3700, 214)}
FIELDS = {FIELD: (100, 100), SMALL: (55, 70), ELITE: (125, 135), EPIC: (160, 165)}         # life and attack in percent
GROWN = 12                                                  # common foes below this level are weaker still: some players come alone
RANKS = {COMMON: (100, 100), CHIEF: (170, 115), BOSS: (290, 130)}
CAREERS = {TANK: (130, 80), DAMAGE: (90, 115), SUPPORT: (85, 95)}
GIVEN_LOOKS = {11101: 510, 11102: 501, 11103: 503, 11104: 503}
MAGIC, PHYSICAL = 1, 2
IMMUNE = {505: MAGIC, 519: MAGIC, 506: PHYSICAL, 521: PHYSICAL}                            # what hardly hurts some giants and ghosts
TITLES = {ELITE: ("狂暴的", "Furious "), EPIC: ("传说中的", "Legendary ")}


def on_curve(level):
    """Between two points all grow by an even share each level, but evenly at the very start."""
    known = sorted(CURVE)
    if level in CURVE:
        return CURVE[level]
    low, high = known[bisect.bisect(known, level) - 1], known[bisect.bisect(known, level)]
    way = (level - low) / (high - low)
    if high == 4:
        return tuple(round(a + (b - a) * way) for a, b in zip(CURVE[low], CURVE[high]))
    return tuple(round(a * (b / a) ** way) for a, b in zip(CURVE[low], CURVE[high]))


def chapter_of(field, level):
    return min(bisect.bisect_left(LAST_LEVEL[field], level), 9)


def skills_of(look, rank, level):
    """Chiefs know one trick, bosses four."""
    first = 4201 if look["AttackStyle"] else 4101
    known = {COMMON: 0, CHIEF: 1, BOSS: 4}[rank]
    return [(first + n, max(1, level // 2)) for n in range(known)]


def row(id, level, kind, look_id, names, career, star, step, life, attack, skills):
    look = heroes.HERO_ROWS[look_id]
    fine = on_curve(level)[2]
    cells = {"ID": id, "Level": level, "Type": kind, "ModelID": look_id, **said("Name", *names), "Dsc_CN": "0", "Dsc_EN": "0",
             "AttackType": look["AttackType"], "AttackStyle": look["AttackStyle"], "CareerID": career, "Star": star, "Step": step,
             "Streth": 0, "Intell": 0, "Agility": 0, "HP": life, "Attack": attack, "Hit": fine, "Dodge": fine, "Crit": fine,
             "DeCrit": fine, "Block": fine, "Break": fine, "PDefense": attack * 2 // 5, "MDefense": attack * 2 // 5,
             "Speed": 20 + level * 3, "StayState": IMMUNE.get(look_id, 0)}
    skills = skills + [(0, 0)] * (6 - len(skills))
    cells.update({"SkillID%d" % n: skill for n, (skill, _) in enumerate(skills, 1)})
    cells.update({"SkillID%dLevel" % n: skill_level for n, (_, skill_level) in enumerate(skills, 1)})
    return cells


def foe(field, rank, career, level):
    id = monster(field, rank, career, level)
    place = PLACES[chapter_of(field, level)]
    look = GIVEN_LOOKS.get(id) or place[3 if rank == BOSS else career - 1]
    cn, en = (place[5], place[4]) if rank == BOSS else (CAST[look].name_cn, CAST[look].name_en)
    if rank == CHIEF:
        cn, en = cn + "头目", en + " Chief"
    if rank == BOSS and field in TITLES:
        cn, en = TITLES[field][0] + cn, TITLES[field][1] + en.removeprefix("The ")
    life, attack, _ = on_curve(level)
    if id not in GIVEN_LOOKS:
        young = 100 * (4 + level) // (4 + GROWN) if rank == COMMON and level < GROWN else 100
        for more_life, more_attack in (FIELDS[field], RANKS[rank], CAREERS[career], (young, young)):
            life, attack = life * more_life // 100, attack * more_attack // 100
    step = 1 if level < 5 else min(11, 1 + level // 6 + rank - 1)
    star = min(5, rank + {EPIC: 2, ELITE: 1}.get(field, 0))
    return row(id, level, 2 if rank == BOSS else 0, look, (cn, en), career, star, step, life, attack,
               skills_of(heroes.HERO_ROWS[look], rank, level))


def rival(career, level):
    """A hero that the machine plays in the arena, as strong as a player's hero of that level."""
    candidates = heroes_of(career)
    hero = heroes.HERO_ROWS[candidates[level * 7 % len(candidates)]]
    step = min(11, 1 + level // 6)
    at = lambda column: int(hero[column].split(",")[step - 1])
    life, attack = at("HP") + at("HPUp") * level, at("Attack") + at("AttackUp") * level
    skills = [(hero["SkillID%d" % n], max(1, level - 5 * n)) for n in (1, 2, 3)]
    return row(monster(ARENA, BOSS, career, level), level, 0, hero["ID"], (hero["Name_CN"], hero["Title_EN"]), career,
               min(5, 1 + level // 15), step, life, attack, skills)


def tyrant(id, look, life, attack):
    kind = CAST[look]
    return row(id, 60, 2, look, (kind.name_cn, kind.name_en), kind.career, 5, 11, life, attack, [(4201 + n, 20) for n in range(4)])


def everyone():
    for field in (FIELD, ELITE, EPIC):
        for rank in RANKS:
            yield from (foe(field, rank, career, level) for career in CAREERS for level in range(1, TOP_MONSTER_LEVEL + 1))
    yield from (foe(SMALL, COMMON, career, level) for career in CAREERS for level in range(1, TOP_MONSTER_LEVEL + 1))
    yield from (rival(career, level) for career in CAREERS for level in range(1, TOP_MONSTER_LEVEL + 1))
    yield tyrant(EMBER_TYRANT, 901, 5000000, 2400)
    yield tyrant(NIGHT_TYRANT, 902, 8000000, 3200)


MONSTERS = {cells["ID"]: cells for cells in sorted(everyone(), key=lambda cells: cells["ID"])}


def old_list():
    """48 foes of an earlier version, up to id 10030."""
    gone = ("Name_EN", "Dsc_CN", "Dsc_EN", "AttackStyle", "Star", "Step", "StayState")
    for n, cells in enumerate(list(MONSTERS.values())[:48], 1):
        yield {**{name: value for name, value in cells.items() if name not in gone}, "ID": 9982 + n, "Type": 1}


TABLES = {"monsterprop": MONSTERS, "monsterprop_copy": list(old_list())}
