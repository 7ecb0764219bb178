#pragma once

#include "engine/Sprite.h"

/// A box for other nodes. It can have a background, and can put its children in order.
class Panel : public Node {
public:
    enum class Order { Free, Column, Row, Relative };

    Panel() = default;
    explicit Panel(Size size) { Panel::setSize(size); }

    void setBackground(Color color, int opacity = 255);
    void setBackground(Color from, Color to, Vec2 direction, int opacity = 255);
    void setBackground(std::string_view picture);
    /// Cuts children off at the edge of the panel. They can't be touched outside either.
    void setClip(bool clip) { state_.clip = clip; }

    /// `Column` puts the visible children under each other from the top, at the left side. `Row` puts them side by side
    /// from the left, at middle height. The order is restored whenever the panel is drawn.
    void setOrder(Order order, float spacing = 0, Insets border = {});
    /// Places a child of a panel with `Order::Relative`: `place` is a part of the panel's size, 0 to 1, and `offset` is
    /// added in points.
    void setRelative(Node& child, Vec2 place, Vec2 offset = {});
    void arrange();

    void setSize(Size size) override;
    using Node::setSize;

protected:
    bool opensAt(Vec2 own) const override;
    void visit(Renderer& renderer, const Paint& parent) override;
    void draw(Renderer& renderer, const Paint& paint) override;
    std::unique_ptr<Node> blank() const override { return std::make_unique<Panel>(); }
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
