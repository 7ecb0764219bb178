#!/usr/bin/env python3
"""Shows whether the journey is neither too easy nor too hard: how four kinds of players fare in every stage.

    fights      only fights: heroes of the team's level, as they were found
    levels      advances them too, in gear that was never strengthened
    smith       strengthens the gear half-way
    stars       strengthens it all, has four stars and bonds

Power is counted as the game shows it. A fight is played with plain blows, of which a wave allows forty; skills
come on top and make up for luck. The number is the part of the team's life that is left, "-" a lost fight.
Usage: balance.py [--check]     with --check it only says what is out of line, and fails if anything is
"""
import sys

from sources import campaign, gear, heroes, monsters, settings
from sources._ids import CAST

TEAM = (1, 9, 7, 2, 37)
PLAYERS = {"fights": (False, 0, 1), "levels": (True, 0, 1), "smith": (True, 0.5, 2), "stars": (True, 1, 4)}
NAMES = {11: "HP", 12: "Attack", 13: "Hit", 14: "Dodge", 15: "Crit", 16: "DeCrit", 17: "Block", 18: "Break", 19: "PDefense", 20: "MDefense", 21: "Speed"}
LONGEST = 40


def hero(id, level, advances, strengthened, star):
    """A hero's attributes: his own at his quality step, his gear's, and five percent for each further star."""
    step = sum(level >= needed for needed in gear.LEVEL) if advances else 1
    row, kind = heroes.HERO_ROWS[id], CAST[id]
    at = lambda column: int(row[column].split(",")[step - 1])
    own = {name: at(name) + (at(name + "Up") * level if name + "Up" in row else 0) for name in NAMES.values()}
    if advances:
        for slot in range(1, 7):
            piece = gear.GEAR[gear.gear_id(slot, step, kind.career, kind.weapon)]
            more = 1 + gear.GROWTH[piece["EquipColor"] - 1] * piece["StrengthenCeiling"] * strengthened
            for n in "12":
                own[NAMES[piece["AttrKind" + n]]] += piece["AttrValue" + n] * more
    return {name: value * (1 + 0.05 * (star - 1)) for name, value in own.items()}


def power(fighters):
    weights = {name: settings.COMMON["Power" + name.replace("Def", "def")] for name in NAMES.values()}
    return round(sum(weights[name] * fighter[name] for fighter in fighters for name in weights))


def wave(own, foes):
    """True when the foes fall within forty blows. Everyone strikes the first who stands."""
    for blow in range(LONGEST):
        mine = blow % 2 == 0
        strikers, struck = ([f for f in side if f["HP"] > 0] for side in ((own, foes) if mine else (foes, own)))
        striker, target = strikers[blow // 2 % len(strikers)], struck[0]
        target["HP"] -= striker["Attack"] ** 2 / (striker["Attack"] + target["PDefense"])
        if target["HP"] <= 0 and len(struck) == 1:
            return mine
    return False


def journey(place, player):
    level = min(60, place["EnterLevel"] + 1)
    own = [hero(id, level, *PLAYERS[player]) for id in TEAM]
    life = sum(fighter["HP"] for fighter in own)
    strength, strongest = power(own), 0
    for number in (1, 2, 3):
        ids = [place["Group%d_FmtIdx%d_MonsterID" % (number, spot)] for spot in range(1, 7)]
        foes = [dict(monsters.MONSTERS[id]) for id in ids if id]
        strongest = max(strongest, power(foes))
        if not wave(own, foes):
            return 0, strength, strongest
    return sum(max(0, fighter["HP"]) for fighter in own) / life, strength, strongest


def out_of_line(results):
    """What the journey promises: its first stages are for anyone, then one has to advance, elite asks for the smith
    and epic for stars."""
    for (kind, number), left in results.items():
        promised = {1: "fights" if number <= 10 else "levels", 2: "smith", 3: "stars"}[kind]
        if not left[promised]:
            yield "stage %d of kind %d is lost by who %s" % (number, kind, promised)
        if kind == 1 and number > 20 and left["fights"]:
            yield "stage %d is won without advancing" % number
        if kind == 2 and number > 10 and left["fights"]:
            yield "elite stage %d is won without gear" % number
        if kind == 3 and number % 10 == 0 and left["levels"]:
            yield "epic stage %d is won without the smith" % number


def main():
    results = {}
    if "--check" not in sys.argv:
        print("%-30s %5s %9s %s" % ("stage", "level", "foes", "".join("%18s" % player for player in PLAYERS)))
    for place in campaign.PLACES:
        if place["Stop"]:
            continue
        fared = {player: journey(place, player) for player in PLAYERS}
        results[place["InstanceType"], place["Idx"] % 10000] = {player: left for player, (left, _, _) in fared.items()}
        if "--check" not in sys.argv:
            told = "".join("%10d %6s " % (strength, "%d%%" % (100 * left) if left else "-") for left, strength, _ in fared.values())
            print("%5d %-24s %5d %9d %s" % (place["Idx"], place["Name_EN"][:24], place["EnterLevel"] + 1, fared["fights"][2], told))
    complaints = list(out_of_line(results))
    print("\n".join(complaints))
    sys.exit(bool(complaints))


if __name__ == "__main__":
    main()
