"""The sign-in calendar of every month, and the seven days of a new player."""
import calendar

from ._cells import COINS, DIAMONDS, ITEM, SOULS, STAMINA, TALENT, rewards

NAMES = {COINS: "金币", DIAMONDS: "钻石", STAMINA: "体力", TALENT: "天赋点", SOULS: "魂魄", ITEM: "物品"}

FIRST_WEEK = [(DIAMONDS, 2000), (ITEM, 1, 3205), (ITEM, 10, 21621), (TALENT, 1000), (ITEM, 1, 21631), (ITEM, 5, 24006), (SOULS, 80, 40)]

# A week of the calendar: something small every day, diamonds on the sixth, souls of the month's hero on the seventh.
WEEK = [(COINS, 2000), (ITEM, 3, 20001), (STAMINA, 30), (ITEM, 2, 20008), (ITEM, 2, 20002), (DIAMONDS, 250), (SOULS, 3)]
HERO_OF_THE_MONTH = [3, 4, 8, 11, 13, 16, 17, 20, 24, 26, 32, 36]
DOUBLE_DAYS = {1: 1, 5: 2, 10: 3, 15: 4, 20: 5, 25: 6, 28: 7}      # day: VIP level from which it pays twice
MORE = {7: [(COINS, 10000), (ITEM, 5, 20008)], 14: [(COINS, 20000), (STAMINA, 60)],     # day: what comes besides
        21: [(COINS, 30000), (ITEM, 5, 20003), (ITEM, 10, 20008)]}


def day(number, reward, vip=0, month=None, more=()):
    kind, count, thing = (*reward, 0)[:3]
    return {"ID": number, **({"Month": month} if month else {}), "EncName": "%s*%d" % (NAMES[kind], count),
            "EncType": kind, "EncNum": count, "EncID": thing, "IsDiff": int(vip > 0), "VipLv": vip, **rewards(*more, slots=8)}


def month_days(month):
    for number in range(1, calendar.monthrange(2024, month)[1] + 1):
        week, weekday = divmod(number - 1, 7)
        kind, count, *thing = WEEK[weekday]
        if number > 1:
            count += count * week // 2              # later weeks pay more
        if kind == SOULS:
            thing = [HERO_OF_THE_MONTH[month - 1]]
        yield day(number, (kind, count, *thing), DOUBLE_DAYS.get(number, 0), month, MORE.get(number, ()))


TABLES = {
    "signinprop": sorted((row for month in range(1, 13) for row in month_days(month)), key=lambda row: row["ID"]),
    "signincontinueprop": [day(n, reward) for n, reward in enumerate(FIRST_WEEK, 1)],
}
