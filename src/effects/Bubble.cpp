#include "effects/Players.h"
#include "framework/ResM.h"
#include "framework/ccs.h"

#include <algorithm>

Node& cae::BubbleTalk(Node& parent, const std::string& text, Vec2 offset) {
    constexpr float kBorder = 8, kWidest = 250;
    constexpr double kShortest = 3, kPerByte = 0.1;

    Node& top = CreateTopNode(parent, offset);
    auto& ground = top.add<Sprite>(res::common("comm_bubble_0"));
    ground.setAnchor(0, 0);
    ground.setPosition(-5, 10);
    auto& tail = top.add<Sprite>(res::common("comm_bubble_1"));
    tail.setAnchor(0, 0);

    TextStyle style = ccs::outlined(25);
    style.outlineColor = {16, 40, 94, 255};
    style.bold = 0.5f;
    auto& label = ground.add<Label>(text, style);
    label.setAnchor(0, 0);
    label.setPosition(kBorder, kBorder);
    if (label.size().width > kWidest) label.setWrap(kWidest);
    ground.setSize(label.size().width + 2 * kBorder, label.size().height + 2 * kBorder);

    const double reading = std::max(kShortest, kPerByte * static_cast<double>(text.size()));
    top.setScale(0);
    top.run(sequence({scaleTo(0.2, 1.2f), scaleTo(0.1, 1), delay(reading), scaleTo(0.2, 0), removeSelf()}));
    return top;
}
