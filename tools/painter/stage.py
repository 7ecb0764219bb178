"""Figures in pictures that are more than a figure: the log-in picture, the loading bar's runners."""
import re

import figures
from drawing import word

OUTLINE = 3


@word
def figure(row, pen):
    """figure KEY x,y: somebody of the cast with the feet at x,y. scale=, mood=; a bone's name turns it: near_arm=-30, as seen
    from a limb that hangs down; lift= moves the body up. only= some bones, shade= the strength of the shadow on the ground.
    The outline keeps its width at every scale."""
    x, y = map(float, row.words[1].split(","))
    scale = row.number("scale", 1)
    look = figures.looks()[row.first()]
    drawn = figures.Figure(look, row.option("mood"))
    pose = {"y": row.number("lift")}
    for name, bone in look.rig.bones.items():
        if row.has(name.replace("-", "_")):
            pose[name] = row.number(name.replace("-", "_")) - bone.turn
    body = drawn.posed(pose, row.option("only", "").split(",") if row.has("only") else None)
    names = {name: pen.keep(element) for element, name in drawn.shared.items()}
    body = re.sub(r"#(d\d+)\b", lambda m: "#" + names[m[1]], body)
    shade = row.number("shade")
    ground = '<ellipse cx="%g" cy="%g" rx="%g" ry="%g" fill="#12305a" fill-opacity="%g"/>' % (x, y + 1, 66 * scale, 10 * scale, shade)
    return (ground if shade else "") + (
        '<g transform="translate(%g %g) scale(%g)" stroke-width="%g" stroke-linecap="round" stroke-linejoin="round">%s</g>' % (
            x, y, scale, 2 * OUTLINE / scale, body))

