#include "effects/Players.h"
#include "framework/ResM.h"
#include "framework/ccs.h"

namespace {

constexpr int kOrder = 7;
const double kFadeIn = FramesToSecond(14), kBlink = FramesToSecond(5), kCount = FramesToSecond(24);

/// Adds a text of the row in a place of its own. A text that is too long is written smaller.
Label& addText(Node& row, const std::string& text, Color color, float x, float width) {
    TextStyle style = ccs::outlined(22, color, 2.4f);
    style.size *= std::min(1.0f, width / std::max(Label::measure(text, style), 1.0f));
    auto& label = row.add<Label>(text, style);
    label.setAnchor(0, 0.5f);
    label.setPosition(x, 0);
    return label;
}

void addArrow(Node& row, float x, bool bright) {
    auto& arrow = row.add<Sprite>(res::common("comm_arrow_right"));
    arrow.setPosition(x, 0);
    cae::FlashingImg(arrow, bright, kBlink);
}

/// Where the parts of a row stand. Names begin a little before its left end, because some are long.
struct Columns {
    float name, nameWidth, before, beforeWidth, arrows, after, afterWidth;
};

Node& addRow(Node& parent, const std::string& name, double from, double to, Vec2 at, const Columns& columns) {
    Node& row = cae::CreateTopNode(parent, at, kOrder);
    const std::string before = Value(from).text(), after = Value(to).text();
    addText(row, name, ccs::COLOR_G_CREAM_COLOURED, columns.name, columns.nameWidth).run(fadeIn(kFadeIn));
    addText(row, before, ccs::COLOR_G_WHITE, columns.before, columns.beforeWidth).run(fadeIn(kFadeIn));
    addText(row, after, ccs::COLOR_G_CREAM_COLOURED, columns.after, columns.afterWidth).run(fadeIn(kFadeIn));
    addArrow(row, columns.arrows, true);
    addArrow(row, columns.arrows + 20, false);
    return row;
}

}  // namespace

Node& cae::PropertyUp(Node& parent, const std::string& name, double from, double to, Vec2 at) {
    Node& row = addRow(parent, name, from, to, at, {-42, 86, 52, 70, 138, 180, 70});
    row.add<Sprite>(res::common("comm_up_green")).setPosition(267, 0);
    constexpr float kEnd = 350, kWidth = 66;
    Label& rise = addText(row, Value(to - from).text(), ccs::COLOR_G_GREEN, kEnd, kWidth);
    rise.setAnchor(1, 0.5f);
    LabelNumScroll(rise, 0, to - from, kCount);
    return row;
}

Node& cae::PropertyUpSimple(Node& parent, const std::string& name, double from, double to, Vec2 at) {
    return addRow(parent, name, from, to, at, {0, 156, 165, 58, 230, 270, 80});
}
