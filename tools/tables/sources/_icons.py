"""Pictures that table cells name by texture id. Whoever needs an icon asks for it here with a few words of
what it shows; the painter reads them from art/items.tsv."""

PICTURES = {}       # texture id -> (key, label)
ITEMS = {}          # key -> (family, shape, colour, quality)


def picture(id, key, label):
    assert PICTURES.get(id, (key,))[0] == key, "texture id %d is taken" % id
    PICTURES[id] = (key, label)
    return str(id)


def icon(id, key, family, shape, colour, quality, label):
    """The texture id as cells hold it."""
    assert ITEMS.get(key, (family, shape, colour, quality)) == (family, shape, colour, quality), key
    ITEMS[key] = (family, shape, colour, quality)
    return picture(id, key, label)


def items_text():
    rows = [("key", "family", "shape", "colour", "quality")] + [(key, *words) for key, words in sorted(ITEMS.items())]
    return "".join("\t".join(str(cell) for cell in row) + "\n" for row in rows)
