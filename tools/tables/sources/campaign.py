"""The journey: three hundred places of three kinds, their chests, and who talks before a fight."""
from . import _lands
from ._cells import said
from ._ids import (CAST, COINS_SMALL, COMMON, DAMAGE, ELITE, EPIC, EXP_LARGE, EXP_MEDIUM, EXP_SMALL, FIELD, FIRST_BOW, GEM_POWDER,
                   MASTER_WHETSTONE, MATERIALS, SKILL_NOTES, SUPPORT, TANK, chapter_chest, monster, shard)
from ._lands import PLAYABLE
from ._places import CHAPTERS, HARDER, STAGES, TALKS, table
from .basics import TEAM_EXP
from .gear import GEAR, GRADE

NORMAL_KIND, ELITE_KIND, EPIC_KIND = 1, 2, 3
KINDS = {NORMAL_KIND: FIELD, ELITE_KIND: ELITE, EPIC_KIND: EPIC}
ENTER = {NORMAL_KIND: (1, 7, 12, 17, 22, 28, 33, 39, 45, 51), ELITE_KIND: (9, 15, 21, 27, 33, 39, 45, 50, 54, 57),
         EPIC_KIND: (28, 32, 36, 40, 44, 48, 51, 54, 57, 60)}                       # team level at a chapter's first stage
JOURNEYS_END = {NORMAL_KIND: 58, ELITE_KIND: 60, EPIC_KIND: 60}                     # what the last stage leads up to
FIGHTS_A_LEVEL = 85                                                                 # somewhat fewer than a day's stamina allows

# Five roads over the chapter page, in its points; every road begins at the same gate.
ROADS = [[(132, 349), (250, 384), (318, 299), (186, 236), (284, 178), (410, 186), (446, 303), (566, 356), (648, 254), (728, 360)],
         [(132, 349), (218, 266), (150, 176), (262, 164), (358, 224), (308, 334), (428, 364), (508, 278), (588, 184), (728, 256)],
         [(132, 349), (248, 336), (358, 374), (448, 306), (358, 240), (238, 234), (150, 170), (380, 156), (520, 186), (668, 266)],
         [(132, 349), (124, 236), (218, 168), (318, 224), (268, 320), (388, 366), (478, 286), (448, 176), (578, 206), (708, 326)],
         [(132, 349), (238, 374), (338, 316), (248, 248), (148, 186), (278, 156), (408, 196), (508, 286), (598, 374), (718, 266)]]

FIRST = {"Group1_FmtIdx2": 11101, "Group2_FmtIdx1": 61103, "Group2_FmtIdx3": 61103, "Group3_FmtIdx2": 61103, "Group3_FmtIdx5": 11203}
NAMES = table(STAGES)
BY_STEP = {}
for piece in GEAR.values():
    if piece["ID"] > 1000 and piece["ID"] != FIRST_BOW:
        BY_STEP.setdefault(piece["DressLevel"], []).append(piece["ID"])
BY_STEP = [BY_STEP[level] for level in sorted(BY_STEP)]


def level_of(kind, chapter, stage):
    return _lands.level_of(KINDS[kind], chapter, stage)


def foes(kind, chapter, stage):
    if (kind, chapter, stage) == (NORMAL_KIND, 1, 1):
        return FIRST
    number = chapter * 10 - 10 + stage
    waves = _lands.STAGES[number]
    return {"Group%d_FmtIdx%d" % (wave, place): _lands.foe_id(KINDS[kind], *who, number)
            for wave, line in enumerate(waves, 4 - len(waves)) for place, who in line.items()}      # the map shows who stands in the third


# What heroes wear when they come into a land, and what they ask for next: the quality steps of its gear.
SETS = ((1, 2), (2, 3), (2, 3), (3, 4), (4, 5), (5, 6), (7, 8), (8, 9), (9, 10), (10, 11))
GEAR_CHANCE = (100, 100, 100, 80, 70, 60, 50, 50, 50, 50)               # of a piece in percent
ORE_COUNT = (3, 10, 10, 10, 8, 6, 5, 4, 3, 3)                           # enough for five heroes to grow with the team


def some(things, chapter, stage, count):
    """Neighbouring stages give different things, and a chapter gives them all."""
    return [things[(stage * count + n + chapter) % len(things)] for n in range(count)]


def material_grade(chapter):
    """Which of the four ores, hides and threads strengthen what heroes wear there."""
    return max(0, GRADE[SETS[chapter - 1][0] - 1] - 2)


