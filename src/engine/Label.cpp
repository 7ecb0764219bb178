#include "engine/Label.h"

#include "base/Text.h"
#include "engine/TextRun.h"

Label::Label() : run_(std::make_shared<TextRun>()) {
    layOut();
}

Label::Label(std::string text, float size, Color color) : Label(std::move(text), TextStyle{{}, size, color}) {}

Label::Label(std::string text, TextStyle style) : run_(std::make_shared<TextRun>()) {
    state_.text = std::move(text);
    state_.style = std::move(style);
    layOut();
}

void Label::setText(std::string text) {
    if (text == state_.text) return;
    state_.text = std::move(text);
    layOut();
}

void Label::setText(double number) {
    setText(numberText(number));
}

void Label::setStyle(TextStyle style) {
    if (style == state_.style) return;
    state_.style = std::move(style);
    layOut();
}

void Label::setFontSize(float size) {
    TextStyle style = state_.style;
    style.size = size;
    setStyle(std::move(style));
}

void Label::setOutline(float width, Color color) {
    TextStyle style = state_.style;
    style.outline = width;
    style.outlineColor = color;
    setStyle(std::move(style));
}

void Label::setBold(float strength) {
    TextStyle style = state_.style;
    style.bold = strength;
    setStyle(std::move(style));
}

void Label::setColor(Color color) {
    state_.style.color = color;
}

void Label::setWrap(float width) {
    state_.wrap = width;
    state_.box = {};
    layOut();
}

void Label::setBox(Size box, bool shrink) {
    state_.box = box;
    state_.shrink = shrink;
    layOut();
}

void Label::setAlign(AlignX x, AlignY y) {
    state_.alignX = x;
    state_.alignY = y;
    layOut();
}

void Label::setLineSpacing(float points) {
    state_.lineSpacing = points;
    layOut();
}

int Label::lines() const {
    return run_->lines();
}

float Label::measure(std::string_view text, const TextStyle& style) {
    std::vector<Unit> units;
    TextRun::append(units, text, style);
    return lineWidth(units, 0, units.size());
}

void Label::layOut() {
    const bool boxed = state_.box.width > 0 || state_.box.height > 0;
    run_->layOut(state_.text, state_.style,
                 {boxed ? state_.box.width : state_.wrap, state_.box.height, state_.lineSpacing, boxed && state_.shrink,
                  state_.alignX, state_.alignY});
    setSize(run_->size());
}

void Label::draw(Renderer& renderer, const Paint& paint) {
    run_->draw(renderer, paint, state_.style);
}

void Label::copy(const Node& from) {
    Node::copy(from);
    state_ = static_cast<const Label&>(from).state_;
    layOut();
}
