#pragma once

#include "effects/Rise.h"
#include "engine/Node.h"

#include <array>
#include <functional>
#include <string>

/// Celebrates a hero who has reached the next quality: his six pieces of gear gather in him, and the circle behind him
/// changes its colour.
namespace CAHeroAdv {

struct Advance {
    std::string rolename;             // of the hero's figure
    std::array<int, 6> items;         // the worn pieces, in the order of their slots
    std::array<Rise, 5> props;        // life, physical and magic defence, attack, speed
    int oldlevel = 1, level = 1;      // the quality before and after, 1 to 5
    std::function<void()> func = {};  // called when the player has closed the presentation
};
/// Covers the screen whose outermost widget is `parent`.
void Create(Node& parent, const Advance& advance);

}  // namespace CAHeroAdv
