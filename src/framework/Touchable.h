#pragma once

#include "engine/Touch.h"
#include "framework/Behavior.h"

/// For a layer whose nodes want to know how a finger wanders from one to the other. A node that only wants taps and
/// drags of its own is better off with `onTap` and `onTouch`.
class Touchable : public Behavior {
public:
    using Told = std::function<void(Node&, Vec2 at)>;
    /// What a node is told of; each may be missing.
    struct Ears {
        Told began, ended;
        Told movedIn;                               // from another of these nodes
        std::function<bool(Node&, Vec2)> movedOut;  // true ends the gesture
        Told moving;
    };

    void onAwake() override;
    void onExit() override { listening_.end(); }

    void addTouchableNode(Node& node, Ears ears);
    void removeTouchableNode(const Node& node);
    bool isInside(const Node& node, Vec2 at) const;
    /// No other of these nodes lies there at its height or above.
    bool isTopside(const Node& node, Vec2 at) const;

private:
    struct Entry {
        Ref<Node> node;
        Ears ears;
    };
    using Known = std::shared_ptr<Entry>;

    bool begin(Vec2 at);
    void move(Vec2 at);
    void end(Vec2 at);
    /// True when that ended the gesture.
    bool leave(Vec2 at);
    Known first(Vec2 at) const;

    std::vector<Known> entries_;
    Known current_;
    bool left_ = false;
    Vec2 last_;
    Handle listening_;
};

/// Follows the finger, as long as that stays on it. Needs a Touchable on its node or on an ancestor.
class Dragable : public Behavior {
public:
    void onEnter() override;
    void onEnd() override;

private:
    Ref<Touchable> touchable_;
};

/// A mark on nodes that have a box of their own. It does nothing by itself.
class BoundBox : public Behavior {
public:
};
