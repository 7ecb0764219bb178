#include "engine/Layers.h"

#include "engine/Core.h"
#include "engine/Renderer.h"
#include "engine/Stage.h"
#include "engine/Timers.h"
#include "engine/Transition.h"

#include <cmath>

Scene::Scene() {
    setAnchor(0, 0);
    setSize(stage::size());
}

Scene::~Scene() = default;

void Scene::setTransition(std::unique_ptr<Transition> transition) {
    transition_ = std::move(transition);
    if (!transition_) {
        if (onStage()) NodeTree::enter(*this);
        return;
    }
    timers::everyFrame(*transition_, [this](double seconds) {
        if (onStage() && transition_->pass(seconds)) setTransition(nullptr);
    });
}

void Scene::visit(Renderer& renderer, const Paint& parent) {
    if (!transition_) return Node::visit(renderer, parent);
    transition_->draw(renderer, paintFrom(parent), [&](const Paint& paint) { visitInside(renderer, paint); });
}

std::unique_ptr<Node> Scene::blank() const {
    return std::make_unique<Scene>();
}

ColorLayer::ColorLayer(Color color, int opacity) : ColorLayer(color, color, {0, -1}) {
    setOpacity(opacity);
}

ColorLayer::ColorLayer(Color from, Color to, Vec2 direction) : from_(from), to_(to), direction_(direction) {
    setAnchor(0, 0);
    setSize(stage::size());
}

void ColorLayer::draw(Renderer& renderer, const Paint& paint) {
    Vec2 points[] = {{0, 0}, {size().width, 0}, {size().width, size().height}, {0, size().height}};
    float reach = std::abs(direction_.x) + std::abs(direction_.y);
    Vertex corners[4];
    for (int i = 0; i < 4; ++i) {
        float along = 0;
        if (reach > 0) {
            Vec2 side{points[i].x > 0 ? 1.0f : -1.0f, points[i].y > 0 ? 1.0f : -1.0f};
            along = ((side.x * direction_.x + side.y * direction_.y) / reach + 1) / 2;
        }
        auto mix = [along](int a, int b) { return static_cast<std::uint8_t>(a + (b - a) * along + 0.5f); };
        corners[i] = {points[i].x,
                      points[i].y,
                      0,
                      0,
                      {mix(from_.r, to_.r), mix(from_.g, to_.g), mix(from_.b, to_.b), mix(from_.a, to_.a)}};
    }
    renderer.quad(paint, nullptr, corners);
}

std::unique_ptr<Node> ColorLayer::blank() const {
    return std::make_unique<ColorLayer>();
}

void ColorLayer::copy(const Node& from) {
    Node::copy(from);
    auto& other = static_cast<const ColorLayer&>(from);
    from_ = other.from_;
    to_ = other.to_;
    direction_ = other.direction_;
}
