#pragma once

#include "engine/RichText.h"

#include <memory>
#include <string>
#include <vector>

/// A text with one part that stands out. Without brackets all of it is `before`.
struct MarkedText {
    std::string before, marked, after;
};
/// Splits a text at its first pair of round brackets, which it drops: "(60)钻石" has "60" marked.
MarkedText splitMarked(const std::string& text);

/// What a VIP level gives, a line for each privilege, in the player's language.
std::vector<std::string> privilegesOf(int vipLevel);

struct MarkedStyle {
    TextStyle text, marked;
};
/// Writes such a line. Its left end stands at its position, half way up.
std::unique_ptr<RichText> markedLine(const std::string& text, const MarkedStyle& style);
