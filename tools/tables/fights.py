"""How strong teams are, and how a fight ends that is played with plain blows. Skills come on top and make up for luck."""
import functools
import math

from sources import campaign, heroes, monsters, settings

NAMES = {11: "HP", 12: "Attack", 13: "Hit", 14: "Dodge", 15: "Crit", 16: "DeCrit", 17: "Block", 18: "Break", 19: "PDefense", 20: "MDefense", 21: "Speed"}
MAGIC = 1
LONGEST = 40                                        # blows in a wave


@functools.cache
def compiled(cell):
    return compile(cell.removeprefix("return "), cell, "eval")


def formula(cell, **inputs):
    """What a formula of the tables gives."""
    return eval(compiled(cell), {"math": math}, inputs)


def fighter(id, level, step, worn):
    """A hero's attributes: his own at his quality step, and what he wears, a list of (row, strengthening)."""
    row = heroes.HERO_ROWS[id]
    at = lambda column: int(row[column].split(",")[step - 1])
    own = {name: at(name) + (at(name + "Up") * level if name + "Up" in row else 0) for name in NAMES.values()}
    for piece, strengthened in worn:
        for n in "12":
            more = 1 + formula(piece["LvUpAttrValue" + n], level=strengthened, curColor=piece["EquipColor"])
            own[NAMES[piece["AttrKind" + n]]] += piece["AttrValue" + n] * more
    return {**own, "AttackStyle": row["AttackStyle"], "StayState": 0}


def power(team):
    """As the game shows it."""
    weights = {name: settings.COMMON["Power" + name.replace("Def", "def")] for name in NAMES.values()}
    return round(sum(weights[name] * each[name] for each in team for name in weights))


def blow(striker, target):
    """Magic is warded off by another defence, and who is immune to a kind of blow takes a quarter."""
    magic = striker["AttackStyle"] == MAGIC
    loss = striker["Attack"] ** 2 / (striker["Attack"] + target["MDefense" if magic else "PDefense"])
    return loss / 4 if target["StayState"] == (1 if magic else 2) else loss


def wave(own, foes):
    """True when all foes fall in time. Everyone strikes the first who stands."""
    for turn in range(LONGEST):
        mine = turn % 2 == 0
        strikers, struck = ([f for f in side if f["HP"] > 0] for side in ((own, foes) if mine else (foes, own)))
        striker, target = strikers[turn // 2 % len(strikers)], struck[0]
        target["HP"] -= blow(striker, target)
        if target["HP"] <= 0 and len(struck) == 1:
            return mine
    return False


def foes(place, number):
    ids = [place["Group%d_FmtIdx%d_MonsterID" % (number, spot)] for spot in range(1, 7)]
    return [dict(monsters.MONSTERS[id]) for id in ids if id]


def left_after(place, team):
    """The part of the team's life that is left after a stage's three waves; 0 when it loses."""
    own = [dict(each) for each in team]
    if not all(wave(own, foes(place, number)) for number in (1, 2, 3)):
        return 0
    return sum(max(0, each["HP"]) for each in own) / sum(each["HP"] for each in team)


STAGES = {place["Idx"]: place for place in campaign.PLACES if not place["Stop"]}
