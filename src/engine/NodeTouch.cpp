#include "engine/Ears.h"

// A listener may take the node off the stage. The listeners after it don't hear the touch any more.

Handle Node::onTouch(Owner& owner, std::function<void(const Touch&)> function) {
    if (!ears_) ears_ = std::make_unique<Ears>();
    state_.touchable = true;
    return ears_->touched.add(owner, [self = Ref<Node>(*this), function = std::move(function)](const Touch& touch) {
        if (self && self->onStage()) function(touch);
    });
}

Handle Node::onTap(Owner& owner, std::function<void()> function) {
    if (!ears_) ears_ = std::make_unique<Ears>();
    state_.touchable = true;
    return ears_->tapped.add(owner, [self = Ref<Node>(*this), function = std::move(function)] {
        if (self && self->onStage()) function();
    });
}

bool Node::hit(Vec2 world) const {
    const Affine toWorld = worldTransform();
    if (toWorld.a * toWorld.d == toWorld.b * toWorld.c) return false;  // scaled to nothing
    const Vec2 margin = state_.touchMargin;
    const Rect touched{-margin.x, -margin.y, state_.size.width + 2 * margin.x, state_.size.height + 2 * margin.y};
    if (!touched.contains(toWorld.inverse()(world))) return false;
    for (const Node* node = this; node; node = node->parent_)
        if (!node->state_.visible || (node != this && !node->opensAt(node->fromWorld(world)))) return false;
    return true;
}
