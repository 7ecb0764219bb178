#include "uikit/UIScrollNoticeController.h"

#include "base/Text.h"
#include "engine/Label.h"
#include "framework/SceneM.h"
#include "framework/ccs.h"
#include "uikit/ScrollNotify.h"

#include <charconv>

namespace {

constexpr double kSpeed = 150;  // points a second
constexpr double kPause = 5;    // seconds between two broadcasts
constexpr float kTextSize = 26;

struct Piece {
    std::string text;
    Color color = ccs::COLOR_G_WHITE;
};

/// Reads "255,192,0". Anything else is blue, like a marked text without a colour.
Color colorFrom(std::string_view numbers) {
    std::uint8_t parts[3];
    const char *at = numbers.data(), *end = at + numbers.size();
    for (std::uint8_t& part : parts) {
        const auto [next, error] = std::from_chars(at, end, part);
        if (error != std::errc()) return ccs::COLOR_G_BLUE;
        at = next < end && *next == ',' ? next + 1 : next;
    }
    return {parts[0], parts[1], parts[2]};
}

/// A marked part stands between two "$", and may end in its colour between two "#": "$Moth Archer#206,8,255#$".
std::vector<Piece> piecesOf(std::string_view rest) {
    std::vector<Piece> pieces;
    for (;;) {
        const std::size_t begin = rest.find('$'), end = rest.find('$', begin + 1);
        if (begin == rest.npos || end == rest.npos) break;
        const std::string_view marked = rest.substr(begin + 1, end - begin - 1);
        const std::size_t color = marked.find('#'), behind = marked.find('#', color + 1);
        const bool colored = color != marked.npos && behind != marked.npos;
        pieces.push_back({std::string(rest.substr(0, begin))});
        pieces.push_back({std::string(marked.substr(0, colored ? color : marked.npos)),
                          colored ? colorFrom(marked.substr(color + 1, behind - color - 1)) : ccs::COLOR_G_BLUE});
        rest.remove_prefix(end + 1);
    }
    pieces.push_back({std::string(rest)});
    return pieces;
}

}  // namespace

void UIScrollNoticeController::onEnter() {
    onUpdate(0);
    showNext();
}

/// While a window is open, the strip stands small at the upper edge. In its usual place it would cover what the player
/// reads there.
void UIScrollNoticeController::onUpdate(double) {
    Node &strip = get("Strip"), &place = get(SceneM::isCovered() ? "OverWindows" : "OverScene");
    if (strip.parent() != &place) strip.moveInto(place);
}

void UIScrollNoticeController::showNext() {
    const ScrollNotify::MarqueeSlot next = ScrollNotify::GetEarlistScrollNotify();
    if (next.sn == 0) return close();
    Node& strip = get("ScrollView_Content");
    get("Strip").setVisible(true);
    strip.removeChildren();

    Node& line = strip.add<Node>();
    line.setAnchor(0, 0.5f);
    float length = 0;
    for (const Piece& piece : piecesOf(next.content)) {
        if (piece.text.empty()) continue;
        // Blanks at the ends of a label take no room, so they become ones that don't break.
        const std::string text = replaced(piece.text, " ", "\u00a0");
        Label& label = line.add<Label>(text, ccs::outlined(kTextSize, piece.color));
        label.setAnchor(0, 0.5f);
        label.setPosition(length, 0);
        length += label.size().width;
    }
    const Size room = strip.size();
    line.setPosition(room.width, room.height / 2);
    const Vec2 end{-length, room.height / 2};
    line.run(sequence({moveTo((length + room.width) / kSpeed, end), call([this, sn = next.sn] {
                           ScrollNotify::PopScrollNotify(sn);
                           if (ScrollNotify::GetEarlistScrollNotify().sn == 0) return close();
                           get("Strip").setVisible(false);
                           performWithDelay([this] { showNext(); }, kPause);
                       })}));
}
