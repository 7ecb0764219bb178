"""Everything in the bag that isn't gear: potions, materials, gems, boxes and shards, and what gems cost. found.py adds where it is found."""
from . import _icons
from ._cells import ATTRIBUTE_WORDS, said, table
from ._ids import (BEER, BONUSES, COCKTAIL, COINS_LARGE, COINS_MEDIUM, COINS_SMALL, DRAGON_TOOTH, EXP_LARGE, EXP_MEDIUM, EXP_SMALL,
                   GEM_POWDER, GEM_TYPES, GIFT_BOXES, HERO_BOX, MASTER_WHETSTONE, SKILL_NOTES, SKILL_TOME,
                   STAMINA_LARGE, STAMINA_SMALL, TOWER_BOXES, TYRANT_BOXES, VIP_BOXES, chapter_chest, gem, shard)
from .gear import GEAR, RECIPES

KINDS = """
1|体力|Stamina
2|钻石|Diamonds
3|金币|Coins
4|宝箱|Treasure chest
5|神秘礼包|Mystery gift
6|内部宝箱|Special chest
7|普通宝箱|Supplies
8|元神|Spirit
9|技能点|Skill points
10|经验|Experience potions
11|宝石碎片|Gem shard
12|宝石|Gems
13|内部宝箱II|Special chest II
14|装备强化材料|Materials
15|装备进阶材料|Materials
16|装备碎片|Gear shard
17|魂魄|Souls
18|整英雄|Hero
19|龙魂币|Dragon soul coins
20|加成道具|Bonus item
99|物品|Item"""
CHEST, GIFT, COMMON_CHEST, EXPERIENCE, GEM, MATERIAL, SHARD, BONUS, THING = 4, 5, 7, 10, 12, 14, 16, 20, 99

