#!/usr/bin/env python3
"""What becomes of a spreadsheet's cells."""
import pathlib
import subprocess
import sys
import tempfile
import unittest

from generate import table_text

HERE = pathlib.Path(__file__).resolve().parent


def imported(text):
    """The table file, or nothing."""
    with tempfile.TemporaryDirectory() as folder:
        source, target = pathlib.Path(folder, "a.csv"), pathlib.Path(folder, "a")
        source.write_text(text, "utf-8")
        subprocess.run([HERE / "import", "a", source, target], stderr=subprocess.DEVNULL)
        return target.read_text("utf-8") if target.exists() else None


class Import(unittest.TestCase):
    def test_cells(self):
        for written, read in {
            ' plain  text , 12': ("plain  text", 12),
            '" kept ", x': (" kept ", "x"),
            '"a, b",c': ("a, b", "c"),
            '"say ""go""",': ('say "go"', ""),
            'say "a, b" twice ,': ("say a, b twice", ""),
            '"two\nlines",3': ("twolines", 3),
        }.items():
            self.assertEqual(imported("A,B\r\n" + written + "\n"), table_text("a", [{"A": read[0], "B": read[1]}]))

    def test_broken_files_make_no_table(self):
        for text in ("", "A,B\n", 'A,B\n1,2\n"open,3\n'):
            self.assertIsNone(imported(text), text)


if __name__ == "__main__":
    sys.exit(unittest.main(verbosity=0))
