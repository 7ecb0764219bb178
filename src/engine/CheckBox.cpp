#include "engine/CheckBox.h"

CheckBox::CheckBox() {
    setTouchable(true);
}

CheckBox::CheckBox(std::string_view box, std::string_view mark) : CheckBox() {
    setPictures(box, mark);
}

void CheckBox::setPictures(std::string_view box, std::string_view mark) {
    if (!box_) box_ = add<Sprite>();
    if (!mark_) mark_ = add<Sprite>();
    for (const Ref<Sprite>& part : {box_, mark_}) part->setZ(-1);
    box_->setPicture(box);
    mark_->setPicture(mark);
    mark_->setVisible(state_.selected);
    if (!state_.sized) Node::setSize(box_->picture().size);
    arrange();
}

void CheckBox::setSize(Size size) {
    Node::setSize(size);
    state_.sized = true;
    arrange();
}

void CheckBox::arrange() {
    for (const Ref<Sprite>& part : {box_, mark_}) {
        if (!part) continue;
        part->setPosition(size().center());
        if (state_.sized) part->setSize(size());
    }
}

void CheckBox::setSelected(bool selected) {
    state_.selected = selected;
    if (mark_) mark_->setVisible(selected);
}

Handle CheckBox::onChange(Owner& owner, std::function<void(bool)> function) {
    return changed_.add(owner, std::move(function));
}

void CheckBox::touched(const Touch& touch) {
    if (!touch.ended() || !touch.inside || (inGroup_ && state_.selected)) return;
    setSelected(!state_.selected);
    changed_.call(state_.selected);
}

void CheckBox::copy(const Node& from) {
    Node::copy(from);
    auto& other = static_cast<const CheckBox&>(from);
    box_ = twin(from, other.box_.pointer());
    mark_ = twin(from, other.mark_.pointer());
    state_ = other.state_;
}
