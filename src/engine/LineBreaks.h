#pragma once

#include <cstddef>
#include <vector>

/// A character that is to be put into a line, or a picture or node that takes the place of one.
struct Unit {
    char32_t character;
    float width;
};
/// The character of a picture or a node. Lines may break on both sides of it.
constexpr char32_t kThing = 0xFFFC;

/// Finds where the lines of a text begin. A line breaks after each '\n', and between words or Han characters when it
/// would be wider than `width`; a width of 0 sets no limit. No line begins with closing punctuation or ends with an
/// opening one, and no Han character stands alone on a text's last line. A word that is too long for a line breaks
/// anywhere. Spaces at a line's end need no room.
std::vector<std::size_t> lineStarts(const std::vector<Unit>& units, float width);
/// Finds as many lines as `lineStarts`, but all about equally long, so that no single word is left on the last one.
/// Texts that stand in the middle look best so.
std::vector<std::size_t> evenLineStarts(const std::vector<Unit>& units, float width);
/// The width of the units from `begin` to `end`, without the spaces and the '\n' at its end.
float lineWidth(const std::vector<Unit>& units, std::size_t begin, std::size_t end);
