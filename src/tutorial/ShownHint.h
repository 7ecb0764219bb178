#pragma once

#include "tutorial/Guide.h"
#include "tutorial/StateParam.h"

#include <functional>

/// Puts one hint of a guide on the screen: a line, an arrow, a hand, or what a hint opens.
namespace shownHint {

/// How a guide goes on from its hint.
struct Ways {
    int (*leftSpeaker)();          // who speaks on the left with the box at the bottom
    std::function<void()> onward;  // called when the player has read it, unless a screen's report leads on
    std::function<void()> lost;    // called when the control to which it points doesn't come
};

void show(const GuideHint& hint, const StateParam& param, const Ways& ways);
/// Takes the arrow or hand off the screen. A line that was to wait isn't said any more.
void clear();

}  // namespace shownHint
