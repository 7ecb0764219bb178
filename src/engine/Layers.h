#pragma once

#include "engine/Node.h"

class Transition;

/// A whole screen. It is as large as the design screen, with its anchor and position at the lower left.
class Scene : public Node {
public:
    Scene();
    ~Scene() override;

    /// Sets how the scene comes when it is put on stage. Until it has come, nothing in it can be touched, and
    /// `onEnterFinished` waits.
    void setTransition(std::unique_ptr<Transition> transition);

protected:
    void visit(Renderer& renderer, const Paint& parent) override;
    bool opensAt(Vec2) const override { return !transition_; }
    bool stillComing() const override { return transition_ != nullptr; }
    std::unique_ptr<Node> blank() const override { return std::make_unique<Scene>(); }

private:
    std::unique_ptr<Transition> transition_;
};

/// A layer whose widgets are asked for touches in the order of its priority, lower numbers first, and of equal ones the
/// layer that was opened last.
class TouchLayer : public Node {
public:
    explicit TouchLayer(int priority = 0, bool swallow = false);
    int priority() const { return state_.priority; }
    void setPriority(int priority);
    /// A layer that swallows touches keeps them from everything behind it, also where it has no widgets.
    bool swallows() const { return state_.swallow; }
    void setSwallow(bool swallow) { state_.swallow = swallow; }

protected:
    void onEnter() override;
    void onExit() override;
    std::unique_ptr<Node> blank() const override { return std::make_unique<TouchLayer>(); }
    void copy(const Node& from) override;

private:
    /// All that a copy takes along.
    struct State {
        int priority;
        bool swallow;
    } state_;
    Handle group_;
};

/// A rectangle of one colour, or of two that fade into each other. It is as large as the screen until a size is set.
class ColorLayer : public Node {
public:
    explicit ColorLayer(Color color = {0, 0, 0, 255}, int opacity = 255);
    ColorLayer(Color from, Color to, Vec2 direction);

protected:
    void draw(Renderer& renderer, const Paint& paint) override;
    std::unique_ptr<Node> blank() const override { return std::make_unique<ColorLayer>(); }
    void copy(const Node& from) override;

private:
    /// All that a copy takes along.
    struct State {
        Color from, to;
        Vec2 direction;
    } state_;
};
