#include "engine/Snapshot.h"

#include "engine/Batcher.h"
#include "engine/Core.h"
#include "engine/Stage.h"
#include "engine/Texture.h"

#include <GLES2/gl2.h>
#include <GLES2/gl2ext.h>

#include <algorithm>
#include <cmath>

namespace {

/// While a Target exists, the driver draws into its texture instead of the window.
class Target {
public:
    explicit Target(Texture& texture) {
        glGetIntegerv(GL_FRAMEBUFFER_BINDING, &before_);
        glGenFramebuffers(1, &frame_);
        glBindFramebuffer(GL_FRAMEBUFFER, frame_);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture.id(), 0);
        glGenRenderbuffers(1, &masks_);
        glBindRenderbuffer(GL_RENDERBUFFER, masks_);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8_OES, texture.width(), texture.height());
        for (const GLenum part : {GL_DEPTH_ATTACHMENT, GL_STENCIL_ATTACHMENT})
            glFramebufferRenderbuffer(GL_FRAMEBUFFER, part, GL_RENDERBUFFER, masks_);
    }
    ~Target() {
        glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(before_));
        glDeleteFramebuffers(1, &frame_);
        glDeleteRenderbuffers(1, &masks_);
    }
    Target(const Target&) = delete;
    Target& operator=(const Target&) = delete;

    bool ready() const { return glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE; }

private:
    GLint before_ = 0;
    GLuint frame_ = 0, masks_ = 0;
};

/// Snapshots have a batcher of their own, because the stage may be in the middle of a frame.
Batcher* batcher() {
    static Batcher* one = [] {
        std::unique_ptr<Batcher> made = Batcher::make();
        return made->open() ? made.release() : nullptr;
    }();
    return one;
}

}  // namespace

Picture snapshot(Node& node, const Rect& area, Color ground) {
    if (!stage::isOpen() || !(area.width > 0) || !(area.height > 0) || !batcher()) return {};
    const Size window = stage::sizeInPixels();
    const Rect seen = stage::visibleArea();
    const float sharpness = std::min(window.width / seen.width, window.height / seen.height);
    const Size pixels{std::ceil(area.width * sharpness), std::ceil(area.height * sharpness)};
    GLint most = 0;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &most);
    if (std::max(pixels.width, pixels.height) > static_cast<float>(most)) {
        echoError("a snapshot of {} x {} pixels is too large", pixels.width, pixels.height);
        return {};
    }

    Picture made;
    made.texture = std::make_shared<Texture>(static_cast<int>(pixels.width), static_cast<int>(pixels.height),
                                             std::vector<std::uint8_t>());
    made.pixels = {0, 0, pixels.width, pixels.height};
    made.size = made.drawn = {area.width, area.height};
    const Target target(*made.texture);
    if (!target.ready()) {
        echoError("the driver takes no snapshots");
        return {};
    }
    // The picture is drawn upside down, because the first row of a texture is the top one.
    Paint paint;
    paint.transform = Affine{1, 0, 0, -1, -area.x, area.top()} * node.transform().inverse();
    batcher()->begin({0, 0, area.width, area.height}, made.pixels);
    NodeTree::draw(node, *batcher(), paint);
    batcher()->finish(ground);
    return made;
}
