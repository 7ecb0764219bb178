#include "engine/Corners.h"

#include <algorithm>

using namespace corners;

namespace {

Corner between(const Corner& from, const Corner& to, float t) {
    auto mix = [t](int a, int b) {
        return static_cast<std::uint8_t>(static_cast<float>(a) + static_cast<float>(b - a) * t + 0.5f);
    };
    Corner made = from;
    made.x += (to.x - from.x) * t;
    made.y += (to.y - from.y) * t;
    made.u += (to.u - from.u) * t;
    made.v += (to.v - from.v) * t;
    made.color = {mix(from.color.r, to.color.r), mix(from.color.g, to.color.g), mix(from.color.b, to.color.b),
                  mix(from.color.a, to.color.a)};
    return made;
}

}  // namespace

std::vector<Corner> corners::insideOf(const std::vector<Side>& sides, const Corner quad[4]) {
    std::vector<Corner> shape(quad, quad + 4), next;
    for (const Side& side : sides) {
        next.clear();
        for (std::size_t i = 0; i < shape.size(); ++i) {
            const Corner &from = shape[i], &to = shape[(i + 1) % shape.size()];
            const float here = side.distance(from), there = side.distance(to);
            if (here >= 0) next.push_back(from);
            if ((here > 0 && there < 0) || (here < 0 && there > 0))
                next.push_back(between(from, to, here / (here - there)));
        }
        shape.swap(next);
        if (shape.size() < 3) return shape;
    }
    return shape;
}

/// The window is cut along the triangle's sides, not the other way round: so neighbouring windows keep their common
/// corners, and no gap opens between them.
std::vector<Corner> corners::seenThrough(const Window& window, const Corner triangle[3]) {
    const Corner &a = triangle[0], &b = triangle[1], &c = triangle[2];
    const float area = (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
    if (area == 0) return {};
    // Tells how near a point is to a corner of the triangle: 1 at the corner, 0 on the opposite side, and below 0
    // outside.
    auto nearness = [&](const Opening& at, int corner) {
        const Corner &from = triangle[(corner + 1) % 3], &to = triangle[(corner + 2) % 3];
        return ((to.x - from.x) * (at.y - from.y) - (to.y - from.y) * (at.x - from.x)) / area;
    };
    std::vector<Opening> shape(window.begin(), window.end()), next;
    for (int corner = 0; corner < 3 && !shape.empty(); ++corner) {
        next.clear();
        for (std::size_t i = 0; i < shape.size(); ++i) {
            const Opening &from = shape[i], &to = shape[(i + 1) % shape.size()];
            const float here = nearness(from, corner), there = nearness(to, corner);
            if (here >= 0) next.push_back(from);
            if ((here > 0 && there < 0) || (here < 0 && there > 0)) {
                const float way = here / (here - there);
                next.push_back({from.x + (to.x - from.x) * way, from.y + (to.y - from.y) * way,
                                from.share + (to.share - from.share) * way});
            }
        }
        shape.swap(next);
    }
    std::vector<Corner> seen;
    if (shape.size() < 3) return seen;
    for (const Opening& at : shape) {
        const float toB = nearness(at, 1), toC = nearness(at, 2);
        auto mix = [&](float first, float second, float third) {
            return first + (second - first) * toB + (third - first) * toC;
        };
        auto color = [&](std::uint8_t Color::*part) {
            const float mixed = mix(a.color.*part, b.color.*part, c.color.*part) * at.share;
            return static_cast<std::uint8_t>(std::clamp(mixed, 0.0f, 255.0f) + 0.5f);
        };
        Corner made = a;
        made.x = at.x;
        made.y = at.y;
        made.u = mix(a.u, b.u, c.u);
        made.v = mix(a.v, b.v, c.v);
        made.color = {color(&Color::r), color(&Color::g), color(&Color::b), color(&Color::a)};
        seen.push_back(made);
    }
    return seen;
}
