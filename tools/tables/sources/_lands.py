"""Who stands in the way in each land. A stage is its waves, parted by "/"; a foe is his key in the cast and the places where he
stands: 1 to 3 in front, 4 to 6 behind them, from above to below. "+" is a chief, "!" the boss, "?" a mirage."""
import re

from ._ids import BOSS, CAST, CHIEF, COMMON, ELITE, EPIC, FIELD, HEROES

# The highest level of the foes in each chapter.
LAST_LEVEL = {FIELD: (9, 15, 21, 26, 33, 39, 45, 51, 57, 62), ELITE: (14, 20, 26, 32, 38, 44, 50, 56, 60, 63),
              EPIC: (33, 37, 41, 45, 49, 53, 57, 60, 62, 64)}
BEFORE = {FIELD: 0, ELITE: 4, EPIC: 20}             # the first chapter begins above it
PLAYABLE = {chapter: (4, 7, 10) if chapter == 3 else (3, 6, 8, 10) for chapter in range(1, 11)}      # of elite and epic chapters

WAVES = """
1 sprout_slime2 / sprout_slime13 / sprout_slime2 sack_imp5
2 sprout_slime13 / sprout_slime123 / hoard_slime2
3 sack_imp2 / sprout_slime13 / sack_imp2 sprout_slime5
4 sack_imp5 / sprout_slime2 sack_imp46 / hoard_slime2 sack_imp456
5 sprout_slime13 / sack_imp13 sprout_slime5 / honey_imp2+ sack_imp46 sprout_slime13
6 sprout_slime123 / hoard_slime13 / hoard_slime2+ sprout_slime1346
7 thorn_wolf2 / sack_imp13 / thorn_wolf13
8 sprout_slime1346 / sprout_slime123456 / sprout_slime123456
9 sack_imp13 / thorn_wolf13 sack_imp5 / hoard_slime2+ sack_imp46 thorn_wolf5
10 sprout_slime123 / sack_imp13 hoard_slime2 / crown_treant2!
11 thorn_wolf2 / thorn_wolf13 / thorn_wolf13 maple_treant5
12 sack_imp123 / maple_treant2 sack_imp46 / maple_treant13 sack_imp5
13 thorn_wolf13 / thorn_wolf123 / thorn_wolf13 snow_hind5+
14 sack_imp13 / sack_imp13 hoard_slime2 / hoard_slime13+ sack_imp46
15 thorn_wolf13 / maple_treant2 thorn_wolf46 / thorn_wolf2+ thorn_wolf46
16 imp_shaman5 sack_imp2 / sack_imp13 imp_shaman5 / maple_treant2 imp_shaman46
17 ember_squire2+ / moth_archer5+ masked_fox2+ / ox_smith2+ sack_imp46
18 berry_slime13 / berry_slime123 / berry_slime123456
19 thorn_wolf13 imp_shaman5 / maple_treant13 imp_shaman5 / maple_treant13 imp_shaman5 thorn_wolf46
20 thorn_wolf13 / dusk_wolf2+ thorn_wolf46 / boar_raider2!
21 berry_slime13 / berry_slime2 marsh_ghost5 / berry_slime2 marsh_ghost46
22 sprout_slime123 / sprout_slime123456 / lily_toad2+ sprout_slime13456
23 berry_slime1346 / berry_slime1346 / berry_slime1346
24 marsh_ghost46 / marsh_ghost456 / marsh_ghost13456
25 bone_archer5 / hoard_slime2 bone_archer5 / hoard_slime13 bone_archer46
26 berry_slime13 / berry_slime13 marsh_ghost5 / turtle_sage2+ marsh_ghost46
27 bone_archer46 / hoard_slime2 bone_archer46 / hoard_slime13 bone_archer46 marsh_ghost5
28 sprout_slime123 / berry_slime123 / hoard_slime123+
29 bone_archer13 / bone_archer13 marsh_ghost5 / bone_archer13 marsh_ghost2 bone_piper5+
30 berry_slime123 / marsh_ghost2 bone_archer46 / fen_witch2! marsh_ghost46
31 deck_imp2 / deck_imp13 / deck_imp13 sack_imp5
32 deck_imp46 / deck_imp456 / hoard_slime2 deck_imp456
33 sack_imp2+ / sack_imp2+ deck_imp46 / deck_imp123 sack_imp5+
34 deck_imp2 wick_ghost5 / deck_imp13 wick_ghost5 / gull_lancer2+ wick_ghost46
35 deck_imp13 / deck_imp123 / harbour_giant2+ deck_imp46
36 hoard_slime1 deck_imp4 / hoard_slime3 deck_imp6 / hoard_slime13 deck_imp46
37 bone_archer46 / hoard_slime2 bone_archer46 / hoard_slime2 bone_archer46 coral_maiden5+
38 deck_imp123 / deck_imp2 sack_imp5 / kite_runner2+ sack_imp46
39 deck_imp2 wick_ghost46 / deck_imp123 wick_ghost46
40 deck_imp2 / deck_imp13 / tide_captain2! deck_imp46
41 sand_bandit2 / sand_bandit13 / sand_bandit13 spear_imp5
42 cairn_giant2? / spear_imp13 / panda_brewer2+ spear_imp46
43 sand_bandit13+ spear_imp5 / sand_bandit13 / sand_bandit2
44 sand_bandit13 / sand_bandit123 / pepper_cook2+ sand_bandit46
45 sack_imp1346 / sack_imp1346 / sand_bandit2+
46 wick_ghost46 / hoard_slime2 wick_ghost46 / hoard_slime13+ wick_ghost5
47 spear_imp13 / sand_bandit13 spear_imp5 / spear_imp13 sand_bandit2 cactus_ranger5+
48 storm_slime2 / storm_slime13 / storm_slime123
49 spear_imp123 / spear_imp123 wick_ghost5 / spear_imp123 sand_bandit46 sand_prince5+
50 sand_bandit123 / hoard_slime13 spear_imp5 / cairn_giant2! spear_imp46
51 maple_treant1 thorn_wolf3 / maple_treant3 thorn_wolf1 / maple_treant2 thorn_wolf46
52 maple_treant13 / maple_treant13 thorn_wolf5 / maple_treant13 rose_hexer5+
53 thorn_wolf13 / thorn_wolf123 / thorn_wolf2+ thorn_wolf1346
54 berry_slime13 / maple_treant2 imp_shaman46 / berry_slime13 imp_shaman456
55 spear_imp13 / maple_treant2 spear_imp46 / pumpkin_knight2+ spear_imp46
56 berry_slime123 / berry_slime13 imp_shaman5 / berry_slime123 bee_keeper5+
57 sprout_slime14 berry_slime25 storm_slime36 / sprout_slime36 berry_slime14 storm_slime25
58 hoard_slime2+ / hoard_slime2+ spear_imp46 / hoard_slime13+ spear_imp46
59 sack_imp13 / sack_imp1346 / bell_jester2+ sack_imp1346
60 thorn_wolf13 / maple_treant2 imp_shaman5 / thorn_queen2! maple_treant13
61 frost_wolf2 / frost_wolf13 / reed_walker2+ frost_wolf46
62 glacier_giant2 / glacier_giant2 frost_wolf46 / glacier_giant2+ frost_wolf46
63 glacier_giant13 / frost_wolf123 / storm_hawk2+ glacier_giant13
64 frost_wolf13 / glacier_giant2 wick_ghost46 / snow_bear2+ frost_wolf46
65 frost_wolf123 / frost_wolf123 wick_ghost5 / glacier_giant2+ wick_ghost46
66 frost_wolf1346 / frost_wolf123456
67 wick_ghost2 / wick_ghost46 / glacier_giant2+ wick_ghost46
68 masked_fox1+ ember_squire2+ storm_drummer3+ moth_archer4+ cap_witch6+
69 frost_wolf13 / glacier_giant2 frost_wolf46 / frost_dancer2+ frost_wolf13 wick_ghost5
70 frost_wolf123 / glacier_giant13 wick_ghost5 / frost_tyrant2! frost_wolf46
71 ash_wolf2 / ash_wolf13 / hollow_treant2 ash_wolf46
72 berry_slime123 / ash_wolf13 / kettle_nana2+ berry_slime46
73 spear_imp13 imp_shaman5 / spear_imp13 imp_shaman46 / spear_imp13 imp_shaman46 nest_scholar5+
74 hollow_treant13 / hollow_treant13 wick_ghost5 / hollow_treant123 wick_ghost46
75 spear_imp123 / spear_imp1346 / coal_miner2+ spear_imp1346
76 hoard_slime2 / hoard_slime13 / hoard_slime123+
77 ash_wolf123 / ash_wolf13 storm_slime5 / ash_wolf123456
78 storm_slime13 / hollow_treant2 storm_slime46 / hollow_treant13 storm_slime46 clock_maker5+
79 ash_wolf2+ / hollow_treant2+ / ash_wolf2+ hollow_treant13+
80 ash_wolf123 / hollow_treant13 imp_shaman5 / magma_giant2! ash_wolf46
81 hollow_treant13 shade_knight2 bone_archer456
82 wick_ghost2 / wick_ghost13 / wick_ghost1346
83 bone_archer13 grave_ghost5 / bone_archer13 grave_ghost46 / bone_archer13 grave_ghost46 owl_judge5+
84 bone_archer13456 / bone_archer13456
85 bone_archer2+ / bone_archer2+ grave_ghost46 / bone_archer2+ grave_ghost46 bone_archer13
86 grave_ghost13 / hollow_treant2 grave_ghost46 / hollow_treant13 raven_doctor5+
87 grave_ghost2 / grave_ghost123 / grave_ghost1346
88 storm_slime13 / storm_slime13 wick_ghost5 / storm_slime123 star_gazer5+
89 hollow_treant13+ / grave_ghost13 wick_ghost5 / hollow_treant13 grave_ghost46 ink_painter5+
90 bone_archer13 / hollow_treant2 grave_ghost5 / shade_knight2! grave_ghost46
91 storm_slime13 / storm_slime123 / storm_slime123456
92 bone_archer13 / bone_archer123 / gate_warden2+ bone_archer46
93 crown_treant1+ boar_raider3+ / fen_witch1+ tide_captain3+ / cairn_giant1+ thorn_queen3+
94 sack_imp13 imp_shaman5 / deck_imp13 imp_shaman46 / spear_imp13+ imp_shaman46
95 grave_ghost13 bone_archer5 / hollow_treant13 bone_archer5 / shade_knight2+ bone_archer46
96 ash_wolf13 / ash_wolf13+ / frost_wolf13+ ash_wolf46
97 hoard_slime2+ / hoard_slime13+ / hoard_slime123+ wick_ghost5
98 grave_ghost13 / bone_archer13 wick_ghost5 / ribbon_dancer2+ grave_ghost13 wick_ghost5
99 shade_knight13 / shade_knight13 wick_ghost5 / shade_knight13+ wick_ghost5
100 shade_knight13 grave_ghost5 / ember_tyrant2! / ember_colossus5!
"""
MIRAGE = 9                                          # a rank that falls at the first blow
# Whose souls the elite and the epic stages of a land give, in their order.
SOULS = ((37, 2, 3, 25), (26, 4, 14, 10), (15, 18, 19), (8, 13, 28, 17), (27, 32, 16, 31),
         (12, 21, 20, 39), (36, 24, 33, 11), (29, 5, 23, 6), (30, 34, 38, 22), (1, 35, 9, 7))
