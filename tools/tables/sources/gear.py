"""What heroes wear. Every career has a set for each of its eleven quality steps, every weapon eleven makes; the
number in an id follows from the step, so that a hero's wear lists follow from career and weapon. found.py adds where a
piece is found."""
from . import _icons
from ._ids import (CLOTHES, DAMAGE, GLOVES, HELMET, HIDES, MASTER_WHETSTONE, ORES, SHOES, SUPPORT, TANK, THREADS,
                   TROUSERS, WEAPON, shard)

GRADE = (1, 2, 2, 3, 3, 3, 4, 4, 4, 5, 5)                       # colour grade of the gear worn at steps 1 to 11
LEVEL = (1, 4, 8, 13, 18, 23, 29, 35, 41, 48, 55)               # hero level that it asks for
NUMBER = {TANK: (2, 3, 6, 1, 4, 8, 6, 8, 11, 2, 5), DAMAGE: (1, 1, 4, 2, 5, 7, 4, 7, 10, 1, 4),
          SUPPORT: (3, 2, 5, 3, 6, 9, 5, 9, 12, 3, 6)}
WEAPONS = ["sword", "hammer", "staff", "bow", "dagger", "book", "spear", "axe"]

# "English|Chinese|what is told about it in English|in Chinese", steps 1 to 11
SETS = {
    TANK: """
Militia|民兵|Dented, honest, and always a size too large.|坑坑洼洼，老老实实，永远大一号。
Riveted|铆钉|Forty rivets. Someone counted them during a long watch.|四十颗铆钉，是守夜人无聊时数清楚的。
Iron|精铁|Heavy enough that nobody pushes past you.|沉得没人能从你身边挤过去。
Gate Watch|城卫|Kept the town gate shut through three bad winters.|陪着城门熬过了三个寒冬。
Boulder|磐石|Still a boulder last spring, the smith swears.|铁匠发誓，它去年春天还是块大石头。
Boartusk|獠牙|Boars nod politely when the wearer walks by.|野猪遇见它的主人，都会礼貌地点点头。
Dusk Watch|暮卫|Lights the road like a full moon, and smells of blueberries. No one asks why.|穿上它，夜路亮如满月。没人问它为什么有股蓝莓味。
Ironbark|铁木|Grown, not forged. Water now and then.|它是长出来的，不是打出来的。记得偶尔浇水。
Thunderhead|雷云|Grumbles quietly before it rains.|快下雨时，它会低声嘟囔。
Lionheart|狮心|No foe has ever seen the wearer's back.|从没有敌人见过主人的背影。
Sunforged|曜日|Hammered at noon, on the longest day, by someone who didn't blink.|在白昼最长那天的正午锻成，铁匠连眼都没眨一下。""",
    DAMAGE: """
Patched|补丁|More patch than cloth, and proud of it.|补丁比布还多，而且以此为荣。
Scout's|斥候|Forty pockets, thirty-nine of them secret.|四十个口袋，三十九个是暗袋。
Rabbit-fur|兔绒|Soft, quick, and twitches at strange noises.|柔软、轻快，听到怪声还会抖一抖。
Windrunner|追风|Always there a moment before you.|它总比你先到一步。
Thornhide|荆棘|Nobody pats you on the back any more.|再也没人拍你的肩膀了。
Gullwing|鸥翼|Smells of salt and stolen fish.|带着海盐和偷来的鱼的味道。
Nightfox|夜狐|Seen once, by someone who wasn't believed.|只有一个人见过它，可没人相信他。
Wolfmoon|狼月|Wants to go outside on clear nights.|晴朗的夜里，它总想出门。
Stormfeather|雷羽|Light as a feather, loud as a storm.|轻如羽毛，响如雷霆。
Dragonscale|龙鳞|Handed down by a dragon who kept growing.|龙送的。它长大了，穿不下了。
Phoenix|凤凰|Wash cold. Heats up again without help.|请用冷水洗，它会自己再热起来。""",
    SUPPORT: """
Linen|麻布|Plain, clean, and softer with every wash.|朴素、干净，越洗越软。
Herbalist's|药师|Smells of mint, and a little of hope.|闻起来有薄荷味，还有一点希望。
Candlewick|烛芯|Never quite goes out.|它从来不会完全熄灭。
Mooncap|月菇|Picked at night, worn by day.|夜里采摘，白天穿戴。
Lantern|灯火|Loved by moths and lost children.|飞蛾喜欢它，迷路的孩子也喜欢。
Tidewoven|潮纹|Wet twice a day, whenever the tide comes in.|一天湿两次，都在涨潮的时候。
Starwoven|星纹|Count the stars. Now count again.|数数上面的星星。再数一遍。
Frostbloom|霜花|The flowers open when it snows.|下雪的时候，上面的花就开了。
Owl Sage's|夜枭贤者|Knows the answer and waits for you to find it.|它知道答案，却等着你自己想出来。
Dreamweaver|织梦|Good to sleep in. Likes to hear your dreams.|穿着它好好睡一觉，再把梦讲给它听。
Dawn|晨曦|Every morning began as a thread of this cloth.|每个清晨，都始于这匹布上的一根线。"""}

