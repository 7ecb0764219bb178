#include "framework/Touchable.h"

void Touchable::onAwake() {
    touches::listen(*this, {0, false, [this](const Touch& touch) { return root().onStage() && begin(touch.at); },
                            [this](const Touch& touch) {
                                if (touch.moved()) return move(touch.at);
                                if (!touch.began()) end(touch.at);
                            }});
}

void Touchable::addTouchableNode(Node& node, Ears ears) {
    entries_.push_back(std::make_shared<Entry>(Entry{node, std::move(ears)}));
}

void Touchable::removeTouchableNode(const Node& node) {
    for (const Known& entry : entries_)
        if (entry->node == &node) entry->node = nullptr;  // ends its gesture, too
    std::erase_if(entries_, [](const Known& entry) { return !entry->node; });
}

bool Touchable::isInside(const Node& node, Vec2 at) const {
    return node.onStage() && Rect{0, 0, node.size().width, node.size().height}.contains(node.fromWorld(at));
}

bool Touchable::isTopside(const Node& node, Vec2 at) const {
    return std::ranges::none_of(entries_, [&](const Known& entry) {
        return entry->node && !(entry->node == &node) && entry->node->z() >= node.z() && isInside(*entry->node, at);
    });
}

Touchable::Known Touchable::first(Vec2 at) const {
    for (const Known& entry : entries_)
        if (entry->node && isInside(*entry->node, at)) return entry;
    return nullptr;
}

bool Touchable::begin(Vec2 at) {
    current_ = nullptr;
    left_ = false;
    last_ = at;
    for (const Known& entry : entries_) {
        if (!entry->node || !entry->ears.began || !entry->node->shown() || !isInside(*entry->node, at)) continue;
        if (!isTopside(*entry->node, at)) continue;
        current_ = entry;
        current_->ears.began(*current_->node, at);
        break;
    }
    return true;
}

void Touchable::move(Vec2 at) {
    if (at == last_ || !current_) return;
    last_ = at;
    if (!isInside(*current_->node, at) && leave(at)) return;
    const Known under = first(at);
    if (!under) return;
    if (under == current_) {
        if (under->ears.moving) under->ears.moving(*under->node, at);
        return;
    }
    if (!under->ears.movedIn || (!left_ && leave(at))) return;
    current_ = under;
    left_ = false;
    under->ears.movedIn(*under->node, at);
}

bool Touchable::leave(Vec2 at) {
    const Known before = current_;
    if (!before->node || !before->ears.movedOut) return false;
    left_ = true;
    if (before->ears.movedOut(*before->node, at)) current_ = nullptr;
    return !current_;
}

void Touchable::end(Vec2 at) {
    if (!std::exchange(current_, nullptr)) return;
    for (const Known& entry : entries_) {
        if (!entry->node || !entry->ears.ended || !isInside(*entry->node, at)) continue;
        return Known(entry)->ears.ended(*entry->node, at);
    }
}

void Dragable::onEnter() {
    const Ref<Touchable> layer = dynamic_cast<Touchable*>(getGameObject()->getComponentFromParent("Touchable"));
    if (!layer) return;
    layer->addTouchableNode(root(), {.began = [](Node&, Vec2) {},
                                     .ended = {},
                                     .movedIn = {},
                                     .movedOut = [](Node&, Vec2) { return true; },
                                     .moving = [](Node& node, Vec2 at) { node.setWorldPosition(at); }});
    own([layer, node = Ref<Node>(root())] {
        if (layer) layer->removeTouchableNode(*node);
    });
}
