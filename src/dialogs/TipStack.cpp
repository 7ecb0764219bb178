#include "dialogs/TipStack.h"

#include "engine/Timers.h"
#include "framework/ResM.h"

namespace {

constexpr Vec2 kPlace{50, 450};
constexpr Size kRegion{960, 175};  // shows three rows
constexpr std::size_t kMost = 4;   // the fourth tip is just sliding out of sight
constexpr float kMiddle = 450, kRow = 50, kSlide = 0.2f;
constexpr double kShowTime = 3, kFade = 0.5, kTick = 0.2;
constexpr float kTextSize = 24;
constexpr float kClearEnd = 100;             // at both ends of the band, where it fades away
constexpr float kNarrow = 600, kWide = 900;  // widths of the band
constexpr int kMoving = 1, kFading = 2;
constexpr Vec2 kShadow{2, -1};

/// Writes the text in its colour, over a brown copy that is its shadow. `margin` stays free at both ends.
void write(Node& tip, const std::string& text, float size, Color color, float margin) {
    const Vec2 middle = tip.size().center();
    const Size room{tip.size().width - 2 * margin, tip.size().height};
    for (bool shadow : {true, false}) {
        Label& label = tip.Node::add<Label>(text, ccs::outlined(size, shadow ? ccs::COLOR_G_BROWNNESS : color, 1));
        label.setOutline(1, ccs::COLOR_G_BROWNNESS);
        label.setAlign(AlignX::Center);
        label.setBox(room, true);
        label.setPosition(shadow ? middle + kShadow : middle);
    }
}

}  // namespace

TipStack::TipStack() {
    setName("panelTipsBox");
    setAnchor(0, 0);
    setPosition(kPlace);
    setSize(kRegion);
    setClip(true);
}

void TipStack::onEnter() {
    ageing_.end();
    ageing_ = timers::every(*this, kTick, [this] { age(); });
}

void TipStack::keep(Tip tip) {
    tips_.push_back(std::move(tip));
    if (tips_.size() <= kMost) return;
    tips_.front().node->remove();
    tips_.pop_front();
}

void TipStack::add(std::string text, Color color) {
    Sprite& tip = Node::add<Sprite>(res::common("comm_suspensionBox2"));
    const float words = Label::measure(text, ccs::outlined(kTextSize, color, 1));
    tip.setSize(std::clamp(words + 2 * kClearEnd, kNarrow, kWide), tip.size().height);
    tip.setPosition(kMiddle, 0);
    write(tip, text, kTextSize, color, kClearEnd);
    setPosition(kPlace);  // a rising tip may have moved it
    keep({tip});
    float row = 0;
    for (auto one = tips_.rbegin(); one != tips_.rend(); ++one) {
        one->row = row += kRow;
        one->node->stopAction(kMoving);
        one->node->run(moveTo(kSlide, {kMiddle, row}), kMoving);
    }
}

void TipStack::rise(const UISystemTips::RisingTip& said) {
    Sprite& tip = Node::add<Sprite>(res::common("cellBack"));
    tip.setSize(400, said.size + 18);
    tip.setPosition(said.x, -10);
    write(tip, said.text, said.size, said.color, 20);
    setY(said.y);
    keep({tip, said.showTime});
    for (Tip& one : tips_) {
        one.row = 0;
        one.node->stopAction(kMoving);
        one.node->run(sequence({moveTo(0.8, {said.x, 60}), together({moveTo(1.5, {said.x, 140}), fadeOut(1.5)})}),
                      kMoving);
    }
}

void TipStack::dropRising() {
    std::erase_if(tips_, [](const Tip& tip) {
        if (tip.row == 0) tip.node->remove();
        return tip.row == 0;
    });
}

void TipStack::settle() {
    for (const Tip& tip : tips_)
        if (tip.row > 0) tip.node->setY(tip.row);
}

void TipStack::age() {
    for (Tip& tip : tips_) {
        tip.shown += kTick;
        if (tip.shown <= kShowTime || std::exchange(tip.leaving, true)) continue;
        tip.node->run(fadeTo(kFade, 0), kFading);
    }
    while (!tips_.empty() && tips_.front().shown > kShowTime + kFade + kTick) {
        tips_.front().node->remove();
        tips_.pop_front();
    }
}
