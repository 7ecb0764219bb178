#!/usr/bin/env python3
"""Lets somebody who never pays money play for 30 days, and shows how he fares (see player.py).

Usage: balance.py [--check] [REFEREE]     with --check it only says which promise is broken, and fails if any is

The fights are decided by the program `referee`. It lies in build/release, where ". tools/setup; build release referee painted" puts it,
unless another path is given. When foes have become too easy or too hard, temper.py makes them fit again.
"""
import sys

from elsewhere import OPENS, Arena, SoulTree, Tower, fell_to_dragon
from fights import STAGES, fighter, left, power, won
from player import JOINS, Player
from sources import gear, tutorial
from sources.campaign import NORMAL_KIND

LAST_DAY = 30                                                # each day brings a new stage, so the team needs a level a day
LEVELS = {0: (20, 25), 1: (27, 30), LAST_DAY: (55, 58)}      # day: the team level at its end, from and to
GUIDED = {5: 1, 8: 10003, 18: 20003}                         # guide: the stage to which it leads
GUIDE_LEVEL = {row["Step"]: row["StepLevel"] for row in tutorial.TABLES["funcguideprop"]}

# Of a new stage. The second number is for bosses.
FIGHTS, WON, NEGLECTED_WIN = 20, (18, 16), (14, 12)          # who neglects his heroes wins less often
FIRST_HERO, SWORD, ALONE, KEEPS = 7, 902, 3, 70              # up to this stage he needs nobody's help, and keeps so many percent of life
UNTRAINED, TRAINED, TRAININGS = 19, 40, 2                    # up to this stage nobody has to train; then so many heroes do, up to the next
LONGEST, TIMED_FIGHTS = 90, 80                               # seconds at normal speed, and how many fights are timed
HARMLESS, MOST_HARMLESS = 90, 7                              # percent of life that a stage leaves, and how many may follow each other
BOSSES_LEAVE = range(35, 66)                                 # percent of life, from the second land on

A_WEEK, A_FEW, SCRATCHED = 7, 10, 85                         # after so many days, one of the teams that he beats elsewhere leaves less
RUNED, RUNES_WIN = 16, 10                                    # after so many days, runes win so many fights more of a hundred
RUNES = [(8301, 8), (8302, 8), (8401, 8), (8402, 8)]         # they heal, shield, weaken and strike; his talent points have paid for them by then
DRAGON_FELLS = range(35, 66)                                 # so many teams of a hundred, although they carry these runes


def too_strong(player, place):
    """What is said of a new stage by those who can't win there. temper.py makes its foes weaker until nobody complains."""
    stage, boss = place["Idx"], place["BossFlag"]
    teams = [("a player", player.fighters(), WON[boss])]
    if place["InstanceType"] == NORMAL_KIND and stage <= TRAINED:
        teams.append(("somebody who neglects his heroes", player.neglected(TRAININGS * (stage > UNTRAINED)), NEGLECTED_WIN[boss]))
    if stage <= ALONE:
        kept = left(player.meets(stage, FIGHTS, [fighter(FIRST_HERO, stage, 1, [(gear.GEAR[SWORD], 0)])]))
        if kept < KEEPS:
            yield "the first hero alone keeps %d percent of his life in stage %d" % (kept, stage)
    if stage in GUIDED.values():
        teams.append(("a guided beginner", player.neglected(), FIGHTS))
    for who, team, least in teams:
        wins = won(player.meets(stage, FIGHTS, team))
        if wins < least:
            yield "%s of level %d wins %d of %d fights in stage %d" % (who, player.level, wins, FIGHTS, stage)


