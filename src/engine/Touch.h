#pragma once

#include "base/Owner.h"
#include "engine/Geometry.h"

#include <functional>

/// One moment of a gesture; points of the world.
struct Touch {
    enum class Phase { Began, Moved, Ended, Cancelled };

    Phase phase = Phase::Began;
    Vec2 start, previous, at;
    /// The finger is on the node that claimed the gesture.
    bool inside = false;
    double time = 0;

    bool began() const { return phase == Phase::Began; }
    bool moved() const { return phase == Phase::Moved; }
    bool ended() const { return phase == Phase::Ended; }
    bool cancelled() const { return phase == Phase::Cancelled; }
};

/// Touches go to touch groups, lower priorities first, among equals the one opened last. A scene and the node
/// above all scenes are groups of priority 0; a TouchLayer is one of its own. In a group the foremost
/// touchable node under the finger claims the gesture and hears all of it. What no node took falls through to
/// the next group, unless the group swallows.
namespace touches {

/// The switch above all: while it is off nothing new begins, and what had begun is cancelled.
void setEnabled(bool enabled);
bool enabled();

/// Whoever wants raw gestures without a node. `claim` answers the beginning; claimed gestures are swallowed
/// or shared.
struct Listener {
    int priority = 0;
    bool swallow = true;
    std::function<bool(const Touch&)> claim;
    std::function<void(const Touch&)> follow;
};
Handle listen(Owner& owner, Listener listener);

// For input, tests and the tour: points of the world.
void begin(Vec2 at, int finger = 0);
void move(Vec2 at, int finger = 0);
void end(Vec2 at, int finger = 0);
void cancelAll();

}  // namespace touches
