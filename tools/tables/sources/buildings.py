"""Buildings and features, and the team level that opens each. 99 is not open in this version.

The English name doubles as the menu id by which a building is opened, so features without a screen have none.
"""
from ._cells import said

# id | name | level | menu, which is also the animation | announced | what the announcement says | the same in English
FEATURES = """
1|背包|1||0||
2|阵型|1||0||
3|竞技场|11|Stadium|1|竞技场|The Arena
4|铁匠铺|4|Smithy|1|铁匠铺|The Smithy
5|酒   馆|1|Bar|1|酒馆|The Tavern
6|魔王领地|30|Boss|1|魔王领地|The Demon Lair
7|技   能|11|Skill|1|技能学习|Skill training
8|天   梯|99|Ladder|0||
9|灵魂之树|20|Soul|1|灵魂之树|The Soul Tree
10|组   队|99|Team|0||
11|好友|1||0||
12|查看聊天|1||0||
13|发送聊天|1||0||
14|荣誉图腾|25|Tower|1|图腾塔|The Totem Tower
15|商   店|13|Shop|1|商店|The Shop
16|神器|99||0||
17|交易|99||0||
18|镶嵌|25||1|宝石镶嵌|Gem inlay
19|任务|1||0||
20|征   途|1|Trip|1|征途|The Journey
21|装备合成|99||0||
22|奖励|1||0||
23|爬塔组队|99||0||
24|装备强化|5||0|装备强化|Strengthening
25|装备进阶|99||0||
26|宝石合成|25||1|宝石合成|Gem fusion
27|穿戴装备|2||1||
28|招募|99||0||
29|讨好|99||0||
30|打听|99||0||
32|爬塔重置|25||0||
33|商店刷新|13||0||
34|膜拜|11||0||
35|膜拜V1|11||0||
37|购买竞技场挑战次数|11||0||
38|挂机|13||0||
39|购买副本挑战次数|1||0||
40|购买体力|1||0||
41|精英副本|9||1|精英副本|Elite Journey
42|充值列表|1||0||
43|VIP特权|1||0||
44|购买金币|1||0||
45|商城|13||0||
46|神秘圣地|18|Rune|1|神秘圣地|The Rune Sanctuary
47|英雄祭坛|1|DrawHero|1|英雄祭坛|The Hero Altar
48|邮件系统|1||0||
49|副本史诗难度|28||1|史诗副本|Epic Journey
50|活动系统|1||0||
51|吃经验|1||1||
52|升星|1||1||
53|符文设置|18||0||
54|英雄契约|32||0||
55|英雄进阶|1||0||
56|关卡跳过|20||0|关卡跳过|Battle skip
"""

ICONS = {18: "Smithy", 24: "Smithy", 26: "Smithy", 41: "Trip", 49: "Trip"}      # features that live in a building

# The older list: levels that differed, and no row for what came later.
OLDER_LEVELS = {3: 8, 4: 5, 6: 99, 9: 25, 14: 15}
OLDER_WITHOUT = {46, 51, 52, 53, 54, 55, 56}


def features():
    for line in FEATURES.strip().splitlines():
        number, name, level, menu, announced, news, news_en = line.split("|")
        number = int(number)
        yield {"BuildID": number, "OpenLevel": int(level), **said("Name", name, menu), "BuildFlag": int(announced),
               **said("Desc", news, news_en), "Icon": menu or ICONS.get(number, "")}


def older(rows):
    for row in rows:
        if row["BuildID"] in OLDER_WITHOUT:
            continue
        old = {key: row[key] for key in ("BuildID", "OpenLevel", "Name_CN", "BuildFlag")}
        old["OpenLevel"] = OLDER_LEVELS.get(row["BuildID"], row["OpenLevel"])
        if row["Name_EN"]:
            old.update({"Name_EN": row["Name_EN"], "Name_TW": "", "Icon": row["Icon"]})
        if row["BuildFlag"]:
            old["Desc_CN"] = "新功能开启：" + (row["Desc_CN"] or row["Name_CN"])
        if row["BuildID"] == 50:                    # the list closes with a second row for the lair, as the last id
            old.update({"OpenLevel": 1, "Name_CN": "魔王领地", "BuildFlag": 0})
        yield old


ROWS = list(features())
TABLES = {"buildopenprop": ROWS, "buildopenprop_copy": list(older(ROWS))}
