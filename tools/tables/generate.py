#!/usr/bin/env python3
"""Writes the static tables in res/db from the compact sources beside this file.

Every module in sources/ says which tables it makes:

    TABLES = {"warmtips": rows}             a list: rows at 1, 2, 3, ...; a dict: rows at their keys
    FILES = {"art/items.tsv": text}         optional: other files that follow from the same sources

A row is a dict of whole numbers and texts. Usage: generate.py [--check]
With --check nothing is written; it fails when a committed table differs from its source.
"""
import importlib
import pathlib
import sys

HERE = pathlib.Path(__file__).resolve().parent
ROOT = HERE.parent.parent
TARGET = ROOT / "res" / "db"
ESCAPED = str.maketrans({"'": "\\'", '"': "\\034", "\n": "\\010", "\\": "\\092", "\N{NO-BREAK SPACE}": "\\194\\160"})


def cell(value):
    if isinstance(value, int):
        return str(value) if value >= 0 else '"%d"' % value
    return '"%s"' % str(value).translate(ESCAPED)


def table_text(name, rows):
    """The shipped text of one table: a cell a line, so that changes can be read."""
    if not isinstance(rows, dict):
        rows = dict(enumerate(rows, 1))
    lines = ["do local %s= {" % name, "RECORDS={"]
    for key, row in rows.items():
        lines.append("[%d]={" % key)
        lines += ["%s=%s," % (column, cell(value)) for column, value in row.items()]
        lines.append("},")
    return "\n".join(lines + ["},", "} return %s end" % name]) + "\n"


def all_files():
    """Path -> text of everything that the sources make."""
    files = {}
    for path in sorted((HERE / "sources").glob("*.py")):
        if path.stem.startswith("_"):
            continue
        source = importlib.import_module("sources." + path.stem)
        made = {TARGET / name: table_text(name, rows) for name, rows in source.TABLES.items()}
        made.update({ROOT / name: text for name, text in getattr(source, "FILES", {}).items()})
        for file, text in made.items():
            if file in files:
                sys.exit("%s: %s has two sources" % (path.name, file.name))
            files[file] = text
    if missing := importlib.import_module("sources._ids").MISSING:
        sys.exit("the sources lack something:\n" + "\n".join(missing))
    return files


def main():
    check = "--check" in sys.argv
    TARGET.mkdir(parents=True, exist_ok=True)
    stale = []
    for path, text in all_files().items():
        if path.exists() and path.read_text("utf-8") == text:
            continue
        stale.append(path.name)
        if not check:
            path.write_text(text, "utf-8")
    if check and stale:
        sys.exit("tables differ from their sources, run tools/tables/generate.py: " + ", ".join(stale))
    print("%d files %s" % (len(stale), "stale" if check else "written"))


if __name__ == "__main__":
    main()
