"""Reads recipes: plain rows, one thing a line, what belongs to it indented by two blanks below it.

    comm_potion 64x64                       a word, then what it needs
      part red line=0 M12 38C19 34 26 42     options are name=value
      text white 14 : 药水 | Potion | 藥水    after " : " stands text, one for each language

A line that begins with "# " is a comment; a line that ends with a backslash goes on in the next.
"""
import contextlib
import csv
import functools
import pathlib
import re
import traceback

HOME = pathlib.Path(__file__).resolve().parent.parent.parent
ART = HOME / "art"
PAINTED = HOME / "build" / "painted"      # where the build has everything painted to
OPTION = re.compile(r"[a-z][\w-]*=")
LANGUAGES = ("cn", "en", "tw")


class RecipeError(Exception):
    """A row that can't be painted; its text begins with file and line, and "where" is these alone."""

    def __init__(self, text, where=None):
        super().__init__(text)
        self.where = where


class Row:
    """One line of a recipe: its first word, the other words, its options, its text and the rows below it."""
    __slots__ = ("word", "words", "options", "text", "rows", "where", "asked")

    def __init__(self, line, where):
        self.where = where
        head, _, text = (line + " ").partition(" : ")
        tokens = head.split()
        self.word, self.text = tokens[0], text.strip()
        self.words = [t for t in tokens[1:] if not OPTION.match(t)]
        self.options = dict(t.split("=", 1) for t in tokens[1:] if OPTION.match(t))
        self.rows = []
        self.asked = set()          # the options that somebody wanted to know: a misspelt one is never among them

    def fail(self, problem):
        raise RecipeError("%s: %s: %s" % (self.where, self.word, problem), self.where)

    def places(self):
        """File and line of this row and of all below it."""
        yield self.where
        for row in self.rows:
            yield from row.places()

    @contextlib.contextmanager
    def understood(self, about):
        """Whoever makes something of the row does it in here. What goes wrong is told with the row's line and with what its word
        expects; so is an option that nobody asked for."""
        about = "\n    " + (about or "").strip()
        try:
            yield
        except RecipeError:
            raise
        except Exception as error:
            missing = isinstance(error, IndexError) or error.args == (None,)
            problem = "something is missing" if missing else "there is no %r" % error.args if isinstance(error, KeyError) else error
            place = [frame for frame in traceback.extract_tb(error.__traceback__) if frame.filename.startswith(str(HOME))][-1]
            self.fail("%s (%s:%d)%s" % (problem, pathlib.Path(place.filename).name, place.lineno, about))
        unknown = self.options.keys() - self.asked
        if unknown:
            self.fail("%s= means nothing here%s" % ("=, ".join(sorted(unknown)), about))

    def first(self, default=None):
        return self.words[0] if self.words else default

    def place(self, begin=1):
        """Everything after the first words, as it stood: mostly a shape."""
        return " ".join(self.words[begin:])

    def numbers(self, name, default=()):
        value = self.option(name)
        return [float(v) for v in value.split(",")] if value is not None else list(default)

    def number(self, name, default=0):
        return self.numbers(name, [default])[0]

    def option(self, name, default=None):
        self.asked.add(name)
        return self.options.get(name, default)

    def has(self, name):
        """Whether the row says so, as a word or as an option."""
        self.asked.add(name)
        return name in self.words or name in self.options

    def pairs(self):
        """All options, for a word whose options are names that recipes choose."""
        self.asked.update(self.options)
        return self.options

    def texts(self, language):
        """The text for a language; what gives only one serves all, the second and third stand in for each other."""
        if not self.text:
            self.fail("its text is missing, after a colon with a blank on both sides")
        parts = [part.strip() for part in self.text.split(" | ")]
        index = LANGUAGES.index(language)
        return parts[index] if index < len(parts) else parts[0]

    def recipe(self, depth=0):
        """The row and all below it as text again: equal texts paint equal pictures."""
        own = " ".join([self.word, *self.words, *("%s=%s" % o for o in self.options.items()), ":", self.text])
        return "\n".join(["  " * depth + own, *(row.recipe(depth + 1) for row in self.rows)])

    def rest(self, begin):
        """What follows the first words, as a row of its own: a short recipe stands in one line."""
        row = Row.__new__(Row)
        row.where, row.word, row.words = self.where, self.words[begin], self.words[begin + 1:]
        row.options, row.text, row.rows, row.asked = self.options, self.text, self.rows, self.asked
        return row

    def filled(self, values):
        """A copy in which {name} is replaced by its value."""
        def fill(text):
            return re.sub(r"{(\w+)}", lambda m: str(values.get(m[1], m[0])), text)
        copy = Row.__new__(Row)
        copy.where, copy.word, copy.text = self.where, fill(self.word), fill(self.text)
        copy.words = [fill(w) for w in self.words]
        copy.options, copy.asked = {k: fill(v) for k, v in self.options.items()}, set()
        copy.rows = [row.filled(values) for row in self.rows]
        return copy


def spread(row):
    """The row with all its repetitions written out.
    each NAME in A B C: repeats the rows below it with {NAME} filled; 0..9 counts, a,b with 1,x 2,y fills two names.
    each row in LIST.tsv: fills the columns of a list in art/; COLUMN=VALUE takes only the rows that have it."""
    if row.word != "each":
        row.rows = [made for inner in row.rows for made in spread(inner)]
        return [row]
    with row.understood(spread.__doc__):
        names, values = row.first().split(","), row.words[2:]
        if values[0].endswith(".tsv"):
            fillings = [line for line in table(values[0]) if all(line[k] == v for k, v in row.pairs().items())]
        else:
            fillings = [dict(zip(names, value.split(","), strict=True)) for value in counted(values)]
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


def read(name):
    """All rows of a file in art/ that stand at the left edge, with those below them inside, repetitions written out."""
    path = ART / name
    top, open_rows, pending, begin = [], [], "", 1
    for number, line in enumerate(path.read_text("utf-8").splitlines(), 1):
        begin = begin if pending else number
        line = pending + (line.strip() if pending else line.rstrip())
        pending = ""
        if line.endswith("\\"):
            pending = line[:-1]
            continue
        stripped = line.lstrip()
        if not stripped or stripped == "#" or stripped.startswith("# "):
            continue
        depth, odd = divmod(len(line) - len(stripped), 2)
        row = Row(stripped, "%s:%d" % (path.relative_to(HOME), begin))
        if odd or "\t" in line or depth > len(open_rows):
            row.fail("what belongs to a row stands two blanks further in")
        (open_rows[depth - 1].rows if depth else top).append(row)
        open_rows[depth:] = [row]
    return [made for row in top for made in spread(row)]