# id, kind, colour grade, Value, sell price, icon's texture id, shape, colour | Chinese | English | told in Chinese | in English
GOODS = [
    (EXP_SMALL, EXPERIENCE, 1, 50, 100, 10001, "potion", "green", "小瓶经验药水", "Small Experience Potion", "尝起来像第一天上学。英雄获得50点经验。", "Tastes like the first day of school. A hero gains 50 experience."),
    (EXP_MEDIUM, EXPERIENCE, 2, 200, 400, 10002, "potion", "blue", "经验药水", "Experience Potion", "尝起来像修好了一样东西。英雄获得200点经验。", "Tastes like something you fixed yourself. A hero gains 200 experience."),
    (EXP_LARGE, EXPERIENCE, 3, 500, 1000, 10003, "potion", "purple", "大瓶经验药水", "Large Experience Potion", "尝起来像一场漂亮的胜仗。英雄获得500点经验。", "Tastes like a battle well won. A hero gains 500 experience."),
    (GEM_POWDER, MATERIAL, 2, 0, 50, 10005, "powder", "cyan", "宝石粉", "Gem Powder", "五份宝石粉可以合成一颗随机宝石。别打喷嚏。", "Five measures fuse into a gem of its own choice. Don't sneeze."),
    (21001, MATERIAL, 1, 0, 100, 10011, "ore", "iron", "铁矿石", "Iron Ore", "铁匠的早餐。用于强化绿色武器和手套。", "The smith's breakfast. Strengthens green weapons and gloves."),
    (21002, MATERIAL, 2, 0, 200, 10012, "ore", "silver", "银矿石", "Silver Ore", "在黑暗中轻轻哼唱。用于强化蓝色武器和手套。", "Hums a little in the dark. Strengthens blue weapons and gloves."),
    (21003, MATERIAL, 3, 0, 400, 10013, "ore", "gold", "金矿石", "Gold Ore", "矿工舍不得，但你值得。用于强化紫色武器和手套。", "The miner parted with it in tears. Strengthens purple weapons and gloves."),
    (21004, MATERIAL, 4, 0, 800, 10014, "ore", "purple", "星陨石", "Star Ore", "昨晚刚从天上掉下来，还有点烫。用于强化橙色武器和手套。", "Fell from the sky last night and is still warm. Strengthens orange weapons and gloves."),
    (21005, MATERIAL, 1, 0, 100, 10015, "hide", "brown", "旧皮革", "Worn Leather", "曾经是一只书包。用于强化绿色裤子和鞋子。", "It used to be a schoolbag. Strengthens green trousers and boots."),
    (21006, MATERIAL, 2, 0, 200, 10016, "hide", "green", "蜥蜴皮", "Lizard Skin", "蜥蜴自己脱下来的，它说没关系。用于强化蓝色裤子和鞋子。", "The lizard had outgrown it and didn't mind. Strengthens blue trousers and boots."),
    (21007, MATERIAL, 3, 0, 400, 10017, "hide", "blue", "霜狼毛皮", "Frost Fur", "夏天摸起来也凉凉的。用于强化紫色裤子和鞋子。", "Cool to the touch, even in summer. Strengthens purple trousers and boots."),
    (21008, MATERIAL, 4, 0, 800, 10018, "hide", "red", "龙鳞片", "Dragon Scale", "放在枕头下会做飞翔的梦。用于强化橙色裤子和鞋子。", "Put it under your pillow and dream of flying. Strengthens orange trousers and boots."),
    (21009, MATERIAL, 1, 0, 100, 10019, "thread", "white", "棉线", "Cotton Thread", "足够补好一只袜子。用于强化绿色头盔和衣服。", "Just enough for one sock. Strengthens green helmets and clothes."),
    (21010, MATERIAL, 2, 0, 200, 10020, "thread", "green", "蛛丝", "Spider Silk", "蜘蛛织了一夜，请珍惜。用于强化蓝色头盔和衣服。", "It took her all night, so be nice. Strengthens blue helmets and clothes."),
    (21011, MATERIAL, 3, 0, 400, 10021, "thread", "blue", "月光线", "Moon Thread", "只有满月时才能纺出来。用于强化紫色头盔和衣服。", "Can only be spun at full moon. Strengthens purple helmets and clothes."),
    (21012, MATERIAL, 4, 0, 800, 10022, "thread", "gold", "朝霞丝", "Dawn Silk", "趁太阳还没醒，悄悄抽出的一缕。用于强化橙色头盔和衣服。", "Pulled from the morning sky before the sun noticed. Strengthens orange helmets and clothes."),
    (MASTER_WHETSTONE, MATERIAL, 5, 0, 2000, 10023, "whetstone", "gold", "大师磨石", "Master's Whetstone", "大师用它磨剑，也用它磨性子。用于强化橙色武器。", "The master sharpened swords on it, and pupils. Strengthens orange weapons."),
    (BEER, THING, 1, 0, 100, 10031, "mug", "gold", "麦香啤酒", "Barley Beer", "酒馆里的英雄都爱喝，话也多了起来。", "Heroes in the Tavern like it, and begin to tell stories."),
    (COCKTAIL, THING, 3, 0, 1000, 10032, "cocktail", "pink", "彩虹鸡尾酒", "Rainbow Cocktail", "七种颜色，七个秘密，一把小纸伞。", "Seven colours, seven secrets and one paper umbrella."),
    (STAMINA_SMALL, COMMON_CHEST, 2, 0, 0, 10033, "bun", "orange", "蜂蜜面包", "Honey Bun", "刚出炉，小心烫。恢复50点体力。", "Fresh from the oven. Gives back 50 stamina."),
    (STAMINA_LARGE, COMMON_CHEST, 3, 0, 0, 10034, "pie", "red", "奶奶的馅饼", "Nana's Pie", "吃完必须再来一块，这是规矩。恢复120点体力。", "You must have a second slice. House rules. Gives back 120 stamina."),
    (COINS_SMALL, COMMON_CHEST, 1, 0, 0, 10035, "purse", "brown", "小钱袋", "Small Purse", "叮当作响，装着5000金币。", "It jingles. Holds 5,000 coins."),
    (COINS_MEDIUM, COMMON_CHEST, 2, 0, 0, 10036, "purse", "green", "鼓鼓的钱袋", "Full Purse", "带着它，走路总往一边歪。装着20000金币。", "Makes you walk lopsided. Holds 20,000 coins."),
    (COINS_LARGE, COMMON_CHEST, 4, 0, 0, 10037, "purse", "purple", "富商的钱箱", "Merchant's Purse", "商人说是不小心弄丢的，装着100000金币。", "The merchant lost it and never quite got over it. Holds 100,000 coins."),
    (SKILL_NOTES, COMMON_CHEST, 2, 0, 0, 10038, "scroll", "green", "技能笔记", "Skill Notes", "字迹潦草，内容精彩。获得20点技能点。", "Awful handwriting, brilliant ideas. Gives 20 skill points."),
    (SKILL_TOME, COMMON_CHEST, 4, 0, 0, 10039, "tome", "purple", "技能宝典", "Skill Tome", "读到最后一页才发现拿反了。获得100点技能点。", "You were holding it upside down, and still learnt a lot. Gives 100 skill points."),
    (BONUSES[0], BONUS, 3, 0, 0, 10041, "charm", "green", "勤学护符", "Scholar's Charm", "生效期间，征途战斗获得更多经验。", "While it lasts, Journey fights teach you more."),
    (BONUSES[1], BONUS, 3, 0, 0, 10042, "charm", "gold", "招财护符", "Magpie's Charm", "生效期间，征途战斗获得更多金币。", "While it lasts, Journey fights bring more coins."),
    (BONUSES[2], BONUS, 4, 0, 0, 10043, "charm", "purple", "引魂护符", "Soul Charm", "生效期间，更容易获得英雄魂魄。", "While it lasts, souls find you more easily."),
    (BONUSES[3], BONUS, 4, 0, 0, 10044, "charm", "red", "幸运护符", "Lucky Charm", "生效期间，征途上的敌人掉落更多宝物。", "While it lasts, foes on the Journey drop more of what they stole."),
    (DRAGON_TOOTH, THING, 5, 0, 5000, 10045, "fang", "gold", "龙牙", "Dragon Tooth", "它不会再咬人了。大概吧。", "It won't bite anybody any more. Probably."),
]

