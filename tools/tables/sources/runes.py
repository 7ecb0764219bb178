"""Runes: four trees of seven, what growing them takes, and the sets that computer teams carry."""
from . import _icons
from ._cells import said, table
from ._ids import RUNES_PER_TREE, rune_icon

TREES = ["red", "blue", "yellow", "purple"]             # fire, lightning, holy, dark: the spirits' colours
OWN_SIDE, ONE_ENEMY, ALL_ENEMIES = "211", "111", "113"
ATTACK, DEFENCE, ASSIST = 1, 2, 3
RAISE, RAISE_SHARE, LOWER, LOWER_SHARE, WOUND, SHIELD, MIRROR = 1, 2, 3, 4, 23, 24, 25     # kinds of buffs; a share is in percent

# Attributes
HP, HIT, DODGE, CRIT, DECRIT, BLOCK, ARMOUR, WARD, SPEED = 11, 13, 14, 15, 16, 17, 19, 20, 21
STRENGTH = 12

# name | English | what it does | English | effect at a level | English || kind, who, elements (fire, holy, lightning, dark),
# rounds to recover, growth a level, base, buff (kind, second parameter, rounds) or none for a blow or a cure
RUNES = [
    # fire
    ("火焰护盾|Flame Shield|为我方全体披上火焰护盾，反弹普通攻击的伤害。|Wraps your team in flames that throw back normal blows."
     "|反弹百分之%s普通攻击伤害|Reflects %s%% of normal damage", DEFENCE, OWN_SIDE, "2100", 3, 3, 6, (MIRROR, 3, 2)),
    ("灼烧|Scorch|点燃敌方全体，持续两回合。|Sets all foes on fire for two rounds."
     "|每回合造成%s点火焰伤害|Burns for %s damage a round", ATTACK, ALL_ENEMIES, "2001", 2, 60, 45, (WOUND, 0, 2)),
    ("火球|Fireball|向一名敌人掷出火球。|Hurls a ball of fire at one foe."
     "|造成%s点火焰伤害|Deals %s fire damage", ATTACK, ONE_ENEMY, "3000", 2, 270, 330, None),
    ("战意|Fervour|点燃战友的斗志，暴击提升两回合。|Your team fights with fire in the heart: more crits for two rounds."
     "|暴击提升%s点|Crit +%s", ASSIST, OWN_SIDE, "2010", 2, 70, 180, (RAISE, CRIT, 2)),
    ("烈焰之力|Power of Flame|我方全体攻击提升两回合。|More attack for your team for two rounds."
     "|攻击提升%s%%|Attack +%s%%", ASSIST, OWN_SIDE, "3100", 2, 2, 8, (RAISE_SHARE, STRENGTH, 2)),
    ("熔岩铠甲|Magma Mail|熔岩凝成铠甲，为全体挡下伤害，持续三回合。|Cooling lava takes the blows for your team, for three rounds."
     "|吸收%s点伤害|Absorbs %s damage", DEFENCE, OWN_SIDE, "3001", 2, 420, 1400, (SHIELD, 0, 3)),
    ("流星火雨|Meteor Shower|召来流星，轰击敌方全体。|Calls down falling stars on all foes."
     "|对全体造成%s点火焰伤害|Deals %s fire damage to all", ATTACK, ALL_ENEMIES, "4110", 4, 190, 700, None),
    # lightning
    ("疾风步|Swift Step|我方全体速度提升两回合。|Your team moves faster for two rounds."
     "|速度提升%s%%|Speed +%s%%", ASSIST, OWN_SIDE, "0120", 3, 2, 4, (RAISE_SHARE, SPEED, 2)),
    ("闪电箭|Lightning Bolt|一道闪电击中一名敌人。|A bolt strikes one foe."
     "|造成%s点闪电伤害|Deals %s lightning damage", ATTACK, ONE_ENEMY, "1020", 2, 225, 75, None),
    ("静电屏障|Static Veil|电光护体，闪避提升三回合。|Sparks cover your team: more dodging for three rounds."
     "|闪避提升%s点|Dodge +%s", DEFENCE, OWN_SIDE, "0021", 2, 80, 60, (RAISE, DODGE, 3)),
    ("麻痹|Numbing Spark|敌方全体动作迟缓两回合。|Slows all foes for two rounds."
     "|速度降低%s%%|Speed -%s%%", ASSIST, ALL_ENEMIES, "0120", 3, 2, 4, (LOWER_SHARE, SPEED, 2)),
    ("连锁闪电|Chain Lightning|闪电在敌人之间跳跃。|Lightning leaps from foe to foe."
     "|对全体造成%s点闪电伤害|Deals %s lightning damage to all", ATTACK, ALL_ENEMIES, "1030", 3, 110, 500, None),
    ("雷鸣战鼓|Drums of Thunder|鼓声震天，攻击提升三回合。|Thunder drives your team on: more attack for three rounds."
     "|攻击提升%s%%|Attack +%s%%", ASSIST, OWN_SIDE, "0130", 3, 2, 6, (RAISE_SHARE, STRENGTH, 3)),
    ("雷霆万钧|Thunderstorm|乌云压顶，万雷齐发。|The sky turns black and strikes everything at once."
     "|对全体造成%s点闪电伤害|Deals %s lightning damage to all", ATTACK, ALL_ENEMIES, "1041", 4, 180, 700, None),
    # holy
    ("治愈之光|Healing Light|温暖的光治愈我方全体。|A warm light heals your team."
     "|恢复%s点血量|Heals %s HP", ASSIST, OWN_SIDE, "0210", 2, 400, 60, None),
    ("圣光护佑|Holy Ward|圣光为我方全体挡下伤害，持续三回合。|Holy light takes the blows for your team, for three rounds."
     "|吸收%s点伤害|Absorbs %s damage", DEFENCE, OWN_SIDE, "1200", 2, 310, 90, (SHIELD, 0, 3)),
    ("裁决|Judgement|圣光之锤落在一名敌人头上。|A hammer of light comes down on one foe."
     "|造成%s点神圣伤害|Deals %s holy damage", ATTACK, ONE_ENEMY, "0300", 2, 235, 165, None),
    ("坚定信念|Steady Heart|心如磐石，物防提升三回合。|Nothing shakes your team: more physical defence for three rounds."
     "|物防提升%s%%|Physical defence +%s%%", DEFENCE, OWN_SIDE, "0210", 2, 5, 20, (RAISE_SHARE, ARMOUR, 3)),
    ("圣盾|Morning Shield|晨光化盾，格挡提升三回合。|Morning light turns into shields: more blocks for three rounds."
     "|格挡提升%s点|Block +%s", DEFENCE, OWN_SIDE, "1300", 2, 80, 200, (RAISE, BLOCK, 3)),
    ("晨曦|Daybreak|黎明到来，大幅治愈我方全体。|A new day heals your team a great deal."
     "|恢复%s点血量|Heals %s HP", ASSIST, OWN_SIDE, "0311", 3, 700, 1800, None),
    ("天降圣光|Heaven's Ray|云层裂开，圣光审判敌方全体。|The clouds part, and light judges all foes."
     "|对全体造成%s点神圣伤害|Deals %s holy damage to all", ATTACK, ALL_ENEMIES, "1401", 4, 180, 700, None),
    # dark
    ("虚弱诅咒|Curse of Weakness|敌方全体攻击降低两回合。|All foes hit less hard for two rounds."
     "|攻击降低%s%%|Attack -%s%%", ASSIST, ALL_ENEMIES, "0012", 2, 1, 10, (LOWER_SHARE, STRENGTH, 2)),
    ("暗影箭|Shadow Bolt|黑暗之箭射向一名敌人。|An arrow of darkness finds one foe."
     "|造成%s点黑暗伤害|Deals %s dark damage", ATTACK, ONE_ENEMY, "0102", 2, 225, 75, None),
    ("锈蚀|Rust|敌方铠甲生锈，物防降低两回合。|Rusts the armour of all foes: less physical defence for two rounds."
     "|物防降低%s%%|Physical defence -%s%%", ASSIST, ALL_ENEMIES, "1002", 2, 3, 20, (LOWER_SHARE, ARMOUR, 2)),
    ("暗夜斗篷|Cloak of Night|夜色掩护，闪避提升三回合。|The night hides your team: more dodging for three rounds."
     "|闪避提升%s点|Dodge +%s", DEFENCE, OWN_SIDE, "0012", 2, 80, 150, (RAISE, DODGE, 3)),
    ("瘟疫|Plague|疫病蔓延敌阵，持续三回合。|Sickness spreads among the foes for three rounds."
     "|每回合造成%s点黑暗伤害|Deals %s dark damage a round", ATTACK, ALL_ENEMIES, "0013", 3, 400, 800, (WOUND, 0, 3)),
    ("破魔|Broken Ward|敌方魔防降低三回合。|Magic hurts all foes more for three rounds."
     "|魔防降低%s%%|Magic defence -%s%%", ASSIST, ALL_ENEMIES, "0103", 2, 3, 30, (LOWER_SHARE, WARD, 3)),
    ("黑洞|Black Hole|黑洞吞噬敌阵中的一切。|A hole in the night swallows all foes."
     "|对全体造成%s点黑暗伤害|Deals %s dark damage to all", ATTACK, ALL_ENEMIES, "1014", 4, 180, 700, None),
]

