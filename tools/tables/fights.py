"""Has fights decided as the game does it. The program `referee` plays them."""
import functools
import json
import math
import subprocess
import sys

from sources import campaign
from sources._ids import ROOT

REFEREE = next((path for path in sys.argv[1:] if not path.startswith("--")), ROOT / "build/release/referee")
STAGES = {place["Idx"]: place for place in campaign.PLACES if not place["Stop"]}
JOURNEY, ARENA, TOWER, TREE, LAIR = "journey", "arena", "tower", "tree", "lair"


@functools.cache
def compiled(cell):
    return compile(cell.removeprefix("return "), cell, "eval")


def formula(cell, **inputs):
    """What a formula of the tables gives."""
    return eval(compiled(cell), {"math": math}, inputs)


@functools.cache
def referee():
    return subprocess.Popen([REFEREE], cwd=ROOT, text=True, stdin=subprocess.PIPE, stdout=subprocess.PIPE)


def fighter(id, level, step, worn=()):
    """A hero with what he wears, a list of (row, strengthening)."""
    return {"ID": id, "Level": level, "Color": step, "Gear": [[piece["ID"], strengthened] for piece, strengthened in worn]}


@functools.cache
def answer(question):
    program = referee()
    program.stdin.write(question + "\n")
    program.stdin.flush()
    return json.loads(program.stdout.readline())


def ask(where, number, team, count=1, **more):
    """Has a team fight so many times. Who asks again gets the same answer, which referee.cpp describes."""
    return answer(json.dumps({"Where": where, "Number": number, "Fights": count, "Heroes": team, **more}))


def fights(*question, **more):
    return ask(*question, **more)["Fights"]


def power(team):
    """As the game shows it."""
    return ask(JOURNEY, 1, team)["Power"]


def won(fights):
    return sum(fight["Won"] for fight in fights)


def left(fights):
    """Percent of the team's life that is left on average."""
    return sum(fight["Left"] for fight in fights) / len(fights)
