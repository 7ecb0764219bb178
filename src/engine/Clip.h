#pragma once

#include "engine/Node.h"

/// Shows its children only inside its own box, or inside the shape of another node, the mask. What is cut off can't be
/// touched.
class Clip : public Node {
public:
    Clip() = default;
    explicit Clip(Size size) { setSize(size); }

    /// Makes the mask. It can be any node, such as a Shape for a polygon or a Sprite for the outline of a picture. The
    /// mask itself isn't drawn.
    template <class T, class... Arguments>
    T& mask(Arguments&&... arguments) {
        auto made = std::make_unique<T>(std::forward<Arguments>(arguments)...);
        T& known = *made;
        setMask(std::move(made));
        return known;
    }
    void setMask(std::unique_ptr<Node> mask);
    Node* mask() const { return mask_.pointer(); }
    /// Sets from which opacity on, 0 to 1, a pixel of the mask counts. A polygon has no use for it.
    void setAlphaThreshold(float threshold) { state_.threshold = threshold; }
    /// Shows the children outside the mask instead of inside.
    void setInverted(bool inverted) { state_.inverted = inverted; }

protected:
    void visit(Renderer& renderer, const Paint& parent) override;
    bool opensAt(Vec2 own) const override;
    std::unique_ptr<Node> blank() const override { return std::make_unique<Clip>(); }
    void copy(const Node& from) override;

private:
    void visitOutline(Renderer& renderer, const Paint& own, const class Shape& outline);

    Ref<Node> mask_;  // a child that is only visible while the mask is made
    /// All that a copy takes along.
    struct State {
        float threshold = 0.05f;
        bool inverted = false;
    } state_;
};
