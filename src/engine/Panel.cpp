#include "engine/Panel.h"

#include "engine/Layers.h"
#include "engine/Renderer.h"

#include <algorithm>

void Panel::setBackground(Color color, int opacity) {
    setBackground(color, color, {0, -1}, opacity);
}

void Panel::setBackground(Color from, Color to, Vec2 direction, int opacity) {
    auto ground = std::make_unique<ColorLayer>(from, to, direction);
    ground->setOpacity(opacity);
    setGround(std::move(ground));
}

void Panel::setBackground(std::string_view picture) {
    setGround(std::make_unique<Sprite>(picture));
}

void Panel::setGround(std::unique_ptr<Node> ground) {
    ground_ = std::move(ground);
    ground_->setAnchor(0, 0);
    if (size() == Size{}) setSize(ground_->size());
    ground_->setSize(size());
}

void Panel::setSize(Size size) {
    Node::setSize(size);
    if (ground_) ground_->setSize(size);
}

void Panel::setOrder(Order order, float spacing, Insets border) {
    state_.order = order;
    state_.spacing = spacing;
    state_.border = border;
    arrange();
}

void Panel::setRelative(Node& child, Vec2 place, Vec2 offset) {
    auto known = std::ranges::find(places_, &child, &Place::child);
    if (known != places_.end()) places_.erase(known);
    places_.push_back({child, place, offset});
    arrange();
}

void Panel::arrange() {
    if (state_.order == Order::Relative) {
        for (const Place& one : places_)
            if (one.child) one.child->setPosition(Vec2{size().width, size().height} * one.place + one.offset);
        return;
    }
    if (state_.order == Order::Free) return;
    float x = state_.border.left, y = size().height - state_.border.top;
    const float middle = (y + state_.border.bottom) / 2;
    for (const std::unique_ptr<Node>& child : children()) {
        if (!child->visible()) continue;
        const Rect box = child->box();
        const Vec2 corner = state_.order == Order::Row ? Vec2{x, middle - box.height / 2} : Vec2{x, y - box.height};
        const Vec2 way = corner - Vec2{box.x, box.y};
        if (way.length() > 0.001f) child->setPosition(child->position() + way);
        (state_.order == Order::Row ? x : y) +=
            state_.order == Order::Row ? box.width + state_.spacing : -box.height - state_.spacing;
    }
}

bool Panel::opensAt(Vec2 own) const {
    return !state_.clip || Rect{0, 0, size().width, size().height}.contains(own);
}

void Panel::visit(Renderer& renderer, const Paint& parent) {
    arrange();
    const Paint own = paintFrom(parent);
    if (state_.clip) renderer.pushClip(own, {0, 0, size().width, size().height});
    visitInside(renderer, own);
    if (state_.clip) renderer.popClip();
}

void Panel::draw(Renderer& renderer, const Paint& paint) {
    if (ground_) visitOther(*ground_, renderer, paint);
}

void Panel::copy(const Node& from) {
    Node::copy(from);
    auto& other = static_cast<const Panel&>(from);
    state_ = other.state_;
    ground_ = other.ground_ ? other.ground_->clone() : nullptr;
    places_.clear();
    for (const Place& one : other.places_)
        if (Node* child = twin(from, one.child.pointer())) places_.push_back({*child, one.place, one.offset});
}
