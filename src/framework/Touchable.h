#pragma once

#include "engine/Touch.h"
#include "framework/Behavior.h"

/// Tells the nodes of a layer how a finger wanders from one to another. A node that only has to hear its own taps and
/// drags needs no Touchable, but `onTap` or `onTouch`. No screen uses it today.
class Touchable : public Behavior {
public:
    using Told = std::function<void(Node&, Vec2 at)>;
    /// What happens when a finger touches a node. Each function may be missing.
    struct Ears {
        Told began, ended;
        Told movedIn;                               // the finger came from another of the nodes
        std::function<bool(Node&, Vec2)> movedOut;  // gives true to end the gesture
        Told moving;
    };

    void onAwake() override;

    void addTouchableNode(Node& node, Ears ears);
    void removeTouchableNode(const Node& node);
    bool isInside(const Node& node, Vec2 at) const;
    /// True when no other of the nodes lies at that point as high as this one, or higher.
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
    /// Tells the node that the finger has left it. Gives true when that ended the gesture.
    bool leave(Vec2 at);
    Known first(Vec2 at) const;

    std::vector<Known> entries_;
    Known current_;
    bool left_ = false;
    Vec2 last_;
};

/// Lets its node follow the finger for as long as that stays on the node. The node or one of its ancestors must have a
/// Touchable.
class Dragable : public Behavior {
public:
    void onEnter() override;
};

/// Marks a node as one that has a box of its own. It does nothing by itself.
class BoundBox : public Behavior {
public:
};
