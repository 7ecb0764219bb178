"""The workshop: reads all recipes under art/, paints what changed on all cores, and remembers what it painted.

A recipe is a top row of a file in art/. "comm_potion 64x64" is a picture; other first words are makers: Python functions that
give the files a row stands for.

    @maker
    def hero(row, folder):
        yield Picture("textures/iconHead/%s.png" % row.first(), pen, pen.rows(...))
        yield Text("animations/%s.xml" % row.first(), json.dumps(...))

Every module beside this one is loaded, so a new file with new words or makers needs no list.
"""
import csv
import functools
import hashlib
import importlib
import json
import os
import pathlib
import re
import shutil

import canvas
import drawing
import resources
import rows
from rows import LANGUAGES

HERE = pathlib.Path(__file__).resolve().parent
HOME = HERE.parent.parent
ART, RES = HOME / "art", HOME / "res"
STATE = "painted.json"
SIZE = re.compile(r"(\d+)x(\d+)")
RECIPES = re.compile(r"art/(shapes/)?[^/]*\.art")      # everything else that is watched may change any picture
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

    def __init__(self, path, pen, body, density=canvas.DENSITY):
        self.path, self.density = path, density
        self.svg = pen.document(body, density)
        self.slice = pen.slice and [round(v * density) for v in pen.slice]
        self.digest = digest(self.svg, str(self.slice))

    def files(self):
        return [self.path] + ([self.path[:-4] + ".slice.json"] if self.slice else [])

    def write(self, root):
        canvas.save(canvas.image(self.svg), root / self.path, self.density)
        if self.slice:
            (root / self.files()[1]).write_text(json.dumps(self.slice) + "\n", "utf-8")


class Sheet:
    """Many pictures in one PNG with its list of frames; their paths are the frames' names."""

    def __init__(self, path, pictures):
        self.path, self.pictures = path, list(pictures)
        self.digest = digest(*(p.path + p.digest for p in self.pictures))

    def files(self):
        return [self.path + ".plist", self.path + ".png"]

    def write(self, root):
        pictures = {p.path: canvas.image(p.svg) for p in self.pictures}
        slices = {p.path: p.slice for p in self.pictures if p.slice}
        canvas.save_sheet(pictures, root / (self.path + ".plist"), slices, self.pictures[0].density)


# ---------------------------------------------------------------- pictures and sheets

def painted(row, folder):
    """The pictures of one row: one, or one for each language when its name ends in _cn."""
    width, height = map(int, SIZE.fullmatch(row.first()).groups())
    density = row.number("density", canvas.DENSITY)
    languages = LANGUAGES if row.word.endswith("_cn") else LANGUAGES[:1]
    for language in languages:
        pen = drawing.Pen(width, height, language)
        name = row.word[:-2] + language if len(languages) > 1 else row.word
        inside = row.rows
        if len(row.words) > 1:                      # a short recipe stands in one line
            short = rows.Row.__new__(rows.Row)
            short.where, short.word, short.words, short.options = row.where, row.words[1], row.words[2:], row.options
            short.text, short.rows = row.text, row.rows
            inside = [short]
        body = pen.rows(inside)
        if row.option("slice") == "no":
            pen.slice = None
        elif "slice" in row.options:
            pen.slice = row.numbers("slice")
        yield Picture("%s/%s.png" % (folder, name) if folder else name + ".png", pen, body, density)


@maker
def sheet(row, folder):
    """sheet NAME: packs the pictures below it into NAME.png and NAME.plist."""
    pictures = [picture for inner in row.rows for picture in painted(inner, "")]
    yield Sheet("%s/%s" % (folder, row.first()), pictures)


def outputs(row, folder):
    made = MAKERS[row.word](row, folder) if row.word in MAKERS else painted(row, folder)
    return list(made)


# ---------------------------------------------------------------- reading art/

def spread(row):
    """each NAME in A B C: repeats the rows below it with {NAME} filled; 0..9 counts, a,b with 1,x 2,y fills two names.
    each row in LIST.tsv: fills the columns of a list in art/; COLUMN=VALUE takes only the rows that have it."""
    if row.word != "each":
        return [row]
    names, values = row.first().split(","), row.words[2:]
    if values[0].endswith(".tsv"):
        fillings = [line for line in table(values[0]) if all(line[k] == v for k, v in row.options.items())]
    else:
        fillings = [dict(zip(names, value.split(","))) for value in counted(values)]
    return [made for filling in fillings for inner in row.rows for made in spread(inner.filled(filling))]


def counted(values):
    for value in values:
        count = re.fullmatch(r"(\d+)\.\.(\d+)", value)
        yield from map(str, range(int(count[1]), int(count[2]) + 1)) if count else [value]


@functools.cache
def table(name):
    """The rows of a tab-separated list in art/, by the names in its first line."""
    with (ART / name).open(encoding="utf-8", newline="") as file:
        return list(csv.DictReader(file, delimiter="\t", quoting=csv.QUOTE_NONE))


def nested(row):
    row.rows = [made for inner in row.rows for made in spread(nested(inner))]
    return row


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
        importlib.import_module(path.stem)
    files = {path: rows.read(path) for path in sorted([*ART.glob("*.art"), *ART.glob("shapes/*.art")])}
    jobs = []
    for path, top in files.items():
        folder = ""
        for row in (made for given in top for made in spread(nested(given))):
            if row.word == "into":
                folder = row.first()
            elif row.word == "colours":
                drawing.learn_colours(row.rows)
            elif row.word == "shape":
                if row.first() in drawing.LIBRARY:
                    row.fail("the shape %r exists twice" % row.first())
                drawing.LIBRARY[row.first()] = row
            elif row.word in MAKERS or SIZE.fullmatch(row.first("")):
                jobs.append(Job(row, folder, path.stem))
            else:
                row.fail("neither a picture with a size (%s 64x64) nor a known first word" % row.word)
    return jobs


