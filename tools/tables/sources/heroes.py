"""The heroes, the looks that monsters borrow, and the bonds between heroes."""
from . import _icons, _lands, gear, skills
from ._cells import said
from ._ids import CAST, HEROES, LOOKS, SUPPORT, TAVERN, of_each_hero, painted_for, soul_icon, the

# hero: life, attack, physical and magic defence, speed in percent | Chinese | English
TOLD = """
1|100 40 90 60 50|守了三十年城门，只放错过一个人进来，后来他当上了国王。|Thirty years at the gate. He let in the wrong man only once, and that one became king.
2|90 70 40 60 60|专偷小偷的东西，然后还给失主，只留下一枚硬币当路费。|She steals from thieves and gives it all back, less one coin for travel.
3|70 70 20 60 60|她在月光下练箭，因为飞蛾们喜欢围观。|She practises by moonlight, because the moths like to watch.
4|90 80 40 60 60|打铁时大笑，打架时笑得更大声。谁也不知道他在笑什么。|Laughs at the forge and louder in a fight. Nobody has found out why.
5|95 45 85 70 40|锅盖挡剑，汤勺治病。打完记得洗手吃饭。|Her lid stops swords, her soup cures the rest. Wash your hands first.
6|60 55 35 85 65|头发里住着一只蓝鸟，最好的主意都是它先想到的。|A bluebird lives in her curls. The best ideas are the bird's.
7|80 60 40 60 60|昨天还在擦盔甲，今天就要当英雄。他从不怀疑这件事。|Yesterday he polished armour, today he saves the world. He never doubted it.
8|75 80 35 50 90|在悬崖上和海鸥一起长大，至今不肯排队买鱼。|Grew up on a cliff among gulls, and still won't queue for fish.
9|95 50 90 50 45|嘴上说不管闲事，却总挡在别人前面。|Says that it's none of his business, then stands in front of you.
10|90 70 40 60 60|只追捕欺负人的家伙。森林因此安静了许多。|Hunts only bullies. The forest has become a quiet place.
11|75 85 45 55 75|走过的路比说过的话多。草帽下面藏着半块饼。|More miles than words. There is half a biscuit under the hat.
12|60 90 25 80 60|她的花园很美，信也写得很美，可谁也不敢回信。|Her garden is lovely, and so are her letters. Nobody dares to answer.
13|100 60 85 55 30|船沉了三艘，他把舵轮都留了下来。|He lost three ships and kept every wheel.
14|80 60 55 55 75|邻居们凑钱送他去冒险。|His neighbours collected money to send him on an adventure.
15|95 35 70 90 40|坐在荷叶下修行。苍蝇们不太相信他吃素。|Meditates under his leaf. The flies don't believe he's a vegetarian.
16|65 90 30 40 80|她的菜会让龙流眼泪。龙每周五都来。|Her cooking makes dragons cry. They come back every Friday.
17|65 75 30 45 100|风筝飞到哪儿，他就跑到哪儿。妈妈还在等他吃晚饭。|He runs wherever the kite goes. His supper is still on the table.
18|65 60 30 90 55|她为幽灵演奏，因为他们从不中途离场。|She plays for ghosts, because they never leave early.
19|100 40 95 75 20|睡了三百年，醒来第一句话是：“再睡五分钟。”|Slept for three hundred years and asked for five minutes more.
20|90 55 80 50 50|头盔很吓人，里面的人很怕黑。|The helmet is frightening. The boy inside is afraid of the dark.
21|65 45 40 75 70|她认识每一只蜜蜂，也记得它们的生日。|She knows every bee by name, and their birthdays.
22|60 85 30 80 60|他画的老虎跑了，现在他到处贴寻虎启事。|He painted a tiger and it ran away. He is putting up posters.
23|60 55 45 80 85|从不迟到。有一次早到了一百年。|Never late. Once she was a hundred years early.
24|65 85 30 70 90|她跳舞时湖面会结冰，正好用来跳舞。|Lakes freeze when she dances, which gives her somewhere to dance.
25|70 20 60 70 60|每晚点亮一千盏灯，却害羞得不敢说晚安。|Lights a thousand lamps a night, and is too shy to say good night.
26|80 20 80 60 80|雪地上只有她的脚印，旁边总有一朵花。|Hers are the only tracks in the snow, with a flower beside each.
27|70 85 35 45 70|帽子上的仙人掌叫皮特，所有决定都由皮特来做。|The cactus on his hat is called Pete. Pete makes the decisions.
28|70 50 40 85 65|她用珍珠换了一双靴子，想看看海的另一边。|She gave a pearl for a pair of boots, to see the other side of the beach.
29|95 60 85 40 35|挖到过金子、银子和一扇门。门里有人说：“请敲门。”|He dug up gold, silver and a door. Someone behind it said: "Please knock."
30|65 85 40 85 55|判案只在夜里，证人都是星星。|Court sits at night. The stars are witnesses.
31|100 55 75 65 25|他酿的酒不醉人，只会让人想拥抱陌生人。|His brew doesn't make you drunk. It makes you hug strangers.
32|75 85 40 55 75|带着十二箱衣服离家出走，打算当个普通人。|Ran away with twelve trunks of clothes to live as a simple man.
33|75 90 40 40 85|从云端俯冲而下，然后假装只是路过。|Drops out of the clouds, then pretends he was just passing.
34|60 60 40 85 60|药很苦，收费很低，病人好得飞快，免得再喝一勺。|Bitter medicine, low prices. Patients recover fast to avoid a second spoon.
35|65 55 35 60 95|没有人打中过她，倒是有不少人忘了出手，只顾着鼓掌。|Nobody has ever hit her. Many forgot to try, and clapped.
36|100 55 85 75 30|拥抱很紧，请提前吸一口气。|Hugs tightly. Breathe in first.
37|75 45 45 70 60|她的帽子是自己长出来的。下雨天会大一号。|She grew the hat herself. It's a size larger when it rains.
38|60 90 25 85 60|能叫出每颗星星的名字，却总忘记带钥匙。|Knows every star by name and forgets her keys.
39|65 95 30 50 90|听见铃声时，笑话已经讲完了。|When you hear the bells, the joke is over.
40|95 95 75 75 70|旧王国最后的骑士。传说她一回来，天就亮了。|The last knight of the old kingdom. They say the night will end when she returns.
501|肚子里全是它“捡”来的东西，包括你的扣子。|Everything in its belly was "found", your button too.
502|刺是荆棘丛送的，脾气是自己的。|The thorns are a gift from the hedge. The temper is its own.
503|背包里有什么？都是别人的。|What's in the sack? Other people's things.
506|它怕黑，所以自己带着蜡烛。|It's afraid of the dark and brings its own candle.
508|闻起来像果酱，咬起来像噩梦。|Smells of jam. Bites like a bad dream.
509|头顶的云只为它一个下雨。|The little cloud rains on nobody else.
510|刚刚发芽，就想征服世界。|It sprouted this morning and means to conquer the world.
511|它呼吸一次，窗户就结一次霜。|Every breath of it leaves flowers on the windows.
512|从不怕火，它就是在火里睡觉的。|Sleeps in the fireplace. In the fire, to be exact.
513|长矛是真的，头盔是你家的锅。|The spear is real. The helmet is your saucepan.
514|会三个咒语，有两个是打喷嚏。|Knows three spells. Two of them are sneezes.
515|晕船的海盗，只好在码头抢劫。|A seasick pirate. He robs the pier instead.
516|心里空荡荡的，风一吹就唱起悲歌。|Hollow inside. When the wind blows, it sings, and the song is sad.
517|每年秋天都大发脾气，叶子掉得满地都是。|Loses its temper every autumn, and all its leaves.
518|走得很慢，一年只走一步。今年这步，正朝着你。|It takes one step a year. This year's is in your direction.
520|在沼泽里给人指路，专指错的。|Shows travellers the way through the marsh. The wrong one.
521|守着一座没有名字的墓，因为那是它自己的。|Guards a grave without a name, because it is its own.
523|少了三根肋骨，准头却一点没少。|Three ribs are missing. The arrows never do.
524|先抢骆驼，再抢水壶，最后把沙子还给你。|Takes your camel, then your water. You may keep the sand.
530|蜂蜜是甜的，拔不下来的罐子不是。|The honey is sweet. The pot that won't come off isn't.
901|他吃下的阳光越多，影子就越长。|The more daylight he eats, the longer his shadow grows.
902|它吞下过一次太阳，觉得味道不错。|It swallowed the sun once, and liked it.
911|只想安静地晒太阳，可总有人来砍柴。|Wants to stand in the sun, but somebody always needs firewood.
912|见什么撞什么，昨天撞倒了自己的家。|Charges at everything. Yesterday it was his own house.
913|她的汤里有青蛙，青蛙们却说那是泡澡。|There are frogs in her soup. They say it's a bath.
914|船沉那天他没有离开。船也没有离开他。|He didn't leave the ship when it sank. It hasn't left him either.
915|看起来是一堆石头，直到你坐上去。|A heap of stones, until you sit down on it.
916|她邀请所有人来花园，没有一个人离开过。|Everyone is invited to her garden. No one has left yet.
917|他一振翅，冬天就多了一个月。|One beat of his wings, and winter is a month longer.
918|别靠太近，它只是想握个手。|It only wants to shake hands. Don't.
919|盔甲里空无一人，却还在执行命令。|Nobody is in there, and still it follows orders.
920|皇冠是抢来的，火是天生的，坏脾气是练出来的。|The crown is stolen, the fire is inborn, the temper took practice."""