MAKES = {
    "sword": """
Wooden Sword|木剑|Good for bread, bad for dragons.|切面包不错，砍龙不行。
Short Sword|短剑|Short, like most good advice.|短小精悍，就像好的忠告。
Iron Sword|铁剑|It has opinions about imps.|它对小鬼们很有意见。
Squire's Blade|侍从之刃|Polished every evening, whether it needs it or not.|每晚都会擦亮，不管脏不脏。
Reedcutter|断苇|It parts the reeds and leaves the frogs.|只割芦苇，不伤青蛙。
Silver Tongue|银舌|It wins arguments.|凡是争论，它必赢。
Ember Edge|余烬之锋|Still warm from a fire nobody remembers.|那场大火早被遗忘，它却还温热。
Gale Sabre|疾风军刀|You hear it after it has passed.|听见风声时，它已经过去了。
Kept Promise|守诺|Drawn once for each word given.|每许下一个诺言，才出鞘一次。
First Light|第一缕光|Night steps aside for it.|黑夜为它让路。
Noonblade|正午之剑|It casts no shadow.|它没有影子。""",
    "hammer": """
Mallet|木槌|For tent pegs and small disagreements.|适合敲帐篷桩和小小的分歧。
Smith's Hammer|铁匠锤|The smith wants it back on Monday.|铁匠说，星期一要还。
Bell Hammer|钟锤|Every hit tells the time.|每一锤都在报时。
Gatebreaker|破门锤|It has never learnt to knock softly.|它从没学会轻轻敲门。
Anvil's Cousin|铁砧表亲|They meet at work.|它们上班时常见面。
Stone Fist|石拳|It shakes hands only once.|它只和人握一次手。
Thunderclap|霹雳锤|Best enjoyed from the right end.|请站在正确的一头欣赏。
Kettledrum|定音锤|It keeps the beat and the peace.|既定节拍，也定太平。
Nodding Mountain|点头山|When it nods, everybody agrees.|它一点头，大家都同意。
Old Rumble|隆隆老爹|The valley still talks about its last visit.|山谷里至今还在谈论它上次的到访。
Heart of the Forge|熔炉之心|It was the first thing ever forged, and it made the rest.|它是第一件被锻出的东西，其余的都由它锻出。""",
    "staff": """
Walking Stick|手杖|It has been to more places than you.|它去过的地方比你多。
Willow Staff|柳杖|It bends, and then it doesn't.|先弯一弯，然后绝不弯。
Candle Staff|烛杖|Reads well under a blanket.|躲在被窝里看书正合适。
Sproutwood Staff|嫩芽法杖|It had another leaf this morning.|今早它又长了一片叶子。
Lantern Staff|灯笼杖|Lost travellers follow it home.|迷路的旅人跟着它回家。
Coral Staff|珊瑚杖|Hold it to your ear: the sea says hello.|贴近耳朵，大海在向你问好。
Rose Thorn|蔷薇之刺|Lovely. Do not touch.|美丽，但请勿触碰。
Snowstar|雪星|It melts for nobody.|它不为任何人融化。
Owl's Counsel|夜枭箴言|Ask it anything except the time.|什么都可以问它，除了几点。
Moonwell|月泉|A drop of the moon lives in it.|里面住着一滴月亮。
Evergreen|常青|The first tree gave one branch away. This one.|第一棵树只送出过一根树枝，就是它。""",
    "bow": """
Toy Bow|玩具弓|The arrows have little cushions.|箭头上还包着小软垫。
Hunting Bow|猎弓|It has missed supper only twice.|它只错过两顿晚饭。
Ash Bow|白蜡弓|Bent by three generations of the same family.|同一家三代人拉弯了它。
Cactus Spine|仙人掌刺|It brings its own arrows.|它自带箭矢。
Windsinger|风吟|The arrow hums on its way.|箭飞出去时会哼歌。
Moth Wing|蛾翼|Silent, soft and always drawn to the light.|安静、柔软，总是飞向光。
Night Whisper|夜语|Lean closer. Too late.|凑近些。太迟了。
Hawk's Eye|鹰眼|It sees the button on a coat across the valley.|隔着山谷，它也能看清一粒纽扣。
Stormstring|雷弦|Do not play it indoors.|请勿在室内弹奏。
Comet's Tail|彗尾|Make a wish before you let go.|松手之前，先许个愿。
Silver Horizon|银色地平线|It has never found anything too far away.|对它来说，没有什么太远。""",
    "dagger": """
Paring Knives|削皮刀|Apples fear them.|苹果见了都怕。
Twin Knives|对刃|One is older by a minute.|其中一把大一分钟。
Steel Fangs|钢牙|They bite, then apologise.|先咬一口，再说抱歉。
Fox Claws|狐爪|Keep away from hens.|请远离母鸡。
Pepper Knives|辣椒双刀|Wash your hands afterwards.|用完记得洗手。
Icicles|冰锥|They grow back every winter.|每年冬天都会重新长出来。
Jester's Smile|小丑的微笑|Two jokes, both with a point.|两个笑话，都很尖锐。
Dusk and Dawn|暮与晓|Between them there is no night left.|有它们在，就没有黑夜。
Quiet Twins|沉默双子|They finish each other's sentences.|它们替对方把话说完。
Eclipse|日蚀|For a moment it is dark. Then it is over.|天黑了一瞬，然后一切都结束了。
Last Laugh|最后一笑|It always gets it.|笑到最后的，总是它。""",
    "book": """
Scrapbook|剪贴簿|Pressed flowers and one angry beetle.|夹着干花，还有一只生气的甲虫。
Primer|识字课本|A is for Abracadabra.|第一课：芝麻开门。
Field Notes|野外笔记|Page nine has been eaten by something.|第九页被什么东西吃掉了。
Almanac|历书|Rain on Thursday. It insists.|星期四有雨，它非常坚持。
Book of Knots|绳结之书|The last chapter cannot be opened yet.|最后一章还没解开。
Clockwork Codex|发条抄本|Wind it up before reading.|阅读前请先上发条。
Star Atlas|星图集|One of the maps is of you.|其中一张地图，画的是你。
Law of Owls|夜枭法典|Article one: who?|第一条：天黑才开庭。
Tome of Tides|潮汐之书|It is thicker at full moon.|满月时，它会变厚。
Unfinished Story|未完的故事|You are in chapter twelve.|你在第十二章。
Book of Everything|万物之书|The index alone took a thousand years.|光是目录就写了一千年。""",
    "spear": """
Broomstick|扫帚柄|The broom end is missed by many.|很多人怀念它带扫帚的时候。
Fishing Spear|鱼叉|It once caught a boot. A good boot.|它叉到过一只靴子，是只好靴子。
Iron Lance|铁枪|Keep your friends behind it.|朋友们请站在它后面。
Gull Feather|鸥羽|It dives without being told.|不用吩咐，它自己会俯冲。
Kite Pole|风筝杆|Hold on tight when the wind turns.|风向变了，可要抓紧。
Long Tusk|长牙|The boar it came from must have been tall.|那头野猪一定很高。
Coral Lance|珊瑚长枪|It remembers every ship.|它记得每一艘船。
Skypiercer|穿云|It rained through the hole for a week.|天上的那个洞，漏了一星期的雨。
Lightning Rod|引雷针|It makes friends in high places.|它在高处有朋友。
North Wind|北风|It always points home.|它永远指向家的方向。
World's End|天尽头|The tip is a day's journey ahead of the grip.|枪尖比枪柄早到一天。""",
    "axe": """
Hatchet|手斧|Firewood's oldest friend.|柴火的老朋友。
Woodcutter's Axe|伐木斧|It says sorry to every tree.|每砍一棵树，它都会说声抱歉。
Bearded Axe|须斧|The beard is for warmth.|胡子是用来保暖的。
Harbour Axe|港湾斧|It cuts ropes, crab and bad jokes short.|斩缆绳，劈螃蟹，也打断冷笑话。
Miner's Pride|矿工之傲|It found the gold and never told.|它找到了金子，却从没说过。
Wolf's Bite|狼噬|It growls when put away.|收起来时，它会低吼。
Anchorfall|落锚|Whatever it meets stays where it is.|被它碰到的，都会停在原地。
Frostcleaver|裂冰|It opened the lake for the swans.|它为天鹅劈开了湖面。
Moonhewer|劈月|That is why there is a half moon.|半个月亮就是这么来的。
Tidebreaker|断潮|The sea waits until it has passed.|它经过时，大海会等一等。
Winter's Judge|寒冬裁决|It speaks once a year, and the snow begins.|它一年只说一次话，然后就下雪了。"""}

