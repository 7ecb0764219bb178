#include "engine/Digits.h"

#include "base/Text.h"
#include "engine/Renderer.h"

#include <algorithm>

namespace {

std::string nameOf(char32_t character) {
    switch (character) {
        case '+':
            return "plus";
        case '-':
            return "minus";
        case 'x':
            return "times";
        case '.':
            return "point";
        default:
            return toUtf8(character);
    }
}

}  // namespace

Digits::Digits(double number, std::string prefix, float spacing) {
    state_.prefix = std::move(prefix);
    state_.spacing = spacing;
    setNumber(number);
}

void Digits::setNumber(double number) {
    setText(numberText(number));
}

void Digits::setText(std::string text) {
    if (text == state_.text && !state_.glyphs.empty()) return;
    state_.text = std::move(text);
    layOut();
}

void Digits::setPrefix(std::string prefix) {
    state_.prefix = std::move(prefix);
    layOut();
}

void Digits::setSpacing(float spacing) {
    state_.spacing = spacing;
    layOut();
}

void Digits::layOut() {
    state_.glyphs.clear();
    float x = 0, high = 0;
    for (std::size_t at = 0; at < state_.text.size();) {
        const Picture picture = pictures::get(state_.prefix + nameOf(nextCharacter(state_.text, at)) + ".png");
        if (!picture) continue;
        state_.glyphs.push_back({picture, x});
        x += picture.size.width + state_.spacing;
        high = std::max(high, picture.size.height);
    }
    setSize(state_.glyphs.empty() ? 0 : x - state_.spacing, high);
}

void Digits::draw(Renderer& renderer, const Paint& paint) {
    for (const Glyph& glyph : state_.glyphs) {
        const float low = (size().height - glyph.picture.size.height) / 2;
        renderer.picture(paint, glyph.picture,
                         {glyph.x + glyph.picture.offset.x, low + glyph.picture.offset.y, glyph.picture.drawn.width,
                          glyph.picture.drawn.height});
    }
}

void Digits::copy(const Node& from) {
    Node::copy(from);
    state_ = static_cast<const Digits&>(from).state_;
}

StripLabel::StripLabel(std::string text, std::string_view picture, Size character, char first, float apart)
    : state_{{}, pictures::get(picture), character, first, apart > 0 ? apart : character.width} {
    setText(std::move(text));
}

void StripLabel::setText(std::string text) {
    state_.text = std::move(text);
    const float way = state_.apart * (static_cast<float>(state_.text.size()) - 1);
    setSize(state_.text.empty() ? 0 : way + state_.character.width, state_.character.height);
}

void StripLabel::draw(Renderer& renderer, const Paint& paint) {
    if (!state_.strip || state_.strip.drawn.width <= 0 || state_.character.width <= 0) return;
    const float pixelsPerPoint = state_.strip.pixels.width / state_.strip.drawn.width;
    for (std::size_t i = 0; i < state_.text.size(); ++i) {
        // The transparent border of a packed picture was cut off, so the characters at its ends may be narrower than
        // the others.
        const float cell =
            static_cast<float>(state_.text[i] - state_.first) * state_.character.width - state_.strip.offset.x;
        const float left = std::max(cell, 0.0f),
                    right = std::min(cell + state_.character.width, state_.strip.drawn.width);
        if (left >= right) continue;
        Picture one = state_.strip;
        one.pixels.x += left * pixelsPerPoint;
        one.pixels.width = (right - left) * pixelsPerPoint;
        const float x = static_cast<float>(i) * state_.apart + left - cell;
        renderer.picture(paint, one, {x, state_.strip.offset.y, right - left, state_.strip.drawn.height});
    }
}

void StripLabel::copy(const Node& from) {
    Node::copy(from);
    state_ = static_cast<const StripLabel&>(from).state_;
}
