#pragma once

#include "engine/Geometry.h"
#include "engine/Png.h"

#include <cstdint>
#include <memory>
#include <vector>

/// A picture in the driver's memory, with colours that are multiplied by their opacity. The pixels are handed to the
/// driver when they are first drawn, so textures can be made without a window.
class Texture {
public:
    /// Takes pixels of 4 channels (red, green, blue, opacity) or of 1, the opacity, which is enough for letters.
    /// Without pixels, only the parts that `update` has filled in may be drawn.
    Texture(int width, int height, std::vector<std::uint8_t> pixels, int channels = 4);
    /// Takes a picture file, whose pixels may have been left for later.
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
    bool usedSince(int frame) const { return lastFrame_ >= frame; }
    /// Gives the memory back if the picture has a file, from which the frame that next draws it reads it again.
    void rest();
    bool isResting() const { return resting_; }
    const std::string& file() const { return file_; }
    /// Takes the pixels of its file again, so that no frame has to wait for them.
    void wake(Png png);
    /// The same picture with half as many pixels to each side, for places where it is drawn at much less than its size.
    /// There the driver would skip pixels and give ragged lines. This texture must live until the other is drawn.
    const std::shared_ptr<Texture>& half();
    /// The part of its sides that the picture fills. It is smaller than 1 for some halves.
    Vec2 filled() const {
        return {static_cast<float>(drawnWidth_) / static_cast<float>(width_),
                static_cast<float>(drawnHeight_) / static_cast<float>(height_)};
    }
    /// Replaces a part of the pixels. The rows of the new part follow each other.
    void update(int x, int y, int width, int height, const std::uint8_t* pixels);

    static std::size_t allBytes();
    /// The last frame in which pixels were handed to the driver.
    static int lastUpload();

private:
    explicit Texture(Texture& whole);
    void readPixels();
    void takeMemory();
    void upload();
    void shrinkWhole();

    int width_, height_, channels_;
    int drawnWidth_ = width_, drawnHeight_ = height_;  // without the pixels that only make a side longer
    std::vector<std::uint8_t> pixels_;
    std::string file_;  // where the pixels stand
    unsigned id_ = 0;
    bool resting_ = false;  // it takes no memory until it is drawn
    std::uint64_t lastUse_ = 0;
    int lastFrame_ = 0;  // in which it was used
    std::shared_ptr<Texture> half_;
    Texture* whole_ = nullptr;  // the one that this is the half of
};