# slot: the thing in English and Chinese for tank, damage and support
THINGS = {HELMET: (("Helm", "头盔"), ("Hood", "兜帽"), ("Hat", "法帽")),
          TROUSERS: (("Greaves", "护腿"), ("Breeches", "马裤"), ("Leggings", "长裤")),
          GLOVES: (("Gauntlets", "手甲"), ("Gloves", "手套"), ("Mitts", "护手")),
          CLOTHES: (("Plate", "铠甲"), ("Jerkin", "皮甲"), ("Robe", "法袍")),
          SHOES: (("Sabatons", "战靴"), ("Boots", "长靴"), ("Slippers", "软鞋"))}
SHAPES = {HELMET: ("helmet", "hood", "hat"), TROUSERS: ("greaves", "breeches", "leggings"), GLOVES: ("gauntlets", "gloves", "mitts"),
          CLOTHES: ("armour", "jerkin", "robe"), SHOES: ("sabatons", "boots", "slippers")}
COLOURS = ("wood", "leather", "iron", "steel", "green", "blue", "purple", "red", "cyan", "gold", "sun")  # by step

# What a piece gives: (attribute, share of the hero's own value at that step in percent), twice.
GIVES = {HELMET: ((11, 9), (20, 14)), TROUSERS: ((11, 8), (19, 14)), CLOTHES: ((11, 14), (19, 20)),
         GLOVES: ((12, 9), (15, 60)), SHOES: ((21, 12), (14, 60))}
