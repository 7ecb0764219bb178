#pragma once

#include <cstdint>
#include <string>
#include <vector>

/// The pixels of a picture file: red, green, blue and opacity, with the top row first.
struct Png {
    int width = 0, height = 0;
    float pixelsPerPoint = 1;
    std::vector<std::uint8_t> pixels;
    std::string error;      // why there are no pixels
    std::string file = {};  // that holds the pixels, which may have been left there for later

    /// Reads a file by its path on the machine. The colours are multiplied by their opacity, ready to be drawn. May run
    /// on any thread.
    static Png read(const std::string& path);
    /// From now on `read` leaves the pixels for later. Tests gain much by that, because they draw hardly anything. A
    /// player would see the game halt whenever such a picture is first drawn.
    static void leavePixels(bool leave);
    /// Like `read`, and never leaves anything for later.
    static Png readWhole(const std::string& path);
    /// Keeps the memory of pixels that nobody needs any more for a picture that is read later.
    static void reuse(std::vector<std::uint8_t> pixels);
    /// Multiplies the colours by their opacity. Only such colours can be mixed and stretched.
    void multiply();
    /// Writes a file without the opacity, which pictures of a screen don't have.
    bool write(const std::string& path) const;

    static constexpr int LargestSide = 8192;
};
