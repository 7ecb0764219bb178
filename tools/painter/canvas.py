"""From SVG to picture files: PNG with its density, and sheets that pack many pictures."""
import functools
import json
import struct
import zlib

DENSITY = 2          # pixels a point of everything that says nothing else
UNSEEN = 3           # so much a colour may differ, of 255, before somebody could see it
LARGE = 60000        # pixels; of a larger picture that flashes past, three quarters of them to each side are enough


def image(svg):
    """An SVG as a PIL picture."""
    import cairo
    import gi
    gi.require_version("Rsvg", "2.0")
    from gi.repository import Rsvg
    from PIL import Image
    handle = Rsvg.Handle.new_from_data(svg.encode())
    found, width, height = handle.get_intrinsic_size_in_pixels()
    surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, round(width), round(height))
    view = Rsvg.Rectangle()
    view.x, view.y, view.width, view.height = 0, 0, width, height
    handle.render_document(cairo.Context(surface), view)
    surface.flush()
    return Image.frombuffer("RGBA", (surface.get_width(), surface.get_height()), bytes(surface.get_data()),
                            "raw", "BGRa", surface.get_stride(), 1)


def changed(usual, other):
    """What of a picture differs from the usual one, with a rim that hides the seam when it is laid over that."""
    from PIL import Image, ImageChops, ImageFilter
    most = functools.reduce(ImageChops.lighter, ImageChops.difference(usual, other).split())
    if not most.getbbox():
        return Image.new("RGBA", (1, 1))
    mask = most.point(lambda v: 255 if v > 6 else 0).filter(ImageFilter.MaxFilter(5))
    return Image.composite(other, Image.new("RGBA", other.size), mask)


def stored(picture):
    """The rows of a picture as a PNG holds them, each behind the number of its way. Of the five ways only those three are taken that the
    game reads fast: bytes as they are, and less by their neighbour to the left or by the one in the row before."""
    import numpy
    rows = numpy.asarray(picture.convert("RGBA")).reshape(picture.height, -1)
    left, before = rows.copy(), rows.copy()
    left[:, 4:] -= rows[:, :-4]
    before[1:] -= rows[:-1]
    ways = numpy.stack([rows, left, before])
    smallest = numpy.abs(ways.view(numpy.int8).astype(numpy.int16)).sum(2).argmin(0)
    return numpy.hstack([smallest[:, None].astype(numpy.uint8), ways[smallest, numpy.arange(picture.height)]]).tobytes()


def save(picture, path, density=DENSITY):
    """Writes a PNG that says how many pixels make a point."""
    a_metre = round(72 * density / .0254)
    parts = {b"IHDR": struct.pack(">II5B", *picture.size, 8, 6, 0, 0, 0), b"pHYs": struct.pack(">IIB", a_metre, a_metre, 1),
             b"IDAT": zlib.compress(stored(picture)), b"IEND": b""}
    path.parent.mkdir(parents=True, exist_ok=True)
    path.write_bytes(b"\x89PNG\r\n\x1a\n" + b"".join(
        struct.pack(">I", len(data)) + kind + data + struct.pack(">I", zlib.crc32(kind + data)) for kind, data in parts.items()))


def pack(sizes, widest=2048, gap=2):
    """Places boxes in as little room as it finds: [(x, y)] for [(width, height)], and the size of the whole."""
    area = sum((w + gap) * (h + gap) for w, h in sizes)
    least = max(w for w, h in sizes) + 2 * gap
    rooms = {min(widest, max(least, int(area ** .5 * percent / 100))) for percent in range(60, 161, 2)}
    highest, longest, largest = lambda box: (box[1], box[0]), lambda box: (max(box), min(box)), sum
    places, size = min((stack(sizes, room, gap, rank) for room in sorted(rooms) for rank in (highest, longest, largest)),
                       key=lambda packed: packed[1][0] * packed[1][1])
    # A software driver builds other programs for sides that are powers of two, and the frame that needs one first is late.
    return places, tuple(side + (side & (side - 1) == 0) for side in size)


