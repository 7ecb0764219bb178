#include "engine/Label.h"

#include "base/Text.h"
#include "engine/TextRun.h"

Label::Label() : run_(std::make_shared<TextRun>()) {
    layOut();
}

Label::Label(std::string text, float size, Color color) : Label(std::move(text), TextStyle{{}, size, color}) {}

Label::Label(std::string text, TextStyle style)
    : text_(std::move(text)), style_(std::move(style)), run_(std::make_shared<TextRun>()) {
    layOut();
}

void Label::setText(std::string text) {
    if (text == text_) return;
    text_ = std::move(text);
    layOut();
}

void Label::setText(double number) {
    setText(numberText(number));
}

void Label::setStyle(TextStyle style) {
    if (style == style_) return;
    style_ = std::move(style);
    layOut();
}

void Label::setFontSize(float size) {
    TextStyle style = style_;
    style.size = size;
    setStyle(std::move(style));
}

void Label::setOutline(float width, Color color) {
    TextStyle style = style_;
    style.outline = width;
    style.outlineColor = color;
    setStyle(std::move(style));
}

void Label::setBold(float strength) {
    TextStyle style = style_;
    style.bold = strength;
    setStyle(std::move(style));
}

void Label::setColor(Color color) {
    style_.color = color;
}

void Label::setWrap(float width) {
    wrap_ = width;
    box_ = {};
    layOut();
}

void Label::setBox(Size box, bool shrink) {
    box_ = box;
    shrink_ = shrink;
    layOut();
}

void Label::setAlign(AlignX x, AlignY y) {
    alignX_ = x;
    alignY_ = y;
    layOut();
}

void Label::setLineSpacing(float points) {
    lineSpacing_ = points;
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
    bool boxed = box_.width > 0 || box_.height > 0;
    run_->layOut(text_, style_,
                 {boxed ? box_.width : wrap_, box_.height, lineSpacing_, boxed && shrink_, alignX_, alignY_});
    setSize(run_->size());
}

void Label::draw(Renderer& renderer, const Paint& paint) {
    run_->draw(renderer, paint, style_);
}

std::unique_ptr<Node> Label::blank() const {
    return std::make_unique<Label>();
}

void Label::copy(const Node& from) {
    Node::copy(from);
    auto& other = static_cast<const Label&>(from);
    text_ = other.text_;
    style_ = other.style_;
    box_ = other.box_;
    wrap_ = other.wrap_;
    lineSpacing_ = other.lineSpacing_;
    shrink_ = other.shrink_;
    alignX_ = other.alignX_;
    alignY_ = other.alignY_;
    layOut();
}
