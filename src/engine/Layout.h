#pragma once

#include "base/Value.h"
#include "engine/Node.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

/// Reads widget trees from short JSON files, written by hand. The first key of an entry says what it is and
/// which style it has; everything a style sheet says can be said, or said otherwise, in the entry:
///
///     {"styles": "res/asset/common/json/styles.json",
///      "size": [960, 640],
///      "children": [
///        {"panel": "window", "name": "Window", "at": [480, 320], "size": [640, 410], "children": [
///          {"label": "title", "name": "Title", "at": [320, 380], "text": {"CN": "选择服务器", "EN": "Choose
///          a server"}},
///          {"repeat": 8, "columns": 2, "at": [24, 300], "step": [290, 65],
///           "cell": {"panel": "row", "name": "Server#", "size": [278, 56], "children": [...]}},
///          {"button": "gold", "name": "OkBtn", "at": [320, 40], "text": "@ok"}]}]}
///
/// Kinds: node, panel, image, button, label, digits, strip, rich, bar, slider, check, edit, scroll, list,
/// page, clip, skeleton, particles, layer, and "template": a part defined under "templates" in the file or
/// its style sheet. Common keys: name, tag, at, size, anchor, scale, turn, opacity, color, visible, z, touch,
/// enabled, grey, children. `at` counts from the parent's lower left corner and places the anchor, which is
/// the middle unless told otherwise. A text is plain, or an object of languages, or "@key" for the text
/// source. "#" in a name of a repeated cell is its number, from 1. Styles are objects of the same keys under
/// the kind's name; a style's "like" names another it extends.
namespace layout {

/// Nothing, after one error line that names the file and the place, when it can't be read.
std::unique_ptr<Node> read(std::string_view path);
/// The same for an entry at hand.
std::unique_ptr<Node> make(const Value& entry, std::string_view styles = {});

/// "CN", "EN" or "TW".
void setLanguage(std::string language);
const std::string& language();
/// Gives the text of an "@key".
void setTextSource(std::function<std::string(const std::string& key)> source);
/// Turns a picture's key into its path, so that layouts can name pictures by key.
void setPictureSource(std::function<std::string(const std::string& key)> source);

}  // namespace layout
