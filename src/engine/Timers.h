#pragma once

#include "base/Owner.h"

#include <functional>

/// Timers count on the engine's clock, which the time scale bends. One fires at most once a frame, however
/// short its interval; a delay of 0 is the next frame. They end with their owner.
namespace timers {

Handle everyFrame(Owner& owner, std::function<void(double seconds)> function);
Handle every(Owner& owner, double interval, std::function<void()> function);
Handle after(Owner& owner, double delay, std::function<void()> function);

/// Bends timers, actions, skeletons and particles alike.
void setTimeScale(double scale);
double timeScale();

}  // namespace timers
