#include "engine/Sprite.h"

#include "engine/Renderer.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int kMostTiles = 200;  // along one axis

/// A stretch of the picture along one axis, and where on the node it is seen.
struct Span {
    float from, to, start, end;

    /// The part of it that lies between two points of the picture.
    Span between(float low, float high) const {
        float scale = (end - start) / (to - from);
        float a = std::max(from, low), b = std::min(to, high);
        return {a, b, start + (a - from) * scale, start + (b - from) * scale};
    }
    /// The part of it that is seen between two points of the node.
    Span seenBetween(float low, float high) const {
        float scale = (to - from) / (end - start);
        float a = std::max(start, low), b = std::min(end, high);
        return {from + (a - start) * scale, from + (b - start) * scale, a, b};
    }
    bool empty() const { return !(to > from) || !(end > start); }
};

using Spans = std::vector<Span>;

Spans sliced(float picture, float node, float low, float high) {
    low = std::clamp(low, 0.0f, picture);
    high = std::clamp(high, 0.0f, picture - low);
    // What is too small for both borders shows them shrunk, and nothing between.
    float shrink = std::min(1.0f, node / std::max(low + high, 1e-3f));
    return {{0, low, 0, low * shrink},
            {low, picture - high, low * shrink, node - high * shrink},
            {picture - high, picture, node - high * shrink, node}};
}

Spans repeated(float from, float to, float node, float shift) {
    float length = to - from;
    Spans all;
    float start = std::fmod(shift, length);
    if (start > 0) start -= length;
    for (int i = 0; i < kMostTiles && start < node; ++i, start += length)
        all.push_back(Span{from, to, start, start + length}.seenBetween(0, node));
    return all;
}

}  // namespace

void Sprite::setPicture(std::string_view picture) {
    std::string name(picture);
    setPicture(pictures::get(name));
    pictureName_ = std::move(name);
}

void Sprite::setPicture(Picture picture) {
    picture_ = std::move(picture);
    pictureName_.clear();
    if (!sized_) Node::setSize(part_ ? Size{part_->width, part_->height} : picture_.size);
}

void Sprite::setSize(Size size) {
    sized_ = true;
    Node::setSize(size);
}

void Sprite::setSlice(Insets slice) {
    slice_ = slice;
}

void Sprite::setRepeat(bool repeat, Vec2 shift) {
    repeat_ = repeat;
    shift_ = shift;
}

void Sprite::setPart(Rect part) {
    part_ = part;
    if (!sized_) Node::setSize(Size{part.width, part.height});
}

void Sprite::draw(Renderer& renderer, const Paint& paint) {
    drawAs(renderer, paint, size());
}

void Sprite::drawAs(Renderer& renderer, const Paint& paint, Size size) const {
    if (!picture_ || picture_.size.width <= 0 || picture_.size.height <= 0) return;
    bool natural = size == picture_.size;
    if (part_ || repeat_ || (hasSlices() && !natural)) return drawCells(renderer, paint, size);
    float x = natural ? 1 : size.width / picture_.size.width, y = natural ? 1 : size.height / picture_.size.height;
    renderer.picture(
        paint, picture_,
        {picture_.offset.x * x, picture_.offset.y * y, picture_.drawn.width * x, picture_.drawn.height * y});
}

void Sprite::drawCells(Renderer& renderer, const Paint& paint, Size size) const {
    Rect part = part_.value_or(Rect{0, 0, picture_.size.width, picture_.size.height});
    if (part.width <= 0 || part.height <= 0) return;
    Insets slice = slice_.value_or(picture_.slice);
    Spans across, up;
    if (repeat_) {
        across = repeated(part.x, part.right(), size.width, shift_.x);
        up = repeated(part.y, part.top(), size.height, shift_.y);
    } else if (part_ || slice == Insets{}) {
        across = {{part.x, part.right(), 0, size.width}};
        up = {{part.y, part.top(), 0, size.height}};
    } else {
        across = sliced(part.width, size.width, slice.left, slice.right);
        up = sliced(part.height, size.height, slice.bottom, slice.top);
    }

    Vec2 offset = picture_.offset;
    Size drawn = picture_.drawn;
    float wide = picture_.pixels.width / drawn.width, high = picture_.pixels.height / drawn.height;
    Picture cell = picture_;
    for (const Span& row : up) {
        Span y = row.between(offset.y, offset.y + drawn.height);
        if (row.empty() || y.empty()) continue;
        for (const Span& column : across) {
            Span x = column.between(offset.x, offset.x + drawn.width);
            if (column.empty() || x.empty()) continue;
            cell.pixels = {picture_.pixels.x + (x.from - offset.x) * wide,
                           picture_.pixels.top() - (y.to - offset.y) * high, (x.to - x.from) * wide,
                           (y.to - y.from) * high};
            renderer.picture(paint, cell, {x.start, y.start, x.end - x.start, y.end - y.start});
        }
    }
}

std::unique_ptr<Node> Sprite::blank() const {
    return std::make_unique<Sprite>();
}

void Sprite::copy(const Node& from) {
    Node::copy(from);
    auto& other = static_cast<const Sprite&>(from);
    picture_ = other.picture_;
    pictureName_ = other.pictureName_;
    slice_ = other.slice_;
    sized_ = other.sized_;
    repeat_ = other.repeat_;
    shift_ = other.shift_;
    part_ = other.part_;
}
