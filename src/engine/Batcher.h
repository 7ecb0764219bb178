#pragma once

#include "engine/Renderer.h"

/// The Renderer that draws through OpenGL ES 2. It first collects a whole frame in our own memory, then hands
/// it over at once. Neighbours share a batch as long as they use no more than a few textures together;
/// colour, greyness and additive light lie in the vertices and never end one.
class Batcher : public Renderer {
public:
    /// Makes what it needs in the driver; false when that fails, after an error line.
    virtual bool open() = 0;
    /// The part of the world that fills the given pixels of the window, counted from its lower left corner.
    virtual void begin(const Rect& world, const Rect& pixels) = 0;
    /// Draws it all, over a ground of one colour.
    virtual void finish(Color ground = {0, 0, 0, 255}) = 0;
    virtual int drawCalls() const = 0;

    static std::unique_ptr<Batcher> make();
};
