"""What the game finds by name: the resource table, and the sheets into which small pictures are packed.

res.json maps each key (a file's name without its ending) to its path, by kind, at the top and for each group of screens.
packed.json tells for a picture's path which sheet holds it too; its frame there is called by the path.
"""
import json
import math
import pathlib

import canvas
from rows import LANGUAGES

KINDS = {"textures": (".png",), "atlas": (".plist", ".json"), "json": (".json",), "sounds": (".ogg",),
         "fonts": (".ttf", ".otf", ".fnt"), "animations": (".xml",), "effects": (".xml",)}
LARGEST_PACKED = 170000      # pixels of one picture
FULL_SHEET = 3200000         # pixels of all pictures in one sheet
FEW_WORDS = 150000           # pixels; rooms whose pictures of a language have fewer share one sheet for them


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
    """Gives each room a sheet for its small pictures, and one for those of each language: {sheet: [paths]}. Rooms with more than a sheet
    can hold, like that of all icons, have none, because whoever shows one picture keeps its whole sheet in memory."""
    groups = {}
    for room, paths in rooms.items():
        for path in filter(lambda path: packable(root, path), paths):
            ending = pathlib.PurePosixPath(path).stem.rpartition("_")[2]
            groups.setdefault("%s-%s" % (room, ending) if ending in LANGUAGES else room, []).append(path)
    pixels = {room: sum(math.prod(canvas.size_of(root / path)[:2]) for path in paths) for room, paths in groups.items()}
    for room, area in pixels.items():
        if room.rpartition("-")[2] in LANGUAGES and area < FEW_WORDS:
            groups.setdefault("words-" + room.rpartition("-")[2], []).extend(groups.pop(room))
    return {"packs/" + room: paths for room, paths in sorted(groups.items()) if pixels.get(room, 0) <= FULL_SHEET}


def save_pack(root, sheet, paths):
    from PIL import Image
    pictures, slices = {}, {}
    for path in paths:
        pictures["res/asset/" + path] = Image.open(root / path).convert("RGBA")
        borders = root / (path[:-4] + ".slice.json")
        if borders.exists():
            slices["res/asset/" + path] = json.loads(borders.read_text("utf-8"))
    canvas.save_sheet(pictures, root / (sheet + ".plist"), slices)