# A hero's own values at quality steps 1 to 11, at 100 percent of the profile, and what a level adds.
LIFE = (301, 687, 2444, 3745, 5207, 6865, 8913, 12397, 14985, 17118, 21302)
LIFE_UP = (36, 39, 41, 47, 52, 57, 69, 79, 91, 105, 132)
ATTACK = (44, 92, 245, 370, 515, 680, 885, 1160, 1420, 1690, 2100)
ATTACK_UP = (5, 6, 6, 7, 8, 9, 11, 13, 15, 17, 21)
DEFENCE = (22, 44, 110, 165, 230, 305, 395, 515, 640, 765, 950)
DEFENCE_UP = (2, 3, 3, 4, 4, 5, 6, 7, 8, 9, 11)
SPEED = (36, 42, 50, 58, 67, 77, 88, 101, 114, 128, 145)
SPEED_UP = (1, 2, 2, 3, 4, 4, 5, 6, 7, 7, 8)
FINE = (10, 15, 22, 30, 40, 52, 66, 82, 100, 122, 148)                # hit, dodge, crit and the like
BENT = {1: dict(Hit=80, Dodge=60, Crit=60, DeCrit=130, Block=160, Break=70), 2: dict(Hit=120, Dodge=100, Crit=150, DeCrit=70, Block=60, Break=130),
        3: dict(Hit=110, Dodge=120, Crit=80, DeCrit=100, Block=80, Break=70)}     # percent by career
