#pragma once

#include <cstdint>
#include <vector>

/// A picture in the driver's memory, its colours multiplied by their opacity. The pixels wait here until they
/// are drawn for the first time, so pictures can be made without a window.
class Texture {
public:
    /// A pixel has red, green, blue and opacity, or brightness and opacity: letters need no more.
    Texture(int width, int height, std::vector<std::uint8_t> pixels, int channels = 4);
    ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    int width() const { return width_; }
    int height() const { return height_; }
    std::size_t bytes() const { return std::size_t(width_) * std::size_t(height_) * std::size_t(channels_); }

    /// The driver's name for it. Only while something is drawn.
    unsigned id();
    /// Writes over a part, for glyphs that come one by one. Rows of the part follow each other.
    void update(int x, int y, int width, int height, const std::uint8_t* pixels);

    static std::size_t allBytes();

private:
    int width_, height_, channels_;
    std::vector<std::uint8_t> pixels_;
    unsigned id_ = 0;
};
