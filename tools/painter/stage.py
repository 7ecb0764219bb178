"""Figures in pictures that are more than a figure: the log-in picture, the loading bar's runners."""
import re

import cast
import figures
from drawing import word

OUTLINE, OUTLINE_OF_PORTRAITS = 3, 2.2


@word
def figure(row, pen):
    """figure KEY x,y: somebody of the cast with the feet at x,y. scale=, mood=; a bone's name turns it: near_arm=-30, as seen
    from a limb that hangs down; lift= moves the body up. only= some bones, without= all but some, shade= the strength of the shadow on the ground.
    The outline keeps its width at every scale."""
    x, y = map(float, row.words[1].split(","))
    scale = row.number("scale", 1)
    look = figures.looks()[row.first()]
    drawn = figures.Figure(look, row.option("mood"))
    pose = {"y": row.number("lift")}
    for name, bone in look.rig.bones.items():
        if row.has(name.replace("-", "_")):
            pose[name] = row.number(name.replace("-", "_")) - bone.turn
    bones = row.option("only").split(",") if row.has("only") else list(look.rig.bones)
    hidden = row.option("without", "").split(",")
    body = drawn.posed(pose, [name for name in bones if name not in hidden])
    shade = row.number("shade")
    ground = '<ellipse cx="%g" cy="%g" rx="%g" ry="%g" fill="#12305a" fill-opacity="%g"/>' % (x, y + 1, 66 * scale, 10 * scale, shade)
    return (ground if shade else "") + placed(drawn, body, pen, x, y, scale, OUTLINE)


@word
def portrait(row, pen):
    """portrait KEY size: head and shoulders of somebody of the cast, as they fill a square at 0,0. without= leaves out some bones of a beast."""
    size = float(row.words[1])
    drawn = figures.Figure(figures.looks()[row.first()])
    scale, (left, top, _, _) = cast.bust(drawn, cast.BADGE, cast.BADGE_FACES)
    scale *= size / cast.BADGE[0]
    return placed(drawn, cast.shoulders(drawn, row.option("without", "").split(",")), pen, -left * scale, -top * scale, scale, OUTLINE_OF_PORTRAITS)


def placed(drawn, body, pen, x, y, scale, ink):
    """A figure's drawing with its feet at x,y. The picture takes over the gradients that the figure's parts share."""
    names = {name: pen.keep(element) for element, name in drawn.shared.items()}
    body = re.sub(r"#(d\d+)\b", lambda m: "#" + names.get(m[1], m[1]), body)      # a colour may look like a name: #d08142
    return '<g transform="translate(%g %g) scale(%g)" stroke-width="%g" stroke-linecap="round" stroke-linejoin="round">%s</g>' % (
        x, y, scale, 2 * ink / scale, body)
