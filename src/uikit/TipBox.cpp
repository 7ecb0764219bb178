#include "uikit/TipBox.h"

#include "framework/ResM.h"
#include "framework/Screen.h"
#include "framework/ccs.h"

namespace {

constexpr float kPicture = 72, kGap = 12, kLineGap = 3, kTextGap = 9;
constexpr float kFarRight = 0.6f;  // of the screen's width: beyond it the box stands to the left

std::unique_ptr<Label> text(std::string words, float size, Color color) {
    return std::make_unique<Label>(std::move(words), ccs::outlined(size, ccs::legible(color), size * 0.1f));
}

float heightOf(const std::vector<Node*>& nodes, float gap) {
    float height = nodes.empty() ? 0 : -gap;
    for (const Node* node : nodes) height += node->size().height + gap;
    return height;
}

}  // namespace

TipBox::TipBox(float width) : Sprite(res::common("comm_suspensionBox")) {
    setSize(Size{width, 0});
    setTouchable(true);
}

void TipBox::setPicture(std::unique_ptr<Node> picture) {
    if (!picture) return;
    picture_ = &attach(std::move(picture));
    picture_->setScale(kPicture / std::max(picture_->size().height, 1.0f));
}

void TipBox::addLine(std::string words, float size, Color color) {
    if (words.empty()) return;
    auto line = text(std::move(words), size, color);
    const float most = room() - kPicture - kGap;
    if (line->size().width > most) line->setBox({most, line->size().height}, true);
    addLine(std::move(line));
}

void TipBox::addLine(std::unique_ptr<Node> line) {
    lines_.push_back(&attach(std::move(line)));
}

void TipBox::addText(std::string words, float size, Color color) {
    if (words.empty()) return;
    auto label = text(std::move(words), size, color);
    label->setWrap(room());
    addText(std::move(label));
}

void TipBox::addText(std::unique_ptr<Node> text) {
    texts_.push_back(&attach(std::move(text)));
}

void TipBox::layOut() {
    const float head = std::max(picture_ ? kPicture : 0, heightOf(lines_, kLineGap));
    const float body = texts_.empty() ? 0 : heightOf(texts_, kTextGap) + kGap;
    setSize(Size{size().width, head + body + 2 * kEdge});
    const float top = size().height - kEdge;
    if (picture_) picture_->setPosition(kEdge + kPicture / 2, top - head / 2);
    const float left = kEdge + (picture_ ? kPicture + kGap : 0);
    const auto stack = [](const std::vector<Node*>& nodes, float x, float y, float gap) {
        for (Node* node : nodes) {
            node->setAnchor(0, 1);
            node->setPosition(x, y);
            y -= node->size().height + gap;
        }
    };
    stack(lines_, left, top - (head - heightOf(lines_, kLineGap)) / 2, kLineGap);
    stack(texts_, kEdge, top - head - kGap, kTextGap);
}

void TipBox::standBeside(Vec2 at, bool centred) {
    const Size box = size();
    setAnchor(0, 0);
    float x = at.x;
    if (at.x > Screen.left + Screen.width * kFarRight) x -= centred ? box.width / 2 : box.width;
    setPosition(std::clamp(x, Screen.left, std::max(Screen.left, Screen.right - box.width)),
                std::clamp(at.y, Screen.bottom, std::max(Screen.bottom, Screen.top - box.height)));
}