# attribute: icon of the type, colour, Chinese, English, what a gem of level 1 adds
GEMS = {11: (10080, "red", "生命石", "Life Gem", 120), 12: (10087, "orange", "攻击石", "Attack Gem", 16),
        19: (10088, "blue", "物防石", "Armour Gem", 14), 20: (10084, "purple", "魔防石", "Ward Gem", 14),
        13: (10086, "green", "命中石", "Accuracy Gem", 6), 14: (10085, "cyan", "闪避石", "Dodge Gem", 6),
        15: (10081, "pink", "暴击石", "Crit Gem", 6), 16: (10094, "white", "抗暴石", "Resistance Gem", 6),
        21: (10082, "gold", "速度石", "Speed Gem", 4), 17: (10083, "steel", "格挡石", "Block Gem", 6),
        18: (10099, "dark", "破击石", "Break Gem", 6)}
GEM_CUTS = ("gem-chip", "gem-round", "gem-square", "gem-drop", "gem-star")                   # by level
CUT_NAMES = (("碎裂的", "Chipped"), ("粗糙的", "Rough"), ("抛光的", "Polished"), ("无瑕的", "Flawless"), ("璀璨的", "Radiant"))

BOXES = [(id, *words) for ids, *words in (
    (GIFT_BOXES, GIFT, "gift", "{0}号惊喜礼包", "Surprise Gift {0}", "摇一摇，里面有好东西。", "Shake it. Something good shakes back.", (2, 3, 4, 5)),
    ([HERO_BOX], CHEST, "chest", "英雄宝箱", "Hero Chest", "里面传来轻轻的敲门声。", "Somebody inside is knocking politely.", (5,)),
    (TOWER_BOXES, COMMON_CHEST, "chest", "荣誉图腾第{0}层宝箱", "Tower Chest, Floor {0}", "塔上的风把它擦得锃亮。", "Polished by the wind up there.", (2, 2, 3, 3, 4)),
    (VIP_BOXES, GIFT, "gift", "VIP礼包V{0}", "VIP Package V{0}", "附着一张手写的感谢卡。", "With a thank-you card, written by hand.", (3, 3, 4, 4, 5)),
    (TYRANT_BOXES, CHEST, "chest", "魔王宝箱{0}", "Demon Lord's Chest {0}", "锁孔还冒着烟。", "The keyhole is still smoking.", (3, 4, 4, 5)),
    ([chapter_chest(1, c, n) for n in (1, 2, 3) for c in range(1, 11)], COMMON_CHEST, "chest", "征途宝箱{0}", "Journey Chest {0}", "用星星打开的宝箱。", "Opens for stars, not for keys.", (2, 3, 4)),
    ([chapter_chest(2, c, n) for n in (1, 2, 3) for c in range(1, 11)], COMMON_CHEST, "chest", "精英宝箱{0}", "Elite Chest {0}", "比普通宝箱重两倍。", "Twice as heavy as the normal one.", (3, 3, 4)),
    ([chapter_chest(3, c, n) for n in (1, 2, 3) for c in range(1, 11)], COMMON_CHEST, "chest", "史诗宝箱{0}", "Epic Chest {0}", "传说它会自己挑选主人。", "They say that it picks its owner.", (3, 4, 5)))
    for id in [ids]]
