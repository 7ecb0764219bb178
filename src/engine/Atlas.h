#pragma once

#include "engine/Geometry.h"

#include <cstdint>
#include <memory>

class Font;
class Texture;

/// A letter as it was painted for one size, with its place in the shared texture.
struct Glyph {
    std::shared_ptr<Texture> page;  // nothing for what has no pixels
    Rect uv;                        // y downward
    Rect pixels;                    // from the pen's place to the right and up
};

/// All letters of the game lie in a few large textures, so that the texts of a screen are drawn together. Texts hold
/// the pages they show; a page that nobody holds any more is painted anew when room is needed.
namespace atlas {

/// `shift` counts quarters of a pixel to the right.
struct Key {
    Font* font;
    char32_t character;
    std::uint16_t pixels;  // font size, in sixteenths
    std::uint16_t grow;    // how much wider to all sides, in sixteenths
    std::uint8_t shift;

    bool operator==(const Key&) const = default;
};
const Glyph& glyph(const Key& key);

/// Counts up when the oldest page is given up. Who shows letters from before then asks for them again, some time.
int age();
int pages();

}  // namespace atlas