def first_meetings(player, met):
    """No boss falls in the first round, and half of a stage's gear at least fits somebody, or will at his next quality step. `met`
    tells how much life the stages left."""
    for place in player.open_stages():
        stage = place["Idx"]
        if stage in met:
            continue
        yield from too_strong(player, place)
        fought = player.meets(stage, FIGHTS)
        met[stage] = left(fought)
        if (seconds := player.longest(stage, TIMED_FIGHTS)) > LONGEST:
            yield "a fight in stage %d lasts %d seconds" % (stage, seconds)
        if place["BossFlag"] and any(fight["Won"] and fight["Rounds"] == 1 for fight in fought):
            yield "the boss of stage %d falls in one round" % stage
        pieces = [gear.GEAR[thing] for thing in (place["EncourageItem%d" % n] for n in range(1, 11)) if thing in gear.GEAR]
        needed = [gear.LEVEL[step - 1] for hero in player.team for step in (hero.step, min(11, hero.step + 1))]
        if sum(piece["DressLevel"] in needed for piece in pieces) < len(pieces) / 2:
            yield "most gear of stage %d is for nobody" % stage


def dangers(met):
    """Stages that can't hurt anybody don't follow each other for long, and bosses take their share."""
    for first in range(1, 101 - MOST_HARMLESS):
        if all(met.get(stage, 0) >= HARMLESS for stage in range(first, first + MOST_HARMLESS + 1)):
            yield "nothing happens from stage %d to %d" % (first, first + MOST_HARMLESS)
    for stage in range(20, 101, 10):
        if stage in met and round(met[stage]) not in BOSSES_LEAVE:
            yield "the boss of stage %d leaves %d percent of life" % (stage, met[stage])


def new_places(player, places):
    """Arena, tower and tree are no sure defeat when they open, nor won without a scratch a week later. `places` tells since when he knows
    them, in days."""
    for place, known in places.items():
        if known is None and player.level >= OPENS[place.menu]:
            places[place] = 0
            if not any(won(fought) > A_FEW / 2 for fought in place.fights(player, A_FEW)):
                yield "%s is a sure defeat at level %d" % (place.name, player.level)


def known_places(player, places):
    for place, known in places.items():
        if known is None:
            continue
        place.end_day(player)
        places[place] += 1
        if known + 1 == A_WEEK and all(left(fought) > SCRATCHED for fought in place.fights(player, A_FEW)):
            yield "%s is harmless at level %d" % (place.name, player.level)


def runes(player, arena):
    """Who has let runes grow notices it among equals."""
    without, runed = (arena.beats_equals(player, carried) for carried in ([], RUNES))
    if runed - without < RUNES_WIN:
        yield "runes win only %d fights more of a hundred" % (runed - without)


def dragon(player):
    """Runes help against the dragon, but he stays a danger."""
    fell = fell_to_dragon(player, RUNES)
    if round(fell) not in DRAGON_FELLS:
        yield "the dragon fells %d of a hundred teams that carry runes" % fell


def guides():
    """A guide that comes with a new level leads into a fight, which has to be open."""
    for guide, stage in GUIDED.items():
        if STAGES[stage]["EnterLevel"] > GUIDE_LEVEL[guide]:
            yield "guide %d leads to stage %d, which is closed at level %d" % (guide, stage, GUIDE_LEVEL[guide])


def live(report):
    """Day 0 is the first hour, with the stamina of a new role."""
    player, met, arena = Player(), {}, Arena()
    places = dict.fromkeys((arena, Tower(), SoulTree()))
    for day in range(LAST_DAY + 1):
        known = len(player.done)
        for _ in player.live(day):
            yield from first_meetings(player, met)
            yield from new_places(player, places)
        yield from known_places(player, places)
        if day == RUNED:
            yield from runes(player, arena)
            yield from dragon(player)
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
    player = Player()
    for stage, place in STAGES.items():
        if stage % 10000 > 20 and player.wins(stage, [fighter(id, place["EnterLevel"] + 1, 1) for id in JOINS]):
            yield "stage %d is won without advancing" % stage


def main():
    report = "--check" not in sys.argv
    if report:
        print("day level normal elite epic    coins diamonds   power  quality steps of the heroes")
    complaints = [*guides(), *live(report), *won_without_growing()]
    print("\n".join(complaints))
    sys.exit(bool(complaints))


if __name__ == "__main__":
    main()
