"""From recipes to what is to be written: reads all of art/ and turns each recipe into pictures, sheets and texts.

A recipe is a top row of a file in art/. "comm_potion 64x64" is a picture; other first words are makers: Python functions that
give the files a row stands for.

    @maker
    def hero(row, folder):
        yield Picture("textures/iconHead/%s.png" % row.first(), pen.document(pen.rows(...), canvas.DENSITY))
        yield Text("animations/%s.xml" % row.first(), json.dumps(...))

Every module beside this one is loaded, so a new file with new words or makers needs no list.
"""
import hashlib
import importlib
import json
import pathlib
import re

import canvas
import drawing
import resources
import rows
from rows import ART, HOME, LANGUAGES

HERE = pathlib.Path(__file__).resolve().parent
RES = HOME / "res"
SIZE = re.compile(r"(\d+)x(\d+)")
MAKERS = {}


def maker(function):
    """Makes a function a first word of recipes: from a row and the folder it stands in to what is to be written."""
    MAKERS[function.__name__.strip("_")] = function
    return function


def digest(*texts):
    return hashlib.blake2b("\0".join(texts).encode(), digest_size=12).hexdigest()


# ---------------------------------------------------------------- what recipes give; paths are relative to res/asset

class Text:
    """A text file."""

    def __init__(self, path, text):
        self.path, self.text = path, text
        self.digest = digest(text)

    def files(self):
        return [self.path]

    def write(self, root):
        path = root / self.path
        path.parent.mkdir(parents=True, exist_ok=True)
        path.write_text(self.text, "utf-8")


class Picture:
    """One PNG, and beside it the borders that stay unstretched when it has some."""

    def __init__(self, path, svg, density=canvas.DENSITY, borders=None):
        self.path, self.svg, self.density = path, svg, density
        self.slice = borders and [round(v * density) for v in borders]
        self.digest = digest(self.svg, str(self.slice))

    def files(self):
        return [self.path] + ([self.path[:-4] + ".slice.json"] if self.slice else [])

    def write(self, root):
        canvas.save(canvas.image(self.svg), root / self.path, self.density)
        if self.slice:
            (root / self.files()[1]).write_text(json.dumps(self.slice) + "\n", "utf-8")


class Sheet:
    """Many pictures in one PNG with its list of frames; their paths are the frames' names. Of light and of what is fleeting, the
    sheet has no more pixels than somebody can see."""

    def __init__(self, path, pictures, light=False, fleeting=False):
        self.path, self.pictures, self.thrift = path, list(pictures), {"light": light, "fleeting": fleeting}
        self.digest = digest(*(p.path + p.digest for p in self.pictures), str(self.thrift))

    def files(self):
        return [self.path + ".plist", self.path + ".png"]

    def write(self, root):
        pictures = {p.path: canvas.image(p.svg) for p in self.pictures}
        slices = {p.path: p.slice for p in self.pictures if p.slice}
        canvas.save_sheet(pictures, root / (self.path + ".plist"), slices, self.pictures[0].density, **self.thrift)


# ---------------------------------------------------------------- pictures and sheets

def painted(row, folder):
    """NAME WIDTHxHEIGHT: a picture, or one for each language when its name ends in _cn. density= its pixels a point, slice= the
    borders that stay unstretched, or no."""
    width, height = map(int, SIZE.fullmatch(row.first()).groups())
    density, borders = row.number("density", canvas.DENSITY), row.option("slice")
    languages = LANGUAGES if row.word.endswith("_cn") else LANGUAGES[:1]
    for language in languages:
        pen = drawing.Pen(width, height, language)
        name = row.word[:-2] + language if len(languages) > 1 else row.word
        body = pen.rows([row.rest(1)] if len(row.words) > 1 else row.rows)
        if borders:
            pen.slice = None if borders == "no" else row.numbers("slice")
        yield Picture("%s/%s.png" % (folder, name) if folder else name + ".png", pen.document(body, density), density, pen.slice)


@maker
def sheet(row, folder):
    """sheet NAME: packs the pictures below it into NAME.png and NAME.plist."""
    pictures = [picture for inner in row.rows for picture in painted(inner, "")]
    yield Sheet("%s/%s" % (folder, row.first()), pictures)


def outputs(row, folder):
    make = MAKERS.get(row.word, painted)
    with row.understood(make.__doc__):
        made = list(make(row, folder))
    for path in (path for output in made for path in output.files()):
        if path.endswith((".ogg", ".xml")) and not resources.entry(path):
            row.fail("the game looks for it in sounds, animations or effects, not in %r" % folder)
    return made


# ---------------------------------------------------------------- reading art/

class Job:
    """A recipe in its place: its file is the screen that it belongs to."""

    def __init__(self, row, folder, room):
        self.row, self.folder, self.room = row, folder, room
        self.text = folder + "\n" + row.recipe()

    def weight(self):
        size = SIZE.fullmatch(self.row.first(""))
        return int(size[1]) * int(size[2]) if size else 10 ** 6


def recipes():
    """All jobs of art/; colours and shapes go to the pen's library on the way. Other folders there belong to makers."""
    for path in sorted(HERE.glob("*.py")):
        if not path.stem.endswith("_test"):
            importlib.import_module(path.stem)
    files = {path: rows.read(path) for folder in ("", "shapes/", "ultimates/") for path in sorted(ART.glob(folder + "*.art"))}
    jobs = []
    for path, top in files.items():
        folder = ""
        for row in top:
            if row.word == "into":
                folder = row.first()
            elif row.word == "colours":
                drawing.learn_colours(row.rows)
            elif row.word in ("shape", "motion"):
                if row.first() in drawing.LIBRARY:
                    row.fail("the %s %r exists twice" % (row.word, row.first()))
                drawing.LIBRARY[row.first()] = row
            elif row.word in MAKERS or SIZE.fullmatch(row.first("")):
                jobs.append(Job(row, folder, path.stem))
            else:
                row.fail("neither a picture with a size (%s 64x64) nor a known first word" % row.word)
    return jobs
