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

KEY, ID = "paper_knight", 41
CAST_ROW = "%d\t%s\tPaper Knight\t纸骑士\t1\tsword\tholy\theavy\tFolded twice." % (ID, KEY)
TOLD = {        # source: the line before what it has to know of him, and that
    "heroes.py": ('TOLD = """\n', "41|50 50 50 50 50|纸|Paper\n"),
    "bonds.py": ('BONDS = """\n', "41>7|a|b|c|d\n41>1|a|b|c|d\n41>2|a|b|c|d\n"),
    "skills.py": ("SKILLS = {\n", '    41: ("A|甲|blow|fist red|", "B|乙|row|fist red|", "C|丙|evade|fist red|"),\n'),
    "pub.py": ("BROUGHT = {", "41: 77, "),
}
SOULS = ("40: 7}", "40: 7, 41: 9}")
MOST_CHANGED = {"instanceprop": 0, "boxcompose": .01, "towermonsterfmtprop": .1, "monsterprop": .1}     # share of a table's lines


class Newcomer(unittest.TestCase):
    def setUp(self):
        self.root = pathlib.Path(self.enterContext(tempfile.TemporaryDirectory()))
        for folder in ("tools", "art", "res/db", "res/texts"):
            shutil.copytree(ROOT / folder, self.root / folder)
        cast = self.root / "art/cast.tsv"
        cast.write_text(re.sub(r"(\n40\t.*\n)", lambda row: row[1] + CAST_ROW + "\n", cast.read_text("utf-8")), "utf-8")

    def generate(self):
        return subprocess.run([self.root / "tools/tables/generate.py"], capture_output=True, text=True).stderr

    def table(self, name):
        return (self.root / "res/db" / name).read_text("utf-8").split("\n")

    def test_all_that_he_lacks_is_listed_at_once(self):
        missing = self.generate()
        for source in TOLD:
            self.assertRegex(missing, "%s: %s" % (source, KEY))
        self.assertNotIn("Traceback", missing)

    def test_he_takes_over_only_his_own_share(self):
        before = {name: self.table(name) for name in MOST_CHANGED}
        for source, (line, told) in TOLD.items():
            file = self.root / "tools/tables/sources" / source
            file.write_text(file.read_text("utf-8").replace(line, line + told, 1).replace(*SOULS, 1), "utf-8")
        self.assertEqual(self.generate(), "")
        for name, most in MOST_CHANGED.items():
            now = self.table(name)
            self.assertEqual(len(now), len(before[name]), name)
            self.assertLessEqual(sum(a != b for a, b in zip(now, before[name])) / len(now), most, name)


if __name__ == "__main__":
    sys.exit(unittest.main(verbosity=0))
