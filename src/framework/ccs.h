#pragma once

#include "engine/Label.h"
#include "engine/Sprite.h"

/// The game's colours, and how its texts look.
namespace ccs {

inline constexpr Color COLOR_WHITE{255, 255, 255};
inline constexpr Color COLOR_BLACK{0, 0, 0};
inline constexpr Color COLOR_RED{255, 0, 0};
inline constexpr Color COLOR_GREEN{0, 255, 0};
inline constexpr Color COLOR_G_WHITE{243, 231, 217};
inline constexpr Color COLOR_G_CREAM_COLOURED{240, 216, 116};
inline constexpr Color COLOR_G_BROWNNESS{39, 20, 13};
inline constexpr Color COLOR_G_RED{204, 0, 0};
inline constexpr Color COLOR_G_BLUE{61, 194, 244};
inline constexpr Color COLOR_G_YELLOW{255, 192, 0};
inline constexpr Color COLOR_G_GREEN{0, 255, 0};
inline constexpr Color COLOR_G_GRAY{180, 180, 180};
inline constexpr Color COLOR_G_PURPLE{206, 8, 255};
inline constexpr Color COLOR_G_ORANGE{255, 116, 12};

// Colours of words that many screens share
inline constexpr Color kInk{0x4a, 0x2f, 0x16};        // on parchment: ordinary words
inline constexpr Color kQuietInk{0x8a, 0x6a, 0x40};   // on parchment: less important words
inline constexpr Color kNumberInk{0x1c, 0x62, 0xcf};  // on parchment: numbers and prices
inline constexpr Color kGainInk{0x1f, 0x7a, 0x34};    // on parchment: what grows, or is reached
inline constexpr Color kGain{0xc4, 0xf9, 0x8e};       // on dark blue: what grows, or is reached
inline constexpr Color kLack{0xff, 0x8d, 0x74};       // on dark blue: what is missing
inline constexpr Color kQuiet{0xc3, 0xcf, 0xee};      // on dark blue: less important words
inline constexpr Color kGold{0xff, 0xe2, 0x7a};       // on dark blue: what stands out

/// Gives the colour of a quality grade, 1 to 5. Any other grade is white.
Color qualityColor(int grade);
/// Lightens a colour until a text in it can be read on dark blue. The purple of the fourth grade needs it most.
Color legible(Color color);

/// Makes a picture that carries text, in the current language: `imageText("res/asset/.../title_cn.png")`. It stays
/// empty when there is no such picture in that language.
std::unique_ptr<Sprite> imageText(std::string_view path);
TextStyle plain(float size = 20, Color color = COLOR_G_WHITE);
TextStyle outlined(float size = 20, Color color = COLOR_G_WHITE, float width = 2);

/// Makes a small button easy to hit: it takes touches in an area of at least 80 x 80 points.
void enlargeTouch(Node& button);

}  // namespace ccs
