#pragma once

#include <cstdint>
#include <string>
#include <vector>

/// The pixels of a picture file: red, green, blue, opacity, the first row at the top.
struct Png {
    int width = 0, height = 0;
    float pixelsPerPoint = 1;
    std::vector<std::uint8_t> pixels;
    std::string error;  // why there are none

    /// Takes the path as the machine knows it, and gives colours that can be drawn. May run on any thread.
    static Png read(const std::string& path);
    /// What is drawn is mixed and stretched, which only works with colours multiplied by their opacity.
    void multiply();
    /// Without the opacity: a picture of a screen has none.
    bool write(const std::string& path) const;

    static constexpr int LargestSide = 8192;
};
