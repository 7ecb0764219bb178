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

Digits::Digits(double number, std::string prefix, float spacing) : prefix_(std::move(prefix)), spacing_(spacing) {
    setNumber(number);
}

void Digits::setNumber(double number) {
    setText(numberText(number));
}

void Digits::setText(std::string text) {
    if (text == text_ && !glyphs_.empty()) return;
    text_ = std::move(text);
    layOut();
}

void Digits::setPrefix(std::string prefix) {
    prefix_ = std::move(prefix);
    layOut();
}

void Digits::setSpacing(float spacing) {
    spacing_ = spacing;
    layOut();
}

void Digits::layOut() {
    glyphs_.clear();
    float x = 0, high = 0;
    for (std::size_t at = 0; at < text_.size();) {
        Picture picture = pictures::get(prefix_ + nameOf(nextCharacter(text_, at)) + ".png");
        if (!picture) continue;
        glyphs_.push_back({picture, x});
        x += picture.size.width + spacing_;
        high = std::max(high, picture.size.height);
    }
    setSize(glyphs_.empty() ? 0 : x - spacing_, high);
}

void Digits::draw(Renderer& renderer, const Paint& paint) {
    for (const Glyph& glyph : glyphs_) {
        float low = (size().height - glyph.picture.size.height) / 2;
        renderer.picture(paint, glyph.picture,
                         {glyph.x + glyph.picture.offset.x, low + glyph.picture.offset.y, glyph.picture.drawn.width,
                          glyph.picture.drawn.height});
    }
}

std::unique_ptr<Node> Digits::blank() const {
    return std::make_unique<Digits>();
}

void Digits::copy(const Node& from) {
    Node::copy(from);
    auto& other = static_cast<const Digits&>(from);
    text_ = other.text_;
    prefix_ = other.prefix_;
    spacing_ = other.spacing_;
    glyphs_ = other.glyphs_;
}

StripLabel::StripLabel(std::string text, std::string_view picture, Size character, char first)
    : strip_(pictures::get(picture)), character_(character), first_(first) {
    setText(std::move(text));
}

void StripLabel::setText(std::string text) {
    text_ = std::move(text);
    setSize(static_cast<float>(text_.size()) * character_.width, character_.height);
}

void StripLabel::draw(Renderer& renderer, const Paint& paint) {
    if (!strip_ || strip_.drawn.width <= 0 || character_.width <= 0) return;
    float pixelsPerPoint = strip_.pixels.width / strip_.drawn.width;
    for (std::size_t i = 0; i < text_.size(); ++i) {
        // A packed strip has lost its transparent border, so that a cell at its end may be narrower than the others.
        float cell = static_cast<float>(text_[i] - first_) * character_.width - strip_.offset.x;
        float left = std::max(cell, 0.0f), right = std::min(cell + character_.width, strip_.drawn.width);
        if (left >= right) continue;
        Picture one = strip_;
        one.pixels.x += left * pixelsPerPoint;
        one.pixels.width = (right - left) * pixelsPerPoint;
        float x = static_cast<float>(i) * character_.width + left - cell;
        renderer.picture(paint, one, {x, strip_.offset.y, right - left, strip_.drawn.height});
    }
}

std::unique_ptr<Node> StripLabel::blank() const {
    return std::make_unique<StripLabel>();
}

void StripLabel::copy(const Node& from) {
    Node::copy(from);
    auto& other = static_cast<const StripLabel&>(from);
    text_ = other.text_;
    strip_ = other.strip_;
    character_ = other.character_;
    first_ = other.first_;
}
