#include "engine/Clip.h"

#include "engine/Renderer.h"
#include "engine/Shape.h"

void Clip::setMask(std::unique_ptr<Node> mask) {
    if (Node* old = mask_.pointer()) old->remove();
    mask_ = nullptr;
    if (!mask) return;
    mask->setVisible(false);
    mask_ = attach(std::move(mask));
}

void Clip::visit(Renderer& renderer, const Paint& parent) {
    const Paint own = paintFrom(parent);
    Rect box{0, 0, size().width, size().height};
    Node* mask = mask_.pointer();
    if (!mask && !state_.inverted) {
        renderer.pushClip(own, box);
        visitInside(renderer, own);
        return renderer.popClip();
    }
    auto* outline = dynamic_cast<const Shape*>(mask);
    if (outline && outline->isOnePart()) return visitOutline(renderer, own, *outline);
    const Paint full{own.transform, {}, false, false};  // a fading parent must not thin out the mask
    renderer.beginMask(mask ? state_.threshold : 0);
    if (mask) {
        mask->setVisible(true);
        visitOther(*mask, renderer, full);
        mask->setVisible(false);
    } else {
        Vertex corners[] = {
            {0, 0, 0, 0, {}}, {box.width, 0, 0, 0, {}}, {box.width, box.height, 0, 0, {}}, {0, box.height, 0, 0, {}}};
        renderer.quad(full, nullptr, corners);
    }
    renderer.beginMasked(state_.inverted);
    visitInside(renderer, own);
    renderer.endMask();
}

/// A single polygon is cut out with smooth edges, which masks of pixels don't have.
void Clip::visitOutline(Renderer& renderer, const Paint& own, const Shape& outline) {
    const Paint shape{own.transform * outline.transform(), {}, false, false};
    if (state_.inverted) {
        std::vector<Vertex> all = outline.triangles();
        for (Vertex& vertex : all) vertex.color.a = 255;
        renderer.beginMask(0);
        renderer.triangles(shape, nullptr, all);
        renderer.beginMasked(true);
        visitInside(renderer, own);
        renderer.endMask();
    }
    // The part outside has been drawn up to the edge, and the edge itself follows.
    renderer.pushOutline(shape, outline.triangles(), state_.inverted);
    visitInside(renderer, own);
    renderer.popOutline();
}

bool Clip::opensAt(Vec2 own) const {
    Node* mask = mask_.pointer();
    if (!mask) return Rect{0, 0, size().width, size().height}.contains(own) != state_.inverted;
    const Vec2 there = mask->transform().inverse()(own);
    auto* shape = dynamic_cast<Shape*>(mask);
    const bool inside = shape ? shape->covers(there) : mask->contentBox().contains(there);
    return inside != state_.inverted;
}

void Clip::copy(const Node& from) {
    Node::copy(from);
    auto& other = static_cast<const Clip&>(from);
    mask_ = twin(from, other.mask_.pointer());
    state_ = other.state_;
}
