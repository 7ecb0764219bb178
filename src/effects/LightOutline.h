#pragma once

#include "engine/Node.h"

/// Draws everything in it with a soft outline of golden light.
class LightOutline : public Node {
protected:
    void visit(Renderer& renderer, const Paint& parent) override;
    std::unique_ptr<Node> blank() const override { return std::make_unique<LightOutline>(); }
};
