#pragma once

#include "base/Owner.h"
#include "engine/Geometry.h"

#include <functional>

class Node;

/// One moment of a touch. All points are points of the world.
struct Touch {
    enum class Phase { Began, Moved, Ended, Cancelled };

    Phase phase = Phase::Began;
    Vec2 start, previous, at;
    /// True when the finger is on the node that has the touch.
    bool inside = false;
    double time = 0;

    bool began() const { return phase == Phase::Began; }
    bool moved() const { return phase == Phase::Moved; }
    bool ended() const { return phase == Phase::Ended; }
    bool cancelled() const { return phase == Phase::Cancelled; }
};

/// Decides which node gets a touch. Nodes are asked in groups, those with the lowest priority number first, and of
/// equal ones the group that was opened last. Each TouchLayer is a group. The scene and the node above all scenes are
/// groups of priority 0. In a group the foremost touchable node under the finger gets the whole gesture. When there is
/// none, the next group is asked, unless the group swallows touches.
///
/// A touch in progress is cancelled when a layer opens over it, because it would end on what is covered.
///
/// The second of two fast taps does nothing when something else lies now where the first one was. Else it would reach a
/// window that has just opened, or what lies under one that has closed, such as a purchase. Nor does it press a button
/// elsewhere, when the first one has opened that button's window. From exit to exit the player may tap as fast as he
/// likes.
namespace touches {

/// Switches all touches on or off. Switching them off cancels those in progress.
void setEnabled(bool enabled);
bool enabled();

/// Hears touches without a node. `claim` is asked when a finger goes down. When it gives true, `follow` hears the rest
/// of the gesture. A listener that swallows keeps what it has claimed from everything behind it.
struct Listener {
    int priority = 0;
    bool swallow = true;
    std::function<bool(const Touch&)> claim;
    std::function<void(const Touch&)> follow;
};
Handle listen(Owner& owner, Listener listener);

// The window's input, tests and the tour move fingers with these. The points are points of the world.
void begin(Vec2 at, int finger = 0);
void move(Vec2 at, int finger = 0);
void end(Vec2 at, int finger = 0);
void cancelAll();
/// Cancels all touches in progress but the one whose listeners are being called: what it does is meant.
void cancelOthers();
/// Makes the second of two fast taps do nothing, even where the first one was heard. Call this when the widget under
/// the finger has just got another meaning.
void dropSecondTap();
/// Makes the node and everything in it deaf to a player who taps on at the same place, until he has had a moment to see
/// it. Exits always hear. Call this when something that spends or decides appears where he may be tapping, as through a
/// talk or a show. With `awaited`, a player who hasn't touched anything lately is heard at once: he has waited for it.
void letLook(Node& node, bool awaited = false);

}  // namespace touches
