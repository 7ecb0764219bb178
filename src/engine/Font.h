#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

/// A typeface: how wide its letters are, and what they look like in any size. Lengths without a unit are parts of the
/// font size.
class Font {
public:
    /// By the path of a font file. Any other name, such as one that another machine would know, stands for the game's
    /// font.
    static Font& named(const std::string& name);

    explicit Font(const std::string& path);
    ~Font();

    float width(char32_t character);
    bool has(char32_t character) const;
    /// From the baseline up to the middle of capital letters; Han characters have theirs nearly there.
    float middle() const { return middle_; }

    /// A letter's pixels: how much of each is covered, the first row at the top.
    struct Shape {
        int left = 0, top = 0;  // of the first pixel, from the pen's place to the right and up
        int width = 0, height = 0;
        std::vector<std::uint8_t> covered;
    };
    /// `grow` widens the letter to all sides, with round corners; `shift` moves it to the right, by less than a pixel.
    Shape paint(char32_t character, float pixels, float grow, float shift);

private:
    struct Face;
    std::unique_ptr<Face> face_;
    float middle_ = 0.37f;
    float latin_[128];
    std::unordered_map<char32_t, float> widths_;
};
