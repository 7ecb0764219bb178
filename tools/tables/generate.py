#!/usr/bin/env python3
"""Writes the static tables in res/db from the compact sources beside this file.

Every module in sources/ says which tables it makes:

    TABLES = {"warmtips": rows}             a list: rows at 1, 2, 3, ...; a dict: rows at their keys

A row is a dict of whole numbers and texts. Usage: generate.py [--check]
With --check nothing is written; it fails when a committed table differs from its source.
"""
import importlib
import pathlib
import sys

HERE = pathlib.Path(__file__).resolve().parent
TARGET = HERE.parent.parent / "res" / "db"


def cell(value):
    if isinstance(value, int):
        return str(value) if value >= 0 else '"%d"' % value
    text = str(value).replace("'", "\\'")
    if '"' in text or "\n" in text:
        text = text.replace('"', "\\34").replace("\n", "\\10")
    return '"%s"' % text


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


def all_tables():
    sys.path.insert(0, str(HERE))
    tables = {}
    for path in sorted((HERE / "sources").glob("*.py")):
        if path.stem.startswith("_"):
            continue
        for name, rows in importlib.import_module("sources." + path.stem).TABLES.items():
            if name in tables:
                sys.exit("%s: table %s has two sources" % (path.name, name))
            tables[name] = rows
    return tables


def main():
    check = "--check" in sys.argv
    TARGET.mkdir(parents=True, exist_ok=True)
    stale = []
    for name, rows in all_tables().items():
        path, text = TARGET / name, table_text(name, rows)
        if path.exists() and path.read_text("utf-8") == text:
            continue
        stale.append(name)
        if not check:
            path.write_text(text, "utf-8")
    if check and stale:
        sys.exit("tables differ from their sources, run tools/tables/generate.py: " + ", ".join(stale))
    print("%d tables %s" % (len(stale), "stale" if check else "written"))


if __name__ == "__main__":
    main()
