#include "engine/Layers.h"
#include "engine/Stage.h"

TouchLayer::TouchLayer(int priority, bool swallow) : priority_(priority), swallow_(swallow) {
    setAnchor(0, 0);
    setSize(stage::size());
}

void TouchLayer::setPriority(int priority) {
    priority_ = priority;
}

void TouchLayer::onEnter() {}

void TouchLayer::onExit() {}

std::unique_ptr<Node> TouchLayer::blank() const {
    return std::make_unique<TouchLayer>();
}

void TouchLayer::copy(const Node& from) {
    Node::copy(from);
    auto& other = static_cast<const TouchLayer&>(from);
    priority_ = other.priority_;
    swallow_ = other.swallow_;
}
