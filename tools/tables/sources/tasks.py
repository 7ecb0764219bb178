"""Tasks: a line is a chain of steps, and the server keeps one step of each line open.

Tasks with a guide flag aren't listed in the task window: the server tells when they are done, grants their reward at
once, and a step names the short guide that starts then. A feature of 2 means that the player did by himself what the
guide would show, so the guide is done, too.
"""
import re
from collections import namedtuple

from ._cells import COINS, DIAMONDS, HERO, HONOUR, ITEM, SKILL_POINTS, SOULS, STAMINA, TALENT, rewards, said
from ._guides import named
from ._ids import (EXP_LARGE, EXP_MEDIUM, EXP_SMALL, FIRST_BOW, GEM_POWDER, HIDES, ORES, STAMINA_LARGE, STAMINA_SMALL, THREADS, gem)
from .campaign import PLACES, material_grade

MAIN, BRANCH, DAILY, ACTIVITY = range(4)
STAGE, FORMATION, STRENGTHEN, RECRUIT, SKILL_UP, TOWER, INLAY, ARENA_WIN, FRIEND = 1, 2, 3, 4, 5, 9, 13, 20, 23
HEROES_OWNED, STARS, ARENA_DAY, SOUL_DAY, STAGE_DAY, TOWER_DAY, COINS_DAY, TOP_UP_DAY = 27, 28, 35, 36, 37, 38, 39, 40
ELITE, EPIC, TEAM_LEVEL, STRENGTHENED_FULLY, SHARE, INVITED, INVITED_LEVEL, INVITED_VIP, FIRST_TOP_UP, MONTH_CARD = 41, 42, 43, 45, 49, 50, 51, 52, 53, 54

Goal = namedtuple("Goal", "type count which menu", defaults=(0, 0, "None"))


def task(order, line, step, name, text, kind, level, goal, prizes, guide=(0, 0, 0), invites=0, after=None):
    parent = after or ((line, step - 1) if step > 1 else (0, 0))
    reward = rewards(*prizes, slots=6)
    late = {key: reward.pop(key) for key in list(reward) if key[8] in "456"}
    return {"OrderRule": order, "LineID": line, "Idx": step, **said("Name", *name), **said("Dsc", *named(*text)), "TaskKind": kind,
            "AcceptLevel": level, "ShowLevel": level, "NeedParentLineID": parent[0], "NeedParentIdx": parent[1], "TaskType": goal.type,
            "FinishConditionParam1": goal.count, "FinishConditionParam2": goal.which, "FinishConditionParam3": "0", **reward,
            "ModuleForward": goal.menu, "GuideFlag": guide[0], "FuncID": guide[1], "Step": guide[2], "IsInviteTask": invites, **late}


FIRST_PRIZES = {    # the first stages dress the player's first friend, in things from home and then in green
    2: (600, 901), 3: (800, 905), 4: (900, 903), 5: (1000, 904), 6: (1100, 906),
    7: (1200, 2101), 8: (1300, 2501), 9: (1400, 2301), 10: (2000, 2401), 17: (2000, 2601),
}


