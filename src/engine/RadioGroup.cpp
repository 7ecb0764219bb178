#include "engine/RadioGroup.h"

void RadioGroup::add(CheckBox& box) {
    const std::size_t index = boxes_.size();
    boxes_.push_back(box);
    box.inGroup_ = true;
    box.onChange(*this, [this, index](bool selected) {
        if (!selected) return;
        select(index);
        changed_.call(static_cast<int>(index));
    });
}

void RadioGroup::select(CheckBox& box) {
    for (const Ref<CheckBox>& one : boxes_)
        if (one) one->setSelected(one == &box);
}

void RadioGroup::select(std::size_t index) {
    if (index < boxes_.size() && boxes_[index]) select(*boxes_[index]);
}

int RadioGroup::selected() const {
    for (std::size_t i = 0; i < boxes_.size(); ++i)
        if (boxes_[i] && boxes_[i]->selected()) return static_cast<int>(i);
    return -1;
}

Handle RadioGroup::onChange(Owner& owner, std::function<void(int)> function) {
    return changed_.add(owner, std::move(function));
}
