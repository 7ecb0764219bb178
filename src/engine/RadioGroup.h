#pragma once

#include "engine/CheckBox.h"

/// Check boxes of which one is on. Tabs are such a group too.
class RadioGroup : public Owner {
public:
    void add(CheckBox& box);
    /// Tells nobody; only a tap does.
    void select(CheckBox& box);
    void select(std::size_t index);
    /// -1 when none is on.
    int selected() const;
    Handle onChange(Owner& owner, std::function<void(int index)> function);

private:
    std::vector<Ref<CheckBox>> boxes_;
    Listeners<int> changed_;
};
