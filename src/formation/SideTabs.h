#pragma once

#include "engine/RadioGroup.h"
#include "framework/Behavior.h"

#include <functional>
#include <initializer_list>
#include <string_view>

/// Tabs at the left side of a frame. The chosen one reaches into the frame.
class SideTabs {
public:
    /// Takes the check boxes of these names. The function hears taps, and `choose`.
    void connect(Behavior& screen, std::initializer_list<std::string_view> names,
                 std::function<void(int index)> chosen);
    void choose(int index);

private:
    void show(int index);

    RadioGroup group_;
    std::vector<Node*> tabs_;
    std::function<void(int)> chosen_;
    float left_ = 0;
};