FEATURES = ("HP", "Attack", "PDefense", "MDefense", "Speed")
BASE = dict(HP=LIFE, Attack=ATTACK, PDefense=DEFENCE, MDefense=DEFENCE, Speed=SPEED)
UP = dict(HP=LIFE_UP, Attack=ATTACK_UP, PDefense=DEFENCE_UP, MDefense=DEFENCE_UP, Speed=SPEED_UP)
ROOM = dict(HP=40, Attack=60, PDefense=60, MDefense=60, Speed=100)   # how much a profile of 0 keeps: 40 of 140

ATTACK_SOUNDS = dict(hammer="SFX_036", sword="SFX_031", axe="SFX_032", spear="SFX_033", dagger="SFX_034", bow="SFX_035", staff="SFX_037",
                     book="SFX_038")
BARE_SOUNDS = dict(wolf="blow_bite", treant="blow_wood", golem="blow_stone", ghost="blow_wisp", tyrant="blow_breath", slime="SFX_039",
                   frost_tyrant="deed_bite_big")      # he bites; the others breathe fire
DIE_SOUNDS = dict(heavy="SFX_055", giant="SFX_055", treant="SFX_055", golem="SFX_055", light="SFX_056", imp="SFX_056", caster="SFX_057",
                  beast="SFX_059", tyrant="fall_dragon")
