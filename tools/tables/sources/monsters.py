"""Everyone who fights against the player. Strength grows with the level along one curve; field and rank
multiply it. What a monster looks like follows from the chapter where foes of its level live."""
import bisect
import functools

from . import _lands, heroes
from ._cells import said
from ._ids import (ARENA, BOSS, CAST, CHIEF, COMMON, DAMAGE, ELITE, EMBER_TYRANT, EPIC, FIELD, HEROES, NIGHT_TYRANT, SMALL, SUPPORT, TANK,
                   TOP_MONSTER_LEVEL, heroes_of, monster, pick)
from ._might import JOURNEY, TREE
from ._places import CHAPTERS, table
from .skills import GREATEST_OF

# The highest monster level of each chapter.
LAST_LEVEL = {**_lands.LAST_LEVEL, SMALL: _lands.LAST_LEVEL[FIELD]}
PLACES = [(*(list(map(int, looks.split()))), int(boss), boss_en, boss_cn) for *_, looks, boss, boss_en, boss_cn in table(CHAPTERS)]

# level: life, attack and fine skills (hit, dodge, crit, ...) of a common monster of the field
CURVE = {1: (60, 30, 8), 4: (185, 55, 11), 10: (240, 95, 18), 15: (350, 140, 30), 21: (500, 160, 44),
         27: (1000, 265, 60), 33: (2300, 620, 78), 39: (5000, 1200, 98), 45: (7600, 1640, 120), 51: (10800, 2150, 143),
         57: (14500, 2680, 169), 62: (18000, 3250, 196), 70: (21500, 3700, 214)}