PICTURES = [        # the element in a picture's name, its colour, and what the seven icons show
    ("fire", "red", "mirror brand flame heart forge shield comet"), ("lightning", "blue", "wind bolt star web spear bell storm"),
    ("sacred", "gold", "drop shield crown heart wing sun star"), ("dark", "purple", "thorn claw web moon skull mask eclipse"),
]
POINTS = "50,70,110,150,200,260,330,400,490,580,690,800,920,1050,1180,1330,1480,1650,1820,2000"
TREE_POINTS = [0, 1500, 3500, 6000, 9000, 12500, 16500]     # what the tree must hold before a rune opens
FIRST_LEVEL = [15, 21, 27, 33, 39, 41, 41]                  # team level of a rune's first level; one more for each next
SOUNDS = {"red": ("SFX_086", "SFX_085"), "blue": ("SFX_088", "SFX_093"), "yellow": ("SFX_089", "SFX_090"), "purple": ("SFX_091", "SFX_092")}


def rune(place):
    texts, kind, who, elements, recovery, growth, base, buff = RUNES[place]
    tree, sort = divmod(place, RUNES_PER_TREE)
    number = 8101 + 100 * tree + sort
    name, name_en, text, text_en, effect, effect_en = texts.split("|")
    formula = "return Level*%d+%d" % (growth, base)
    affected, second, rounds = buff or (0, 0, 0)
    movement = int(kind == ATTACK)
    element, colour, shapes = PICTURES[tree]
    return {
        "ID": number, **said("Name", name, name_en), "Sort": sort + 1, "NeedRuneID": number - 1 if sort else 0,
        "RuneType": kind, "Sequence": tree, **said("Dsc", text, text_en),
        **{"NeedColor%d" % n: int(count) for n, count in enumerate(elements, 1)},
        **said("HurtValueDsc", effect, effect_en), "HurtValueCli": formula,
        "HurtValue": "0" if buff else formula, "SAttackStyle": 99 if buff or kind != ATTACK else 1,
        "Target": who, "SkillEffectTarget": who, "CDRoundNum": str(recovery),
        "SkillEffectID": 0, "SkillEffectParam1": "0", "SkillEffectParam2": "0", "HaloFlag": 0,
        "BuffID1": affected, "BuffParam11": formula if buff else "0", "BuffParam12": str(second), "BuffAffectNum1": str(rounds),
        "BuffID2": 0, "BuffParam21": "0", "BuffParam22": "0", "BuffAffectNum2": "0",
        "Power": "return Level*%d" % (10 * sort + 20), "RuneNumLimit": 0, "RuneLevelLimit": 20, "RuneNeedExp": TREE_POINTS[sort],
        "NeedLevel": ",".join(str(FIRST_LEVEL[sort] + n) for n in range(20)), "UpNeedRuneP": POINTS,
        "UpNeedCoin": ",".join(["0"] * 15),
        "Icon": _icons.icon(rune_icon(number), "rune_%s_%d" % (element, sort + 1), "iconRune", "rune-" + shapes.split()[sort],
                            colour, 0, name),
        "EffectID": 1, "ActionName": "%s_sk%d" % (TREES[tree], movement + 1), "sound": SOUNDS[TREES[tree]][movement],
    }


