#pragma once

#include "engine/Geometry.h"

#include <algorithm>
#include <array>
#include <vector>

/// What the batcher knows of each corner that it draws, and how shapes made of corners are cut.
namespace corners {

/// As the driver gets it.
struct Corner {
    float x, y, u, v;
    Color color;  // multiplied by its opacity
    std::uint8_t slot, plain, grey, shape;
};

/// A side of a clip. It shows the points p where a x + b y >= c.
struct Side {
    float a, b, c;
    float distance(const Corner& p) const { return a * p.x + b * p.y - c; }
};

/// A corner of a window, and how much is seen there, from 0 to 1.
struct Opening {
    float x, y, share;
};
/// A triangle through which others are seen.
using Window = std::array<Opening, 3>;

/// Gives the part of a quad that lies inside all sides: its corners, or fewer than three when nothing is left.
std::vector<Corner> insideOf(const std::vector<Side>& sides, const Corner quad[4]);
/// Gives the part of a triangle that is seen through a window.
std::vector<Corner> seenThrough(const Window& window, const Corner triangle[3]);

/// Calls the function with quads that make up the shape.
template <class Function>
void inQuads(const std::vector<Corner>& shape, Function function) {
    for (std::size_t i = 1; i + 1 < shape.size(); i += 2) {
        const Corner part[] = {shape[0], shape[i], shape[i + 1], shape[std::min(i + 2, shape.size() - 1)]};
        function(part);
    }
}

}  // namespace corners
