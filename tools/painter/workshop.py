"""The workshop paints on all cores, and remembers what it painted, so that the next run paints only what differs."""
import json
import multiprocessing
import os
import pathlib
import re
import shutil

import drawing
import resources
from rows import ART, HOME, RecipeError
from works import HERE, RES, digest, outputs, recipes

STATE = "painted.json"
RECIPES = re.compile(r"art/((shapes|ultimates)/)?[^/]*\.art")      # everything else that is watched may change any picture
RASTER = "tools/painter/canvas.py"
REAL = (".png", ".plist", ".xml", ".ogg")


def inputs():
    """Everything that can change what is painted: drawing code, recipes, the names of real files."""
    watched = [*HERE.glob("*.py"), *(p for p in ART.rglob("*") if p.suffix in (".art", ".tsv"))]
    return {p.relative_to(HOME).as_posix(): digest(p.read_text("utf-8")) for p in sorted(watched)} | {"res": digest(*real_files())}


def real_files():
    return sorted(p.relative_to(RES / "asset").as_posix() for p in (RES / "asset").rglob("*") if p.is_file())


def stem(path):
    return path.removesuffix(".slice.json").rsplit(".", 1)[0]


class Workshop:
    """Paints into one folder. Each recipe has a key made of all it depends on; each file the digest of what it shows."""

    def __init__(self, target):
        self.target = pathlib.Path(target).resolve()
        self.root = self.target / "res" / "asset"
        self.real = real_files()
        self.replaced = {stem(path) for path in self.real if path.endswith(REAL)}
        try:
            self.state = json.loads((self.target / STATE).read_text("utf-8"))
        except (OSError, ValueError):
            self.state = {"inputs": {}, "jobs": {}, "files": {}}

    def paint(self):
        """Brings the folder up to date and tells how many recipes were worked on."""
        now = inputs()
        if self.state["inputs"] == now and self.stands(self.state["files"]):
            return 0
        if self.state["inputs"].get(RASTER) != now[RASTER]:
            self.state["files"] = dict.fromkeys(self.state["files"])    # the same drawings may now give other pixels
        jobs = recipes()
        general = digest(*(name + value for name, value in now.items() if name != "res" and not RECIPES.fullmatch(name)),
                         *(row.recipe() for row in drawing.LIBRARY.values()), json.dumps(drawing.PALETTE))
        keys = [digest(general, job.text) for job in jobs]
        done = {key: files for key, files in self.state["jobs"].items() if key in keys and self.stands(files)}
        todo = sorted((i for i, key in enumerate(keys) if key not in done), key=lambda i: -jobs[i].weight())
        # if this run breaks off, the next one must paint these files again: so only their names are remembered, not their content
        begun = {RASTER: now[RASTER]}
        self.remember(begun, done, dict.fromkeys(self.state["files"]) | together(done))
        faults = {}
        for i, files, fault, shared in on_all_cores(lambda i: (i, *self.make(jobs[i])), todo):
            if fault:
                users = faults.setdefault(fault, [])
                users += ["%s: %s" % (jobs[i].row.where, jobs[i].row.word)] if shared else []
            else:
                done[keys[i]] = files
        if faults:
            self.remember(begun, done, self.state["files"] | together(done))       # a recipe with a fault hasn't written its files
            raise RecipeError("\n".join(told(fault, sorted(users)) for fault, users in sorted(faults.items())))
        files, rooms = {}, {}
        for job, made in ((job, done[key]) for key, job in zip(keys, jobs)):
            for path, value in made.items():
                if path in files:
                    job.row.fail("%s is painted twice" % path)
                files[path] = value
                if path.endswith(".png") and stem(path) not in self.replaced and stem(path) + ".plist" not in made:
                    rooms.setdefault(job.room, []).append(path)
        files.update(self.pack(rooms, files))
        files.update(self.write_list("res.json", resources.resource_table([*files, *self.real])))
        for path in set(self.state["files"]) | set(files):
            if path not in files or stem(path) in self.replaced:
                (self.root / path).unlink(missing_ok=True)
        self.state = self.remember(now, {key: done[key] for key in keys}, files)
        return len(todo)

    def stands(self, files):
        """True when all these files are there, or a real one in their place."""
        return all(stem(path) in self.replaced or (self.root / path).exists() for path in files)

    def remember(self, now, jobs, files):
        state = {"inputs": now, "jobs": jobs, "files": files}
        self.target.mkdir(parents=True, exist_ok=True)
        (self.target / STATE).write_text(json.dumps(state), "utf-8")
        return state

    def make(self, job):
        """Draws a recipe's pictures and paints those that look different now. -> {path: digest} of its files, its fault, and
        whether the fault lies in something that the recipe only uses."""
        try:
            return self.painted(job), None, False
        except RecipeError as fault:
            return {}, str(fault), fault.where not in job.row.places()

    def painted(self, job):
        files, painted = {}, {}
        for output in outputs(job.row, job.folder):
            paths = output.files()
            if output.digest in painted:                # the same picture in another language
                for twin, path in zip(painted[output.digest], paths):
                    (self.root / path).parent.mkdir(parents=True, exist_ok=True)
                    shutil.copyfile(self.root / twin, self.root / path)
            elif not self.kept(paths, output.digest):
                output.write(self.root)
            painted.setdefault(output.digest, paths)
            files.update(dict.fromkeys(paths, output.digest))
        return files

    def kept(self, paths, value):
        return all(self.state["files"].get(path) == value and (self.root / path).exists() for path in paths)

    def pack(self, rooms, files):
        """Packs each room's small pictures into sheets, where one of them changed. -> {path: digest}"""
        sheets = resources.packs(self.root, rooms)
        values = {sheet: digest(*(path + files[path] for path in paths)) for sheet, paths in sheets.items()}
        both = {sheet: [sheet + ".plist", sheet + ".png"] for sheet in sheets}
        changed = [sheet for sheet in sheets if not self.kept(both[sheet], values[sheet])]
        for _ in on_all_cores(lambda sheet: resources.save_pack(self.root, sheet, sheets[sheet]), changed):
            pass
        index = {"res/asset/" + path: "res/asset/%s.plist" % sheet for sheet, paths in sheets.items() for path in paths}
        return {path: values[sheet] for sheet in sheets for path in both[sheet]} | self.write_list("packed.json", index)

    def write_list(self, name, content):
        text = json.dumps(content, ensure_ascii=False, indent=0) + "\n"
        self.root.mkdir(parents=True, exist_ok=True)
        (self.root / name).write_text(text, "utf-8")
        return {name: digest(text)}


def told(fault, users):
    """A fault, and if it lies in a shared shape, a few of the recipes that use the shape."""
    more = ["and %d more" % (len(users) - 3)] if len(users) > 3 else []
    return fault + ("\n    used by " + ", ".join(users[:3] + more) if users else "")


def together(done):
    """All files of some jobs with their digests."""
    return {path: value for files in done.values() for path, value in files.items()}


def on_all_cores(function, items):
    """The results for all items, as they come. The processes inherit the function, and each loads its fonts once."""
    if len(items) < 3:
        yield from map(function, items)
        return
    count = min(len(os.sched_getaffinity(0)), len(items))
    with multiprocessing.get_context("fork").Pool(count, _begin, (function,)) as pool:
        yield from pool.imap_unordered(_call, items)


def _begin(function):
    global _function
    _function = function


def _call(item):
    return _function(item)
