#pragma once

#include "engine/Renderer.h"

/// The Renderer that draws through OpenGL ES 2. It collects a whole frame in memory, and then hands it to the driver at
/// once. Pictures that follow each other share a draw call as long as they use only a few textures together. Colours,
/// greyness and additive light are kept in the vertices, and so need no draw calls of their own.
class Batcher : public Renderer {
public:
    /// Prepares the driver. When that fails, it writes an error line and gives false.
    virtual bool open() = 0;
    /// Begins a frame. `world` is the part of the world that fills the given pixels of the window, which count from its
    /// lower left corner.
    virtual void begin(const Rect& world, const Rect& pixels) = 0;
    /// Draws the collected frame over a background of one colour.
    virtual void finish(Color ground = {0, 0, 0, 255}) = 0;
    virtual int drawCalls() const = 0;

    static std::unique_ptr<Batcher> make();
};
