#pragma once

#include <cstddef>
#include <vector>

/// A character on its way into a line, or something as wide that stands for one.
struct Unit {
    char32_t character;
    float width;
};
/// Stands for a picture or a node in a text; lines break on both sides of it.
constexpr char32_t kThing = 0xFFFC;

/// Where the lines of a text begin. They break between words and between Han characters, where the width demands it (0:
/// never) and after each '\n'. No line begins with closing punctuation or ends with an opening one; a word that is too
/// long for a line breaks anywhere. Spaces at a line's end need no room.
std::vector<std::size_t> lineStarts(const std::vector<Unit>& units, float width);
/// Of the units from `begin` to `end`, without the spaces and the '\n' at its end.
float lineWidth(const std::vector<Unit>& units, std::size_t begin, std::size_t end);