def stack(sizes, room, gap, rank):
    """Lays boxes on each other in a room of some width, those of the highest rank first, each where its top ends lowest."""
    places, ground = [None] * len(sizes), [(gap, gap, room - gap)]      # the ground's steps: x, height, width
    for i in sorted(range(len(sizes)), key=lambda i: rank(sizes[i]), reverse=True):
        width, height = sizes[i][0] + gap, sizes[i][1] + gap
        level, x = min((max(y for left, y, wide in ground if left < at + width and left + wide > at), at)
                       for at, _, _ in ground if at + width <= room)
        places[i] = (x, level)
        end, steps = x + width, [(x, level + height, width)]
        for left, y, wide in ground:
            if left < x:
                steps.append((left, y, min(wide, x - left)))
            if left + wide > end:
                steps.append((max(left, end), y, left + wide - max(left, end)))
        ground = sorted(steps)
    return places, (room, max(y for _, y, _ in ground))


def framed(picture, line=1):
    """The box of what is drawn in a picture, and a clear line round it, without which its edges would be jagged where the game turns
    it. The line may lie beyond the picture, but not at a side that is drawn from end to end: something else may join on there."""
    if not picture.getbbox():       # nothing is drawn; other pictures hang on it
        return 0, 0, 1, 1
    left, top, right, low = picture.getbbox()
    drawn = picture.getchannel("A")

    def clear(side, inside):
        return line * (inside or drawn.crop(side).getextrema()[0] == 0)
    return (left - clear((left, top, left + 1, low), left > 0), top - clear((left, top, right, top + 1), top > 0),
            right + clear((right - 1, top, right, low), right < picture.width),
            low + clear((left, low - 1, right, low), low < picture.height))


def thrifty(picture, fleeting):
    """The picture with as few pixels as it needs to look the same: soft light needs hardly any. What is fleeting is only seen while
    it moves."""
    from PIL import Image, ImageChops
    whole = picture.convert("RGBa")                 # as the game draws it
    for part in (4, 2):
        small = whole.resize([-(-side // part) for side in picture.size], Image.BOX)
        if max(most for _, most in ImageChops.difference(small.resize(picture.size, Image.BILINEAR), whole).getextrema()) <= UNSEEN:
            return small.convert("RGBA")
    if not fleeting or picture.width * picture.height < LARGE:
        return picture
    return whole.resize([-(-side * 3 // 4) for side in picture.size], Image.HAMMING).convert("RGBA")


def save_sheet(pictures, path, slices, density=DENSITY, light=False, fleeting=False):
    """Packs {name: picture} into path.png and path.plist; what has a slice keeps its empty border, so that both fit together. What is
    light may have fewer pixels in the sheet than it is drawn with."""
    from PIL import Image
    names = list(pictures)
    boxes = [(0, 0, *pictures[name].size) if name in slices else framed(pictures[name], 2 if light else 1) for name in names]
    parts = [pictures[name].crop(box) for name, box in zip(names, boxes)]
    kept = [thrifty(part, fleeting) if light and name not in slices else part for name, part in zip(names, parts)]
    places, size = pack([part.size for part in kept])
    sheet, frames = Image.new("RGBA", size), {}
    for name, box, part, small, place in zip(names, boxes, parts, kept, places):
        sheet.paste(small, place)
        frames[name] = {"at": [*place, *small.size], "size": list(pictures[name].size), "offset": list(box[:2])}
        if small.size != part.size:
            frames[name]["drawn"] = list(part.size)
        if name in slices:
            frames[name]["slice"] = slices[name]
    save(sheet, path.with_suffix(".png"), density)
    lines = ",\n".join("  %s: %s" % (json.dumps(name), json.dumps(frame)) for name, frame in frames.items())
    path.with_suffix(".plist").write_text(
        '{"picture": "%s", "frames": {\n%s\n}}\n' % (path.with_suffix(".png").name, lines), "utf-8")


def size_of(path):
    """Width, height and pixels a point of a PNG, without reading the picture."""
    with path.open("rb") as file:
        file.seek(16)
        width, height = struct.unpack(">II", file.read(8))
        file.seek(33)
        head = file.read(200)
    at = head.find(b"pHYs")
    density = round(struct.unpack(">I", head[at + 4:at + 8])[0] * .0254) / 72 if at >= 0 else 1
    return width, height, density
