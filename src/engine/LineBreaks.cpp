#include "engine/LineBreaks.h"

#include <algorithm>
#include <string_view>

namespace {

constexpr std::u32string_view kClosing = U"!),.:;?]}%’”…、。〉》」』】〕〗！），．：；？］｝～％·—";
constexpr std::u32string_view kOpening = U"([{‘“〈《「『【〔〖（［｛";

bool isHan(char32_t c) {
    return (c >= 0x2E80 && c < 0xA4D0) || (c >= 0xAC00 && c < 0xD7B0) || (c >= 0xF900 && c < 0xFB00) ||
           (c >= 0xFE30 && c < 0xFE50) || (c >= 0xFF00 && c < 0xFFF0) || (c >= 0x20000 && c < 0x32000) || c == kThing;
}

bool mayBreak(char32_t before, char32_t after) {
    if (after == ' ') return false;  // a space stays with the word before it
    if (before == ' ') return true;
    if (kClosing.find(after) != kClosing.npos || kOpening.find(before) != kOpening.npos) return false;
    return isHan(before) || isHan(after) || before == U'…' || before == U'—' || before == '-';
}

/// Gives a Han character that would stand alone on the last line the one before it.
void accompanyLast(std::vector<std::size_t>& starts, const std::vector<Unit>& units, std::size_t end, float width) {
    const std::size_t last = starts.back();
    if (last == 0 || last == end || units[last - 1].character == '\n' || !isHan(units[last].character)) return;
    for (std::size_t i = last + 1; i < end; ++i)
        if (mayBreak(units[i - 1].character, units[i].character)) return;
    std::size_t before = last - 1;
    while (before > starts[starts.size() - 2] && !mayBreak(units[before - 1].character, units[before].character))
        --before;
    if (before > starts[starts.size() - 2] && lineWidth(units, before, end) <= width) starts.back() = before;
}

/// The width of the widest piece that can't be broken.
float widestPiece(const std::vector<Unit>& units) {
    float widest = 0, piece = 0;
    for (std::size_t i = 0; i < units.size(); ++i) {
        if (i > 0 && mayBreak(units[i - 1].character, units[i].character)) piece = 0;
        if (units[i].character != ' ') widest = std::max(widest, piece += units[i].width);
    }
    return widest;
}

/// Finds the lines of a text that has no '\n'.
std::vector<std::size_t> evenParagraph(const std::vector<Unit>& units, float width) {
    std::vector<std::size_t> starts = lineStarts(units, width);
    const std::size_t lines = starts.size();
    float narrowest = widestPiece(units), widest = width;
    if (lines < 2 || narrowest > width) return starts;
    constexpr int kSteps = 8;  // each halves the widths that are left to try
    for (int i = 0; i < kSteps; ++i) {
        const float middle = (narrowest + widest) / 2;
        std::vector<std::size_t> tried = lineStarts(units, middle);
        if (tried.size() > lines) {
            narrowest = middle;
        } else {
            widest = middle;
            starts = std::move(tried);
        }
    }
    return starts;
}

}  // namespace

std::vector<std::size_t> lineStarts(const std::vector<Unit>& units, float width) {
    std::vector<std::size_t> starts{0};
    std::size_t chance = 0;  // the last place where the line may break
    float used = 0;
    for (std::size_t i = 0; i < units.size();) {
        if (units[i].character == '\n') {
            accompanyLast(starts, units, i, width);
            starts.push_back(++i);
            used = 0;
            continue;
        }
        const bool first = i == starts.back();
        if (!first && mayBreak(units[i - 1].character, units[i].character)) chance = i;
        const bool fits = width <= 0 || first || units[i].character == ' ' || used + units[i].width <= width + 0.01f;
        if (fits) {
            used += units[i++].width;
            continue;
        }
        if (chance > starts.back()) i = chance;
        starts.push_back(i);
        used = 0;
    }
    accompanyLast(starts, units, units.size(), width);
    return starts;
}

std::vector<std::size_t> evenLineStarts(const std::vector<Unit>& units, float width) {
    if (width <= 0) return lineStarts(units, width);
    std::vector<std::size_t> starts;
    for (auto begin = units.begin();;) {
        const auto end = std::ranges::find(begin, units.end(), U'\n', &Unit::character);
        const auto first = static_cast<std::size_t>(begin - units.begin());
        for (const std::size_t start : evenParagraph({begin, end}, width)) starts.push_back(first + start);
        if (end == units.end()) return starts;
        begin = end + 1;
    }
}

float lineWidth(const std::vector<Unit>& units, std::size_t begin, std::size_t end) {
    while (end > begin && (units[end - 1].character == ' ' || units[end - 1].character == '\n')) --end;
    float width = 0;
    for (std::size_t i = begin; i < end; ++i) width += units[i].width;
    return width;
}