WEAPON_GIVES = {"sword": (15, 60), "hammer": (18, 60), "staff": (20, 16), "bow": (13, 60), "dagger": (15, 70), "book": (13, 60),
                "spear": (18, 60), "axe": (15, 60)}
OWN = {11: (420, 760, 1500, 2500, 3700, 5100, 7000, 9600, 12400, 15500, 19500),
       12: (60, 105, 190, 300, 430, 580, 780, 1040, 1320, 1640, 2040),
       19: (30, 52, 95, 150, 215, 290, 390, 520, 660, 820, 1020)}
OWN[20] = OWN[19]
for small in (13, 14, 15, 18):
    OWN[small] = (10, 16, 24, 34, 46, 60, 76, 94, 114, 138, 166)
OWN[21] = (40, 52, 66, 82, 100, 120, 142, 166, 192, 220, 250)

HOLES = {WEAPON: (12, 15, 18, 13), GLOVES: (12, 13, 15, 17), HELMET: (11, 20, 16, 14), CLOTHES: (11, 19, 20, 17),
         TROUSERS: (19, 11, 20, 16), SHOES: (21, 14, 11, 16)}
CEILING = (5, 6, 8, 10, 12)                                     # highest strengthening, by grade
GROWTH = (0.15, 0.2, 0.2, 0.18, 0.17)                           # share of the base value that each one adds
PRICE = (60, 100, 140, 200, 260, 320, 400, 480, 560, 700, 840)  # coins for a sold piece, by step
MATERIAL = {WEAPON: ORES, GLOVES: ORES, SHOES: HIDES, TROUSERS: HIDES, HELMET: THREADS, CLOTHES: THREADS}
MATERIALS_EACH = (0, 1, 1, 1, 2)                                # how many one strengthening takes, by grade


def lines(text):
    return [line.split("|") for line in text.strip().split("\n")]


def gear_id(slot, step, career, weapon):
    """What a hero wears at a quality step."""
    grade = GRADE[step - 1]
    if slot != WEAPON:
        return grade * 1000 + slot * 100 + NUMBER[career][step - 1]
    make = step - 1 - GRADE.index(grade)
    return grade * 1000 + slot * 100 + 1 + WEAPONS.index(weapon) + 8 * make