BOX_ICONS = {"gift": 10050, "chest": 10060}
BOX_COLOURS = ("wood", "green", "blue", "purple", "gold")


def good(id, kind, grade, icon, names, told, sells=0, value=0, param1=0, param2=0, frame=None):
    return {"ID": id, **said("Name", *names), **said("Dsc", *told), "MainKindID": kind, "UseLevel": 1,
            "BuyCoin": sells * 5, "BuyGold": 0, "RecoverPrice": sells, "UseTimesPerDay": 0, "UseCD": 0,
            "Param1": param1, "Param2": param2, "Value": value, "Cost": 0, "Icon": icon,
            "Icon2": str(frame or 3000 + grade), "NameColor": grade, "ProduceFlag": 0,
            "UseTime": 0, "AddNum": 0, "AddType": 0, "AddNumLimit": 0, "TimeFlag": 0}


def plain_goods():
    for id, kind, grade, value, sells, texture, shape, colour, cn, en, told_cn, told_en in GOODS:
        icon = _icons.icon(texture, "goods_%s_%s" % (shape, colour), "iconGoods", shape, colour, grade, cn)
        yield good(id, kind, grade, icon, (cn, en), (told_cn, told_en), sells, value)


def gems():
    for place, attribute in enumerate(GEM_TYPES):
        type_icon, colour, cn, en, adds = GEMS[attribute]
        word, word_en = ATTRIBUTE_WORDS[attribute]
        what = en.split()[0].lower()
        _icons.icon(type_icon, "gem_" + what, "iconGoods", "gem-round", colour, 0, cn)
        for level, (cut_cn, cut_en) in enumerate(CUT_NAMES, 1):
            icon = _icons.icon(10200 + place * 5 + level, "gem_%s_%d" % (what, level), "iconGoods", GEM_CUTS[level - 1], colour, level, cut_cn + cn)
            value = adds * (1, 2, 4, 7, 12)[level - 1]
            yield good(gem(attribute, level), GEM, level, icon, (cut_cn + cn, cut_en + " " + en),
                       ("镶嵌在装备上，%s+%d" % (word, value), "Set it into gear for %s +%d" % (word_en, value)),
                       (200, 600, 1800, 5400, 16000)[level - 1], level, attribute, value)


