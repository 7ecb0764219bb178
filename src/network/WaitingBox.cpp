#include "network/WaitingBox.h"

#include "engine/Timers.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "framework/functions.h"

namespace {

constexpr float kHeight = 50, kTextAt = 48, kRoomBeside = 55;
constexpr float kStarScale = 0.6f;
constexpr int kFrames = 13;
constexpr double kSecondsEach = 0.2;

}  // namespace

WaitingBox::WaitingBox() {
    ground_ = &add<Sprite>(res::common("comm_bg_8"));
    ground_->setAnchor(0, 0);
    pictures::loadSheet(res::of("common", "atlas", "loading"));
    for (int i = 1; i <= kFrames; ++i) frames_.push_back(pictures::get(fmt::format("#loading{:02}.png", i)));
    star_ = &add<Sprite>(frames_[0]);
    star_->setPosition(kHeight / 2, kHeight / 2);
    star_->setScale(kStarScale);
    label_ = &add<Label>(std::string(), 20, ccs::COLOR_G_WHITE);
    label_->setAnchor(0, 0.5f);
    label_->setPosition(kTextAt, kHeight / 2);
    showText();
}

void WaitingBox::showText() {
    label_->setText(getTips("communication") + "...");
    setSize(kRoomBeside + label_->size().width, kHeight);
    ground_->setSize(size());
}

void WaitingBox::onEnter() {
    turning_.end();
    turning_ = timers::every(*this, kSecondsEach, [this] {
        if (shown()) turn();
    });
}

void WaitingBox::turn() {
    frame_ = (frame_ + 1) % frames_.size();
    star_->setPicture(frames_[frame_]);
}
