#include "engine/Sprite.h"

#include "engine/Renderer.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int kMostTiles = 200;  // along one axis

/// A part of the picture along one axis, and the place where the node shows it.
struct Span {
    float from, to, start, end;

    /// The part that lies between two points of the picture.
    Span between(float low, float high) const {
        const float scale = (end - start) / (to - from);
        const float a = std::max(from, low), b = std::min(to, high);
        return {a, b, start + (a - from) * scale, start + (b - from) * scale};
    }
    /// The part that is seen between two points of the node.
    Span seenBetween(float low, float high) const {
        const float scale = (to - from) / (end - start);
        const float a = std::max(start, low), b = std::min(end, high);
        return {from + (a - start) * scale, from + (b - start) * scale, a, b};
    }
    bool empty() const { return !(to > from) || !(end > start); }
};

using Spans = std::vector<Span>;

Spans sliced(float picture, float node, float low, float high) {
    low = std::clamp(low, 0.0f, picture);
    high = std::clamp(high, 0.0f, picture - low);
    // A node that is too small for both borders shows them smaller, with nothing between.
    const float shrink = std::min(1.0f, node / std::max(low + high, 1e-3f));
    return {{0, low, 0, low * shrink},
            {low, picture - high, low * shrink, node - high * shrink},
            {picture - high, picture, node - high * shrink, node}};
}

Spans repeated(float from, float to, float node, float shift) {
    const float length = to - from;
    Spans all;
    float start = std::fmod(shift, length);
    if (start > 0) start -= length;
    for (int i = 0; i < kMostTiles && start < node; ++i, start += length)
        all.push_back(Span{from, to, start, start + length}.seenBetween(0, node));
    return all;
}

}  // namespace

Sprite::Sprite() = default;
Sprite::Sprite(std::string_view picture) {
    setPicture(picture);
}
Sprite::Sprite(Picture picture) {
    setPicture(std::move(picture));
}
Sprite::~Sprite() = default;

void Sprite::setPicture(std::string_view picture) {
    std::string name(picture);
    setPicture(pictures::get(name));
    state_.pictureName = std::move(name);
}

void Sprite::setPicture(Picture picture) {
    state_.picture = std::move(picture);
    state_.pictureName.clear();
    if (!state_.sized) Node::setSize(state_.part ? Size{state_.part->width, state_.part->height} : state_.picture.size);
}

void Sprite::setSize(Size size) {
    state_.sized = true;
    Node::setSize(size);
}

void Sprite::setSlice(Insets slice) {
    state_.slice = slice;
}

void Sprite::setRepeat(bool repeat, Vec2 shift) {
    state_.repeat = repeat;
    state_.shift = shift;
}

void Sprite::setPart(Rect part) {
    state_.part = part;
    if (!state_.sized) Node::setSize(Size{part.width, part.height});
}

void Sprite::draw(Renderer& renderer, const Paint& paint) {
    drawAs(renderer, paint, size());
}

void Sprite::drawAs(Renderer& renderer, const Paint& paint, Size size) const {
    if (!state_.picture || state_.picture.size.width <= 0 || state_.picture.size.height <= 0) return;
    const bool natural = size == state_.picture.size;
    if (state_.part || state_.repeat || (hasSlices() && !natural)) return drawCells(renderer, paint, size);
    const float x = natural ? 1 : size.width / state_.picture.size.width,
                y = natural ? 1 : size.height / state_.picture.size.height;
    renderer.picture(paint, state_.picture,
                     {state_.picture.offset.x * x, state_.picture.offset.y * y, state_.picture.drawn.width * x,
                      state_.picture.drawn.height * y});
}

void Sprite::drawCells(Renderer& renderer, const Paint& paint, Size size) const {
    Rect part = state_.part.value_or(Rect{0, 0, state_.picture.size.width, state_.picture.size.height});
    if (part.width <= 0 || part.height <= 0) return;
    const Insets slice = state_.slice.value_or(state_.picture.slice);
    Spans across, up;
    if (state_.repeat) {
        across = repeated(part.x, part.right(), size.width, state_.shift.x);
        up = repeated(part.y, part.top(), size.height, state_.shift.y);
    } else if (state_.part || slice == Insets{}) {
        across = {{part.x, part.right(), 0, size.width}};
        up = {{part.y, part.top(), 0, size.height}};
    } else {
        across = sliced(part.width, size.width, slice.left, slice.right);
        up = sliced(part.height, size.height, slice.bottom, slice.top);
    }

    const Vec2 offset = state_.picture.offset;
    const Size drawn = state_.picture.drawn;
    const float wide = state_.picture.pixels.width / drawn.width, high = state_.picture.pixels.height / drawn.height;
    Picture cell = state_.picture;
    for (const Span& row : up) {
        const Span y = row.between(offset.y, offset.y + drawn.height);
        if (row.empty() || y.empty()) continue;
        for (const Span& column : across) {
            const Span x = column.between(offset.x, offset.x + drawn.width);
            if (column.empty() || x.empty()) continue;
            cell.pixels = {state_.picture.pixels.x + (x.from - offset.x) * wide,
                           state_.picture.pixels.top() - (y.to - offset.y) * high, (x.to - x.from) * wide,
                           (y.to - y.from) * high};
            renderer.picture(paint, cell, {x.start, y.start, x.end - x.start, y.end - y.start});
        }
    }
}

void Sprite::copy(const Node& from) {
    Node::copy(from);
    state_ = static_cast<const Sprite&>(from).state_;
}
