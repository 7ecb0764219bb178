#pragma once

#include <bit>
#include <cmath>
#include <cstdint>
#include <string_view>

/// A place or a way. All lengths are points of the design screen, where x grows to the right and y upward. Angles are
/// degrees and turn clockwise.
struct Vec2 {
    float x = 0, y = 0;

    Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    Vec2 operator-() const { return {-x, -y}; }
    Vec2 operator*(float k) const { return {x * k, y * k}; }
    Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
    Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    bool operator==(const Vec2&) const = default;
    float length() const { return std::hypot(x, y); }
};

struct Size {
    float width = 0, height = 0;

    /// The middle of a box of this size, as seen from its lower left corner.
    Vec2 center() const { return {width / 2, height / 2}; }
    bool operator==(const Size&) const = default;
};

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    float right() const { return x + width; }
    float top() const { return y + height; }
    Vec2 center() const { return {x + width / 2, y + height / 2}; }
    bool contains(Vec2 p) const { return p.x >= x && p.x < right() && p.y >= y && p.y < top(); }
    bool operator==(const Rect&) const = default;
    /// The smallest rectangle that holds both. An empty rectangle is ignored.
    Rect with(const Rect& other) const;
};

/// The widths of the borders of a picture that stay unstretched, in points.
struct Insets {
    float left = 0, top = 0, right = 0, bottom = 0;

    bool operator==(const Insets&) const = default;
};

struct Color {
    std::uint8_t r = 255, g = 255, b = 255, a = 255;

    /// Colours are compared for everything that is drawn, so they are compared as one number.
    bool operator==(const Color& o) const {
        return std::bit_cast<std::uint32_t>(*this) == std::bit_cast<std::uint32_t>(o);
    }
    /// The colour seen through another one, with both opacities.
    Color operator*(Color o) const { return {times(r, o.r), times(g, o.g), times(b, o.b), times(a, o.a)}; }
    /// The colour between this one (0) and another one (1).
    Color toward(Color o, float share) const {
        return {between(r, o.r, share), between(g, o.g, share), between(b, o.b, share), between(a, o.a, share)};
    }
    /// Reads "#rrggbb" or "#rrggbbaa". Any other text gives white.
    static Color read(std::string_view text);

private:
    static std::uint8_t times(int one, int other) { return static_cast<std::uint8_t>((one * other + 127) / 255); }
    static std::uint8_t between(float from, float to, float share) {
        return static_cast<std::uint8_t>(from + (to - from) * share + 0.5f);
    }
};

/// A transform that moves, turns and scales points: x' = a x + c y + tx, y' = b x + d y + ty.
struct Affine {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    Vec2 operator()(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    /// The transform that does `inner` first and then this one.
    Affine operator*(const Affine& inner) const {
        return {a * inner.a + c * inner.b, b * inner.a + d * inner.b,        a * inner.c + c * inner.d,
                b * inner.c + d * inner.d, a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
    }
    /// The transform back. If this one scales everything to nothing, it takes every point to 0, 0.
    Affine inverse() const;
    /// The box around the transformed rectangle.
    Rect operator()(const Rect& rect) const;
};
