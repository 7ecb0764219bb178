#include "engine/Slider.h"

#include "engine/Progress.h"

#include <algorithm>

Slider::Slider() {
    setTouchable(true);
}

Slider::Slider(std::string_view bar, std::string_view filling, std::string_view knob) : Slider() {
    setPictures(bar, filling, knob);
}

void Slider::setPictures(std::string_view bar, std::string_view filling, std::string_view knob) {
    if (!bar_) bar_ = add<Sprite>();
    if (!filling_) filling_ = add<Progress>();
    if (!knob_) knob_ = add<Sprite>();
    bar_->setPicture(bar);
    filling_->setPicture(filling);
    knob_->setPicture(knob);
    if (!state_.sized) Node::setSize(bar_->picture().size);
    setTouchMargin(std::max(0.0f, (knob_->size().height - size().height) / 2));
    arrange();
}

void Slider::setSize(Size size) {
    Node::setSize(size);
    state_.sized = true;
    arrange();
}

void Slider::setPercent(float percent) {
    state_.percent = std::clamp(percent, 0.0f, 100.0f);
    arrange();
}

void Slider::arrange() {
    const Vec2 middle = size().center();
    for (Sprite* part : {bar_.pointer(), static_cast<Sprite*>(filling_.pointer())}) {
        if (!part) continue;
        part->setPosition(middle);
        part->setSize(size());
    }
    if (filling_) filling_->setPercent(state_.percent);
    if (knob_) knob_->setPosition(size().width * state_.percent / 100, middle.y);
}

Handle Slider::onChange(Owner& owner, std::function<void(float)> function) {
    return changed_.add(owner, std::move(function));
}

bool Slider::hit(Vec2 world) const {
    Vec2 own = fromWorld(world);
    const float out = knob_ ? knob_->size().width / 2 : 0;
    if (own.x >= -out && own.x <= size().width + out) own.x = std::clamp(own.x, 0.0f, size().width);
    return Node::hit(toWorld(own));
}

void Slider::touched(const Touch& touch) {
    if (!(touch.began() || touch.moved()) || size().width <= 0) return;
    const float finger = fromWorld(touch.at).x;
    if (touch.began()) grip_ = knob_ && knob_->hit(touch.at) ? knob_->position().x - finger : 0;
    const float before = state_.percent;
    setPercent((finger + grip_) / size().width * 100);
    if (state_.percent != before) changed_.call(state_.percent);
}

void Slider::copy(const Node& from) {
    Node::copy(from);
    auto& other = static_cast<const Slider&>(from);
    bar_ = twin(from, other.bar_.pointer());
    filling_ = twin(from, other.filling_.pointer());
    knob_ = twin(from, other.knob_.pointer());
    state_ = other.state_;
}