RANK_OF = {"": COMMON, "+": CHIEF, "!": BOSS, "?": MIRAGE}
LOOK_OF = {kind.key: kind.id for kind in CAST.values()}


def read(line):
    """Place -> (look, rank), a wave each."""
    for wave in line.split("/"):
        foes = {}
        for word in wave.split():
            key, places, mark = re.fullmatch(r"([a-z_]+)(\d+)([+!?]?)", word).groups()
            foes.update({int(place): (LOOK_OF[key], RANK_OF[mark]) for place in places})
        yield foes


STAGES = {int(line.split()[0]): list(read(line.split(" ", 1)[1])) for line in WAVES.strip().split("\n")}


def chapter_and_stage(number):
    return (number - 1) // 10 + 1, (number - 1) % 10 + 1


def guest(number):
    """The hero who tests the player in a stage. Where several stand, they are his mirror."""
    heroes = [[look for look, _ in wave.values() if look in HEROES] for wave in STAGES[number]]
    last = next((each for each in reversed(heroes) if each), [])
    return last[0] if len(last) == 1 else 0


def first_met():
    """Hero -> the stage whose guest he is."""
    return {guest(number): number for number in reversed(STAGES) if guest(number)}


def who(number, look):
    """The monster of that look in a stage."""
    rank = max(rank for wave in STAGES[number] for each, rank in wave.values() if each == look)
    return foe_id(FIELD, look, rank, number)


def level_of(field, chapter, stage):
    """Of the foes: even steps from chapter to chapter."""
    last = LAST_LEVEL[field]
    before = last[chapter - 2] if chapter > 1 else BEFORE[field]
    return before + max(1, round((last[chapter - 1] - before) * stage / 10))


def foe_id(field, look, rank, number):
    """Tells who it is: 1 503 2 07 is a chief of the sack imps in the seventh stage. The hundredth is 00."""
    return ((field * 1000 + look) * 10 + rank) * 100 + number % 100


def everyone():
    """(field, look, rank, number of the stage) of all who are needed."""
    for field in (FIELD, ELITE, EPIC):
        for number, waves in STAGES.items():
            chapter, stage = chapter_and_stage(number)
            if field == FIELD or stage in PLAYABLE[chapter]:
                yield from {(field, *foe, number) for wave in waves for foe in wave.values()}
