#include "engine/Ears.h"

Handle Node::onTouch(Owner& owner, std::function<void(const Touch&)> function) {
    if (!ears_) ears_ = std::make_unique<Ears>();
    touchable_ = true;
    return ears_->touched.add(owner, std::move(function));
}

Handle Node::onTap(Owner& owner, std::function<void()> function) {
    if (!ears_) ears_ = std::make_unique<Ears>();
    touchable_ = true;
    return ears_->tapped.add(owner, std::move(function));
}

bool Node::hit(Vec2 world) const {
    Affine toWorld = worldTransform();
    if (toWorld.a * toWorld.d == toWorld.b * toWorld.c) return false;  // scaled to nothing
    float margin = touchMargin_;
    Rect touched{-margin, -margin, size_.width + 2 * margin, size_.height + 2 * margin};
    if (!touched.contains(toWorld.inverse()(world))) return false;
    for (const Node* node = this; node; node = node->parent_)
        if (!node->visible_ || (node != this && !node->opensAt(node->fromWorld(world)))) return false;
    return true;
}
