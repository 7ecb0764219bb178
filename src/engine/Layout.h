#pragma once

#include "base/Value.h"
#include "engine/Node.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

/// Reads widget trees from short JSON files, written by hand. One key of an entry says what it is and which
/// style it has; everything a style says can be said, or said otherwise, in the entry:
///
///     {"styles": "res/asset/common/json/styles.json",
///      "size": [960, 640],
///      "children": [
///        {"panel": "window", "name": "Window", "at": [480, 320], "size": [640, 410], "children": [
///          {"label": "title", "name": "Title", "at": [320, 380],
///           "text": {"CN": "选择服务器", "EN": "Choose a server"}},
///          {"repeat": 8, "columns": 2, "at": [170, 300], "step": [290, 65],
///           "cell": {"panel": "row", "name": "Server#", "size": [278, 56], "children": [...]}},
///          {"button": "gold", "name": "OkBtn", "at": [320, 40], "text": "@ok"}]}]}
///
/// Every kind: name, tag, at, size, anchor, scale (one or two), turn, opacity, color, visible, z, touch, reach
/// (points that touches may miss it by), enabled, grey, additive, children. `at` counts from the parent's lower
/// left corner and places the anchor, which is the middle unless told otherwise; left out, it is the parent's
/// middle. The outermost entry stands with its lower left corner at 0, 0.
///
///     node
///     panel      picture | fill (a colour, or [from, to, [x, y]] towards a side), clip, order (free, column,
///                row), spacing, border (one or [left, top, right, bottom])
///     image      picture (or named in place of the style), slice, repeat
///     label      text, font (size), face (file), outline (width or [width, colour]), bold, wrap (width), line
///                (points between lines), shrink (to its size; true), align ("left top", "center", ...; left out,
///                the text stands at the side where the anchor is)
///     button     picture, pressed, disabled, text, caption (keys of a label), sink, grow, bright
///     digits     picture (prefix), text, spacing       strip   picture, text, character (size), first
///     rich       width, line, align, parts: texts, or {"text", keys of a label}, {"picture", "scale"}, {"cell"}
///     bar        picture, ground, percent, way (right, left, up, down, clockwise, counterclockwise)
///     slider     picture, filling, knob, percent       check   picture, mark, selected
///     edit       picture, text, hint, longest, password, numeric, caption (keys of a label)
///     scroll     way (none, vertical, horizontal, both), inner (size), bounce, inertia, knob
///     list       as scroll, spacing (between rows, or [columns, rows]), columns, cell (the template)
///     page       as scroll; children are pages
///     clip       mask (an entry), threshold, inverted  layer   priority, swallow
///     skeleton   picture (file), play, speed           particles   picture (file), duration
///     template   a part defined under "templates" in the file or its style sheet
///
/// A text is plain, or an object of languages, or "@key" for the text source. "#" in a name of a repeated cell
/// is its number, from 1; `columns` counts them a row, `step` is the way to the right and down. A style sheet
/// holds, under each kind's name, its styles by name, and "templates"; a style's "like" names another it
/// extends, and the style "" is for entries that name none.
namespace layout {

/// Gives nothing, after one error line, when the file is no layout. Faults inside a layout, missing pictures included,
/// are told in one error line that names the file and up to five places. The rest of the layout stands, with an empty
/// node for what can't be made.
std::unique_ptr<Node> read(std::string_view path);
/// Makes widgets from an entry that the program has put together itself.
std::unique_ptr<Node> make(const Value& entry, std::string_view styles = {});

/// "CN", "EN" or "TW".
void setLanguage(std::string language);
const std::string& language();
/// Gives the text of an "@key".
void setTextSource(std::function<std::string(const std::string& key)> source);
/// Turns a picture's key into its path, so that layouts can name pictures by key.
void setPictureSource(std::function<std::string(const std::string& key)> source);

}  // namespace layout
