#pragma once

#include "engine/Geometry.h"
#include "engine/Textures.h"

#include <memory>
#include <vector>

/// How a node is drawn: its transform to the world, and what it has from all its ancestors.
struct Paint {
    Affine transform;
    Color color;  // tint and opacity together
    bool grey = false;
    bool additive = false;
};

struct Vertex {
    float x, y;  // in the node's own points
    float u, v;  // 0 to 1 in the texture
    Color color;
};

/// Collects what nodes draw and hands it to the driver in as few batches as the order allows.
class Renderer {
public:
    virtual ~Renderer() = default;

    /// From points of the world to pixels of the window, counted from its lower left corner.
    const Affine& toPixels() const { return toPixels_; }

    /// The picture's drawn part in the node's own points.
    virtual void picture(const Paint& paint, const Picture& picture, const Rect& place) = 0;
    /// Four corners of a textured quad, counted round. Without a texture it is plain colour.
    virtual void quad(const Paint& paint, const std::shared_ptr<Texture>& texture, const Vertex corners[4]) = 0;
    /// Triangles, three vertices each, in the node's own points.
    virtual void triangles(const Paint& paint, const std::shared_ptr<Texture>& texture,
                           const std::vector<Vertex>& vertices) = 0;

    /// Everything until the matching pop shows only inside the rectangle, turned and scaled as the paint
    /// says.
    virtual void pushClip(const Paint& paint, const Rect& rect) = 0;
    virtual void popClip() = 0;
    /// Everything until the matching pop shows only inside the triangles, which must not overlap. Where their vertices
    /// have less opacity, it shows through so much less: that makes smooth edges. When inverted, it shows in the same
    /// triangles as much as it didn't before.
    virtual void pushOutline(const Paint& paint, const std::vector<Vertex>& triangles, bool inverted) = 0;
    virtual void popOutline() = 0;
    /// Everything between `beginMask` and `beginMasked` is not seen but makes a mask of its pixels above the
    /// threshold; what follows until `endMask` shows inside it, or only outside when inverted.
    virtual void beginMask(float alphaThreshold) = 0;
    virtual void beginMasked(bool inverted) = 0;
    virtual void endMask() = 0;

protected:
    Affine toPixels_;
};
