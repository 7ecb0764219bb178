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

std::unique_ptr<Node> TouchLayer::blank() const {
    return std::make_unique<TouchLayer>();
}

void TouchLayer::copy(const Node& from) {
    Node::copy(from);
    auto& other = static_cast<const TouchLayer&>(from);
    state_ = other.state_;
}