def row(id, slot, step, names, told, shape, gives):
    grade = GRADE[step - 1]
    stuff = [(MATERIAL[slot][grade - 2], MATERIALS_EACH[grade - 1])] if MATERIALS_EACH[grade - 1] else []
    if grade == 5 and slot == WEAPON:
        stuff.append((MASTER_WHETSTONE, 1))
    stuff += [(0, 0)] * (4 - len(stuff))
    (kind1, share1), (kind2, share2) = gives
    value1, value2 = (max(1, OWN[kind][step - 1] * share // 100) for kind, share in gives)
    grows = "return level*%g" % GROWTH[grade - 1]
    key = "equip_%s_%02d" % (shape, step)
    icon = _icons.icon(1001 + len([i for i in _icons.PICTURES if 1000 < i < 2000]), key, "iconEquip", shape, COLOURS[step - 1], grade, names[1])
    cells = {"ID": id, "Name_CN": names[1], "Name_EN": names[0], "Dsc_CN": told[1], "Dsc_EN": told[0],
             "PosKindID": slot, "EquipColor": grade, "DressLevel": LEVEL[step - 1], "WeaponHeroID": 0,
             "BuyCoin": PRICE[step - 1] * 5, "BuyGold": 0, "RecoverPrice": str(PRICE[step - 1]),
             "AttrKind1": kind1, "AttrValue1": value1, "LvUpAttrValue1": grows,
             "AttrKind2": kind2, "AttrValue2": value2, "LvUpAttrValue2": grows,
             "StrengthenCoin": "return (level+1)*(50+5*curColor*curColor*curColor*curColor)", "ComposethenCoin": "0",
             "Icon1": icon, "Icon2": str(3000 + grade), "NameColor": grade}
    for n, (thing, count) in enumerate(stuff, 1):
        cells.update({"Stuff%dID" % n: thing, "Stuff%dNum" % n: count})
    cells.update({"StrengthenCeiling": CEILING[grade - 1], "EvolveStuff1ID": 0, "EvolveStuff1Num": 0, "EvolveStuff2ID": 0,
                  "EvolveStuff2Num": 0, "InlayGemCfg": ",".join(map(str, HOLES[slot][:grade - 1])) or "0",
                  "Exp": 0, "ProduceFlag": 0})
    return cells


def all_rows():
    rows = []
    for career in (TANK, DAMAGE, SUPPORT):
        for step, (en, cn, told_en, told_cn) in enumerate(lines(SETS[career]), 1):
            for slot, things in THINGS.items():
                thing_en, thing_cn = things[career - 1]
                rows.append(row(gear_id(slot, step, career, None), slot, step, (en + " " + thing_en, cn + thing_cn),
                                (told_en, told_cn), SHAPES[slot][career - 1], GIVES[slot]))
    for weapon in WEAPONS:
        for step, (en, cn, told_en, told_cn) in enumerate(lines(MAKES[weapon]), 1):
            rows.append(row(gear_id(WEAPON, step, None, weapon), WEAPON, step, (en, cn), (told_en, told_cn), weapon,
                            ((12, 28), WEAPON_GIVES[weapon])))
    return sorted([*rows, *keepsakes(rows)], key=lambda r: r["ID"])


def keepsakes(rows):
    """Things from home: the player's first friend wears them at the first quality step, and the first stages give
    them one by one."""
    like = {r["ID"]: r for r in rows}
    given = {"LvUpAttrValue1": "return level*0.5", "LvUpAttrValue2": "return level*0.5", "StrengthenCoin": "return (level+1)*100"}
    told = ((901, "Tea-towel Hood", "茶巾兜帽", "It used to dry the dishes.", "它以前是擦盘子的。"),
            (902, "Practice Sword", "练习木剑", "Your name is carved into the grip, twice.", "剑柄上刻着你的名字，刻了两遍。"),
            (903, "Grassy Breeches", "草渍马裤", "Every stain is a game that was won.", "每一块草渍，都是一场胜利。"),
            (904, "Oven Gloves", "烤箱手套", "They smell of bread and courage.", "闻起来有面包和勇气的味道。"),
            (905, "Apprentice's Jerkin", "学徒皮甲", "The flour never quite came out.", "上面的面粉一直没洗干净。"),
            (906, "Muddy Boots", "泥巴靴子", "They know the way home.", "它们认得回家的路。"))
    for id, en, cn, said_en, said_cn in told:
        model = like[gear_id(id - 900, 1, DAMAGE, "sword")]
        yield {**model, **given, "ID": id, "Name_CN": cn, "Name_EN": en, "Dsc_CN": said_cn, "Dsc_EN": said_en,
               "WeaponHeroID": 7, "AttrValue1": 17 if id == 902 else model["AttrValue1"]}


GEAR = {r["ID"]: r for r in all_rows()}
RECIPES = {id: {"ID": id, "Chip1ID": shard(id), "Chip1Num": 10 * (id // 1000 - 2)} for id in GEAR if id >= 3000}
TABLES = {"equipcompprop": RECIPES}