def boxes():
    for ids, kind, shape, cn, en, told_cn, told_en, grades in BOXES:
        for n, id in enumerate(ids):
            grade = grades[n * len(grades) // len(ids)]
            icon = _icons.icon(BOX_ICONS[shape] + grade, "goods_%s_%s" % (shape, BOX_COLOURS[grade - 1]), "iconGoods", shape, BOX_COLOURS[grade - 1], grade, "宝箱")
            yield good(id, kind, grade, icon, (cn.format(n + 1), en.format(n + 1)), (told_cn, told_en))


def shards():
    for id, recipe in RECIPES.items():
        whole = GEAR[id]
        yield good(shard(id), SHARD, whole["EquipColor"], whole["Icon1"], (whole["Name_CN"] + "碎片", whole["Name_EN"] + " Shard"),
                   ("集齐%d个碎片，即可在英雄页合成%s。" % (recipe["Chip1Num"], whole["Name_CN"]),
                    "Collect %d shards to fuse this gear on a hero's page." % recipe["Chip1Num"]),
                   int(whole["RecoverPrice"]) // 10, frame=3005 + whole["EquipColor"])


def gem_costs(id, level):
    powder = id == 0
    cells = {"ID": id, "Color": level, "Level": level}
    for n in range(1, 6):
        attribute = 0 if powder else GEM_OF[id]
        stuff = GEM_POWDER if powder else gem(attribute, level - 1) if level > 1 else GEM_POWDER
        cells.update({"ComposeStuff%dID" % n: stuff, "ComposeStuff%dNum" % n: 1})
    cells.update({"ComposeGold": 0, "ComposeCoin": 1000 * (1, 1, 3, 8, 20)[level - 1],
                  "AssembleCoin": 0 if powder else 1000, "DisassembleCoin": 0 if powder else 1500,
                  "ComposeRate1": 60, "ComposeRate2": 80, "ComposeRate3": 100,
                  "FailGoodID": 0 if powder else GEM_POWDER, "FailRtnNum": 0 if powder else 20})
    return cells


GEM_OF = {gem(attribute, level): attribute for attribute in GEM_TYPES for level in range(1, 6)}
GEM_ORDER = sorted(GEM_OF, key=lambda id: (id == 21610, id))            # the eleventh of level 1 comes last

OLD_GEMS = table("ID value GemColor ComID ComCostNum ComCostMoney InCostMoney RecCostMoney",
                 (20006, 0, 0, 20008, 12, 10000, 0, 0), (20007, 0, 0, 20009, 12, 20000, 0, 0),
                 (20008, 10, 1, 20009, 6, 100000, 5000, 10), (20009, 15, 2, 20010, 6, 200000, 10000, 30),
                 (20010, 20, 3, 20011, 6, 500000, 20000, 60), (20011, 25, 4, 20012, 6, 1000000, 30000, 80),
                 (20012, 30, 5, 0, 6, 0, 50000, 100))
for old in OLD_GEMS:
    old.update(FuseNum=0, FuseID=0, FuseCoin=0, AssembleCoin=0, AddAttrID=0, AddAttrVal=0, Level=0)

GOODS_ROWS = {r["ID"]: r for r in sorted([*plain_goods(), *gems(), *boxes(), *shards()], key=lambda r: r["ID"])}
TYPES = [{"idx": 1, "type": 0, **said("Name", "宝石粉", "Gem Powder"), "levelmax": 1, "icon": "10005"}]
TYPES += [{"idx": n, "type": type, **said("Name", GEMS[type][2], GEMS[type][3]), "levelmax": 4, "icon": str(GEMS[type][0])}
          for n, type in enumerate(GEM_TYPES, 2)]

TABLES = {
    "goodskindprop": [{"MainKindID": int(id), **said("Name", cn, en), "Name_En": en}
                      for id, cn, en in (line.split("|") for line in KINDS.strip().split("\n"))],
    "gemprop": [gem_costs(0, 1)] + [gem_costs(id, GOODS_ROWS[id]["Value"]) for id in GEM_ORDER],
    "gemcomposeprop": TYPES,
    "gemattrprop": [{"AttrID": 0, "Level": 0, "Value": 0}],
    "GemInfo": OLD_GEMS,
}
