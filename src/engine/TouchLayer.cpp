#include "engine/Stage.h"
#include "engine/TouchDispatch.h"

TouchLayer::TouchLayer(int priority, bool swallow) : state_{priority, swallow} {
    setAnchor(0, 0);
    setSize(stage::size());
}

void TouchLayer::setPriority(int priority) {
    state_.priority = priority;
}

void TouchLayer::onEnter() {
    group_ = TouchDispatch::open(*this);
}

void TouchLayer::onExit() {
    group_.end();
}

void TouchLayer::copy(const Node& from) {
    Node::copy(from);
    state_ = static_cast<const TouchLayer&>(from).state_;
}
