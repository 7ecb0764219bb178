#pragma once

#include "engine/Geometry.h"
#include "engine/Textures.h"

#include <memory>
#include <vector>

/// The way a node is drawn: its transform to the world, and the tint and effects that it has from itself and all its
/// ancestors.
struct Paint {
    Affine transform;
    Color color;  // tint and opacity together
    bool grey = false;
    bool additive = false;
    bool shape = false;  // pictures are filled with the tint, and only their outlines are seen
};

struct Vertex {
    float x, y;  // in the node's own points
    float u, v;  // 0 to 1 in the texture
    Color color;
};

/// Nodes draw through this. It collects what they draw and hands it to the driver in as few draw calls as the order
/// allows.
class Renderer {
public:
    virtual ~Renderer() = default;

    /// The transform from points of the world to pixels of the window, which count from its lower left corner.
    const Affine& toPixels() const { return toPixels_; }

    /// Draws a picture. `place` is where its drawn part lies, in the node's own points.
    virtual void picture(const Paint& paint, const Picture& picture, const Rect& place) = 0;
    /// Draws a quad with a texture, or in plain colour without one. The corners follow each other round it.
    virtual void quad(const Paint& paint, const std::shared_ptr<Texture>& texture, const Vertex corners[4]) = 0;
    /// Draws triangles of three vertices each, in the node's own points.
    virtual void triangles(const Paint& paint, const std::shared_ptr<Texture>& texture,
                           const std::vector<Vertex>& vertices) = 0;

    /// Cuts off everything outside the rectangle until the matching `popClip`. The rectangle is turned and scaled as
    /// the paint says.
    virtual void pushClip(const Paint& paint, const Rect& rect) = 0;
    virtual void popClip() = 0;
    /// Shows everything until the matching `popOutline` only inside the triangles, which must not overlap. Where a
    /// vertex has no opacity, nothing is seen; between the vertices it fades, which makes smooth edges. When inverted,
    /// it is seen in the same triangles where it wasn't before.
    virtual void pushOutline(const Paint& paint, const std::vector<Vertex>& triangles, bool inverted) = 0;
    virtual void popOutline() = 0;
    /// What is drawn between `beginMask` and `beginMasked` isn't seen, but makes a mask of its pixels above the
    /// threshold. What follows until `endMask` is seen only inside the mask, or only outside when inverted.
    virtual void beginMask(float alphaThreshold) = 0;
    virtual void beginMasked(bool inverted) = 0;
    virtual void endMask() = 0;

protected:
    Affine toPixels_;
};
