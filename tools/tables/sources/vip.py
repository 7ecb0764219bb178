"""VIP levels, the lines that praise them, and a list of diamond packs."""
from ._cells import DIAMONDS, said, table
from .signin import DOUBLE_DAYS

# VipExp is what somebody has paid in all when he reaches the level: yuan, not diamonds.
LEVELS = table(
    "ID VipExp BoxId BuyCoinNum BuyPhyNum BuyYgodRNum BuyRaceChalNum BuyChalNum TotemsNum BattleSpeedOpen RaceWorship1 RaceWorship2",
    (0, 0, 0, 1, 1, 0, 0, 1, 0, 0, 0, 0),
    (1, 10, 30201, 2, 2, 1, 0, 1, 0, 0, 0, 0),
    (2, 100, 30202, 3, 3, 1, 0, 2, 0, 1, 0, 0),
    (3, 300, 30203, 4, 4, 2, 1, 3, 0, 1, 0, 0),
    (4, 500, 30204, 6, 5, 2, 2, 4, 0, 1, 0, 0),
    (5, 1000, 30205, 8, 6, 3, 3, 5, 0, 1, 1, 0),
    (6, 2000, 30206, 10, 7, 3, 4, 6, 0, 1, 1, 0),
    (7, 3000, 30207, 12, 8, 3, 5, 7, 0, 1, 1, 0),
    (8, 5000, 30208, 15, 9, 5, 6, 8, 0, 1, 1, 0),
    (9, 7000, 30209, 18, 10, 5, 7, 9, 0, 1, 1, 0),
    (10, 10000, 30210, 21, 11, 5, 8, 10, 0, 1, 1, 0),
    (11, 15000, 30211, 24, 12, 6, 9, 11, 1, 1, 1, 0),
    (12, 20000, 30212, 28, 13, 7, 10, 12, 1, 1, 1, 1),
    (13, 40000, 30213, 32, 14, 8, 11, 13, 1, 1, 1, 1),
    (14, 80000, 30214, 36, 15, 9, 12, 14, 1, 1, 1, 1),
    (15, 150000, 30215, 40, 30, 9, 13, 15, 1, 1, 1, 1),
)


def level(row):
    gift = ("VIP礼包V%d" % row["ID"], "VIP Package V%d" % row["ID"]) if row["ID"] else ("0", "0")
    return {**row, **said("BoxDescL1", *gift), **said("BoxDescL2", "", ""), **said("BoxDescL3", "", ""),
            "BuyGoldNum": 0, "PleaseNum": 0, "TotemsFreeNum": 1}


BOUGHT = [      # column of the daily purchases, how a line tells them
    ("BuyCoinNum", "每天可买金币(%d)次。", "Coin purchases a day: (%d)."),
    ("BuyPhyNum", "每天可买体力(%d)次。", "Stamina purchases a day: (%d)."),
    ("BuyYgodRNum", "每天可买灵魂之树刷新(%d)次。", "Soul Tree refresh purchases a day: (%d)."),
    ("BuyRaceChalNum", "每天可买竞技场挑战(%d)次。", "Arena fight purchases a day: (%d)."),
]
TREE_PURCHASES = 10     # that everybody has in a day; a level counts only where it allows more


def bought(vip, column):
    number = LEVELS[vip][column]
    return max(number, TREE_PURCHASES) if column == "BuyYgodRNum" else number


NEWS = {        # what a level opens besides
    1: [("可以使用(单次扫荡)。", "Sweep a stage (once) without a fight.")],
    3: [("可以使用(多次扫荡)。", "Sweep a stage (many times) at once.")],
    5: [("可以膜拜竞技场(第二名)。", "Lets you worship (second place) in the Arena.")],
    11: [("每天可重置荣誉图腾(2)次。", "Totem Tower resets a day: (2).")],
    12: [("可以膜拜竞技场(第一名)。", "Lets you worship (first place) in the Arena.")],
}


def praise(row):
    vip = row["ID"]
    yield "累计充值(%d)元即可享受该等级特权。" % row["VipExp"], "Top up (¥%d) in all to reach this level." % row["VipExp"]
    if vip > 1:
        yield "包含(VIP%d)等级所有特权。" % (vip - 1), "Includes every privilege of (VIP %d)." % (vip - 1)
    for column, text, text_en in BOUGHT:
        if bought(vip, column) > bought(vip - 1, column):
            yield text % row[column], text_en % row[column]
    yield from NEWS.get(vip, [])
    if vip in DOUBLE_DAYS.values():
        yield "签到日历上标有V%d的日子奖励(双倍)。" % vip, "Sign-in days marked V%d pay (double)." % vip


def privileges():
    number = 0
    for row in LEVELS[1:]:
        for place, (text, text_en) in enumerate(praise(row), 1):
            number += 1
            yield {"ID": number, "Idx": place, "VipID": row["ID"],
                   **said("PrivilegeDesc", "%d.%s" % (place, text), "%d. %s" % (place, text_en))}


PACKS = [       # id, picture, price, diamonds, what the English line promises on the first purchase
    (3, "diamond_648", 5000, 5000000, 6480), (4, "diamond_648", 2000, 2000000, 3280), (5, "diamond_328", 1000, 1000000, 1980),
    (6, "diamond_198", 500, 500000, 980), (7, "diamond_98", 200, 200000, 680), (8, "diamond_68", 100, 100000, 300),
    (9, "diamond_30", 50, 50000, 60), (10, "diamond_30", 10, 10000, 61),
]


def pack(number, icon, price, diamonds, first):
    return {"Id": number, "Idx": number, "IsRecommend": 1, "Icon": icon,
            **said("GoodName", "(%d)钻石%d元" % (diamonds, price), "(%d) diamonds for ¥%d" % (diamonds, price)),
            **said("GoodDesc1", "首次购买额外赠送(%d)" % diamonds, "First purchase: (%d) more" % first),
            **said("GoodDesc2", "", ""), "TotalGive": diamonds, "GiftIcon": "small_golden", "Price": price, "GoodDaysNum": 0,
            "EncResID": DIAMONDS, "EncResIDParam1": diamonds, "EncResIDParam2": 0,
            "ExEncResID": DIAMONDS, "ExEncResIDParam1": diamonds, "ExEncResIDParam2": 0,
            "CommonExEncResID": DIAMONDS, "CommonExEncResIDParam1": 0, "CommonExEncResIDParam2": 0,
            "Type": 0, "GiveType": 0, "ProductID": "%ddiamond" % diamonds, "MonthFlag": 0}


TABLES = {
    "vipprop": [level(row) for row in LEVELS],
    "vipprivilegeprop": list(privileges()),
    "vipgoodprop": [pack(*row) for row in PACKS],
}