SLOT_LEVELS = [18, 23, 27, 31]
BEGINNERS = [   # sets 1101 to 1115, every rune at level 1
    (8101,), (8201,), (8301,), (8401, 8302, 8101), (8401,), (8102, 8201), (8301, 8101), (8302, 8401), (8201, 8402),
    (8101, 8301), (8402, 0), (8102, 8301, 8201), (8302, 8102, 8401), (8201, 8402, 8301), (8101, 8201, 8402),
]


def battle_set(number, runes, level):
    cells = {"Idx": number}
    for slot in range(4):
        held = slot < len(runes)
        cells.update({"RuneID%d" % (slot + 1): runes[slot] if held else 0, "RuneLevel%d" % (slot + 1): level if held else 0})
    return cells


def battle_sets():
    """Set 1140 + L is what a computer team of level L carries: open slots and runes, as for a player."""
    for place, runes in enumerate(BEGINNERS):
        yield battle_set(1101 + place, runes, 1)
    for number in range(1116, 1141):
        yield battle_set(number, BEGINNERS[number % len(BEGINNERS)][:1], 1)
    for team in range(1, 71):
        slots = sum(level <= team for level in SLOT_LEVELS)
        opened = max(1, sum(level <= team for level in FIRST_LEVEL))
        runes = [8101 + 100 * ((team + slot) % 4) + (team + slot) % opened for slot in range(slots)]
        yield battle_set(1140 + team, runes, max(1, min(20, (team - 14) // 3)))


TABLES = {
    "runeprop": [rune(place) for place in range(len(RUNES))],
    "runebaseprop": [{"ID": 0, "ResetNeedCoin": "return 10000+RuneExp*100"}],
    "runefomtprop": [{"RuneFomtIdx": slot, "Level": level} for slot, level in enumerate(SLOT_LEVELS, 1)],
    "runeeledropprop": table("ID Rate RuneEle NumMin NumMax", *[(n, 20, n, 1, 1) for n in range(1, 5)]),
    "runebattlefmtprop": list(battle_sets()),
    "runeupgradeprop": [{"ID": 10 * kind + rank, "Rune_ID": 1101 + kind, "Rank": rank, "Need_Exp": 50 * rank * rank}
                        for kind in range(25) for rank in range(1, 11)],
}