WEARS = (("HelmetList", gear.HELMET), ("WeaponList", gear.WEAPON), ("TrousersList", gear.TROUSERS), ("GloveList", gear.GLOVES),
         ("ClothesList", gear.CLOTHES), ("ShoesList", gear.SHOES))
SOUL_GRADE = {40: 5, 26: 4, 28: 4, 30: 4, 33: 4, 36: 4, 38: 4, 39: 4}
ANGER = dict(Angry=15, BeAngry=35)                                    # for an attack, for being hit
BOSS_ANGER = dict(Angry=45, BeAngry=19)                               # three blows and one of his own make a land's boss furious
TYRANT_ANGER = dict(Angry=50, BeAngry=0)                              # the dragon breathes fire in every third round, whatever is done to him
# Where souls come from besides the journey, by the numbers of PLACES in found.py.
SOUL_SOURCES = of_each_hero({**{hero: TAVERN for land in _lands.SOULS for hero in land}, 40: 7}, "heroes.py",
                            "source of souls: put his number with TAVERN into SOUL_SOURCES, or into a land of SOULS in _lands.py")
TEXTS = of_each_hero({int(line.split("|")[0]): line.split("|")[1:] for line in TOLD.strip().split("\n")}, "heroes.py", "profile in TOLD")


def profile(hero):
    """Life, attack, physical and magic defence, speed, each 0 to 100."""
    return [int(n) for n in TEXTS[hero][0].split()]


def steps(values):
    return ",".join(str(value) for value in values)


def bent(values, name, percent):
    room = ROOM[name]
    full = 100 if name == "HP" else 80                                # of these the best heroes have more than the lists say
    return [max(1, round(value * (percent + room) / (full + room))) for value in values]


def common(id):
    kind = CAST[id]
    cn, en = TEXTS[id][-2:]
    return {"ID": id, "Name_CN": kind.name_cn, "Name_EN": kind.key, "Title_EN": kind.name_en, **said("Dsc", cn, en),
            "CareerID": kind.career, "AttackType": int(kind.weapon in ("staff", "book", "bow") or kind.build == "ghost"),
            "AttackStyle": int(kind.career == SUPPORT), "Color": 1, "MaxColor": 11, "ReturnGemChip": "0"}


