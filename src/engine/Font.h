#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

/// A font: the widths of its letters, and their pixels in any size. Lengths without a unit are parts of the font size.
class Font {
public:
    /// Finds a font by the path of its file. Any other name gives the game's own font.
    static Font& named(const std::string& name);

    explicit Font(const std::string& path);
    ~Font();

    float width(char32_t character);
    bool has(char32_t character) const;
    /// The height of the middle of capital letters above the baseline. Han characters have their middle at nearly the
    /// same height.
    float middle() const { return middle_; }

    /// The pixels of a letter: how much of each is covered, with the top row first.
    struct Shape {
        int left = 0, top = 0;  // of the first pixel, from the pen's place to the right and up
        int width = 0, height = 0;
        std::vector<std::uint8_t> covered;
    };
    /// Paints a letter. `grow` makes its strokes wider on all sides, with round corners. `shift` moves it to the right
    /// by a part of a pixel.
    Shape paint(char32_t character, float pixels, float grow, float shift);

private:
    struct Face;
    std::unique_ptr<Face> face_;
    float middle_ = 0.37f;
    float latin_[128];
    std::unordered_map<char32_t, float> widths_;
};
