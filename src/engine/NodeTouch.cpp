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
    Vec2 own = fromWorld(world);
    return Rect{-touchMargin_, -touchMargin_, size_.width + 2 * touchMargin_, size_.height + 2 * touchMargin_}.contains(
        own);
}
