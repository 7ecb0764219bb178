#pragma once

#include "engine/CheckBox.h"

/// Check boxes of which only one can be on, such as tabs.
class RadioGroup : public Owner {
public:
    void add(CheckBox& box);
    /// Chooses a box without calling `onChange`, which hears taps only.
    void select(CheckBox& box);
    void select(std::size_t index);
    /// The index of the chosen box, or -1 when none is.
    int selected() const;
    Handle onChange(Owner& owner, std::function<void(int index)> function);

private:
    std::vector<Ref<CheckBox>> boxes_;
    Listeners<int> changed_;
};
