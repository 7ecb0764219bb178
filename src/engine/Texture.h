#pragma once

#include "engine/Png.h"

#include <cstdint>
#include <memory>
#include <vector>

/// A picture in the driver's memory, with colours that are multiplied by their opacity. The pixels are handed to the
/// driver when they are first drawn, so textures can be made without a window.
class Texture {
public:
    /// Takes pixels of 4 channels (red, green, blue, opacity) or of 1, the opacity, which is enough for letters.
    Texture(int width, int height, std::vector<std::uint8_t> pixels, int channels = 4);
    /// Takes a picture file, whose pixels may still be unread.
    explicit Texture(Png png);
    ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    int width() const { return width_; }
    int height() const { return height_; }
    std::size_t bytes() const { return std::size_t(width_) * std::size_t(height_) * std::size_t(channels_); }

    /// True when it holds letters, which have 1 channel.
    bool hasLetters() const { return channels_ == 1; }

    /// Hands the pixels to the driver, if the stage is open and they have been read. Otherwise the frame that first
    /// draws them does so, and is late.
    void prepare();
    /// The driver's number for this texture. Call it only while something is drawn.
    unsigned id();
    /// Notes that the texture was read, asked for or shown just now. Of two textures, the one with the smaller
    /// `lastUse` has been unused for longer.
    void noteUse();
    std::uint64_t lastUse() const { return lastUse_; }
    /// The same picture with half as many pixels to each side, for places where it is drawn at much less than its size.
    /// There the driver would skip pixels and give ragged lines. This texture must live until the other is drawn.
    const std::shared_ptr<Texture>& half();
    /// Replaces a part of the pixels. The rows of the new part follow each other.
    void update(int x, int y, int width, int height, const std::uint8_t* pixels);

    static std::size_t allBytes();

private:
    explicit Texture(Texture& whole);
    void readPixels();
    void upload();
    void shrinkWhole();

    int width_, height_, channels_;
    std::vector<std::uint8_t> pixels_;
    std::string unread_;  // the file whose pixels are still to be read
    unsigned id_ = 0;
    std::uint64_t lastUse_ = 0;
    std::shared_ptr<Texture> half_;
    Texture* whole_ = nullptr;  // the one that this is the half of
};
