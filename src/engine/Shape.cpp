#include "engine/Shape.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <numeric>

namespace {

/// The width over which edges fade out, in points. It is about a pixel.
constexpr float kSoftness = 0.7f;
constexpr float kLongestCorner = 3;  // how much further than its line a sharp corner may reach

using Points = std::vector<Vec2>;

float turn(Vec2 a, Vec2 b, Vec2 c) {
    return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
}

bool insideTriangle(Vec2 p, Vec2 a, Vec2 b, Vec2 c) {
    const float ab = turn(a, b, p), bc = turn(b, c, p), ca = turn(c, a, p);
    return (ab >= 0 && bc >= 0 && ca >= 0) || (ab <= 0 && bc <= 0 && ca <= 0);
}

/// The points of an outline, counterclockwise, without neighbours that are equal.
Points ordered(Points points) {
    points.erase(std::unique(points.begin(), points.end()), points.end());
    while (points.size() > 1 && points.front() == points.back()) points.pop_back();
    float area = 0;
    for (std::size_t i = 0; i < points.size(); ++i) {
        const Vec2 a = points[i], b = points[(i + 1) % points.size()];
        area += a.x * b.y - b.x * a.y;
    }
    if (area < 0) std::ranges::reverse(points);
    return points;
}

/// Moves an outline outward by a distance, or inward when the distance is below 0.
Points grown(const Points& outline, float distance) {
    Points made;
    made.reserve(outline.size());
    for (std::size_t i = 0; i < outline.size(); ++i) {
        const Vec2 before = outline[(i + outline.size() - 1) % outline.size()], at = outline[i],
                   after = outline[(i + 1) % outline.size()];
        const Vec2 in = at - before, out = after - at;
        const Vec2 a = Vec2{in.y, -in.x} * (1 / in.length()), b = Vec2{out.y, -out.x} * (1 / out.length());
        const Vec2 middle = a + b;
        const float length = middle.length();
        if (length < 1e-3f) {
            made.push_back(at + a * distance);
            continue;
        }
        made.push_back(at + middle * (std::min(2 / (length * length), kLongestCorner / length) * distance));
    }
    return made;
}

Points round(Vec2 center, float radius) {
    const int corners = std::clamp(static_cast<int>(radius * 1.5f), 12, 96);
    Points made;
    for (int i = 0; i < corners; ++i) {
        const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / static_cast<float>(corners);
        made.push_back(center + Vec2{std::cos(angle), std::sin(angle)} * radius);
    }
    return made;
}

Color withoutAlpha(Color color) {
    color.a = 0;
    return color;
}

}  // namespace

Shape& Shape::polygon(std::vector<Vec2> points, Color fillColor, float border, Color borderColor) {
    const Points outline = ordered(std::move(points));
    if (outline.size() < 3) return *this;
    if (fillColor.a > 0) fill(outline, fillColor);
    if (border > 0 && borderColor.a > 0) stroke(outline, border, borderColor);
    return *this;
}

Shape& Shape::rectangle(Rect rect, Color fillColor, float border, Color borderColor) {
    return polygon({{rect.x, rect.y}, {rect.right(), rect.y}, {rect.right(), rect.top()}, {rect.x, rect.top()}},
                   fillColor, border, borderColor);
}

Shape& Shape::line(Vec2 from, Vec2 to, float width, Color color) {
    const Vec2 way = to - from;
    const float length = way.length();
    if (length == 0 || width <= 0) return *this;
    const Vec2 side = Vec2{-way.y, way.x} * (width / 2 / length);
    return polygon({from + side, from - side, to - side, to + side}, color);
}

Shape& Shape::dot(Vec2 center, float radius, Color color) {
    return radius > 0 ? polygon(round(center, radius), color) : *this;
}

Shape& Shape::circle(Vec2 center, float radius, float width, Color color) {
    return radius > 0 ? polygon(round(center, radius), {0, 0, 0, 0}, width, color) : *this;
}

