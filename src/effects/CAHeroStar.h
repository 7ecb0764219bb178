#pragma once

#include "effects/Rise.h"
#include "engine/Node.h"

#include <array>
#include <functional>
#include <string>

/// Celebrates a hero who has got another star: nine likenesses of light fall into him, and his stars burst out.
namespace CAHeroStar {

struct NewStar {
    std::string rolename;               // of the hero's figure
    std::array<Rise, 5> props;          // life, physical and magic defence, attack, speed
    int oldcoloridx = 1, coloridx = 1;  // the hero's quality before and after, 1 to 5
    int level = 1;                      // how many stars the hero has now
    std::function<void()> func = {};    // called when the player has closed the presentation
};
/// Covers the screen whose outermost widget is `parent`.
void Create(Node& parent, const NewStar& star);

}  // namespace CAHeroStar
