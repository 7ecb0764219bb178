#!/usr/bin/env python3
"""Lets somebody who never pays money play for 30 days, and shows how he fares (see player.py).

Usage: balance.py [--check] [REFEREE]     with --check it only says which promise is broken, and fails if any is

The fights are decided by the program `referee`. It lies in build/release, where ". tools/setup; build release referee"
puts it, unless another path is given. When stages have become too easy or too hard, temper.py makes their foes fit again.
"""
import sys

from fights import STAGES, fight, fighter, power, wins
from player import JOINS, Player
from sources import gear, tutorial

LAST_DAY = 30                                                # each day brings a new stage, so the team needs a level a day
LEVELS = {0: (20, 25), 1: (27, 30), LAST_DAY: (55, 58)}      # day: the team level at its end, from and to
GUIDED = {5: 1, 8: 10003, 18: 20003}                         # guide: the stage to which it leads
GUIDE_LEVEL = {row["Step"]: row["StepLevel"] for row in tutorial.TABLES["funcguideprop"]}
FIGHTS, WON, BEGINNERS_WIN = 10, (9, 6), (5, 4)              # when a stage is new; the second is for bosses, who may ask for another level
EASY = 20                                                    # up to this stage a beginner needs nobody's help
HARMLESS, MOST_HARMLESS = 90, 7                              # percent of life that a stage leaves, and how many may follow each other
BOSSES_LEAVE = range(25, 61)                                 # percent of life, from the third land on


def guided_fights(player, since):
    """A guide that comes with a new level leads into a fight, which has to be open and can't be lost."""
    for guide, stage in GUIDED.items():
        if since < GUIDE_LEVEL[guide] <= player.level:
            if STAGES[stage]["EnterLevel"] > GUIDE_LEVEL[guide] or not wins(stage, player.beginners()):
                yield "guide %d leads to stage %d, which can't be won at level %d" % (guide, stage, player.level)


def first_meetings(player, met):
    """A new stage can be won as soon as it is open, and no boss falls in the first round. Half of its gear at least fits somebody,
    or will at his next quality step. `met` tells how much life the stages left."""
    for place in player.open_stages():
        stage = place["Idx"]
        if stage in met:
            continue
        teams = [("a player", player.fighters(), WON), ("a beginner", player.beginners(), BEGINNERS_WIN)]
        for who, heroes, least in teams[:1 + (stage <= EASY)]:
            fights = [fight(stage, heroes, seed) for seed in range(1, FIGHTS + 1)]
            met.setdefault(stage, sum(each["Left"] for each in fights) // FIGHTS)
            won = sum(each["Won"] for each in fights)
            if won < least[place["BossFlag"]]:
                yield "%s of level %d wins %d of %d fights in stage %d" % (who, player.level, won, FIGHTS, stage)
            if place["BossFlag"] and any(each["Won"] and each["Rounds"][-1] == 1 for each in fights):
                yield "%s of level %d ends the boss of stage %d in one round" % (who, player.level, stage)
        pieces = [gear.GEAR[thing] for thing in (place["EncourageItem%d" % n] for n in range(1, 11)) if thing in gear.GEAR]
        needed = [gear.LEVEL[step - 1] for hero in player.team for step in (hero.step, min(11, hero.step + 1))]
        if sum(piece["DressLevel"] in needed for piece in pieces) < len(pieces) / 2:
            yield "most gear of stage %d is for nobody" % stage


def dangers(met):
    """Stages that can't hurt anybody don't follow each other for long, and bosses take their share."""
    for first in range(1, 101 - MOST_HARMLESS):
        if all(met.get(stage, 0) >= HARMLESS for stage in range(first, first + MOST_HARMLESS + 1)):
            yield "nothing happens from stage %d to %d" % (first, first + MOST_HARMLESS)
    for stage in range(30, 101, 10):
        if stage in met and met[stage] not in BOSSES_LEAVE:
            yield "the boss of stage %d leaves %d percent of life" % (stage, met[stage])


def play_day(player, met):
    yield from first_meetings(player, met)
    while stage := player.next_stage():
        level = player.level
        player.fight(stage)
        yield from guided_fights(player, since=level)
        yield from first_meetings(player, met)


def live(report):
    """Day 0 is the first hour, with the stamina of a new role."""
    player, met = Player(), {}
    yield from guided_fights(player, since=0)
    for day in range(LAST_DAY + 1):
        if day:
            player.begin_day()
        known = len(player.done)
        yield from play_day(player, met)
        if len(player.done) == known:
            yield "day %d brings no new stage" % day
        least, most = LEVELS.get(day, (1, 60))
        if not least <= player.level <= most:
            yield "day %d ends at level %d, not between %d and %d" % (day, player.level, least, most)
        if report:
            done = [sum(id // 10000 == kind for id in player.done) for kind in range(3)]
            steps = " ".join(str(hero.step) for hero in player.team)
            print("%3d %5d %6d %5d %4d %8d %8d %7d  %s" % (day, player.level, *done, player.coins, player.diamonds, power(player.fighters()), steps))
    yield from dangers(met)


def won_without_growing():
    """From the third chapter on levels alone aren't enough: heroes have to advance."""
    for stage in STAGES.values():
        if stage["Idx"] % 10000 > 20 and wins(stage["Idx"], [fighter(id, stage["EnterLevel"] + 1, 1) for id in JOINS]):
            yield "stage %d is won without advancing" % stage["Idx"]


def main():
    report = "--check" not in sys.argv
    if report:
        print("day level normal elite epic    coins diamonds   power  quality steps of the heroes")
    complaints = [*live(report), *won_without_growing()]
    print("\n".join(complaints))
    sys.exit(bool(complaints))


if __name__ == "__main__":
    main()