void Shape::clear() {
    state_.vertices.clear();
    state_.bounds = {};
    state_.parts = 0;
}

bool Shape::covers(Vec2 own) const {
    for (std::size_t i = 0; i + 2 < state_.vertices.size(); i += 3) {
        const Vertex &a = state_.vertices[i], &b = state_.vertices[i + 1], &c = state_.vertices[i + 2];
        if (insideTriangle(own, {a.x, a.y}, {b.x, b.y}, {c.x, c.y})) return true;
    }
    return false;
}

void Shape::triangle(Vec2 a, Vec2 b, Vec2 c, Color color) {
    for (const Vec2 p : {a, b, c}) state_.vertices.push_back({p.x, p.y, 0, 0, color});
}

void Shape::strip(const Points& from, const Points& to, Color fromColor, Color toColor) {
    for (std::size_t i = 0; i < from.size(); ++i) {
        const std::size_t next = (i + 1) % from.size();
        const Vertex a{from[i].x, from[i].y, 0, 0, fromColor}, b{from[next].x, from[next].y, 0, 0, fromColor};
        const Vertex c{to[next].x, to[next].y, 0, 0, toColor}, d{to[i].x, to[i].y, 0, 0, toColor};
        state_.vertices.insert(state_.vertices.end(), {a, b, c, a, c, d});
    }
}

void Shape::fill(const Points& outline, Color color) {
    ++state_.parts;
    Points inner = grown(outline, -kSoftness / 2), outer = grown(outline, kSoftness / 2);
    for (const Vec2 p : outer) {
        const Rect dot{p.x, p.y, 1e-3f, 1e-3f};
        state_.bounds = state_.bounds.with(dot);
    }
    std::vector<std::size_t> left(inner.size());
    std::iota(left.begin(), left.end(), 0u);
    // Cuts off one corner after another that has no other point of the outline in it.
    std::size_t tried = 0;
    for (std::size_t i = 0; left.size() > 3 && tried < left.size();) {
        const std::size_t count = left.size();
        i %= count;
        Vec2 a = inner[left[(i + count - 1) % count]], b = inner[left[i]], c = inner[left[(i + 1) % count]];
        const bool free = turn(a, b, c) > 0 && std::ranges::none_of(left, [&](std::size_t one) {
                              const Vec2 p = inner[one];
                              return p != a && p != b && p != c && insideTriangle(p, a, b, c);
                          });
        if (!free) {
            ++i;
            ++tried;
            continue;
        }
        triangle(a, b, c, color);
        left.erase(left.begin() + static_cast<std::ptrdiff_t>(i));
        tried = 0;
    }
    for (std::size_t i = 1; i + 1 < left.size(); ++i)
        triangle(inner[left[0]], inner[left[i]], inner[left[i + 1]], color);
    strip(inner, outer, color, withoutAlpha(color));
}

void Shape::stroke(const Points& outline, float width, Color color) {
    ++state_.parts;
    const float half = width / 2, soft = std::min(kSoftness, width) / 2;
    const Points outside = grown(outline, half + soft), outer = grown(outline, half - soft),
                 inner = grown(outline, soft - half), inside = grown(outline, -half - soft);
    for (const Vec2 p : outside) {
        const Rect dot{p.x, p.y, 1e-3f, 1e-3f};
        state_.bounds = state_.bounds.with(dot);
    }
    strip(outside, outer, withoutAlpha(color), color);
    strip(outer, inner, color, color);
    strip(inner, inside, color, withoutAlpha(color));
}

Rect Shape::contentBox() const {
    return Node::contentBox().with(state_.bounds);
}

void Shape::draw(Renderer& renderer, const Paint& paint) {
    renderer.triangles(paint, nullptr, state_.vertices);
}

void Shape::copy(const Node& from) {
    Node::copy(from);
    state_ = static_cast<const Shape&>(from).state_;
}