FIELDS = {FIELD: (100, 100), SMALL: (55, 70), ELITE: (125, 135), EPIC: (150, 150)}         # life and attack in percent
GROWN = 15                                                  # common foes below this level are weaker still: some players come alone
RANKS = {COMMON: (100, 100), CHIEF: (170, 115), BOSS: (290, 130)}
CAREERS = {TANK: (130, 80), DAMAGE: (90, 115), SUPPORT: (85, 95)}
GIVEN_LOOKS = {11101: 510, 11102: 501, 11103: 503, 11104: 503}
FIRST_LOOKS = {61103: 510, 11203: 503}                      # whom the first stage needs
DRESSED = 55                                                # what part of a grown hero a beginner in the arena is, in percent
FINE = ("HP", "Attack", "Hit", "Dodge", "Crit", "DeCrit", "Block", "Break", "PDefense", "MDefense")
MAGIC, PHYSICAL = 1, 2
IMMUNE = {518: MAGIC, 506: PHYSICAL}                            # what hardly hurts some giants and ghosts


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
    """Chiefs know one trick, bosses four. A land's boss has a greatest one of his own."""
    first = 4201 if look["AttackStyle"] else 4101
    known = {COMMON: 0, CHIEF: 1, BOSS: 4}[rank]
    tricks = [first + n for n in range(known)]
    if rank == BOSS and look["ID"] in GREATEST_OF:
        tricks[0] = GREATEST_OF[look["ID"]]
    return [(trick, max(1, level // 2)) for trick in tricks]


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


def strength(level, *percents):
    """Life and attack of a foe, by those of a common one of the level and by pairs of percents."""
    life, attack, _ = on_curve(level)
    for more_life, more_attack in percents:
        life, attack = life * more_life // 100, attack * more_attack // 100
    return life, attack


def young(level):
    """Some players come alone to the first stages, so foes are weaker still there."""
    share = 100 * (4 + level) // (4 + GROWN) if level < GROWN else 100
    return share, share


def step_and_stars(field, rank, level):
    return 1 if level < 5 else min(11, level // 6 + rank), min(5, rank + {EPIC: 2, ELITE: 1}.get(field, 0))


def boss_names(field, level):
    return PLACES[chapter_of(field, level)][5:3:-1]


def foe(field, rank, career, level, might=None):
    """One of those who are told apart by their careers alone: under the Soul Tree, and in the first stage. He is so many percent as
    strong as usual, or as _might.py tells."""
    might = might or TREE.get(field, {}).get(level, 100)
    id, place = monster(field, rank, career, level), PLACES[chapter_of(field, level)]
    look = GIVEN_LOOKS.get(id) or FIRST_LOOKS.get(id) or place[3 if rank == BOSS else career - 1]
    cn, en = boss_names(field, level) if rank == BOSS else (CAST[look].name_cn, CAST[look].name_en)
    if rank == CHIEF:
        cn, en = cn + "头目", en + " Chief"
    own = () if id in GIVEN_LOOKS else (FIELDS[field], RANKS[rank], CAREERS[career], young(level) if rank == COMMON else (100, 100), (might, might))
    return row(id, level, 2 if rank == BOSS else 0, look, (cn, en), career, *reversed(step_and_stars(field, rank, level)),
               *strength(level, *own), skills_of(heroes.HERO_ROWS[look], rank, level))


# What each figure is like: life, attack and speed in percent, and what all of its kind can do from level 5 on.
CHARACTERS = {
    "sprout_slime": (55, 65, 60, 0), "hoard_slime": (150, 70, 60, 4301), "berry_slime": (80, 70, 70, 4303),
    "storm_slime": (85, 110, 120, 4313), "sack_imp": (70, 85, 140, 4302), "deck_imp": (80, 70, 110, 4310),
    "spear_imp": (85, 110, 100, 4311), "imp_shaman": (80, 85, 90, 4305), "thorn_wolf": (95, 105, 130, 4304),
    "frost_wolf": (95, 105, 130, 4314), "ash_wolf": (90, 105, 135, 4315), "maple_treant": (170, 80, 50, 4301),
    "hollow_treant": (160, 85, 50, 4316), "glacier_giant": (130, 90, 40, 4317), "bone_archer": (65, 95, 100, 4309),
    "sand_bandit": (85, 105, 125, 4312), "shade_knight": (140, 100, 80, 4318), "marsh_ghost": (75, 85, 80, 4319),
    "wick_ghost": (55, 85, 80, 4320), "grave_ghost": (70, 90, 80, 4321), "honey_imp": (70, 85, 140, 4302),
    "cairn_giant": (120, 100, 80, 4101),
}
BOSSES = {          # life and attack in percent of a common foe's, and what he can do besides his greatest deed
    "crown_treant": (1600, 63, (4306, 4307)), "boar_raider": (900, 60, (4308, 4104)), "fen_witch": (850, 52, (4322, 4305)),
    "tide_captain": (480, 37, (4323, 4102)), "cairn_giant": (820, 92, (4325, 4324)), "thorn_queen": (580, 86, (4304, 4202)),
    "frost_tyrant": (780, 99, (4314,)), "magma_giant": (640, 78, (4315, 4103)), "shade_knight": (760, 112, (4309, 4203)),
    "ember_tyrant": (800, 90, (4315,)), "ember_colossus": (1400, 100, (4201, 4102, 4203)),
}
FIRST = 300         # percent of speed: a boss opens each round, so he comes to his greatest deed as soon as he has survived the first one
NAMED = {place[3]: place[5:3:-1] for place in PLACES[:8]}     # who has a name of his own wherever he stands
STRONGER = {COMMON: (100, 100), CHIEF: (200, 115), BOSS: (100, 100), _lands.MIRAGE: (1, 10)}
SKILLED = {COMMON: 8, CHIEF: 6, BOSS: 6, _lands.MIRAGE: 6}     # how many levels make one of a skill, which adds a fixed amount each


def native(field, look_id, rank, number, might=None):
    """A foe of the journey, who is like his kind. His life and attack are so many percent of the usual ones, or as many as _might.py tells."""
    level, might = _lands.level_of(field, *_lands.chapter_and_stage(number)), might or JOURNEY[field].get(number, (100, 100))
    kind, look, names = CAST[look_id], heroes.HERO_ROWS[look_id], NAMED.get(look_id)
    if rank == BOSS:
        (life, attack, skills), speed, names = BOSSES[kind.key], FIRST, boss_names(field, level)
        if look_id in GREATEST_OF:
            skills = GREATEST_OF[look_id], *skills
    elif look_id in HEROES:
        life, attack, speed, skills = 90, 90, 110, [look["SkillID%d" % n] for n in (1, 2, 3)]
    else:
        life, attack, speed, trick = CHARACTERS.get(kind.key, (120, 100, 80, 0))
        skills = [trick] if trick and level >= 5 else []
    if not names:
        title_cn, title_en = ("头目", " Chief") if rank == CHIEF and look_id not in HEROES else ("", "")
        names = kind.name_cn + title_cn, kind.name_en + title_en
    skill_level = max(1, level // SKILLED[rank])
    cells = row(_lands.foe_id(field, look_id, rank, number), level, 2 if rank == BOSS else 0, look_id, names, kind.career,
                *reversed(step_and_stars(field, rank, level)),
                *strength(level, (life, attack), FIELDS[field], STRONGER[rank], young(level), might), [(skill, skill_level) for skill in skills])
    cells["Speed"] = cells["Speed"] * speed // 100
    for defence in ("PDefense", "MDefense"):                    # belongs to his life: else short fights would need ever more attack
        cells[defence] = cells[defence] * might[0] // might[1]
    return cells


@functools.cache
def player_of(rank, career, level):
    """Levels that meet in a team have different heroes."""
    taken = {player_of(rank, career, level - less) for less in (2, 4) if level > less}
    return pick([hero for hero in heroes_of(career) if hero not in taken], rank, career, level)


def rival(rank, career, level):
    """A hero that the machine plays in the arena, as strong as one of that level who never cost any money."""
    hero = heroes.HERO_ROWS[player_of(rank, career, level)]
    step = min(11, 1 + level // 6)
    at = lambda column: int(hero[column].split(",")[step - 1])
    life, attack = at("HP") + at("HPUp") * level, at("Attack") + at("AttackUp") * level
    skills = [(hero["SkillID%d" % n], max(1, level // 3)) for n in (1, 2, 3)]
    cells = row(monster(ARENA, rank, career, level), level, 0, hero["ID"], (hero["Name_CN"], hero["Title_EN"]), career,
                min(5, 1 + level // 15), step, life, attack, skills)
    cells["Speed"] = at("Speed") + at("SpeedUp") * level
    dressed = DRESSED + level * level // 25
    cells.update({name: cells[name] * dressed // 100 for name in FINE})
    return cells


def tyrant(id, look, life, attack, defence):
    """The boss of all players. His strength belongs to the great breath in every third round: teams without runes live long enough to
    strike him well, and teams that runes heal and shield may still fall. balance.py holds that."""
    kind = CAST[look]
    cells = row(id, 60, 2, look, (kind.name_cn, kind.name_en), kind.career, 5, 11, life, attack, [(4201 + n, 20) for n in range(4)])
    return {**cells, "PDefense": defence, "MDefense": defence}


def everyone():
    for field in (FIELD, ELITE, EPIC):
        for rank in RANKS:
            yield from (foe(field, rank, career, level) for career in CAREERS for level in range(1, TOP_MONSTER_LEVEL + 1))
    yield from (foe(SMALL, COMMON, career, level) for career in CAREERS for level in range(1, TOP_MONSTER_LEVEL + 1))
    yield from (rival(rank, career, level) for rank in RANKS for career in CAREERS for level in range(1, TOP_MONSTER_LEVEL + 1))
    yield from (native(*each) for each in sorted(set(_lands.everyone())))
    yield tyrant(EMBER_TYRANT, 901, 15000000, 6800, 600)
    yield tyrant(NIGHT_TYRANT, 902, 18000000, 7700, 1000)


MONSTERS = {cells["ID"]: cells for cells in sorted(everyone(), key=lambda cells: cells["ID"])}


def old_list():
    """48 foes of an earlier version, up to id 10030."""
    gone = ("Name_EN", "Dsc_CN", "Dsc_EN", "AttackStyle", "Star", "Step", "StayState")
    for n, cells in enumerate(list(MONSTERS.values())[:48], 1):
        yield {**{name: value for name, value in cells.items() if name not in gone}, "ID": 9982 + n, "Type": 1}


TABLES = {"monsterprop": MONSTERS, "monsterprop_copy": list(old_list())}
