#pragma once

#include "engine/Sprite.h"

/// A box that holds others: with a background, if wanted, and an inner order, if wanted.
class Panel : public Node {
public:
    enum class Order { Free, Column, Row, Relative };

    Panel() = default;
    explicit Panel(Size size) { setSize(size); }

    void setBackground(Color color, int opacity = 255);
    void setBackground(Color from, Color to, Vec2 direction, int opacity = 255);
    void setBackground(std::string_view picture);
    void clearBackground();
    /// Children show, and take touches, only inside.
    void setClip(bool clip) { clip_ = clip; }

    /// Column and Row place the children one after another, from the top or the left, when one is added or
    /// changes.
    void setOrder(Order order, float spacing = 0, Insets border = {});
    /// For Order::Relative: where a child stands in the box, 0 to 1, and how far from there.
    void setRelative(Node& child, Vec2 place, Vec2 offset = {});
    void arrange();

    void setSize(Size size) override;
    using Node::setSize;
    bool hit(Vec2 world) const override;

protected:
    void visit(Renderer& renderer, const Paint& parent) override;
    void draw(Renderer& renderer, const Paint& paint) override;
    std::unique_ptr<Node> blank() const override;
    void copy(const Node& from) override;

private:
    Order order_ = Order::Free;
    float spacing_ = 0;
    Insets border_;
    bool clip_ = false;
    struct Ground;
    std::shared_ptr<const Ground> ground_;
    struct Place {
        Ref<Node> child;
        Vec2 place, offset;
    };
    std::vector<Place> places_;
};
