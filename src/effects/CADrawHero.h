#pragma once

#include "engine/Skeleton.h"

#include <functional>
#include <memory>

/// Reveals what was drawn: a chest that bursts open, or a hero in full.
namespace CADrawHero {

/// Shakes the chest for coins open on a node that is as large as the screen, and then calls the function. Gives the
/// light behind the chest, which carries it; both stay until the caller removes the light.
Node& openBox(Node& node, std::function<void()> func = {});
/// Shakes the chest for diamonds open. It closes again after a second.
Node& openGoldBox(Node& node);
/// Makes the circle that opens behind a hero, for a colour of 1 to 5. It begins when the caller has put it on stage.
std::unique_ptr<Skeleton> ShowMagicCircle(int level);

/// Shows a hero over a whole screen, until the player taps. Gives the panel on which the hero stands.
struct Hero {
    int id;
    Node& uiwidget;  // the screen that is covered
    int star = 0;
    double firstTap = 4;                   // seconds until a tap counts
    std::function<void()> closed = [] {};  // called after the tap
};
Node& showHero(const Hero& hero);

}  // namespace CADrawHero
