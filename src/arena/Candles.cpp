#include "arena/Candles.h"

#include "effects/cae.h"
#include "engine/Skeleton.h"
#include "engine/Sprite.h"
#include "framework/ResM.h"

#include <algorithm>
#include <cmath>

namespace {

struct Row {
    float y, width, low, high, apart;  // where the candles stand, and how high they are
};
constexpr Row kBehind[] = {{226, 10, 16, 34, 30}, {196, 12, 18, 40, 34}, {162, 14, 22, 46, 38}, {124, 17, 26, 50, 42}};
constexpr Row kFront[] = {{50, 22, 16, 32, 40}, {16, 28, 20, 42, 50}, {-24, 38, 30, 54, 66}};
constexpr float kShrines[] = {172, 480, 788}, kClear = 132;  // nothing burns before their buttons
constexpr float kWorshippers[] = {321, 641}, kTheirRoom = 52, kFirstRow = 210;
constexpr Vec2 kOnHead{0, 88};
constexpr int kWaxes = 3, kDark = 9;  // one in so many of the front waits to be lit
constexpr float kFlameWidth = 0.9f;   // of a candle's width

bool isNear(float x, std::initializer_list<float> places, float room) {
    return std::ranges::any_of(places, [&](float place) { return std::abs(x - place) < room; });
}

}  // namespace

void Candles::onEnter() {
    for (const Row& row : kBehind)
        for (float x = between(-6, 14); x < 970; x += row.apart * between(0.7f, 1.3f)) {
            const bool taken = row.y < kFirstRow && isNear(x, {kWorshippers[0], kWorshippers[1]}, kTheirRoom);
            if (!taken && !isNear(x, {kShrines[0], kShrines[1], kShrines[2]}, kClear))
                stand({x, row.y + between(-5, 5)}, row.width, between(row.low, row.high));
        }
    for (const float x : kWorshippers) {
        constexpr float kSize = 0.9f;
        stand(Vec2{x, 120} + kOnHead, 15, 18);
        Skeleton& slime = cae::CreateRole(root(), "hoard_slime", {x, 120});
        slime.setScale(x < kShrines[1] ? kSize : -kSize, kSize);
    }
    for (const Row& row : kFront)
        for (float x = between(-6, 14); x < 980; x += row.apart * between(0.7f, 1.3f)) {
            Node& flame = stand({x, row.y + between(-5, 5)}, row.width, between(row.low, row.high));
            if (count_ % kDark != 0) continue;
            flame.setVisible(false);
            unlit_.emplace_back(flame);
        }
}

/// Gives a random number. The candles stand alike each time, because the dice begin with the same seed.
float Candles::between(float low, float high) {
    return low + (high - low) * static_cast<float>(dice_() % 1000) / 1000.0f;
}

Node& Candles::stand(Vec2 foot, float width, float height) {
    Sprite& candle = root().add<Sprite>(res::picture(fmt::format("arena_candle_{}", ++count_ % kWaxes + 1)));
    candle.setAnchor(0.5f, 1);
    candle.setScale(width / candle.size().width);
    candle.setPosition(foot + Vec2{0, height});
    constexpr float kPainted = 20;  // how wide the flame is in its picture
    const float size = width * kFlameWidth / kPainted;
    Sprite& flame = root().add<Sprite>(res::picture("arena_flame"));
    flame.setAnchor(0.5f, 0.25f);
    flame.setPosition(foot + Vec2{0, height});
    flame.setScale(size);
    const double beat = 0.35 + 0.03 * (count_ % 7);
    flame.run(sequence({scaleTo(beat, size * 0.94f, size * 1.12f).ease(Ease::SineInOut),
                        scaleTo(beat * 1.3, size * 1.03f, size * 0.92f).ease(Ease::SineInOut)})
                  .forever());
    return flame;
}

void Candles::lightOne() {
    if (unlit_.empty()) return;
    const Ref<Node> flame = unlit_.back();
    unlit_.pop_back();
    if (!flame) return;
    flame->setVisible(true);
    flame->setOpacity(0);
    flame->run(fadeIn(0.6));
}
