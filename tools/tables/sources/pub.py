"""The tavern: whom one meets there, what their friendship takes, and what a round costs."""
from . import _lands
from ._cells import table
from ._ids import BEER, COCKTAIL, EXP_LARGE, EXP_MEDIUM, EXP_SMALL, GEM_POWDER, HEROES, MATERIALS, SKILL_NOTES, of_each_hero
from .heroes import profile

FIRST_GUESTS = [    # hero, stage whose three stars bring him in, drink, life, attack, armour, ward, speed in percent
    (7, 0, 0, 80, 60, 40, 60, 60), (2, 4, 0, 90, 70, 40, 60, 60), (3, 9, 1, 70, 70, 20, 60, 60), (25, 10, 1, 70, 20, 60, 70, 60),
    (26, 13, 1, 80, 20, 80, 60, 80), (4, 17, 1, 90, 80, 40, 60, 60), (10, 20, 0, 90, 70, 40, 60, 60),
]
BROUGHT = {37: 3, 14: 18, 9: 19, 40: 100}           # friends whom no stage shows
BRINGS = of_each_hero({**_lands.first_met(), **BROUGHT, **{guest[0]: guest[1] for guest in FIRST_GUESTS}},
                      "pub.py", "stage that brings him in: put him with its number into BROUGHT, or show him in WAVES of _lands.py")


def guests():
    yield from FIRST_GUESTS
    known = {guest[0] for guest in FIRST_GUESTS}
    for hero in HEROES:
        if hero not in known:
            yield hero, BRINGS[hero], hero % 2, *profile(hero)


def encounters():
    """What asking around turns up: an item (0), souls (1) or a whole hero (2)."""
    yield 6, 2, 3, 1, 1, 100
    for level, goods in ((7, (EXP_SMALL, EXP_MEDIUM, EXP_LARGE, BEER, COCKTAIL, GEM_POWDER, MATERIALS[0])),
                         (20, (EXP_MEDIUM, EXP_LARGE, BEER, COCKTAIL, GEM_POWDER, MATERIALS[1], SKILL_NOTES)),
                         (60, (EXP_LARGE, BEER, COCKTAIL, GEM_POWDER, MATERIALS[2], MATERIALS[3], SKILL_NOTES))):
        for place, good in enumerate(goods):
            yield level, 0, good, 1, 5 - place // 2, 925 - 90 * place
        for hero in (HEROES[:15] if level == 7 else HEROES[:30] if level == 20 else HEROES):
            yield level, 1, hero, 1, 3, 7 + 8 * (hero % 10)


RECRUIT_COIN, RECRUIT_GOLD = "return 100+10*math.pow(RecruitNum,3)", "return 10+math.pow(RecruitNum,3)"
SEATS = [0] + [5] * 2 + [9] * 3 + [12] * 24

TABLES = {
    "heropubposprop": table(
        "PosIdx HeroID Color PleaseType UnlockInstanceID NeedFriendsPoin IntimateExp1 IntimateExp2 IntimateExp3 IntimateExp4 IntimateExp5 "
        "HPGrowRate AttackGrowRate PDefenseGrowRate MDefenseGrowRate SpeedGrowRate Star",
        *[(n, hero, 1, drink, stage, 10, 0, 20, 40, 100, 160, *profile, 1) for n, (hero, stage, drink, *profile) in enumerate(guests(), 1)]),
    "heropubbaseprop": [{
        "NornalWineID": BEER, "SpeWineID": COCKTAIL, "NornalWineCoin": 1000, "SpeWineIDGold": 10, "HeroSoulNum": 1,
        "QueryCoin": "2000,3000,4000,6000,10000,18000,24000,35000,50000,60000",
        "HightHeroSoulNum": 2, "RateSoulNum": 2, "HighRate": 20, "QueryGold": "50,50,75,75,100,100,150,150,200,200,300",
        "PleaseNumPerDay": 2, "PleaseCD": 600, "ClrPleaseCDGold": 10,
        "AttackTotal": 500, "HPTotal": 3600, "PDefenceTotal": 600, "MDefenceTotal": 600, "SpeedTotal": 400,
        **{"IntimateIncRate%d" % star: 5 * star - 5 for star in range(1, 6)}, "LevelFormula": "return IntimateIncRate*math.pow(Level,0.4)",
    }],
    "heropubprop": [{**{"RecruitNumPos_%d" % n: seats for n, seats in enumerate(SEATS)}, "PubHeroNum": 30,
                     "RecruitRate": "return 30+10*FailedNum", "RecruitCostCoin": RECRUIT_COIN, "RecruitCostGold": RECRUIT_GOLD}],
    "heroplubprop": [{"RecruitCostCoin": RECRUIT_COIN, "RecruitCostGold": RECRUIT_GOLD, "RecruitNum": 12}],
    "heropubqueryprop": table("MaxPlayerLevel HeroType ID ValueMin ValueMax Rate", *encounters()),
    "heropubdesc": [{"HeroID": 0, "Sound": ""}],
}
