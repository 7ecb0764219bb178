"""Plays skeleton files as the game does, without the game: to look at movements as strips of frames."""
import json
import math

from movements import EASES


class Puppet:
    """A skeleton file with its rig and its sheet. One that only adds movements to a figure shows that figure."""

    def __init__(self, path):
        import cairo
        about = json.loads(path.read_text("utf-8"))
        if "figure" in about:
            path = path.parent / about["figure"]
            figure = json.loads(path.read_text("utf-8"))
            about = {**figure, "movements": {**figure.get("movements", {}), **about["movements"]}}
        rig = json.loads((path.parent / about["rig"]).read_text("utf-8")) if "rig" in about else {}
        sheet = json.loads(path.with_suffix(".plist").read_text("utf-8"))
        self.picture = cairo.ImageSurface.create_from_png(str(path.parent / sheet["picture"]))
        self.frames, self.size = sheet["frames"], about["size"]
        self.bones = rig.get("bones", []) + about.get("bones", [])
        self.slots = about["slots"]
        self.movements = {**rig.get("movements", {}), **about.get("movements", {})}

    def draw(self, canvas, movement, frame, density=2):
        """Draws one frame with the feet at 0,0 of a cairo context, one unit a point."""
        import cairo
        made = self.movements[movement]
        places = self.places(made.get("bones", {}), frame)
        for slot in self.slots:
            key = last_key(made.get("slots", {}).get(slot["name"], []), frame)
            shown = key.get("show", slot["frame"])
            a, b, c, d, _, _ = place = places[slot["bone"]]
            if not shown or a * d == b * c:     # whatever is squeezed to nothing can't be drawn
                continue
            x, y, width, height = self.frames[shown]["at"]
            left, top = self.frames[shown]["offset"]
            canvas.save()
            canvas.transform(cairo.Matrix(*place))
            canvas.rotate(math.radians(slot.get("turn", 0)))
            canvas.scale(1 / density, 1 / density)
            canvas.translate(left - slot["anchor"][0] * density, top - slot["anchor"][1] * density)
            canvas.set_source_surface(self.picture, -x, -y)
            canvas.rectangle(0, 0, width, height)
            canvas.clip()
            if key.get("add"):
                canvas.set_operator(cairo.OPERATOR_ADD)
            canvas.paint_with_alpha(track(made.get("slots", {}).get(slot["name"], []), frame, "opacity", slot.get("opacity", 255)) / 255)
            canvas.restore()

    def places(self, tracks, frame):
        found = {"": (1, 0, 0, 1, 0, 0)}
        for bone in self.bones:
            keys = tracks.get(bone["name"], [])
            x, y = (rest + moved for rest, moved in zip(bone["at"], track(keys, frame, "at", [0, 0])))
            angle = math.radians(bone.get("turn", 0) + track(keys, frame, "turn", 0))
            wide, high = (a * b for a, b in zip(bone.get("scale", [1, 1]), track(keys, frame, "scale", [1, 1])))
            a, b, c, d, e, f = found[bone.get("parent", "")]
            cos, sin = math.cos(angle), math.sin(angle)
            found[bone["name"]] = ((a * cos + c * sin) * wide, (b * cos + d * sin) * wide, (c * cos - a * sin) * high,
                                   (d * cos - b * sin) * high, a * x - c * y + e, b * x - d * y + f)
        return found


def last_key(keys, frame):
    return next((key for key in reversed(keys) if key["frame"] <= frame), {})


def track(keys, frame, name, rest):
    """A value between two keys; what a key leaves out is at rest."""
    if not keys:
        return rest
    after = next((i for i, key in enumerate(keys) if key["frame"] > frame), None)
    if after is None or after == 0:
        return keys[-1 if after is None else 0].get(name, rest)
    a, b = keys[after - 1], keys[after]
    share = EASES[a.get("ease", "line")]((frame - a["frame"]) / (b["frame"] - a["frame"]))
    begin, end = a.get(name, rest), b.get(name, rest)
    if isinstance(rest, list):
        return [p + (q - p) * share for p, q in zip(begin, end)]
    return begin + (end - begin) * share
