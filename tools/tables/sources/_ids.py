"""Numbers that several tables share, under names, so that no source has to know another's rows."""
import csv
import pathlib
import zlib
from collections import namedtuple

ROOT = pathlib.Path(__file__).resolve().parents[3]
Kind = namedtuple("Kind", "id key name_en name_cn career weapon element build character")


def _cast():
    with open(ROOT / "art" / "cast.tsv", encoding="utf-8") as file:
        rows = list(csv.reader(file, delimiter="\t", quoting=csv.QUOTE_NONE))[1:]
    return {int(row[0]): Kind(int(row[0]), *row[1:4], int(row[4]), *row[5:]) for row in rows}


CAST = _cast()
HEROES = [id for id in CAST if id < 100]
LOOKS = [id for id in CAST if id > 500]
TANK, DAMAGE, SUPPORT = 1, 2, 3


def the(kind):
    """Somebody inside an English sentence. Most of the cast have titles; the Nana has a name."""
    return kind.name_en if kind.key == "kettle_nana" else "the " + kind.name_en


MISSING = []                                      # what generate.py complains of


def of_each_hero(known, source, what):
    """Complains of each hero whom a source doesn't know, and gives him somebody else's entry until it does. So one run of generate.py
    lists everything that a new hero still lacks."""
    for hero in HEROES:
        if hero not in known:
            MISSING.append("%s: %s has no %s" % (source, CAST[hero].key, what))
            known[hero] = known[HEROES[0]]
    return known


def painted_for(kinds, recipe, what):
    """Complains of everybody among these whom a file of recipes in art/ doesn't name."""
    text = (ROOT / "art" / recipe).read_text("utf-8")
    MISSING.extend("art/%s: %s has no %s" % (recipe, CAST[kind].key, what) for kind in kinds if CAST[kind].key not in text)


def pick(things, *place):
    """One of the things for a place. Who joins them later takes over only the places that fall to him."""
    return max(things, key=lambda thing: zlib.crc32(repr((thing, *place)).encode()))


def heroes_of(career):
    return [id for id in HEROES if CAST[id].career == career]


# A monster's id says what it is: field, rank, career and two digits of level.
FIELD, ELITE, EPIC, ARENA, SMALL = 1, 3, 4, 5, 6
COMMON, CHIEF, BOSS = 1, 2, 3
TOP_MONSTER_LEVEL = 70
EMBER_TYRANT, NIGHT_TYRANT = 20001, 22001


def monster(field, rank, career, level):
    """ARENA has heroes that the machine plays, and its ranks tell three of a kind apart. SMALL has only rank 1. Levels run from 1 to 70."""
    assert 1 <= level <= TOP_MONSTER_LEVEL and (field != SMALL or rank == COMMON)
    return field * 10000 + rank * 1000 + career * 100 + level


# Gear: colour grade, wear slot, number in it.
HELMET, WEAPON, TROUSERS, GLOVES, CLOTHES, SHOES = range(1, 7)
_NUMBERS = {1: range(1, 4), 2: range(1, 7), 3: range(1, 10), 4: range(4, 13), 5: range(1, 7)}
_WEAPONS = {1: range(1, 9), 2: range(1, 17), 3: range(1, 25), 4: range(1, 25), 5: range(1, 17)}


def gear(grade, slot=None):
    """Ids of all gear of a colour grade 1 to 5, or of one slot of it."""
    slots = [slot] if slot else range(1, 7)
    return [grade * 1000 + s * 100 + n for s in slots for n in (_WEAPONS if s == WEAPON else _NUMBERS)[grade]]


FIRST_BOW = 1204                                  # what the second free hero wears at first; a task gives it, no stage does


def shard(gear_id):
    """Blue, purple and orange gear has shards."""
    assert 3000 <= gear_id < 6000
    return gear_id + 50000


# Goods.
EXP_SMALL, EXP_MEDIUM, EXP_LARGE = 20001, 20002, 20003
GEM_POWDER = 20008
BEER, COCKTAIL = 22091, 22092
ORES, HIDES, THREADS = range(21001, 21005), range(21005, 21009), range(21009, 21013)  # to strengthen gear, worst first
MATERIALS = range(21001, 21013)
MASTER_WHETSTONE = 21401
STAMINA_SMALL, STAMINA_LARGE = 23001, 23002       # boxes with 50 and 120 stamina
COINS_SMALL, COINS_MEDIUM, COINS_LARGE = 24001, 24002, 24003   # boxes with 5,000, 20,000 and 100,000 coins
SKILL_NOTES, SKILL_TOME = 24006, 24007            # boxes with 20 and 100 skill points
DRAGON_TOOTH = 60001                              # a present for new players, to sell
BONUSES = range(25001, 25005)                     # what the server lends for a while: more experience, coins, souls, drops

GEM_TYPES = [11, 12, 19, 20, 13, 14, 15, 16, 21, 17, 18]    # the attributes that gems raise, in their order of ids


def gem(attribute, level):
    """Levels 1 to 5."""
    place = GEM_TYPES.index(attribute)
    if level == 1:
        return 21611 + place if place < 10 else 21610
    return 21581 + 20 * level + place


TAVERN = 33                                       # the number of a source of souls

# Boxes.
GIFT_BOXES = range(30001, 30005)
HERO_BOX = 30100
TOWER_BOXES = range(30101, 30161)                 # a box a floor
VIP_BOXES = range(30201, 30216)
TYRANT_BOXES = [boss * 100 + n for boss in (311, 312, 313, 314) for n in range(11, 15)]


def chapter_chest(kind, chapter, chest):
    """Kind 1 normal, 2 elite, 3 epic; chest 1 wooden, 2 silver, 3 gold."""
    return 39001 + 100 * (kind - 1) + 10 * (chest - 1) + chapter - 1


# Runes: 8101 to 8107 fire, 8201 lightning, 8301 holy, 8401 dark. Their icons have texture ids of their own.
RUNES_PER_TREE = 7


def rune_icon(rune_id):
    tree, place = divmod(rune_id - 8100, 100)
    return 8000 + tree * 20 + place


def soul_icon(hero_id):
    return 9001 + hero_id
