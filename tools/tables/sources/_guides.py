"""Single actions of the tutorial, as columns of the guide tables.

Arrows and hands wait until the player does what they point at, and let no other touch through. So where the screen behind may
look different each time (after a battle, in a window that may open another), the guide waits without an arrow.

A hint that points or waits has a name. src/tutorial/DMGameGuide.cpp knows the place of each, and the screens report by it that
the player did what the hint asks for: GameGuideM::stepUpdate("MaxAmount"). A line needs a name only when a place shines while it
is read."""
from ._ids import CAST

ABOVE, BELOW, LEFT, RIGHT = 1, 2, 3, 4                  # where an arrow stands, seen from its target
CIRCLE, SQUARE, RECTANGLE = 1, 2, 3                     # the hole in the dark around the target
SPRITE, SPRITE_LEFT, CAPTAIN, CAPTAIN_RAISED = 0, 1, 1, 3   # who speaks; a raised box leaves the lower part free


def _action(kind, shape, place, name, text="", text_en=""):
    return {"ContextType": kind, "Shape": shape, "NpcMenuPos": place, "Context": text, "Context_EN": text_en, "Name": name}


def named(text, text_en):
    """{7} stands for the name of hero 7."""
    for number, kind in CAST.items():
        text, text_en = text.replace("{%d}" % number, kind.name_cn), text_en.replace("{%d}" % number, kind.name_en)
    return text, text_en


def say(text, text_en, who=SPRITE, hole=0, name=""):
    return _action(0, hole, who, name, *named(text, text_en))


def point(name, place, hole):
    return _action(1, hole, place, name)


def drag(name, hole):
    """A hand shows the way from one place to another, and waits until the player has done it."""
    return _action(3, hole, 0, name)


def explain(name, text, text_en, place, hole):
    return _action(2, hole, place, name, text, text_en)


def wait(name):
    return _action(10, 0, 2, name)


def back(name):
    """An arrow at the button that leaves a screen."""
    return point(name, BELOW, SQUARE)


ASK_NAME = _action(10, 0, 0, "AskName")
END = _action(9, 0, 0, "")
END_IN_CITY = _action(9, 0, 0, "EndInCity")                 # closes all windows
MENU = point("Menu", ABOVE, SQUARE)
HEROES = point("Heroes", LEFT, CIRCLE)
FORMATION = point("Formation", LEFT, CIRCLE)


def numbered(outside, inside):
    """The actions of a guide: first those in the city, then those in the feature's window."""
    for n, (action, within) in enumerate([(a, 0) for a in outside] + [(a, 1) for a in inside], 1):
        yield {"Idx": n, "InOutFlag": within, **action}
