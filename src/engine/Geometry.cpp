#include "engine/Geometry.h"

#include <algorithm>

Rect Rect::with(const Rect& other) const {
    if (width <= 0 || height <= 0) return other;
    if (other.width <= 0 || other.height <= 0) return *this;
    const float left = std::min(x, other.x), bottom = std::min(y, other.y);
    return {left, bottom, std::max(right(), other.right()) - left, std::max(top(), other.top()) - bottom};
}

Color Color::read(std::string_view text) {
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return {};
    std::uint8_t parts[4] = {255, 255, 255, 255};
    for (std::size_t i = 1; i < text.size(); ++i) {
        const char c = text[i];
        int digit;
        if (c >= '0' && c <= '9')
            digit = c - '0';
        else if ((c | 32) >= 'a' && (c | 32) <= 'f')
            digit = (c | 32) - 'a' + 10;
        else
            return {};
        std::uint8_t& part = parts[(i - 1) / 2];
        part = static_cast<std::uint8_t>(i % 2 ? digit << 4 : part | digit);
    }
    return {parts[0], parts[1], parts[2], parts[3]};
}

Affine Affine::inverse() const {
    const float area = a * d - b * c;
    if (area == 0 || !std::isfinite(area)) return {0, 0, 0, 0, 0, 0};
    return {d / area, -b / area, -c / area, a / area, (c * ty - d * tx) / area, (b * tx - a * ty) / area};
}

Rect Affine::operator()(const Rect& rect) const {
    const Affine& self = *this;
    const Vec2 corners[] = {self(Vec2{rect.x, rect.y}), self(Vec2{rect.right(), rect.y}),
                            self(Vec2{rect.x, rect.top()}), self(Vec2{rect.right(), rect.top()})};
    Vec2 low = corners[0], high = corners[0];
    for (const Vec2 corner : corners) {
        low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
        high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}
