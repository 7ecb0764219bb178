#pragma once

#include "engine/Shape.h"

#include <vector>

/// A line of energy between two places: a dark groove that fills with light from its first point on.
class Vein : public Node {
public:
    /// Bends are rounded.
    explicit Vein(const std::vector<Vec2>& corners);

    /// Fills a share of the way with light, from 0 to 1.
    void setLit(float share, Color light = kGold);
    /// Puts a share of the light out, from the first point on.
    void burn(float share);
    /// The point where that share of the way is gone.
    Vec2 at(float share) const;

    static constexpr Color kGold{0xff, 0xae, 0x3c};

private:
    std::vector<Vec2> way_;
    Shape* light_;
};