def drops(kind, chapter, stage):
    """(item, count, chance): gear of the land's sets, shards of better gear in its harder stages, and what makes heroes grow."""
    if (kind, chapter, stage) == (NORMAL_KIND, 1, 1):
        return [(1401, 1, 50), (1302, 1, 50), (21001, 1, 80)]
    grade = min(3, chapter // 3)
    potion = (EXP_SMALL, EXP_MEDIUM, EXP_LARGE, EXP_LARGE)[grade]
    if kind == NORMAL_KIND:
        now, later = (BY_STEP[step - 1] for step in SETS[chapter - 1])
        if chapter == 1:                                                    # nobody wears anything yet
            pieces = some(later if stage > 7 else now, chapter, stage, 5)
        else:
            pieces = some(now, chapter, stage, 3) + some(later, chapter, stage, 3)
        material = MATERIALS[material_grade(chapter) + 4 * (stage % 3)]
        return [(piece, 1, GEAR_CHANCE[chapter - 1]) for piece in pieces] + [(potion, 2, 80), (material, ORE_COUNT[chapter - 1], 80)]
    steps = range(3, min(8, 4 + chapter)) if kind == ELITE_KIND else range(min(9, 5 + chapter // 2), 11)
    pieces = [id for step in steps for id in BY_STEP[step]]
    found = [(shard(piece), 1 + (kind == EPIC_KIND), 60) for piece in some(pieces, 5 * chapter, stage, 4)]
    rare = GEM_POWDER if kind == ELITE_KIND else MASTER_WHETSTONE
    return found + [(potion, 3, 80), (rare, 2, 60), (MATERIALS[min(3, grade + 1) + 4 * (stage % 3)], 6, 80)]


EARLY_FRIENDS = {3: 37, 5: 2, 10: 9}                                     # stage of the first chapter: whose souls three stars bring


def souls(kind, chapter, stage):
    if kind == NORMAL_KIND:
        return 0
    return _lands.SOULS[chapter - 1][PLAYABLE[chapter].index(stage)]


def friend(chapter, stage):
    """Whose souls the first three stars bring, and how many: the first guest of a land comes along at once."""
    number = chapter * 10 - 10 + stage
    hero = _lands.guest(number) if chapter > 1 else EARLY_FRIENDS.get(stage, 0)
    is_first = chapter > 2 and not any(_lands.guest(earlier) for earlier in range(chapter * 10 - 9, number))
    return (hero, 10 if is_first else 5) if hero else (0, 0)


def prize(kind, chapter, stage):
    """The first three stars: an item, and at times a friend's souls."""
    if (kind, chapter, stage) == (NORMAL_KIND, 1, 1):
        return (1302, 1, 0, 0)
    item = {0: (SKILL_NOTES, 2), 5: (GEM_POWDER, 5)}.get(stage % 10) or ((EXP_MEDIUM, 2 + chapter) if stage % 2 else (COINS_SMALL, 1 + chapter // 2))
    return (*item, *friend(chapter, stage)) if kind == NORMAL_KIND else (EXP_LARGE, 2 + kind, 0, 0)


def enter_level(kind, chapter, stage):
    """Even steps from chapter to chapter."""
    first, after = (*ENTER[kind], JOURNEYS_END[kind])[chapter - 1:chapter + 1]
    return first + (after - first) * (stage - 1 if kind == NORMAL_KIND else max(0, stage - PLAYABLE[chapter][0])) // 10


def experience(enter, level):
    """What six points of stamina are worth: after the first days a day's stamina lifts the team by a level, which opens new stages."""
    enter = min(enter, len(TEAM_EXP) - 1)
    return max(16 + min(level, 12) // 3, (TEAM_EXP[enter] - TEAM_EXP[enter - 1]) // FIGHTS_A_LEVEL)


def place(kind, chapter, stage):
    cn, en, told_en, told_cn = NAMES[(chapter - 1) * 10 + stage - 1][1], *(NAMES[(chapter - 1) * 10 + stage - 1][n] for n in (0, 2, 3))
    if kind != NORMAL_KIND:
        told_en, told_cn = table(HARDER)[chapter - 1][2 * kind - 4:2 * kind - 2]
    closed = kind != NORMAL_KIND and stage not in PLAYABLE[chapter]
    level = level_of(kind, chapter, stage)
    enter = enter_level(kind, chapter, stage)
    cells = {"InstanceType": kind, "Idx": (kind - 1) * 10000 + (chapter - 1) * 10 + stage, **said("Name", cn, en), **said("Dsc", told_cn, told_en),
             "EnterLevel": enter, "CostPhyStrength": 6 * kind, "EncourageExp": experience(enter, level) * kind,
             "EncourageCoin": (130 + 24 * level + level * level) * kind, "EncourageGold": 0}
    found = [] if closed else drops(kind, chapter, stage)
    found += [(0, 0, 0)] * (10 - len(found))
    for n, (item, count, chance) in enumerate(found, 1):
        cells.update({"EncourageItem%d" % n: item, "EncourageItem%dNum" % n: count, "EncourageItem%dRate" % n: chance})
    soul = 0 if closed else souls(kind, chapter, stage)
    item, count, friend, friend_souls = (0, 0, 0, 0) if closed else prize(kind, chapter, stage)
    cells.update({"ExpItemID": 0, "ExpItemNum": 1, "HeroSoulID": soul, "DropNum": 1 if soul else 0, "HeroSoulRate": 40 if soul else 0,
                  "StarEncourageItemID": item, "StarEncourageItemNum": count, "StarEncourageHeroID": friend,
                  "StarEncourageHeroSoulNum": friend_souls, "HeroStar": 0, "ArtifRate": 0})
    fighters = {} if closed else foes(kind, chapter, stage)
    for wave in (1, 2, 3):
        for spot in range(1, 7):
            name = "Group%d_FmtIdx%d" % (wave, spot)
            cells[name + "_MonsterID"] = fighters.get(name, 0)
    x, y = ROADS[(chapter - 1) % len(ROADS)][stage - 1]
    mood = {ELITE_KIND: 2, EPIC_KIND: 1}.get(kind, (stage > 3) + (stage > 7))          # the land's own light, deeper in, at its end
    cells.update({"BattleBG": str(chapter + 10 * mood), "CoordinateX": x, "CoordinateY": y, "BossFlag": int(stage == 10), "BossID": 0,
                  "Stop": int(closed), "RuneFmtID": 0})
    return cells


def chests(kind, chapter):
    stars = (15, 25, 30) if kind == NORMAL_KIND else (5, 7, 9) if chapter == 3 else (6, 9, 12)
    cells = {"ChapterID": (kind - 1) * 10000 + chapter}
    for n in (1, 2, 3):
        cells.update({"BoxID%d" % n: chapter_chest(kind, chapter, n), "PassStar%d" % n: stars[n - 1]})
    return cells


def title(kind, chapter):
    en, cn, short_en, short_cn = table(CHAPTERS)[chapter - 1][:4]
    if kind != NORMAL_KIND and chapter <= 5:
        cn, en = short_cn + ("精英", "史诗")[kind - 2], short_en + (" Elite", " Epic")[kind - 2]
    return {"ChapterID": (kind - 1) * 10000 + chapter, **said("Title", cn, en), "BossID": 0, "SoundFile": "0", "TextureFile": "0"}


def talks():
    counts = {}
    for when, cn, en in table(TALKS):
        stage, moment, who = when.split()
        after, wave = int(moment == "+"), int(moment[1:] or (3 if moment == "+" else 1))
        counts[stage, after, wave] = counts.get((stage, after, wave), 0) + 1
        looks = {look for line in _lands.STAGES[int(stage)] for look, _ in line.values()}
        speaker = _lands.who(int(stage), int(who)) if int(who) in looks and not after * (int(who) < 100) else int(who)
        yield {"InstanceID": int(stage), "Idx": counts[stage, after, wave], "Group": wave, "AfterBattle": after, "HeroID": speaker,
               "Context": cn, "Context_EN": en}


def party(n):
    """Party instances, which nothing opens."""
    line = (monster(FIELD, COMMON, TANK, 5 * n), 0, monster(FIELD, COMMON, DAMAGE, 5 * n), monster(FIELD, COMMON, SUPPORT, 5 * n))
    return {"Idx": n, "Name_CN": "精英副本%d" % n, "Name_EN": "", "NeedNormalIdx": n, "CostPhyStrength": 6, "EncourageExp": 1000 * n,
            "EncourageCoin": 500 * n, "EncourageItem1": 30001, "EncourageItem1Num": 1,
            **{"Group%d_FmtIdx%d_MonsterID" % (wave, spot): line[spot - 1] for wave in (1, 2, 3) for spot in (1, 2, 3, 4)}}


PRICES = {NORMAL_KIND: "10,50,100,100,150,150,200", ELITE_KIND: "10,20,30,50,50,100,100,200", EPIC_KIND: "10,20,30,50,50,100,100,200"}
ATTEMPTS = {NORMAL_KIND: 10, ELITE_KIND: 3, EPIC_KIND: 1}
EVERY_CHAPTER = [(kind, chapter) for kind in KINDS for chapter in range(1, 11)]
PLACES = [place(kind, chapter, stage) for kind, chapter in EVERY_CHAPTER for stage in range(1, 11)]

TABLES = {
    "instanceprop": PLACES,
    "instancebaseprop": [{"ID": kind, "ChalNum": ATTEMPTS[kind], "BuyChalNum": str(ATTEMPTS[kind]), "BuyChalGold": PRICES[kind],
                          "BuyPhyNum": 0, "BuyPhyValue": 0, "BuyPhyGold": 0, "OneVipLevel": 1, "OnePlayerLevel": 0,
                          "MoreVipLevel": 3, "MorePlayerLevel": 10, "FailPhyRate": 10} for kind in KINDS],
    "instanceboxprop": [chests(*each) for each in EVERY_CHAPTER],
    "instancechapterprop": [title(*each) for each in EVERY_CHAPTER],
    "instanceguideprop": list(talks()),
    "instanceteamprop": [party(n) for n in range(1, 11)],
}
FILES = {"art/bosses.tsv": "land\tboss\n" + "".join("%d\t%s\n" % (land, CAST[int(boss)].key)
                                                  for land, (*_, boss, _, _) in enumerate(table(CHAPTERS), 1))}
