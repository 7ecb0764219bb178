#include "engine/Texture.h"

#include "base/Log.h"

#include <GLES2/gl2.h>

#include <atomic>
#include <utility>

namespace {

std::atomic<std::size_t> all = 0;

GLenum format(int channels) {
    return channels == 2 ? GL_LUMINANCE_ALPHA : GL_RGBA;
}

}  // namespace

Texture::Texture(int width, int height, std::vector<std::uint8_t> pixels, int channels)
    : width_(width), height_(height), channels_(channels), pixels_(std::move(pixels)) {
    pixels_.resize(bytes());
    all += bytes();
}

Texture::Texture(Png png)
    : width_(png.width),
      height_(png.height),
      channels_(4),
      pixels_(std::move(png.pixels)),
      unread_(std::move(png.unread)) {
    all += bytes();
}

Texture::~Texture() {
    all -= bytes();
    if (id_) glDeleteTextures(1, &id_);
}

void Texture::readPixels() {
    if (unread_.empty()) return;
    const std::string file = std::exchange(unread_, {});
    Png png = Png::readWhole(file);
    if (!png.error.empty()) echoError("no picture from '{}': {}", file, png.error);
    pixels_ = std::move(png.pixels);
    pixels_.resize(bytes());
}

void Texture::makeSmallerCopies() {
    hasSmaller_ = true;
    // The oldest devices have them only for pictures whose sides are powers of two.
    static const bool possible = [] {
        const auto told = [](GLenum what) { return std::string(reinterpret_cast<const char*>(glGetString(what))); };
        return told(GL_VERSION).find("ES 2") == std::string::npos ||
               told(GL_EXTENSIONS).find("GL_OES_texture_npot") != std::string::npos;
    }();
    if (!possible) return;
    glBindTexture(GL_TEXTURE_2D, id_);
    glGenerateMipmap(GL_TEXTURE_2D);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
}

unsigned Texture::id() {
    if (!id_) upload();
    if (small_ && !hasSmaller_) makeSmallerCopies();
    return id_;
}

void Texture::upload() {
    readPixels();
    glGenTextures(1, &id_);
    glBindTexture(GL_TEXTURE_2D, id_);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexImage2D(GL_TEXTURE_2D, 0, static_cast<GLint>(format(channels_)), width_, height_, 0, format(channels_),
                 GL_UNSIGNED_BYTE, pixels_.data());
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    std::vector<std::uint8_t>().swap(pixels_);  // an empty list assigned to it would keep the memory
}

void Texture::update(int x, int y, int width, int height, const std::uint8_t* pixels) {
    if (x < 0 || y < 0 || width <= 0 || height <= 0 || x + width > width_ || y + height > height_) return;
    if (id_) {
        hasSmaller_ = false;
        glBindTexture(GL_TEXTURE_2D, id_);
        glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
        glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, format(channels_), GL_UNSIGNED_BYTE, pixels);
        return;
    }
    readPixels();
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
