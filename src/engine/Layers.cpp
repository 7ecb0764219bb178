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

ColorLayer::ColorLayer(Color color, int opacity) : ColorLayer(color, color, {0, -1}) {
    setOpacity(opacity);
}

ColorLayer::ColorLayer(Color from, Color to, Vec2 direction) : state_{from, to, direction} {
    setAnchor(0, 0);
    setSize(stage::size());
}

void ColorLayer::draw(Renderer& renderer, const Paint& paint) {
    const Vec2 points[] = {{0, 0}, {size().width, 0}, {size().width, size().height}, {0, size().height}};
    const float reach = std::abs(state_.direction.x) + std::abs(state_.direction.y);
    Vertex corners[4];
    for (int i = 0; i < 4; ++i) {
        float along = 0;
        if (reach > 0) {
            const Vec2 side{points[i].x > 0 ? 1.0f : -1.0f, points[i].y > 0 ? 1.0f : -1.0f};
            along = ((side.x * state_.direction.x + side.y * state_.direction.y) / reach + 1) / 2;
        }
        auto mix = [along](int a, int b) { return static_cast<std::uint8_t>(a + (b - a) * along + 0.5f); };
        corners[i] = {points[i].x,
                      points[i].y,
                      0,
                      0,
                      {mix(state_.from.r, state_.to.r), mix(state_.from.g, state_.to.g),
                       mix(state_.from.b, state_.to.b), mix(state_.from.a, state_.to.a)}};
    }
    renderer.quad(paint, nullptr, corners);
}

void ColorLayer::copy(const Node& from) {
    Node::copy(from);
    state_ = static_cast<const ColorLayer&>(from).state_;
}
