"""Has the fights of the journey decided as the game does it. The program `referee` plays them."""
import functools
import json
import math
import pathlib
import subprocess
import sys

from sources import campaign

ROOT = pathlib.Path(__file__).resolve().parents[2]
REFEREE = next((path for path in sys.argv[1:] if not path.startswith("--")), ROOT / "build/release/referee")
STAGES = {place["Idx"]: place for place in campaign.PLACES if not place["Stop"]}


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
    """The same question always has the same answer."""
    program = referee()
    program.stdin.write(question + "\n")
    program.stdin.flush()
    return json.loads(program.stdout.readline())


def fight(stage, team, seed):
    """Tells whether it was won, its stars, the percent of the team's life that is left, and the steps of each wave."""
    return answer(json.dumps({"Stage": stage, "Seed": seed, "Heroes": team}))


def power(team):
    """As the game shows it."""
    return fight(1, team, 1)["Power"]


def wins(stage, team):
    """True when the team wins two of three fights."""
    first, second = (fight(stage, team, seed)["Won"] for seed in (1, 2))
    return bool(first if first == second else fight(stage, team, 3)["Won"])
