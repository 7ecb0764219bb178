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

/// False for the oldest devices, whose drivers make smaller copies only of pictures whose sides are powers of two.
bool driverMakesCopies() {
    static const bool does = [] {
        const auto told = [](GLenum what) { return std::string(reinterpret_cast<const char*>(glGetString(what))); };
        return told(GL_VERSION).find("ES 2") == std::string::npos ||
               told(GL_EXTENSIONS).find("GL_OES_texture_npot") != std::string::npos;
    }();
    return does;
}

/// Makes one pixel of each square of four.
std::vector<std::uint8_t> halved(const std::vector<std::uint8_t>& pixels, std::size_t width, std::size_t height,
                                 std::size_t channels) {
    std::vector<std::uint8_t> half;
    half.reserve(pixels.size() / 4);
    const std::size_t row = width * channels;
    for (std::size_t y = 0; y + 1 < height; y += 2)
        for (std::size_t x = 0; x + 1 < width; x += 2)
            for (std::size_t part = 0; part < channels; ++part) {
                const std::uint8_t* at = &pixels[y * row + x * channels + part];
                half.push_back(static_cast<std::uint8_t>((at[0] + at[channels] + at[row] + at[row + channels]) / 4));
            }
    return half;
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

void Texture::addSmallerCopies() {
    hasSmaller_ = true;
    if (!driverMakesCopies()) return;
    glBindTexture(GL_TEXTURE_2D, id_);
    glGenerateMipmap(GL_TEXTURE_2D);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
}

unsigned Texture::id() {
    if (!id_) upload();
    if (small_ && !hasSmaller_) addSmallerCopies();
    return id_;
}

void Texture::upload() {
    readPixels();
    int width = width_, height = height_;
    if (small_ && !driverMakesCopies() && width > 1 && height > 1) {
        // The screens of these devices show no more of it anyway.
        pixels_ = halved(pixels_, std::size_t(width), std::size_t(height), std::size_t(channels_));
        width /= 2;
        height /= 2;
    }
    glGenTextures(1, &id_);
    glBindTexture(GL_TEXTURE_2D, id_);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexImage2D(GL_TEXTURE_2D, 0, static_cast<GLint>(format(channels_)), width, height, 0, format(channels_),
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
