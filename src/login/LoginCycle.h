#pragma once

#include <functional>
#include <vector>

/// Posted when the last step of a chain was answered. The chain still counts as running while the listeners are called,
/// so what they want to follow is named by `cycleNext`.
struct ProcessingEndCallback {};

/// Runs the steps of a log-in one after another, each when the one before was answered. The communication spinner turns
/// meanwhile. Only one chain runs at a time; a chain that is asked for during another one is dropped.
namespace LoginCycle {

/// A step sends its request and returns.
using Step = std::function<void()>;

/// Ends the running chain. `silence` is called when nobody answers a step within half a minute.
void init(std::function<void()> silence);
/// False when another chain runs.
bool cyclePlay(std::vector<Step> steps);
/// Names the chain that starts on the next frame, after the running one has ended. The spinner stays open
/// between the two.
void cycleNext(std::vector<Step> steps);
/// Starts the next step, or ends the chain. To be called when the current step was answered.
void cycleConnection();
void cycleEnd();
/// Ends the chain after a failure, and the one that was to follow. No event is posted.
void cycleStateEnd();
/// True also between a chain and the one that follows it.
bool isOngoing();

}  // namespace LoginCycle
