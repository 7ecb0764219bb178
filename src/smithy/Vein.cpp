#include "smithy/Vein.h"

namespace {

constexpr float kBend = 14;  // the radius of a rounded corner
constexpr int kBendSteps = 6;
constexpr Color kInk{0x0c, 0x12, 0x24}, kRim{0x4a, 0x58, 0x89}, kGroove{0x10, 0x16, 0x2e};

Vec2 between(Vec2 from, Vec2 to, float share) {
    return from + (to - from) * share;
}

std::vector<Vec2> rounded(const std::vector<Vec2>& corners) {
    std::vector<Vec2> way{corners.front()};
    for (std::size_t i = 1; i + 1 < corners.size(); ++i) {
        const Vec2 before = corners[i - 1], corner = corners[i], after = corners[i + 1];
        const Vec2 begin = between(corner, before, std::min(0.5f, kBend / (before - corner).length()));
        const Vec2 end = between(corner, after, std::min(0.5f, kBend / (after - corner).length()));
        for (int step = 0; step <= kBendSteps; ++step) {
            const float t = static_cast<float>(step) / kBendSteps;
            way.push_back(between(between(begin, corner, t), between(corner, end, t), t));
        }
    }
    way.push_back(corners.back());
    return way;
}

/// Fills the band of that width along the way.
void trace(Shape& shape, const std::vector<Vec2>& way, float width, Color color) {
    if (way.size() < 2) return;
    std::vector<Vec2> outline, back;
    for (std::size_t i = 0; i < way.size(); ++i) {
        const Vec2 along = way[std::min(i + 1, way.size() - 1)] - way[i == 0 ? 0 : i - 1];
        const Vec2 aside = Vec2{-along.y, along.x} * (width / 2 / std::max(along.length(), 0.001f));
        outline.push_back(way[i] + aside);
        back.push_back(way[i] - aside);
    }
    outline.insert(outline.end(), back.rbegin(), back.rend());
    shape.polygon(std::move(outline), color);
}

/// The first part of the way.
std::vector<Vec2> begun(const std::vector<Vec2>& way, float share) {
    float left = 0;
    for (std::size_t i = 1; i < way.size(); ++i) left += (way[i] - way[i - 1]).length();
    left *= share;
    std::vector<Vec2> part{way.front()};
    for (std::size_t i = 1; i < way.size() && left > 0; ++i) {
        const float length = (way[i] - way[i - 1]).length();
        part.push_back(between(way[i - 1], way[i], length > left ? left / length : 1));
        left -= length;
    }
    return part;
}

/// Puts light on a way that was cleared before.
void light(Shape& shape, const std::vector<Vec2>& way, Color color) {
    trace(shape, way, 9, color.toward(kInk, 0.35f));
    trace(shape, way, 6.5f, color);
    trace(shape, way, 2.6f, color.toward({}, 0.75f));
}

}  // namespace

Vein::Vein(const std::vector<Vec2>& corners) : way_(rounded(corners)) {
    Shape& groove = add<Shape>();
    trace(groove, way_, 13, kInk);
    trace(groove, way_, 10, kRim);
    trace(groove, way_, 7, kGroove);
    light_ = &add<Shape>();
}

void Vein::setLit(float share, Color color) {
    light_->clear();
    if (share > 0) light(*light_, begun(way_, std::min(share, 1.0f)), color);
}

void Vein::burn(float share) {
    light_->clear();
    if (share < 1) light(*light_, begun({way_.rbegin(), way_.rend()}, 1 - share), kGold);
}

Vec2 Vein::at(float share) const {
    return begun(way_, share).back();
}
