"""From SVG to picture files: PNG with its density, and sheets that pack many pictures."""
import io
import json
import struct

DENSITY = 2          # pixels a point of everything that says nothing else


def drawn(svg):
    """An SVG as a cairo picture."""
    import cairo
    import gi
    gi.require_version("Rsvg", "2.0")
    from gi.repository import Rsvg
    handle = Rsvg.Handle.new_from_data(svg.encode())
    found, width, height = handle.get_intrinsic_size_in_pixels()
    surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, round(width), round(height))
    view = Rsvg.Rectangle()
    view.x, view.y, view.width, view.height = 0, 0, width, height
    handle.render_document(cairo.Context(surface), view)
    surface.flush()
    return surface


def image(svg):
    """An SVG as a PIL picture."""
    from PIL import Image
    surface = drawn(svg)
    return Image.frombuffer("RGBA", (surface.get_width(), surface.get_height()), bytes(surface.get_data()),
                            "raw", "BGRa", surface.get_stride(), 1)


def save(picture, path, density=DENSITY):
    """Writes a PNG that says how many pixels make a point."""
    data = io.BytesIO()
    picture.save(data, "png", compress_level=4, dpi=(72 * density, 72 * density))
    path.parent.mkdir(parents=True, exist_ok=True)
    path.write_bytes(data.getvalue())


def pack(sizes, widest=2048, gap=2):
    """Places boxes on as few rows as fit: [(x, y)] for [(width, height)], and the size of the whole."""
    order = sorted(range(len(sizes)), key=lambda i: (-sizes[i][1], -sizes[i][0], i))
    area = sum((w + gap) * (h + gap) for w, h in sizes)
    room = min(widest, max([w for w, h in sizes] + [int(area ** .5 * 1.1)]) + 2 * gap)
    places, x, y, row = [None] * len(sizes), gap, gap, 0
    for i in order:
        width, height = sizes[i]
        if x + width + gap > room and x > gap:
            x, y, row = gap, y + row + gap, 0
        places[i] = (x, y)
        x, row = x + width + gap, max(row, height)
    return places, (room, y + row + gap)


def save_sheet(pictures, path, slices, density=DENSITY):
    """Packs {name: picture} into path.png and path.plist; what has a slice keeps its empty border, so that both fit together."""
    from PIL import Image
    names = list(pictures)
    boxes = [None if name in slices else pictures[name].getbbox() for name in names]
    boxes = [box or (0, 0, *pictures[name].size) for box, name in zip(boxes, names)]
    places, size = pack([(x1 - x0, y1 - y0) for x0, y0, x1, y1 in boxes])
    sheet, frames = Image.new("RGBA", size), {}
    for name, box, (x, y) in zip(names, boxes, places):
        sheet.paste(pictures[name].crop(box), (x, y))
        frames[name] = {"at": [x, y, box[2] - box[0], box[3] - box[1]], "size": list(pictures[name].size), "offset": list(box[:2])}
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
    density = round(struct.unpack(">I", head[at + 4:at + 8])[0] * .0254 / 72) if at >= 0 else 1
    return width, height, max(1, density)
