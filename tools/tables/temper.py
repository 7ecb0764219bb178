#!/usr/bin/env python3
"""Finds how strong the foes of each stage have to be, and writes it into sources/_might.py.

Somebody who never pays money walks through the journey (see player.py). Whom he meets is made so strong that his team keeps the share
of its life that ARCS tells. After a change to heroes, gear, skills, foes or rewards, run generate.py, this, and generate.py again. It
takes one or two minutes. The fights are decided by the program `referee`, as for balance.py."""
import json
import pathlib

from balance import EASY
from fights import STAGES, answer, fighter
from player import Player
from sources._ids import ELITE, EPIC, FIELD
from sources._might import MIGHT
from sources.campaign import KINDS, NORMAL_KIND
from sources.gear import GEAR

# Percent of life that is left after each stage of a land: safe at first, then it bites, a breather, and the boss.
ARCS = {FIELD: ((100, 98, 97, 96, 95, 92, 87, 83, 92, 77), (95, 90, 84, 76, 88, 80, 70, 78, 90, 55), (94, 88, 80, 71, 86, 78, 68, 81, 90, 42),
                *[(90, 80, 68, 85, 74, 62, 80, 70, 88, 34), (92, 84, 75, 66, 82, 73, 62, 76, 88, 34)] * 4),
        ELITE: ((88, 88, 84, 84, 80, 80, 80, 74, 74, 62),) * 10, EPIC: ((84, 84, 80, 80, 76, 76, 76, 70, 70, 60),) * 10}
FIGHTS, WON, BEGINNERS_WIN = 20, (19, 16), (15, 11)             # at least; the second is for bosses
LEAST, MOST = 10, 1500                                          # percent
FIRST_HERO, SWORD, ALONE = 7, 902, 3                            # up to this stage he needs nobody's help


def spot(place):
    """The kind of its foes, and which of a hundred places it is."""
    return KINDS[place["InstanceType"]], place["Idx"] % 10000 - 1


def fought(place, team, might):
    """Percent of life that is left, and how many fights are won."""
    kind, number = spot(place)
    asked = {"Stage": place["Idx"], "Might": 100 * might / MIGHT[kind][number], "Heroes": team}
    fights = [answer(json.dumps({**asked, "Seed": seed})) for seed in range(1, FIGHTS + 1)]
    return sum(fight["Left"] for fight in fights) / FIGHTS, sum(fight["Won"] for fight in fights)


def too_strong(place, player, might):
    number, boss = spot(place)[1] + 1, place["BossFlag"]
    return (fought(place, player.fighters(), might)[1] < WON[boss]
            or number <= EASY and fought(place, player.beginners(), might)[1] < BEGINNERS_WIN[boss]
            or place["Idx"] <= ALONE and fought(place, [fighter(FIRST_HERO, number, 1, [(GEAR[SWORD], 0)])], might * 3 // 2)[1] < FIGHTS)


def might_of(place, player):
    kind, number = spot(place)
    low, high = LEAST, MOST
    while high - low > 1 + low // 100:
        middle = (low + high) // 2
        if fought(place, player.fighters(), middle)[0] < ARCS[kind][number // 10][number % 10]:
            high = middle
        else:
            low = middle
    while low > LEAST and too_strong(place, player, low):
        low -= 1 + low // 50
    return low


class Walker(Player):
    """Fights each new stage, and knows how strong its foes were to be when it opened."""

    def __init__(self):
        super().__init__()
        self.found = {(FIELD, 0): 100}                          # the first stage has foes of its own

    def is_open(self, place):
        before = place["Idx"] - (1 if place["InstanceType"] == NORMAL_KIND else 10000)
        return self.level >= place["EnterLevel"] and (not before or before in self.done)

    def new_stage(self):
        for place in STAGES.values():
            if spot(place) not in self.found and self.is_open(place):
                self.found[spot(place)] = might_of(place, self)
        return next(self.open_stages(), None)


def rows(kind, found):
    """A line for each land. Whom he didn't meet is as strong as the one before."""
    last = 100
    might = [last := found.get((kind, number), last) for number in range(100)]
    return "\n".join("    %s," % ", ".join(map(str, might[start:start + 10])) for start in range(0, 100, 10))


def main():
    walker = Walker()
    for day in range(31):
        if day:
            walker.begin_day()
        while stage := walker.next_stage():
            walker.fight(stage)
    kinds = ", ".join("%s: [\n%s\n]" % (name, rows(kind, walker.found)) for name, kind in (("FIELD", FIELD), ("ELITE", ELITE), ("EPIC", EPIC)))
    (pathlib.Path(__file__).parent / "sources/_might.py").write_text(
        '"""How strong the foes of each stage are, in percent of what is usual at their level. temper.py finds the numbers."""\n'
        "from ._ids import ELITE, EPIC, FIELD\n\nMIGHT = {%s}\n" % kinds, "utf-8")


if __name__ == "__main__":
    main()
