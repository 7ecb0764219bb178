"""What the game finds by name: the resource table, and the sheets into which small pictures are packed.

res.json maps each key (a file's name without its ending) to its path, by kind, at the top and for each group of screens.
packed.json tells for a picture's path which sheet holds it too; its frame there is called by the path.
"""
import json
import math
import os.path
import pathlib

import canvas
from rows import LANGUAGES

KINDS = {"textures": (".png",), "atlas": (".plist", ".json"), "json": (".json",), "sounds": (".ogg",),
         "fonts": (".ttf", ".otf", ".fnt"), "animations": (".xml",), "effects": (".xml",)}
LARGEST_PACKED = 170000      # pixels of one picture
FULL_SHEET = 3200000         # pixels of all pictures in one sheet
FEW_WORDS = 300000           # pixels; rooms whose pictures of a language have fewer share one sheet for them
SMALL_SHEET = 300000         # a sheet with more pixels takes no pictures of another folder, if a room needs several sheets


def entry(path):
    """(group, kind) under which a path stands; the group of a shared file is None, and nothing is given for what isn't listed."""
    parts = pathlib.PurePosixPath(path)
    group = next((p for p in parts.parts[:-1] if "Scene" in p), None)
    group = group or next((p for p in parts.parts[:-1] if "common" in p), None)
    kind = next((p for p in parts.parts[:-1] if p in KINDS), None)
    if not kind or parts.suffix not in KINDS[kind] or path.endswith(".slice.json"):
        return None
    return group, "json" if parts.suffix == ".json" else kind


def resource_table(paths):
    """The table of all paths under res/asset; a later file of the same name in the same kind replaces an earlier one."""
    table = {kind: {} for kind in KINDS}
    for path in sorted(paths):
        found = entry(path)
        if found:
            group, kind = found
            kinds = table.setdefault(group, {}) if group else table
            kinds.setdefault(kind, {})[pathlib.PurePosixPath(path).stem] = "res/asset/" + path
    return table


def packable(root, path):
    width, height, density = canvas.size_of(root / path)
    return width * height <= LARGEST_PACKED and density == canvas.DENSITY


def packs(root, rooms):
    """Divides each room's small pictures among sheets that hold them: {sheet: [paths]}. Those of a folder stay together, and
    those of a language: a screen mostly needs one kind, and whoever shows one picture keeps its whole sheet in memory."""
    groups = {}
    for room, paths in rooms.items():
        for path in paths:
            ending = pathlib.PurePosixPath(path).stem.rpartition("_")[2]
            groups.setdefault("%s-%s" % (room, ending) if ending in LANGUAGES else room, []).append(path)
    found = {}
    for room in [room for room in groups if room.rpartition("-")[2] in LANGUAGES]:
        if sum(math.prod(canvas.size_of(root / path)[:2]) for path in groups[room] if packable(root, path)) < FEW_WORDS:
            groups.setdefault("words-" + room.rpartition("-")[2], []).extend(groups.pop(room))
    for room, paths in sorted(groups.items()):
        pixels = {path: math.prod(canvas.size_of(root / path)[:2]) for path in sorted(paths, key=os.path.dirname) if packable(root, path)}
        many = sum(pixels.values()) > FULL_SHEET
        area, count, folder = FULL_SHEET, 0, None
        for path, size in pixels.items():
            apart = many and area > SMALL_SHEET and folder != os.path.dirname(path)
            if apart or area + size > FULL_SHEET:
                area, count = 0, count + 1
            area, folder = area + size, os.path.dirname(path)
            found.setdefault("packs/%s-%d" % (room, count), []).append(path)
    return found


def save_pack(root, sheet, paths):
    from PIL import Image
    pictures, slices = {}, {}
    for path in paths:
        pictures["res/asset/" + path] = Image.open(root / path).convert("RGBA")
        borders = root / (path[:-4] + ".slice.json")
        if borders.exists():
            slices["res/asset/" + path] = json.loads(borders.read_text("utf-8"))
    canvas.save_sheet(pictures, root / (sheet + ".plist"), slices)