def later_prize(chapter, stage):
    """Potions and materials are of the kind that heroes need in that chapter."""
    grade = min(3, chapter // 3)
    potion, better = ((EXP_SMALL, EXP_MEDIUM), (EXP_MEDIUM, EXP_LARGE), (EXP_LARGE, EXP_LARGE), (EXP_LARGE, EXP_LARGE))[grade]
    kind = material_grade(chapter)
    return [(ITEM, 5, potion), (ITEM, 5, ORES[kind]), (ITEM, 2, GEM_POWDER), (ITEM, 5, HIDES[kind]), (ITEM, 3, better),
            (ITEM, 5, THREADS[kind]), (SKILL_POINTS, 40), (ITEM, 1, STAMINA_SMALL), (ITEM, 4, GEM_POWDER), (DIAMONDS, 250)][stage - 1]


def journey():
    """A task for every stage but the first, to which the tutorial leads. The next one is always listed, so it tells for which level a
    closed stage waits."""
    for place in PLACES[1:100]:
        stage = place["Idx"]
        where = ((stage - 1) // 10 + 1, (stage - 1) % 10 + 1)
        coins, gift = FIRST_PRIZES.get(stage, (1000 + 60 * stage, 0))
        prize = (ITEM, 1, gift) if gift else later_prize(*where)
        row = task(3, 1, stage, (place["Name_CN"], place["Name_EN"]),
                   ("通关普通副本%d-%d：%s。" % (*where, place["Name_CN"]), "Clear Normal stage %d-%d, %s." % (*where, place["Name_EN"])),
                   MAIN, place["EnterLevel"], Goal(STAGE, 0, stage, "Trip"), [(0, 0), (COINS, coins), prize])
        yield {**row, "ShowLevel": 1}


def guided():
    """Line 2 grows with the team; the others start short guides."""
    def level_gift(step, level, *prizes):
        return task(2, 2, step, ("战队%d级" % level, "Team Level %d" % level), ("战队达到%d级。" % level, "Reach team level %d." % level),
                    MAIN, 1, Goal(TEAM_LEVEL, level, 0, "Trip"), prizes, guide=(1, 0, 0))
    yield level_gift(1, 2, (ITEM, 1, 902))
    yield level_gift(2, 4, (ITEM, 1, 2201), (ITEM, 5, ORES[0]), (ITEM, 5, HIDES[0]))
    yield level_gift(3, 13, (COINS, 10000))
    yield level_gift(4, 17, (SKILL_POINTS, 100))
    yield level_gift(5, 18, (TALENT, 50))
    yield level_gift(6, 19, (ITEM, 1, STAMINA_LARGE))
    yield level_gift(7, 22, (ITEM, 5, EXP_LARGE))
    yield level_gift(8, 24, (ITEM, 20, GEM_POWDER), (ITEM, 2, gem(12, 1)), (COINS, 20000))
    yield level_gift(9, 26, (ITEM, 1, STAMINA_LARGE))
    yield level_gift(10, 29, (DIAMONDS, 500))

    yield task(2, 3, 1, ("敲门声", "A Knock at the Door"), ("通关普通副本1-4。", "Clear Normal stage 1-4."), MAIN, 1,
               Goal(STAGE, 0, 4, "Trip"), [(SOULS, 10, 37)], guide=(1, 28, 22), after=(1, 4))
    yield task(2, 4, 1, ("新伙伴", "A New Friend"), ("招募{37}。", "Recruit the {37}."), MAIN, 1,
               Goal(RECRUIT, 1, 37, "Role"), [(COINS, 1000)], guide=(1, 28, 23), after=(3, 1))
    yield task(2, 5, 1, ("站好队", "In Line"), ("让{37}上阵。", "Give the {37} a place in your formation."), MAIN, 1,
               Goal(FORMATION, 1, 37, "Embattle"), [(COINS, 500)], guide=(1, 2, 23), after=(4, 1))
    yield task(2, 6, 1, ("补补课", "Catching Up"), ("通关普通副本1-5。", "Clear Normal stage 1-5."), MAIN, 1,
               Goal(STAGE, 0, 5, "Trip"), [(ITEM, 10, EXP_SMALL)], guide=(1, 51, 24), after=(4, 1))
    yield task(2, 7, 1, ("全副武装", "Dressed to Win"), ("把{7}的六件装备全部强化到上限。", "Fully strengthen the {7}'s six pieces of gear."), MAIN, 1,
               Goal(STRENGTHENED_FULLY, 6, 7, "Smithy"), [(COINS, 2000)], guide=(1, 55, 21))
    yield task(2, 8, 1, ("第二颗星", "The Second Star"), ("通关普通副本1-8。", "Clear Normal stage 1-8."), MAIN, 1,
               Goal(STAGE, 0, 8, "Trip"), [(SOULS, 20, 7)], guide=(1, 52, 25), after=(1, 8))
    yield task(2, 9, 1, ("新衣服", "New Clothes"), ("通关普通副本2-2。", "Clear Normal stage 2-2."), MAIN, 1,
               Goal(STAGE, 0, 12, "Trip"), [(ITEM, 1, FIRST_BOW)], guide=(1, 27, 31), after=(1, 12))
    yield task(2, 10, 1, ("一袋矿石", "A Sack of Ore"), ("通关普通副本2-3。", "Clear Normal stage 2-3."), MAIN, 1,
               Goal(STAGE, 0, 13, "Trip"), [(ITEM, 10, ORES[0])], guide=(1, 24, 32), after=(1, 13))
    yield task(2, 11, 1, ("人多热闹", "The More the Merrier"), ("拥有6名英雄。", "Own 6 heroes."), MAIN, 1,
               Goal(HEROES_OWNED, 6, 0, "DrawHero"), [(COINS, 5000)], guide=(1, 28, 33))
    yield task(2, 12, 1, ("远方的鼓声", "Drums Far Away"), ("通关普通副本2-8。", "Clear Normal stage 2-8."), MAIN, 1,
               Goal(STAGE, 0, 18, "Trip"), [(SOULS, 10, 14)], guide=(1, 28, 34), after=(1, 18))


# line: label, English; title; text with the count; kind of goal, menu, team level; counts with their prizes
GROWTH = {
    21: ("成长", "Growth", "更上一层楼", "Higher and Higher", "战队达到%d级。", "Reach team level %d.", TEAM_LEVEL, "Trip", 1,
         {n: [(DIAMONDS, 25 * n), (ITEM, n // 5, EXP_MEDIUM if n < 30 else EXP_LARGE)] for n in range(10, 61, 5)}),
    22: ("英雄", "Heroes", "热闹的营火", "A Fuller Campfire", "拥有%d名英雄。", "Own %d heroes.", HEROES_OWNED, "Bar", 1,
         {5: [(COINS, 5000)], 8: [(DIAMONDS, 250)], 12: [(DIAMONDS, 400)], 16: [(DIAMONDS, 600)], 20: [(DIAMONDS, 800)], 30: [(DIAMONDS, 1500)], 40: [(DIAMONDS, 5000)]}),
    23: ("英雄", "Heroes", "星光闪闪", "Starlight", "拥有一名%d星英雄。", "Own a hero with %d stars.", STARS, "Bar", 1,
         {2: [(COINS, 5000)], 3: [(DIAMONDS, 500)], 4: [(DIAMONDS, 1000)], 5: [(DIAMONDS, 2500)]}),
    24: ("铁匠铺", "Smithy", "叮叮当当", "Clang, Clang", "强化装备%d次。", "Strengthen gear %d times.", STRENGTHEN, "Smithy", 5,
         {5: [(ITEM, 5, ORES[0])], 30: [(ITEM, 5, HIDES[1])], 100: [(ITEM, 10, ORES[1])], 300: [(ITEM, 10, HIDES[2])], 1000: [(ITEM, 10, ORES[3])]}),
    25: ("铁匠铺", "Smithy", "闪闪发光", "All That Glitters", "镶嵌%d颗宝石。", "Set %d gems into gear.", INLAY, "Smithy", 25,
         {1: [(ITEM, 5, GEM_POWDER)], 10: [(ITEM, 2, gem(11, 2))], 30: [(ITEM, 2, gem(12, 3))]}),
    26: ("技能", "Skills", "勤学苦练", "Practice Makes Perfect", "升级技能%d次。", "Level up skills %d times.", SKILL_UP, "Role", 11,
         {5: [(SKILL_POINTS, 50)], 30: [(SKILL_POINTS, 100)], 100: [(SKILL_POINTS, 200)], 300: [(SKILL_POINTS, 500)]}),
    27: ("竞技场", "Arena", "掌声响起", "Applause", "在竞技场获胜%d次。", "Win %d Arena fights.", ARENA_WIN, "Stadium", 11,
         {1: [(HONOUR, 100)], 10: [(HONOUR, 300)], 50: [(HONOUR, 800)], 200: [(HONOUR, 2000)]}),
    28: ("精英", "Elite", "老对手", "Old Rivals", "通关%d个精英关卡。", "Clear %d Elite stages.", ELITE, "Elite", 9,
         {n: [(DIAMONDS, 100 + 10 * n)] for n in (1, 4, 8, 12, 20, 30, 40)}),
    29: ("史诗", "Epic", "写进歌里", "Worth a Song", "通关%d个史诗关卡。", "Clear %d Epic stages.", EPIC, "Epic", 28,
         {n: [(DIAMONDS, 200 + 20 * n)] for n in (1, 4, 8, 12, 20, 30, 40)}),
    30: ("图腾", "Tower", "站得更高", "A Better View", "到达荣誉图腾第%d层。", "Reach floor %d of the Totem Tower.", TOWER, "Tower", 25,
         {5: [(COINS, 20000)], 10: [(DIAMONDS, 500)], 15: [(DIAMONDS, 1000)]}),
    31: ("朋友", "Friends", "一起走", "Good Company", "添加%d名好友。", "Make %d friends.", FRIEND, "Sociality", 1,
         {1: [(STAMINA, 30)], 5: [(STAMINA, 60)], 10: [(DIAMONDS, 250)]}),
}


def counted(text, count):
    """One friend, two friends."""
    return re.sub(r"\b1 ((?:[A-Z]\w+ )?\w+)s\b", r"1 \1", text % count)


def growing():
    for line, (label, label_en, title, title_en, text, text_en, goal, menu, level, steps) in GROWTH.items():
        for step, (count, prizes) in enumerate(steps.items(), 1):
            yield task(10 + line, line, step, ("【%s】$%s" % (label, title), "[%s]$%s" % (label_en, title_en)),
                       (text % count, counted(text_en, count)), BRANCH, level, Goal(goal, count, 0, menu), prizes)
    # Once a hero has five stars, the others follow him. This lasts as long as anybody lacks a star.
    for step, (count, diamonds) in enumerate({3: 500, 6: 750, 10: 1000, 20: 2000, 30: 3000, 40: 5000}.items(), 1):
        yield task(33, 32, step, ("【英雄】$满天星斗", "[Heroes]$A Sky Full of Stars"),
                   ("拥有%d名5星英雄。" % count, "Own %d heroes with 5 stars." % count), BRANCH, 1,
                   Goal(STARS, count, 5, "Bar"), [(DIAMONDS, diamonds)], after=(23, 4) if step == 1 else None)


EVERY_DAY = [       # title, English; text, English; goal; team level; prizes
    ("出门走走", "A Walk Outside", "通关或扫荡关卡10次。", "Clear or sweep 10 stages.", Goal(STAGE_DAY, 10, 0, "Trip"), 1, [(COINS, 5000), (ITEM, 2, EXP_MEDIUM)]),
    ("炉火不熄", "Keep the Fire Burning", "强化装备1次。", "Strengthen gear once.", Goal(STRENGTHEN, 1, 0, "Smithy"), 5, [(COINS, 3000)]),
    ("每日一战", "Show Them", "在竞技场挑战3次。", "Fight 3 times in the Arena.", Goal(ARENA_DAY, 3, 0, "Stadium"), 11, [(SKILL_POINTS, 30), (HONOUR, 50)]),
    ("学无止境", "Never Too Old to Learn", "升级技能1次。", "Level up a skill.", Goal(SKILL_UP, 1, 0, "Role"), 11, [(COINS, 3000)]),
    ("树下的客人", "Guests Under the Tree", "挑战灵魂之树3次。", "Fight 3 times at the Soul Tree.", Goal(SOUL_DAY, 3, 0, "Soul"), 20, [(TALENT, 20)]),
    ("登高望远", "Up the Stairs", "挑战荣誉图腾1次。", "Fight once in the Totem Tower.", Goal(TOWER_DAY, 1, 0, "Tower"), 25, [(ITEM, 2, GEM_POWDER)]),
    ("换点零钱", "Small Change", "购买金币1次。", "Buy coins once.", Goal(COINS_DAY, 1, 0, "Ccharge"), 1, [(ITEM, 2, EXP_MEDIUM)]),
    ("今日充值", "Today's Top-up", "今日充值任意金额。", "Top up any amount today.", Goal(TOP_UP_DAY, 1, 0, "Gcharge"), 1, [(STAMINA, 60)]),
    ("讲给朋友听", "Tell a Friend", "分享你的冒险。", "Share your adventure.", Goal(SHARE, 1, 0, "Sociality"), 1, [(COINS, 2000)]),
    ("月卡", "Month Card", "月卡有效期内，每天另外领取100钻石。", "100 more diamonds a day while your month card lasts.", Goal(MONTH_CARD, 1, 0, "Get"), 1, [(DIAMONDS, 100)]),
]

INVITATIONS = [     # counts of friends, goal with its second condition, text, English
    ((1, 2, 3, 4, 5), INVITED, 0, "邀请%d名好友加入游戏。", "Bring %d friends into the game.", (100, 90, 80, 70, 60)),
    ((1, 2, 3, 4, 5), INVITED_LEVEL, 50, "%d名被邀请的好友达到50级。", "Help %d friends reach level 50.", (500,) * 5),
    ((1, 2, 3, 4, 5), INVITED_VIP, 1, "%d名被邀请的好友成为VIP。", "Help %d friends reach VIP 1.", (250,) * 5),
]


def others():
    for place, (title, title_en, text, text_en, goal, level, prizes) in enumerate(EVERY_DAY):
        yield task(60 + place, 41 + place, 1, (title, title_en), (text, text_en), DAILY, level, goal, prizes)
    yield task(90, 61, 1, ("首次充值", "First Top-up"), ("首次充值任意金额。", "Top up for the first time, any amount."), ACTIVITY, 1,
               Goal(FIRST_TOP_UP, 1, 0, "Gcharge"), [(HERO, 1, 8), (DIAMONDS, 1500), (COINS, 100000), (ITEM, 10, EXP_LARGE)])
    for line, (counts, goal, which, text, text_en, diamonds) in enumerate(INVITATIONS, 71):
        for step, (count, amount) in enumerate(zip(counts, diamonds), 1):
            yield task(95, line, step, ("邀请好友", "Invite Friends"), (text % count, counted(text_en, count)), ACTIVITY, 1,
                       Goal(goal, count, which, "Get"), [(DIAMONDS, amount)], invites=1)


TABLES = {"taskprop": [*journey(), *guided(), *growing(), *others()]}
