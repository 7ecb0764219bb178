#pragma once

#include "engine/Png.h"

#include <cstdint>
#include <vector>

/// A picture in the driver's memory, with colours that are multiplied by their opacity. The pixels are handed to the
/// driver when they are first drawn, so textures can be made without a window.
class Texture {
public:
    /// Takes pixels of 4 channels (red, green, blue, opacity) or of 2 (brightness, opacity), which are enough for
    /// letters.
    Texture(int width, int height, std::vector<std::uint8_t> pixels, int channels = 4);
    /// Takes a picture file, whose pixels may still be unread.
    explicit Texture(Png png);
    ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    int width() const { return width_; }
    int height() const { return height_; }
    std::size_t bytes() const { return std::size_t(width_) * std::size_t(height_) * std::size_t(channels_); }

    /// The driver's number for this texture. Call it only while something is drawn.
    unsigned id();
    /// Tells that the picture is now drawn at much less than its size. The driver would skip pixels there and give
    /// ragged lines, so it gets smaller copies of the picture to choose from.
    void drawSmall() { small_ = true; }
    /// Replaces a part of the pixels. The rows of the new part follow each other.
    void update(int x, int y, int width, int height, const std::uint8_t* pixels);

    static std::size_t allBytes();

private:
    void readPixels();
    void upload();
    void addSmallerCopies();

    int width_, height_, channels_;
    std::vector<std::uint8_t> pixels_;
    std::string unread_;  // the file whose pixels are still to be read
    unsigned id_ = 0;
    bool small_ = false, hasSmaller_ = false;
};
