#!/usr/bin/python3
"""Looks at the painted cast as the game does: cast_test.py DIR, where DIR is where paint painted to."""
import json
import pathlib
import re
import sys
import unittest

from PIL import Image

from loudness import decoded, impact
from puppet import Puppet
from rows import HOME, PAINTED, table

HEROES = 40         # the ids up to this one; beasts may run out of a portrait's sides
BASIC = {"stand", "run", "attack", "hurt", "die"}
ENDS_ELSEWHERE = {"die", "leave"}
SPEEDS = {"": 2.5, "_fast": 3.5}        # how fast fights run, and what their sounds for that end with
OUTSIDE_FIGHTS = {"forge"}      # screens make their light
BEGINS_ELSEWHERE = {"entry"}
asset = PAINTED / "res" / "asset"


def movements(path):
    about = json.loads(path.read_text("utf-8"))
    shared = json.loads((path.parent / about["rig"]).read_text("utf-8"))["movements"] if "rig" in about else {}
    return {**shared, **about.get("movements", {})}


def rigs():
    """One figure of each rig, by the rig's name."""
    return {json.loads(path.read_text("utf-8"))["rig"]: Puppet(path)
            for path in (asset / "animations").glob("*.xml") if not path.stem.startswith("rig_") and not path.stem.endswith("_ultimate")}


def distance(puppet, movement, frame, other, other_frame):
    """How far the joints lie apart in two frames, and how differently they are turned (hundredths)."""
    a = puppet.places(puppet.movements[movement]["bones"], frame)
    b = puppet.places(puppet.movements[other]["bones"], other_frame)
    return max(max(abs(p - q) * (1 if i > 3 else 100) for i, (p, q) in enumerate(zip(a[bone], b[bone]))) for bone in a)


class CastTest(unittest.TestCase):
    def test_everyone_can_do_what_the_tables_ask_for(self):
        skills = {row["movement"] for row in table("movements.tsv")}
        spirits = {name for name in skills if "_sk" in name}
        for member in table("cast.tsv"):
            asked = BASIC | (skills - spirits if int(member["id"]) < 100 else set())
            known = movements(asset / "animations" / (member["key"] + ".xml"))
            lit = movements(asset / "effects" / (member["key"] + "_effect.xml"))
            self.assertLessEqual(asked, known.keys(), member["key"])
            self.assertLessEqual(asked - {"stand", "run", "hurt"}, lit.keys(), member["key"])
        for spirit in ("rune_fire", "rune_lightning", "rune_sacred", "rune_dark"):
            known = movements(asset / "animations" / (spirit + ".xml"))
            self.assertLessEqual(spirits | {"entry", "leave"}, known.keys(), spirit)
        for row in table("effects.tsv"):
            self.assertIn(row["movement"], movements(asset / "effects" / (row["file"] + ".xml")), row["file"])

    def test_hats_and_hair_end_inside_a_portrait(self):
        for member in table("cast.tsv"):
            portrait = Image.open(asset / "textures/iconHead" / (member["key"] + ".png")).getchannel("A")
            width, height = portrait.size
            top, left, right = (0, 0, width, 1), (0, 0, 1, height), (width - 1, 0, width, height)
            for edge in (top, left, right) if int(member["id"]) <= HEROES else (top,):
                self.assertLess(portrait.crop(edge).getextrema()[1], 60, member["key"])

    def test_one_movement_goes_over_into_the_next(self):
        own = {path.stem: Puppet(path) for path in (asset / "animations").glob("*_ultimate.xml")}
        for rig, puppet in [*rigs().items(), *own.items()]:
            for name, made in puppet.movements.items():
                with self.subTest(rig=rig, movement=name):
                    if made["loop"]:
                        self.assertLess(distance(puppet, name, 0, name, made["frames"]), 1.5)
                        continue
                    if name not in BEGINS_ELSEWHERE:
                        self.assertLess(distance(puppet, name, 0, "stand", 0), 1.5)
                    if name not in ENDS_ELSEWHERE:
                        self.assertLess(distance(puppet, name, made["frames"], "stand", 0), 1.5)

    def test_ultimates_use_only_what_there_is(self):
        sounds = json.loads((asset / "res.json").read_text("utf-8"))["sounds"]
        for path in (asset / "ultimates").glob("*.json"):
            about = json.loads(path.read_text("utf-8"))
            for event in about["events"]:
                self.assertIn(event.get("heard", "SFX_002"), sounds, path.stem)
                blow, carried = event.get("attack", {}), event.get("change", {})
                for look in (blow.get("hit"), blow.get("bullet"), event.get("effect"), carried, carried.get("cast")):
                    if look:
                        self.assertIn(look["mov"], movements(asset / "effects" / (look["animation"] + ".xml")), path.stem)

    def test_weapons_of_the_fallen_lie_on_the_ground(self):
        for rig, puppet in rigs().items():
            if "die" not in puppet.movements:       # who never fights
                continue
            made = puppet.movements["die"]
            places = puppet.places(made["bones"], made["frames"])
            for thing in ("near_thing", "far_thing"):
                if thing in places:
                    along, across, _, _, _, height = places[thing]
                    with self.subTest(rig=rig, thing=thing):
                        self.assertLess(abs(height), 8)
                        self.assertLess(abs(across), .1 * abs(along))

    def test_the_fallen_are_heard_when_they_reach_the_ground(self):
        heroes = (HOME / "res/db/heroprop").read_text("utf-8")
        heard, seen = dict(re.findall(r'^Name_EN="(\w+)",$.*?^DieSound="(\w+)",$', heroes, re.M | re.S)), {}
        for member in table("cast.tsv"):
            events = movements(asset / "animations" / (member["key"] + ".xml"))["die"]["events"]
            seen.setdefault(heard[member["key"]], {})[next(e["frame"] for e in events if e["name"] == "e_Die")] = member["key"]
        for sound, frames in seen.items():
            for ending, speed in SPEEDS.items():
                strikes = impact(decoded(asset / "sounds" / (sound + ending + ".ogg")), 44100)
                for frame, who in frames.items():
                    self.assertAlmostEqual(strikes, frame / 24 / speed, delta=.04, msg="%s of %s" % (sound + ending, who))

    def test_light_fades_before_it_is_gone(self):
        for path in sorted((asset / "effects").glob("*.xml")):
            for name, made in movements(path).items():
                for keys in made["slots"].values():
                    gone = [key for before, key in zip(keys, keys[1:]) if before["show"] and not key["show"]]
                    self.assertTrue(all(key["opacity"] == 0 for key in gone), (path.stem, name))

    def test_every_blow_lands_after_its_light_began(self):
        for rig, puppet in rigs().items():
            for name, made in puppet.movements.items():
                events = {event["name"].split("_")[0]: event["frame"] for event in made.get("events", [])}
                with self.subTest(rig=rig, movement=name):
                    if name in BASIC - {"attack"} or name in BEGINS_ELSEWHERE | ENDS_ELSEWHERE | OUTSIDE_FIGHTS:
                        continue
                    self.assertTrue(0 < events["e"] <= events["h"] < made["frames"], events)


if __name__ == "__main__":
    if len(sys.argv) > 1:
        asset = pathlib.Path(sys.argv.pop(1)) / "res" / "asset"
    unittest.main()
