#pragma once

#include "engine/Sprite.h"

/// A box that holds others: with a background, if wanted, and an inner order, if wanted.
class Panel : public Node {
public:
    enum class Order { Free, Column, Row, Relative };

    Panel() = default;
    explicit Panel(Size size) { Panel::setSize(size); }

    void setBackground(Color color, int opacity = 255);
    void setBackground(Color from, Color to, Vec2 direction, int opacity = 255);
    void setBackground(std::string_view picture);
    void clearBackground();
    /// Children show, and take touches, only inside.
    void setClip(bool clip) { state_.clip = clip; }

    /// Column stacks the visible children from the top, each at the left; Row puts them side by side from the
    /// left, each at middle height. The order is kept up whenever the panel is drawn.
    void setOrder(Order order, float spacing = 0, Insets border = {});
    /// For Order::Relative: where a child stands in the box, 0 to 1, and how far from there.
    void setRelative(Node& child, Vec2 place, Vec2 offset = {});
    void arrange();

    void setSize(Size size) override;
    using Node::setSize;

protected:
    bool opensAt(Vec2 own) const override;
    void visit(Renderer& renderer, const Paint& parent) override;
    void draw(Renderer& renderer, const Paint& paint) override;
    std::unique_ptr<Node> blank() const override;
    void copy(const Node& from) override;

private:
    void setGround(std::unique_ptr<Node> ground);

    /// All that a copy takes along.
    struct State {
        Order order = Order::Free;
        float spacing = 0;
        Insets border;
        bool clip = false;
    } state_;
    std::unique_ptr<Node> ground_;
    struct Place {
        Ref<Node> child;
        Vec2 place, offset;
    };
    std::vector<Place> places_;
};
