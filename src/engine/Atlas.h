#pragma once

#include "engine/Geometry.h"

#include <cstdint>
#include <memory>

class Font;
class Texture;

/// A letter that was painted in one size, and its place in a texture.
struct Glyph {
    std::shared_ptr<Texture> page;  // nothing for what has no pixels
    Rect uv;                        // y downward
    Rect pixels;                    // from the pen's place to the right and up
};

/// Keeps the painted letters of the whole game in a few large textures, so that the texts of a screen are drawn
/// together. Texts hold the textures that they show. A texture that no text holds is painted over when room is needed.
namespace atlas {

/// Tells which letter is wanted, and in what size. `shift` is its place between two pixels, in quarters of a pixel.
struct Key {
    Font* font;
    char32_t character;
    std::uint16_t pixels;  // font size, in sixteenths
    std::uint16_t grow;    // how much wider to all sides, in sixteenths
    std::uint8_t shift;

    bool operator==(const Key&) const = default;
};
const Glyph& glyph(const Key& key);

/// Grows by one when the oldest texture is given up. Texts that were laid out before then ask for their letters again.
int age();
int pages();

}  // namespace atlas
