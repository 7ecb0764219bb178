#pragma once

#include "base/Value.h"
#include "engine/Node.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

/// Reads trees of widgets from JSON files that are written by hand. One key of an entry names the kind of widget, and
/// its value names a style. The entry can say everything that a style says, and then the entry counts:
///
///     {"styles": "res/asset/common/json/styles.json",
///      "size": [960, 640],
///      "children": [
///        {"panel": "window", "name": "Window", "at": [480, 320], "size": [640, 410], "children": [
///          {"label": "title", "name": "Title", "at": [320, 380],
///           "text": {"CN": "选择服务器", "EN": "Choose a server"}},
///          {"repeat": 8, "columns": 2, "at": [170, 300], "step": [290, 65],
///           "cell": {"panel": "row", "name": "Server#", "size": [278, 56], "children": [...]}},
///          {"button": "gold", "name": "ClaimBtn", "at": [320, 40], "text": "@str_task_claim"}]}]}
///
/// Every kind has these keys: name, tag, at, size, anchor, scale (one number or two), turn, opacity, color, visible, z,
/// touch, reach (the points by which a finger may miss it), exit (whether it leads out of its screen), enabled, grey,
/// additive, children. `at` places the anchor, and counts from the parent's lower left corner. Without `at` a widget
/// stands in the middle of its parent, and without `anchor` its anchor is its own middle. The lower left corner of the
/// outermost entry stands at 0, 0.
///
///     node
///     panel      picture | fill (a colour, or [from, to, [x, y]] towards a side), clip, order (free, column,
///                row), spacing, border (one or [left, top, right, bottom])
///     image      picture (or named in place of the style), slice, repeat
///     label      text, font (size), face (file), outline (width or [width, colour]), bold, wrap (width), line
///                (points between lines), shrink (whether it shrinks to fit its size; true), align ("left top",
///                "center", ...; without it, the text stands at the side where the anchor is)
///     button     picture, pressed, disabled, text, caption (keys of a label), sink, grow, bright
///     digits     picture (prefix), text, spacing       strip   picture, text, character (size), first
///     rich       width, line, align, parts: texts, or {"text", keys of a label}, {"picture", "scale"}, {"cell"}
///     bar        picture, ground, percent, way (right, left, up, down, clockwise, counterclockwise)
///     slider     picture, filling, knob, percent       check   picture, mark, selected
///     edit       picture, text, hint, longest, password, numeric, caption (keys of a label)
///     scroll     way (none, vertical, horizontal, both), inner (size), bounce, inertia, knob,
///                ground (of the scroll bar)
///     list       as scroll, spacing (between rows, or [columns, rows]), columns, cell (the template)
///     page       as scroll; children are pages
///     clip       corner (radius) or mask (an entry), threshold, inverted     layer   priority, swallow
///     skeleton   picture (file), play, speed           particles   picture (file), duration
///     template   a part that is defined under "templates" in the file or its style sheet; "with" changes what stands
///                in it, by names: {"template": "window", "with": {"Title": {"text": "Purse"}}}
///
/// A picture is a path, or a key such as "comm_gold", for which the picture source knows the path.
///
/// A text is plain, or an object with a text for each language ("TW" only where it says something else than "CN"), or
/// "@key" for the text source. `repeat` makes so many cells: `columns` says how many stand in a row, and `step` how far
/// the next one is to the right and down. A "#" in a name inside a repeated cell becomes the cell's number, from 1.
///
/// A style sheet holds the styles of each kind by name, and "templates". "like" in a style names another style that it
/// extends. The style "" is for entries that name none.
namespace layout {

/// Gives nothing, after one error line, when the file is no layout. Faults inside a layout, missing pictures included,
/// are told in one error line that names the file and up to five places. The rest of the layout stands, with an empty
/// node for what can't be made.
std::unique_ptr<Node> read(std::string_view path);
/// Makes widgets from an entry that the program has put together itself.
std::unique_ptr<Node> make(const Value& entry, std::string_view styles = {});

/// Sets the language of texts: "CN", "EN" or "TW".
void setLanguage(std::string language);
const std::string& language();
/// Sets the function that gives the text of an "@key".
void setTextSource(std::function<std::string(const std::string& key)> source);
/// Sets the function that writes a Chinese text in traditional characters. It serves texts without words of their own
/// for "TW".
void setTraditional(std::function<std::string(std::string_view chinese)> writer);
/// Sets the function that turns a picture's key into its path, so that layouts can name pictures by key.
void setPictureSource(std::function<std::string(const std::string& key)> source);

}  // namespace layout
