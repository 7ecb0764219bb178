#pragma once

#include "engine/Node.h"

class Transition;

/// A whole screen. As large as the design screen, its anchor and position at the lower left.
class Scene : public Node {
public:
    Scene();
    ~Scene() override;

    /// How it comes when it is put on stage. Until it is there, nothing in it takes touches, and its entrance
    /// isn't finished.
    void setTransition(std::unique_ptr<Transition> transition);

protected:
    void visit(Renderer& renderer, const Paint& parent) override;
    bool opensAt(Vec2) const override { return !transition_; }
    bool stillComing() const override { return transition_ != nullptr; }
    std::unique_ptr<Node> blank() const override;

private:
    std::unique_ptr<Transition> transition_;
};

/// A touch group of its own, as large as the screen. What is opened over a screen gets a lower priority.
class TouchLayer : public Node {
public:
    explicit TouchLayer(int priority = 0, bool swallow = false);
    int priority() const { return state_.priority; }
    void setPriority(int priority);
    /// Lets nothing through to the groups behind it.
    bool swallows() const { return state_.swallow; }
    void setSwallow(bool swallow) { state_.swallow = swallow; }

protected:
    void onEnter() override;
    void onExit() override;
    std::unique_ptr<Node> blank() const override;
    void copy(const Node& from) override;

private:
    /// All that a copy takes along.
    struct State {
        int priority;
        bool swallow;
    } state_;
    Handle group_;
};

/// A plain rectangle of one colour, or fading from one to another. As large as the screen unless told
/// otherwise.
class ColorLayer : public Node {
public:
    explicit ColorLayer(Color color = {0, 0, 0, 255}, int opacity = 255);
    ColorLayer(Color from, Color to, Vec2 direction);

protected:
    void draw(Renderer& renderer, const Paint& paint) override;
    std::unique_ptr<Node> blank() const override;
    void copy(const Node& from) override;

private:
    /// All that a copy takes along.
    struct State {
        Color from, to;
        Vec2 direction;
    } state_;
};
