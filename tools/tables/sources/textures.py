"""Which picture stands behind a texture id. Icons come from the sources of whatever they belong to."""
from . import _icons, gear, goods, heroes, runes, skills  # noqa: F401 - their icons are registered when they load
from ._ids import CAST, HEROES

BUILDINGS = (("bar", "酒馆"), ("tower", "图腾塔"), ("stadium", "竞技场"), ("shop", "商店"), ("boss", "魔王领地"), ("trip", "征途"),
             ("smithy", "铁匠铺"), ("soul", "灵魂之树"), ("team", "组队"))
QUALITIES = ("normal", "well", "excellent", "excellence", "Legend")
ATTRIBUTES = ("attack", "mdefense", "speed", "hp", "attack", "hit", "dodge", "crit", "decrit", "block", "break", "pdefense", "mdefense", "speed")

for id in HEROES:
    _icons.picture(id, CAST[id].key, CAST[id].name_cn)
for n, (key, label) in enumerate(BUILDINGS, 101):
    _icons.icon(n, key, "iconBuilding", key, "", 0, label)
for n, key in enumerate(QUALITIES, 3001):
    _icons.picture(n, key, "品质框")
    _icons.picture(n + 5, key + "_Frag", "碎片品质框")
for n, key in enumerate(ATTRIBUTES, 3301):
    _icons.picture(n, "bf_" + key, "属性图标")


def old_list():
    """The table of an earlier version: texts only, 438 rows."""
    rows = [(str(id), CAST[id].name_cn, CAST[id].key) for id in HEROES[:30]]
    rows += [(str(n), label, key) for n, (key, label) in enumerate(BUILDINGS, 101)]
    last = ("10033", "50点体力", "g_phbox1")
    later = [(str(id), label, key) for id, (key, label) in sorted(_icons.PICTURES.items()) if id > 1000 and str(id) != last[0]]
    later = later[:438 - 1 - len(rows)]
    later[-1] = (*later[-1][:2], later[-1][2] + "\N{NO-BREAK SPACE}")
    return [dict(id=id, name=name, pname=key) for id, name, key in [*rows, *later, last]]


TABLES = {
    "textureidprop": {id: {"ID": id, "Name": label, "Pname": key} for id, (key, label) in sorted(_icons.PICTURES.items())},
    "TextureID": old_list(),
}
FILES = {"art/items.tsv": _icons.items_text()}
