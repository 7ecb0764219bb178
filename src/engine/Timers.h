#pragma once

#include "base/Owner.h"

#include <functional>

/// Timers count the game's time, which `setTimeScale` makes faster or slower. A timer ends with its owner.
namespace timers {

/// Calls the function in each frame, with the seconds that the frame took.
Handle everyFrame(Owner& owner, std::function<void(double seconds)> function);
/// Calls the function once for each interval that has passed, but at most once a frame.
Handle every(Owner& owner, double interval, std::function<void()> function);
/// Tells the function how many seconds have passed since its last call, always whole intervals. A countdown that takes
/// them off stays right when a frame took long: `every(owner, 1, [this](double passed) { left_ -= passed; })`.
Handle every(Owner& owner, double interval, std::function<void(double passed)> function);
/// Calls the function once, after the delay. A delay of 0 is over in the next frame.
Handle after(Owner& owner, double delay, std::function<void()> function);

/// At 2 all timers, actions, figures and particles run twice as fast.
void setTimeScale(double scale);
double timeScale();

/// How many timers run. A number that grows with each visit to a screen shows a timer that nobody ends.
int count();

}  // namespace timers
