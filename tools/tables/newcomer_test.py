#!/usr/bin/env python3
"""What becomes of the tables when somebody joins the cast."""
import pathlib
import re
import shutil
import subprocess
import sys
import tempfile
import unittest

from generate import ROOT

KEY = "paper_knight"
ID = 1 + max(int(id) for id in re.findall(r"^(\d+)\t", (ROOT / "art/cast.tsv").read_text("utf-8"), re.M) if int(id) < 100)
CAST_ROW = "%d\t%s\tPaper Knight\t纸骑士\t1\tsword\tholy\theavy\tFolded twice.\n" % (ID, KEY)
SOURCES = "tools/tables/sources/"
TOLD = {        # file: the words before what it has to know of him, and that
    SOURCES + "heroes.py": ('TOLD = """\n', "%d|50 50 50 50 50|纸|Paper\n" % ID),
    SOURCES + "bonds.py": ('BONDS = """\n', "".join("%d>%d|a|b|c|d\n" % (ID, friend) for friend in (7, 1, 2))),
    SOURCES + "skills.py": ("SKILLS = {\n", '    %d: ("A|甲|blow|fist red|", "B|乙|row|fist red|", "C|丙|evade|fist red|"),\n' % ID),
    SOURCES + "pub.py": ("BROUGHT = {", "%d: 77, " % ID),
    "art/arrivals.art": ("into sounds\n", "sound tl_%s\n  harp c5\n" % KEY),
}
SOULS = ("SOUL_SOURCES = of_each_hero({", "%d: 9, " % ID)
MOST_CHANGED = {"instanceprop": 0, "boxcompose": .01, "towermonsterfmtprop": .1, "monsterprop": .1}     # share of a table's lines


class Newcomer(unittest.TestCase):
    def setUp(self):
        self.root = pathlib.Path(self.enterContext(tempfile.TemporaryDirectory()))
        for folder in ("tools", "art", "res/db", "res/texts"):
            shutil.copytree(ROOT / folder, self.root / folder)
        cast = self.root / "art/cast.tsv"
        cast.write_text(cast.read_text("utf-8").replace("\n501\t", "\n" + CAST_ROW + "501\t"), "utf-8")

    def generate(self):
        return subprocess.run([self.root / "tools/tables/generate.py"], capture_output=True, text=True).stderr

    def table(self, name):
        return (self.root / "res/db" / name).read_text("utf-8").split("\n")

    def test_all_that_he_lacks_is_listed_at_once(self):
        missing = self.generate()
        for file in TOLD:
            self.assertIn("%s: %s" % (file.removeprefix(SOURCES), KEY), missing)
        self.assertNotIn("Traceback", missing)

    def test_he_takes_over_only_his_own_share(self):
        before = {name: self.table(name) for name in MOST_CHANGED}
        for name, (line, told) in [*TOLD.items(), (SOURCES + "heroes.py", SOULS)]:
            file = self.root / name
            file.write_text(file.read_text("utf-8").replace(line, line + told, 1), "utf-8")
        self.assertEqual(self.generate(), "")
        for name, most in MOST_CHANGED.items():
            now = self.table(name)
            self.assertEqual(len(now), len(before[name]), name)
            self.assertLessEqual(sum(a != b for a, b in zip(now, before[name])) / len(now), most, name)


if __name__ == "__main__":
    sys.exit(unittest.main(verbosity=0))
