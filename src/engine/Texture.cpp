#include "engine/Texture.h"

#include "base/Log.h"
#include "engine/Shaders.h"
#include "engine/Stage.h"

#include <GLES2/gl2.h>

#include <atomic>
#include <utility>

namespace {

std::atomic<std::size_t> all = 0;
int lastUploadFrame = 0;

int halfOf(int side) {
    return (side + 1) / 2;
}

/// A software driver builds another program for sides that are powers of two, and the frame that needs it is late. So
/// such a side gets a pixel more.
int stretched(int side) {
    return side + ((side & (side - 1)) == 0);
}

GLenum format(int channels) {
    return channels == 1 ? GL_ALPHA : GL_RGBA;
}

}  // namespace

Texture::Texture(int width, int height, std::vector<std::uint8_t> pixels, int channels)
    : width_(width), height_(height), channels_(channels), pixels_(std::move(pixels)) {
    if (!pixels_.empty()) pixels_.resize(bytes());
    all += bytes();
}

Texture::Texture(Png png)
    : width_(png.width), height_(png.height), channels_(4), pixels_(std::move(png.pixels)), file_(std::move(png.file)) {
    all += bytes();
}

Texture::Texture(Texture& whole)
    : width_(stretched(halfOf(whole.drawnWidth_))),
      height_(stretched(halfOf(whole.drawnHeight_))),
      channels_(whole.channels_),
      drawnWidth_(halfOf(whole.drawnWidth_)),
      drawnHeight_(halfOf(whole.drawnHeight_)),
      resting_(true),
      whole_(&whole) {}

Texture::~Texture() {
    if (!resting_) all -= bytes();
    if (id_) glDeleteTextures(1, &id_);
}

void Texture::readPixels() {
    if (!pixels_.empty() || file_.empty()) return;
    Png png = Png::readWhole(file_);
    if (png.width != width_ || png.height != height_) {
        echoError("no picture from '{}': {}", file_, png.error.empty() ? "its size has changed" : png.error);
        png.pixels.clear();
    }
    pixels_ = std::move(png.pixels);
    pixels_.resize(bytes());
}

void Texture::prepare() {
    noteUse();
    if (!id_ && (!pixels_.empty() || file_.empty()) && stage::isOpen()) upload();
}

unsigned Texture::id() {
    if (!id_) upload();
    return id_;
}

void Texture::noteUse() {
    static std::uint64_t uses = 0;
    lastUse_ = ++uses;
    lastFrame_ = stage::frameNumber();
}

void Texture::rest() {
    if (resting_ || file_.empty()) return;
    if (id_) glDeleteTextures(1, &id_);
    id_ = 0;
    std::vector<std::uint8_t>().swap(pixels_);
    half_ = nullptr;
    resting_ = true;
    all -= bytes();
}

void Texture::wake(Png png) {
    if (!resting_ || png.width != width_ || png.height != height_) return;
    pixels_ = std::move(png.pixels);
    takeMemory();
    prepare();
}

void Texture::takeMemory() {
    if (std::exchange(resting_, false)) all += bytes();
}

const std::shared_ptr<Texture>& Texture::half() {
    if (!half_) half_.reset(new Texture(*this));
    return half_;
}

void Texture::upload() {
    readPixels();
    takeMemory();
    lastUploadFrame = stage::frameNumber();
    glGenTextures(1, &id_);
    glBindTexture(GL_TEXTURE_2D, id_);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexImage2D(GL_TEXTURE_2D, 0, static_cast<GLint>(format(channels_)), width_, height_, 0, format(channels_),
                 GL_UNSIGNED_BYTE, pixels_.empty() ? nullptr : pixels_.data());
    Png::reuse(std::exchange(pixels_, {}));
    if (whole_) shrinkWhole();
}

/// Lets the driver draw the whole picture into this one.
void Texture::shrinkWhole() {
    static const shaders::Program program = shaders::make(shaders::Plain, false);
    const GLuint from = whole_->id();
    GLint before = 0;
    GLuint frame = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &before);
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, id_, 0);
    glViewport(0, 0, width_, height_);
    for (const GLenum unwanted : {GL_BLEND, GL_STENCIL_TEST, GL_DEPTH_TEST, GL_CULL_FACE}) glDisable(unwanted);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glUseProgram(program.id);
    glUniform4f(program.world, 2, 2, -1, -1);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, from);
    glBindBuffer(GL_ARRAY_BUFFER, 0);
    constexpr float corners[] = {0, 0, 1, 0, 0, 1, 1, 1};
    // Beyond the end of the whole picture, its last pixels are drawn once more.
    const float right = whole_->filled().x / filled().x, low = whole_->filled().y / filled().y;
    const float parts[] = {0, 0, right, 0, 0, low, right, low};
    for (GLuint attribute = 0; attribute < 4; ++attribute) glDisableVertexAttribArray(attribute);
    for (const GLuint attribute : {0u, 1u}) {  // where a corner stands, and which pixel is drawn there
        glEnableVertexAttribArray(attribute);
        glVertexAttribPointer(attribute, 2, GL_FLOAT, GL_FALSE, 0, attribute == 0 ? corners : parts);
    }
    glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(before));
    glDeleteFramebuffers(1, &frame);
}

void Texture::update(int x, int y, int width, int height, const std::uint8_t* pixels) {
    if (x < 0 || y < 0 || width <= 0 || height <= 0 || x + width > width_ || y + height > height_) return;
    half_ = nullptr;
    lastUploadFrame = stage::frameNumber();
    if (pixels_.empty()) prepare();
    if (id_) {
        glBindTexture(GL_TEXTURE_2D, id_);
        glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
        glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, format(channels_), GL_UNSIGNED_BYTE, pixels);
        return;
    }
    readPixels();
    pixels_.resize(bytes());
    const auto pixel = static_cast<std::size_t>(channels_), row = static_cast<std::size_t>(width) * pixel;
    for (int line = 0; line < height; ++line) {
        auto at =
            (static_cast<std::size_t>(y + line) * static_cast<std::size_t>(width_) + static_cast<std::size_t>(x)) *
            pixel;
        std::copy_n(pixels + static_cast<std::size_t>(line) * row, row,
                    pixels_.begin() + static_cast<std::ptrdiff_t>(at));
    }
}

std::size_t Texture::allBytes() {
    return all;
}

int Texture::lastUpload() {
    return lastUploadFrame;
}
