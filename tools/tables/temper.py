#!/usr/bin/env python3
"""Finds how strong foes have to be, and writes it into sources/_might.py.

Somebody who never pays money lives through the journey (see player.py). Those whom he meets become so strong that his team keeps the share
of its life that ARCS and TREE_LEAVES tell, and weaker again if they break a promise of balance.py. Where a fight takes long, they have less
life and strike harder. After a change to heroes, gear, skills, foes or rewards, run generate.py, this, and generate.py again. The result
depends on the sources alone, not on the numbers from before."""
import pathlib

from balance import FIGHTS, LONGEST, TIMED_FIGHTS, too_strong
from elsewhere import OPENS, SoulTree, gathering, tree_fights
from fights import STAGES, left
from player import Player
from sources import _lands
from sources._ids import ELITE, EPIC, FIELD, SMALL
from sources.campaign import KINDS
from sources.monsters import foe, native

# Percent of life that is left after each stage of a land: safe at first, then it bites, a breather, and the boss.
ARCS = {FIELD: ((100, 98, 97, 96, 95, 92, 87, 83, 92, 77), (95, 90, 84, 76, 88, 80, 70, 78, 90, 55), (94, 88, 80, 71, 86, 78, 68, 81, 90, 50),
                *[(90, 80, 68, 85, 74, 62, 80, 70, 88, 45), (92, 84, 75, 66, 82, 73, 62, 76, 88, 45)] * 4),
        ELITE: ((88, 84, 80, 65),) * 10, EPIC: ((84, 80, 76, 60),) * 10}
TREE_LEAVES = {SMALL: 92, FIELD: 80, ELITE: 66, EPIC: 55}
SPARE = 10                                                      # seconds by which the longest of many fights may outlast the longest of a few
LEAST_LIFE = 30                                                 # percent of what belongs to the attack; who still fights for long has too many friends
TREE_FIGHTS = 5                                                 # against each group
LEAST, MOST, USUAL = 10, 1500, 100                              # percent
LONGEST_LIFE = 90                                               # days, after which he has been everywhere


def strongest(keeps):
    """The greatest might that still keeps something."""
    low, high = LEAST, MOST
    while high - low > 1 + low // 100:
        middle = (low + high) // 2
        low, high = (middle, high) if keeps(middle) else (low, middle)
    return low


def values(foes):
    return {row["ID"]: {name: row[name] for name in ("HP", "Attack", "PDefense", "MDefense")} for row in foes}


def temper_stage(player, place, life=100):
    """The natives' life and attack in a new stage. Their life is so many percent of what belongs to their attack."""
    field, stage, number = KINDS[place["InstanceType"]], place["Idx"], place["Idx"] % 10000
    chapter, spot = _lands.chapter_and_stage(number)
    arc = ARCS[field][chapter - 1]
    goal = arc[-1] if place["BossFlag"] else arc[spot - 1 if field == FIELD else _lands.PLAYABLE[chapter].index(spot)]
    natives = {who for wave in _lands.STAGES[number] for who in wave.values()}

    def leaves_enough(might):
        player.foes[stage] = values(native(field, *who, number, (might * life // 100, might)) for who in natives)
        return left(player.meets(stage, FIGHTS)) >= goal

    might = strongest(leaves_enough)
    leaves_enough(might)
    while might > LEAST and any(too_strong(player, place)):
        might -= 1 + might // 50
        leaves_enough(might)
    longest = max(player.longest(stage, FIGHTS) + SPARE, player.longest(stage, TIMED_FIGHTS))
    if longest > LONGEST and life > LEAST_LIFE:
        return temper_stage(player, place, life * 9 // 10)
    return might * life // 100, might


def guests(groups):
    """(field, rank, career, level) of everybody in these groups under the tree, as their ids tell."""
    ids = {group["Group1_FmtIdx%d_MonsterID" % place] for group in groups for place in range(1, 7)} - {0}
    return [(id // 10000, id // 1000 % 10, id // 100 % 10, id % 100) for id in sorted(ids)]


def temper_tree(player, groups):
    """How strong everybody is in these groups."""
    def leaves_enough(might):
        foes = values(foe(*who, might) for who in guests(groups))
        return left([fight for group in groups for fight in tree_fights(player, group, TREE_FIGHTS, Foes=foes)]) >= TREE_LEAVES[field]

    field = guests(groups)[0][0]
    return strongest(leaves_enough)


def live():
    """The might of everybody in the journey by (field, stage), and under the tree by (field, level)."""
    player, journey, tree = Player(), {(FIELD, 1): (USUAL, USUAL)}, {}           # the first stage has foes of its own
    for day in range(LONGEST_LIFE):
        for _ in player.live(day):
            for place in player.open_stages():
                spot = KINDS[place["InstanceType"]], place["Idx"] % 10000
                if spot not in journey:
                    journey[spot] = temper_stage(player, place)
            for groups in gathering(player.level).values() if player.level >= OPENS[SoulTree.menu] else ():
                field, *_, level = guests(groups)[0]
                if (field, level) not in tree:
                    tree[field, level] = temper_tree(player, groups)
        if len(journey) == len(STAGES):
            return journey, tree
    raise SystemExit("after %d days only %d of %d stages have been open" % (LONGEST_LIFE, len(journey), len(STAGES)))


def written(name, might, lines):
    """A dictionary as source code. `lines` gives the number of the line in which a key stands."""
    fields = []
    for field, word in ((SMALL, "SMALL"), (FIELD, "FIELD"), (ELITE, "ELITE"), (EPIC, "EPIC")):
        keys = sorted(key for of, key in might if of == field)
        rows = [["%d: %s" % (key, might[field, key]) for key in keys if lines(key) == line] for line in sorted(set(map(lines, keys)))]
        if rows:
            fields.append("%s: {\n%s}" % (word, "".join("    %s,\n" % ", ".join(row) for row in rows)))
    return "%s = {%s}\n" % (name, ", ".join(fields))


def main():
    journey, tree = live()
    (pathlib.Path(__file__).parent / "sources/_might.py").write_text(
        '"""How strong foes are, in percent of what is usual at their level. temper.py finds the numbers."""\n'
        "from ._ids import ELITE, EPIC, FIELD, SMALL\n\n"
        "# Life and attack by the number of a stage, a line for each land\n" + written("JOURNEY", journey, lambda stage: (stage - 1) // 10) +
        "# By the level of those who gather under the Soul Tree\n" + written("TREE", tree, lambda level: level // 10), "utf-8")


if __name__ == "__main__":
    main()
