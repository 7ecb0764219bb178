#include "recharge/DiamondTree.h"

#include "engine/Sprite.h"
#include "framework/ResM.h"

#include <iterator>

namespace {

// Places in the crown's picture, in the order of the levels
constexpr Vec2 kBuds[] = {{74, 103},  {121, 65}, {60, 152},  {109, 125}, {159, 94},  {112, 186}, {206, 72}, {163, 152},
                          {215, 119}, {259, 94}, {174, 213}, {271, 150}, {226, 184}, {311, 112}, {277, 202}};
constexpr float kSway = 1;  // degrees
constexpr double kSwayTime = 2.4, kOpening = 0.35;
constexpr int kDrops = 5;
constexpr float kDropSpread = 14, kFall = 74;
constexpr double kFallTime = 0.9;

std::string budName(int level) {
    return fmt::format("Bud{}", level);
}

}  // namespace

void DiamondTree::onAwake() {
    Node& crown = get("Crown");
    for (int level = 1; level <= static_cast<int>(std::size(kBuds)); ++level) {
        Sprite& bud = crown.add<Sprite>(res::picture("vip_bud"));
        bud.setName(budName(level));
        bud.setPosition(kBuds[level - 1]);
    }
    crown.run(
        sequence({rotateTo(kSwayTime, kSway).ease(Ease::SineInOut), rotateTo(kSwayTime, -kSway).ease(Ease::SineInOut)})
            .forever());

    Node& water = get("Water");
    for (int i = 0; i < kDrops; ++i) {
        Sprite& drop = water.add<Sprite>(res::picture("vip_drop"));
        const Vec2 from{kDropSpread * static_cast<float>(i % 3 - 1) / 2, 0};
        drop.setPosition(from);
        drop.setOpacity(0);
        drop.run(sequence(
            {delay(kFallTime * i / kDrops),
             sequence({place(from), fadeTo(0, 255), moveBy(kFallTime, {0, -kFall}).ease(Ease::RateIn, 2)}).forever()}));
    }
}

void DiamondTree::show(int vipLevel) {
    for (int level = 1; level <= static_cast<int>(std::size(kBuds)); ++level) {
        Sprite& bud = get<Sprite>(budName(level));
        const bool open = level <= vipLevel;
        bud.setPicture(res::picture(open ? "vip_open" : "vip_bud"));
        if (!open || shown_ < 0 || level <= shown_) continue;
        bud.setScale(0);
        bud.run(sequence({delay(kOpening * (level - shown_ - 1)), scaleTo(kOpening, 1).ease(Ease::BackOut)}));
    }
    shown_ = vipLevel;
}
