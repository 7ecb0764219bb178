#pragma once

#include <functional>
#include <vector>

/// Posted when a chain came to its end. It still counts as running then: what follows starts on the next frame.
struct ProcessingEndCallback {};

/// Runs the steps of a log-in one after another, each when the one before was answered, under the communication
/// spinner. One chain at a time; what is asked for meanwhile is dropped.
namespace LoginCycle {

/// A step sends its request and returns.
using Step = std::function<void()>;

/// Ends the chain there was. `silence` hears of a step that nobody answers within half a minute.
void init(std::function<void()> silence);
bool cyclePlay(std::vector<Step> steps);
/// The current step was answered.
void cycleConnection();
void cycleEnd();
/// The end after a failure: nobody is told.
void cycleStateEnd();
bool isOngoing();

}  // namespace LoginCycle
