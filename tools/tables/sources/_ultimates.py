"""What the table of skills takes over from the files of ultimates in art/ultimates/."""
import sys

from ._ids import CAST, ROOT

sys.path.append(str(ROOT / "tools" / "painter"))
from rows import read

WAYS = {"nowhere": 1, "foe": 2, "behind": 3, "foes": 4, "team": 5, "blink_foe": 6, "blink_behind": 7, "blink_foes": 8, "blink_team": 9}


def ultimate(hero):
    """The cells that tell how a hero performs his own ultimate; none when he has no file for it, or when nothing but the looks of a
    skill is his own."""
    name = "ultimates/%s.art" % CAST[hero].key
    if not (ROOT / "art" / name).exists():
        return {}
    row = next(row for row in read(name) if row.word == "ultimate")
    if row.has("movement"):
        return {}
    blows = sum(deed.word == "attack" for moment in row.rows if moment.word == "at" for deed in moment.rows)
    return {"ActionName": "ultimate", "EffectID": WAYS[row.option("goes", "nowhere")], "sound": row.option("sound"),
            "AttackCount": max(blows, 1)}