# ---------------------------------------------------------------- painting

def inputs():
    """Everything that can change what is painted: drawing code, recipes, the names of real files."""
    watched = [*sorted(HERE.glob("*.py")), *sorted(p for p in ART.rglob("*") if p.suffix in (".art", ".tsv"))]
    real = sorted(str(p.relative_to(RES)) for p in (RES / "asset").rglob("*") if p.is_file())
    return {str(p.relative_to(HOME)): digest(p.read_text("utf-8")) for p in watched} | {"res": digest(*real)}


class Workshop:
    """Paints into one folder. Holds what the last run painted, so that this one paints only what differs."""

    def __init__(self, target):
        self.root = pathlib.Path(target).resolve() / "res" / "asset"
        self.state_file = pathlib.Path(target).resolve() / STATE
        self.state = self.read_state()

    def read_state(self):
        try:
            return json.loads(self.state_file.read_text("utf-8"))
        except (OSError, ValueError):
            return {"inputs": {}, "jobs": {}, "files": {}}

    def untouched(self, now):
        """True when no input changed and every painted file still stands."""
        if self.state["inputs"] != now:
            return False
        found = {os.path.join(folder, name) for folder, _, names in os.walk(self.root) for name in names}
        return all(str(self.root / path) in found for path in self.state["files"])

    def make(self, job, known):
        """In a worker: draws a job's pictures as SVG and paints those that changed. -> {path: digest} of its files."""
        files, painted = {}, {}
        for output in outputs(job.row, job.folder):
            if (RES / "asset" / output.files()[0]).exists():
                continue
            paths = output.files()
            if output.digest in painted:                # the same picture in another language
                for twin, path in zip(painted[output.digest], paths):
                    shutil.copyfile(self.root / twin, self.root / path)
            elif any(known.get(p) != output.digest or not (self.root / p).exists() for p in paths):
                output.write(self.root)
            painted.setdefault(output.digest, paths)
            files.update(dict.fromkeys(paths, output.digest))
        return files

    def paint(self):
        """Brings the folder up to date and tells how many files were made or checked anew."""
        now = inputs()
        if self.untouched(now):
            return 0
        jobs, old = recipes(), self.state
        code = digest(*(name + value for name, value in now.items() if not RECIPES.fullmatch(name)),
                      *(row.recipe() for row in drawing.LIBRARY.values()), json.dumps(drawing.PALETTE))
        keys = [digest(code, job.text) for job in jobs]
        done = {key: files for key, files in old["jobs"].items()
                if all((self.root / path).exists() for path in files)}
        todo = [i for i, key in enumerate(keys) if key not in done]
        todo.sort(key=lambda i: -jobs[i].weight())
        for i, files in self.spread_work(jobs, todo):
            done[keys[i]] = files
        files, rooms = {}, {}
        for key, job in zip(keys, jobs):
            for path, value in done[key].items():
                if path in files:
                    job.row.fail("%s is painted twice" % path)
                files[path] = value
                if path.endswith(".png") and path[:-4] + ".plist" not in done[key]:
                    rooms.setdefault(job.room, []).append(path)
        files.update(self.pack(rooms, files))
        files.update(self.list_resources(files))
        for path in set(old["files"]) - set(files):
            (self.root / path).unlink(missing_ok=True)
        self.state = {"inputs": now, "jobs": {key: done[key] for key in keys}, "files": files}
        self.state_file.write_text(json.dumps(self.state), "utf-8")
        return len(todo)

    def pack(self, rooms, files):
        """Packs each room's small pictures into sheets, where one of them changed. -> {path: digest}"""
        sheets, made = resources.packs(self.root, rooms), {}
        for sheet, paths in sheets.items():
            value = digest(*(path + files[path] for path in paths))
            both = [sheet + ".plist", sheet + ".png"]
            if any(self.state["files"].get(p) != value or not (self.root / p).exists() for p in both):
                resources.save_pack(self.root, sheet, paths)
            made.update(dict.fromkeys(both, value))
        index = {"res/asset/" + path: "res/asset/%s.plist" % sheet for sheet, paths in sheets.items() for path in paths}
        return made | self.write_list("packed.json", index)

    def list_resources(self, files):
        real = [p.relative_to(RES / "asset").as_posix() for p in (RES / "asset").rglob("*") if p.is_file()]
        return self.write_list("res.json", resources.resource_table([*files, *real]))

    def write_list(self, name, content):
        text = json.dumps(content, ensure_ascii=False, indent=0) + "\n"
        self.root.mkdir(parents=True, exist_ok=True)
        (self.root / name).write_text(text, "utf-8")
        return {name: digest(text)}

    def spread_work(self, jobs, todo):
        """Works through the jobs on all cores; each process loads its fonts once."""
        import multiprocessing
        work = functools.partial(_work, self, jobs)
        if len(todo) < 4:
            yield from map(work, todo)
            return
        global _shared
        _shared = work                              # the processes inherit it instead of being sent it
        with multiprocessing.get_context("fork").Pool(min(len(os.sched_getaffinity(0)), len(todo))) as pool:
            yield from pool.imap_unordered(_inherited, todo)


def _work(workshop, jobs, i):
    return i, workshop.make(jobs[i], workshop.state["files"])


def _inherited(i):
    return _shared(i)
