#include "arena/Candles.h"

#include "engine/Sprite.h"
#include "framework/ResM.h"

#include <cmath>
#include <random>

namespace {

struct Row {
    float y, width, low, high, apart;  // their feet, and how high candles are
};
constexpr Row kBehind[] = {{226, 10, 16, 34, 30}, {196, 12, 18, 40, 34}, {162, 14, 22, 46, 38}, {124, 17, 26, 50, 42}};
constexpr Row kFront[] = {{50, 22, 16, 32, 44}, {16, 28, 20, 42, 54}, {-24, 38, 30, 54, 70}};
constexpr float kShrines[] = {172, 480, 788}, kClear = 132;  // nothing burns before their buttons
constexpr int kWaxes = 3, kDark = 4;                         // one in so many of the front waits to be lit
constexpr float kFlameWidth = 1.15f;                         // of a candle's width

}  // namespace

void Candles::onEnter() {
    std::mt19937 dice(5);  // the same night each time
    const auto between = [&](float low, float high) {
        return low + (high - low) * static_cast<float>(dice() % 1000) / 1000.0f;
    };
    int number = 0;
    const auto strew = [&](const Row& row, bool front) {
        for (float x = between(-6, 14); x < 970; x += row.apart * between(0.7f, 1.3f)) {
            bool clear = true;
            if (!front)
                for (const float shrine : kShrines) clear &= std::abs(x - shrine) > kClear;
            if (!clear) continue;
            Node& flame = stand({x, row.y + between(-5, 5)}, row.width, between(row.low, row.high), number % kWaxes + 1);
            if (front && ++number % kDark == 0) {
                flame.setVisible(false);
                unlit_.emplace_back(flame);
            }
        }
    };
    for (const Row& row : kBehind) strew(row, false);
    for (const Row& row : kFront) strew(row, true);
}

Node& Candles::stand(Vec2 foot, float width, float height, int wax) {
    Sprite& candle = root().add<Sprite>(res::picture(fmt::format("arena_candle_{}", wax)));
    const float scale = width / candle.size().width;
    candle.setAnchor(0.5f, 1);
    candle.setScale(scale);
    candle.setPosition(foot + Vec2{0, height});
    Sprite& flame = root().add<Sprite>(res::picture("arena_flame"));
    flame.setAnchor(0.5f, 0.25f);
    flame.setPosition(foot + Vec2{0, height});
    const float size = width * kFlameWidth / 20;
    flame.setScale(size);
    const double beat = 0.35 + 0.05 * static_cast<int>(std::abs(foot.x)) / 20 * 0.1;
    flame.run(sequence({scaleTo(beat, size * 0.94f, size * 1.12f).ease(Ease::SineInOut),
                        scaleTo(beat * 1.3, size * 1.03f, size * 0.92f).ease(Ease::SineInOut)})
                  .forever());
    return flame;
}

void Candles::lightOne() {
    if (unlit_.empty()) return;
    const Ref<Node> flame = unlit_[unlit_.size() / 2];
    unlit_.erase(unlit_.begin() + static_cast<std::ptrdiff_t>(unlit_.size() / 2));
    if (!flame) return;
    flame->setVisible(true);
    flame->setOpacity(0);
    flame->run(fadeIn(0.6));
}