def hero(id):
    kind, cells = CAST[id], common(id)
    percents = dict(zip(FEATURES, profile(id)))
    base = {name: bent(BASE[name], name, percents[name]) for name in FEATURES}
    base.update({name: [max(1, value * percent // 100) for value in FINE] for name, percent in BENT[kind.career].items()})
    for name in ("HP", "Attack", "Hit", "Dodge", "Crit", "DeCrit", "Block", "Break", "PDefense", "MDefense", "Speed"):
        cells[name] = steps(base[name])
    for name in FEATURES:
        cells[name + "Up"] = steps(UP[name] if id == 1 and name in ("HP", "Speed") else bent(UP[name], name, percents[name]))
    for slot in range(1, 7):
        cells["SkillID%d" % slot] = skills.skill_id(id, slot) if slot <= 3 else 0
    for slot in range(1, 7):
        cells["SkillID%dAttackType" % slot] = cells["AttackType"] if slot <= 3 else 0
    cells.update({"Walksound": "SFX_005", "Attacksound": ATTACK_SOUNDS[kind.weapon], "DieSound": DIE_SOUNDS[kind.build], "RecuitSound": "tl_" + kind.key})
    for name, slot in WEARS:
        cells[name] = steps(gear.gear_id(slot, step, kind.career, kind.weapon) for step in range(1, 12))
    grade = SOUL_GRADE.get(id, 3)
    icon = _icons.icon(soul_icon(id), "soul_" + kind.key, "iconGoods", "soul", kind.key, grade, kind.name_cn + "的魂魄")
    cells.update({"SoulIcon": icon, "SoulName": kind.name_cn + "的魂魄", "SoulDsc": "集齐足够的魂魄，就能招募%s，或为其升星。" % kind.name_cn,
                  "SoulName_EN": kind.name_en + " Soul", "SoulDsc_EN": "Gather enough of these to recruit %s, or to star up." % the(kind),
                  "SoulColorSource": str(grade), **ANGER, "ProduceFlag": SOUL_SOURCES[id]})
    return cells


def look(id):
    """Monsters take picture, sounds, description and anger from such a row; its other numbers are never used."""
    cells, kind = common(id), CAST[id]
    cells["MaxColor"] = 1
    for name in ("HP", "Attack", "Hit", "Dodge", "Crit", "DeCrit", "Block", "Break", "PDefense", "MDefense", "Speed", *(f + "Up" for f in FEATURES)):
        cells[name] = "0"
    for slot in range(1, 7):
        cells["SkillID%d" % slot] = 0
    cells.update({"Walksound": "SFX_005", "Attacksound": ATTACK_SOUNDS.get(kind.weapon) or BARE_SOUNDS.get(kind.key) or BARE_SOUNDS[kind.build],
                  "DieSound": DIE_SOUNDS.get(kind.build, "SFX_060"), "RecuitSound": "0"})
    for name, _ in WEARS:
        cells[name] = "0"
    cells.update({"SoulIcon": "0", "SoulName": "", "SoulDsc": "", "SoulColorSource": "0",
                  **(BOSS_ANGER if id in skills.GREATEST_OF else TYRANT_ANGER if kind.build == "tyrant" else ANGER), "ProduceFlag": 0})
    return cells


HERO_ROWS = {**{id: hero(id) for id in HEROES}, **{id: look(id) for id in LOOKS}}
HERO_ROWS[1]["HelmetList"] = "1102,2106,2106,3101,3104,3108,4106,4108,4111,5102,5105"
painted_for(HEROES, "arrivals.art", "sound tl_KEY for when he arrives")
painted_for([id for id, row in HERO_ROWS.items() if row["AttackType"] == 1], "blows.art", "blow_KEY to throw")
for column, slot in WEARS:                                            # the first friend begins with things from home
    HERO_ROWS[7][column] = "%d,%s" % (900 + slot, HERO_ROWS[7][column].split(",", 1)[1])


def old_hero(id):
    """An earlier layout of the catalogue, which nothing reads any more."""
    row, first = HERO_ROWS[id], lambda text: int(str(text).split(",")[0])
    cells = {"ID": id, "Name_CN": row["Name_CN"], "Name_EN": row["Name_EN"], "Name_TW": "0", "Dsc_CN": "0", "Dsc_EN": "0", "Dsc_TW": "0",
             **{name: row[name] for name in ("CareerID", "AttackType", "AttackStyle", "Color")}}
    for name in ("HP", "Attack", "Hit", "Dodge", "Crit", "DeCrit", "Block", "Break", "PDefense", "MDefense", "Speed", *(f + "Up" for f in FEATURES)):
        cells[name] = first(row[name])
    for slot in range(1, 7):
        cells["SkillID%d" % slot] = row["SkillID%d" % slot]
        cells["SkillID%dAttackType" % slot] = row["SkillID%dAttackType" % slot]
    return {**cells, "Walksound": "walking", "Attacksound": "farattack" if row["AttackType"] else "swordattack"}


SOULS_A_STAR = (10, 20, 36, 57, 68)
TABLES = {
    "heroprop": HERO_ROWS,
    "heroprop_copy": {id: old_hero(id) for id in HEROES[:30]},
    "herosoulprop": [{"HeroID": id, "Star": star, "SoulNum": souls} for id in HEROES for star, souls in enumerate(SOULS_A_STAR, 1)],
    "heroqualityprop": [{"Color": 0, "ColorValue": "", "Name": ""}],
}
