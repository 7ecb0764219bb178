"""Where things are found. The server lists the stages that drop a thing, and the column `ProduceFlag` names one place besides them.

That place follows from what shops, tasks and stages hold, so it stays true when they change. What nothing gives is complained of.
"""
from . import _lands, arena, boxes, campaign, gear, goods, heroes, pub, shops, tasks
from ._cells import ITEM, SOULS, said
from ._ids import BEER, BONUSES, CAST, COCKTAIL, DRAGON_TOOTH, GEM_TYPES, MISSING, TAVERN, gem, shard

POWDER, VIP_GIFT, NOWHERE, ARENA_SHOP = 3, 7, 8, 9
FIRST_BOW_TASK, MYSTERIOUS_SHOP, STORE, FUSED, STORE_OR_FUSED, SHARDS = range(34, 40)
# Stages and team levels: the places that tell of their tasks.
STAGE_TASKS = {2: 21, 3: 23, 4: 24, 5: 25, 6: 26, 7: 28, 8: 29, 9: 30, 10: 31, 12: FIRST_BOW_TASK, 17: 32}
LEVEL_TASKS = {2: 22, 4: 27}

STAGE_TASK = ("通关普通副本%d-%d的任务奖励", "The task reward for Normal stage %d-%d")
# number: Chinese, English, a flag that nobody reads
PLACES = dict(sorted({
    1: ("达到VIP等级后，在VIP特权界面领取", "A gift on the VIP page, once you reach the level", 1),
    2: ("荣誉图腾每层通关后自动获得", "Every floor of the Totem Tower gives some", 1),
    POWDER: ("商店购买或宝石粉合成", "The Shop, or fused from gem powder", 1),
    4: ("荣誉图腾挑战奖励", "Rewards of the Totem Tower", 1),
    5: ("灵魂之树或重复挑战副本", "The Soul Tree, or stages that you fight again", 1),
    6: ("魔王领地商店兑换", "The shop of the Demon Lair", 0),
    VIP_GIFT: ("VIP充值礼包中的英雄", "A hero from the VIP top-up gift", 0),
    NOWHERE: ("暂时无法获得", "Can't be found for now", 0),
    ARENA_SHOP: ("竞技场商店兑换", "The Arena Shop", 1),
    10: ("公会商店兑换", "The guild shop", 1),
    **{number: tuple(text % _lands.chapter_and_stage(stage) for text in STAGE_TASK) + (1,) for stage, number in STAGE_TASKS.items()},
    **{number: ("战队达到%d级" % level, "Team level %d" % level, 1) for level, number in LEVEL_TASKS.items()},
    TAVERN: ("酒馆，英雄到来后可以聚魂\n【英雄】任务带你去", "The Tavern, once this hero is there\n[Heroes] tasks lead the way", 1),
    FIRST_BOW_TASK: ("通关普通副本2-2的任务奖励，或道具商城", "The task reward for Normal stage 2-2, or the Item Store", 1),
    MYSTERIOUS_SHOP: ("神秘商店（碰碰运气）", "The Mysterious Shop, on a lucky day", 1),
    STORE: ("道具商城", "The Item Store", 1),
    FUSED: ("铁匠铺：用低一级的宝石合成", "The Smithy fuses it from smaller gems", 1),
    STORE_OR_FUSED: ("道具商城，或用低一级的宝石合成", "The Item Store, or fused from smaller gems", 1),
    SHARDS: ("用神秘商店里的碎片合成", "Fused from shards of the Mysterious Shop", 1),
}.items()))


def column(rows, name):
    return {row[name] for row in rows}


def task_gear():
    """(place, gear) for each task whose reward a place tells of."""
    for row in tasks.TABLES["taskprop"]:
        place = {tasks.STAGE: STAGE_TASKS.get(row["FinishConditionParam2"]),
                 tasks.TEAM_LEVEL: LEVEL_TASKS.get(row["FinishConditionParam1"])}
        given = {row["EncResID%dParam2" % n] for n in range(1, 7) if row["EncResID%d" % n] == ITEM}
        yield place.get(row["TaskType"]), given & gear.GEAR.keys()


SOLD = column(shops.TABLES["storeitemprop"], "ItemID")
DROPPED = {place["EncourageItem%d" % n] for place in campaign.PLACES for n in range(1, 11)}
FIRST_GEMS = {gem(kind, 1) for kind in GEM_TYPES}
MYSTERIOUS = column(shops.TABLES["shopitemprop"], "ItemID")
GIVEN = [           # place, what it gives: the first one that gives a thing is named
    *((place, given) for place, given in task_gear() if place),
    (POWDER, FIRST_GEMS & SOLD), (STORE_OR_FUSED, goods.GEM_OF.keys() & SOLD), (FUSED, goods.GEM_OF.keys() - FIRST_GEMS),
    (STORE, SOLD), (MYSTERIOUS_SHOP, MYSTERIOUS),
    (ARENA_SHOP, {row["GoodId"] for row in arena.TABLES["raceshopprop"] if row["MainType"] == 1}),
    (SHARDS, {piece for piece in gear.RECIPES if shard(piece) in MYSTERIOUS}),
]
BOXES = column(boxes.TABLES["boxcompose"], "BoxGoodsID")               # they tell what is in them, not where they are found
LOST = {BEER, COCKTAIL, DRAGON_TOOTH, *BONUSES}                        # given by nobody, by letter, or only lent


def with_place(row):
    thing = row["ID"]
    place = next((place for place, given in GIVEN if thing in given), 0 if thing in DROPPED | BOXES else NOWHERE)
    if place == NOWHERE and thing not in LOST:
        MISSING.append("found.py: nothing gives %s, %d" % (row["Name_EN"], thing))
    return {**row, "ProduceFlag": place}


SOULS_GIVEN = {
    TAVERN: {hero for hero, *_ in pub.guests()},
    VIP_GIFT: {thing for _, kind, _, thing, _ in boxes.privileges() if kind == SOULS},
    ARENA_SHOP: {row["GoodId"] for row in arena.TABLES["raceshopprop"] if row["MainType"] == 2},
}
MISSING.extend("heroes.py: %s isn't found where SOUL_SOURCES says" % CAST[hero].key
               for hero, place in heroes.SOUL_SOURCES.items() if hero not in SOULS_GIVEN.get(place, ()))

TABLES = {
    "produceprop": [{"ID": number, **said("Path", path, path_en), "BusinessID": 0, "Flag": flag}
                    for number, (path, path_en, flag) in PLACES.items()],
    "goodsprop": {id: with_place(row) for id, row in goods.GOODS_ROWS.items()},
    "equipprop": {id: with_place(row) for id, row in gear.GEAR.items()},
}
