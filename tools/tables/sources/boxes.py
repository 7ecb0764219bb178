"""What lies in the boxes: gifts, tower floors, privileges, the demon lord's chests and those of the journey."""
from ._cells import COINS, EXPERIENCE, DIAMONDS, HERO, ITEM, SKILL_POINTS, SOULS, STAMINA, table
from ._ids import (COINS_LARGE, COINS_MEDIUM, COINS_SMALL, EXP_LARGE, EXP_MEDIUM, EXP_SMALL, GEM_POWDER, GEM_TYPES, GIFT_BOXES,
                   HERO_BOX, HEROES, MASTER_WHETSTONE, MATERIALS, SKILL_NOTES, SKILL_TOME, STAMINA_LARGE, STAMINA_SMALL,
                   TOWER_BOXES, TYRANT_BOXES, VIP_BOXES, chapter_chest, gear, gem, pick, shard)

EVEN = 100
LEGEND = 40                                       # the hero whose souls every third privilege brings


def gifts():
    for box in GIFT_BOXES:
        yield from ((box, kind, count, thing, EVEN) for kind, count, thing in (
            (STAMINA, 100, 0), (SKILL_POINTS, 1000, 0), (EXPERIENCE, 10000, 0), (COINS, 200000, 0), (ITEM, 2, MASTER_WHETSTONE)))


def small_things():
    """Food, purses and books hold one thing each."""
    for box, kind, count in ((STAMINA_SMALL, STAMINA, 50), (STAMINA_LARGE, STAMINA, 120), (COINS_SMALL, COINS, 5000),
                             (COINS_MEDIUM, COINS, 20000), (COINS_LARGE, COINS, 100000), (SKILL_NOTES, SKILL_POINTS, 20),
                             (SKILL_TOME, SKILL_POINTS, 100)):
        yield box, kind, count, 0, EVEN


def hero_box():
    """Up to three times the first hero, and far more often only souls of his."""
    for count, whole, soul in ((1, 28, 380), (2, 48, 580), (3, 46, 560)):
        yield HERO_BOX, HERO, count, HEROES[0], whole
        yield HERO_BOX, SOULS, count, HEROES[0], soul


def tower():
    for floor, box in enumerate(TOWER_BOXES, 1):
        grade = 3 + (floor > 24) + (floor > 48)
        yield box, COINS, 1000 + 400 * floor, 0, EVEN
        yield box, ITEM, 1 + floor // 12, (EXP_SMALL, EXP_MEDIUM, EXP_LARGE)[min(2, floor // 15)], EVEN
        yield box, ITEM, 1 + floor // 20, GEM_POWDER, EVEN
        yield box, ITEM, 1, gem(GEM_TYPES[floor % 11], min(4, 1 + floor // 18)), 60
        pieces = gear(grade)
        yield box, ITEM, 2, shard(pieces[floor * 7 % len(pieces)]), 60


def privileges():
    given = [LEGEND]
    for level, box in enumerate(VIP_BOXES, 1):
        given.append(LEGEND if level % 3 == 0 else pick([hero for hero in HEROES if hero not in given], "privilege", level))
        yield box, DIAMONDS, 50 * level, 0, EVEN
        yield box, COINS, 20000 * level, 0, EVEN
        yield box, ITEM, 2 + level, EXP_MEDIUM if level < 6 else EXP_LARGE, EVEN
        yield box, ITEM, 1 + level // 3, STAMINA_SMALL if level < 8 else STAMINA_LARGE, EVEN
        yield box, ITEM, 1 + level // 4, SKILL_NOTES if level < 8 else SKILL_TOME, EVEN
        yield box, SOULS, 5 + level, given[-1], EVEN


def tyrant():
    for place, box in enumerate(TYRANT_BOXES):
        grade = 3 + place // 8
        pieces = gear(grade)
        yield box, COINS, 20000 * (4 - place % 4), 0, EVEN
        yield box, ITEM, 3 * (4 - place % 4), shard(pieces[place * 5 % len(pieces)]), EVEN
        yield box, ITEM, 4 - place % 4, MATERIALS[3 + 4 * (place % 3)], EVEN


def journey():
    for kind in (1, 2, 3):
        for chapter in range(1, 11):
            for chest in (1, 2, 3):
                box, worth = chapter_chest(kind, chapter, chest), kind * chest
                yield box, DIAMONDS, 50 * (kind + 1) * chest, 0, EVEN
                yield box, COINS, 2000 * worth * chapter, 0, EVEN
                yield box, ITEM, worth + 1, (EXP_SMALL, EXP_MEDIUM, EXP_LARGE)[min(2, chapter // 3)], EVEN
                yield box, ITEM, worth, MATERIALS[min(3, chapter // 3) + 4 * (chest - 1)], EVEN
                if chest == 3:
                    pieces = gear(min(5, 2 + (chapter + 2 * kind) // 4))
                    yield box, ITEM, 1, pieces[(chapter * 11 + kind) % len(pieces)], EVEN


TABLES = {"boxcompose": table("BoxGoodsID EncResID Num SubGoodsID Rate", *gifts(), *hero_box(), *tower(), *privileges(), *tyrant(), *journey(),
                               *small_things())}
