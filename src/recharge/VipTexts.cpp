#include "recharge/VipTexts.h"

#include "db/DB.h"
#include "framework/functions.h"

#include <algorithm>

namespace {

/// The place of the bracket that closes the one at `open`, or npos.
std::size_t closing(const std::string& text, std::size_t open) {
    int depth = 0;
    for (std::size_t i = open; i < text.size(); ++i) {
        if (text[i] == '(') ++depth;
        if (text[i] == ')' && --depth == 0) return i;
    }
    return std::string::npos;
}

}  // namespace

MarkedText splitMarked(const std::string& text) {
    for (std::size_t open = text.find('('); open != std::string::npos; open = text.find('(', open + 1)) {
        const std::size_t close = closing(text, open);
        if (close == std::string::npos) continue;
        return {text.substr(0, open), text.substr(open + 1, close - open - 1), text.substr(close + 1)};
    }
    return {text, {}, {}};
}

std::vector<std::string> privilegesOf(int vipLevel) {
    std::vector<Value> rows;
    for (const Value& row : DB::getTable("vipprivilegeprop"))
        if (row["VipID"].integer() == vipLevel) rows.push_back(row);
    std::ranges::sort(rows, {}, [](const Value& one) { return one["Idx"].integer(); });
    std::vector<std::string> lines;
    for (const Value& row : rows) lines.push_back(getDispText(row, "PrivilegeDesc"));
    return lines;
}

std::unique_ptr<RichText> markedLine(const std::string& text, const MarkedStyle& style) {
    const MarkedText parts = splitMarked(text);
    auto line = std::make_unique<RichText>();
    line->text(parts.before, style.text).text(parts.marked, style.marked).text(parts.after, style.text);
    line->setAnchor(0, 0.5f);
    return line;
}
