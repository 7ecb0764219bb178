#pragma once

#include "engine/Button.h"
#include "framework/Behavior.h"

#include <functional>

/// What stands along the upper edge of a screen.
struct TopBar {
    Node& bar;
    Button& back;
    Label& title;  // empty until the screen writes its name there
};

namespace UITopPanel {

enum NType { WithMoney = 1, BackOnly };

/// Puts the way back on a screen, and the player's coins, diamonds and stamina with their purchases. The way back calls
/// `leaving`, closes the screen, and opens the one from which the player came. A screen that leads elsewhere takes its
/// button over: `onTap(topBar.back, [this] { showMap(); }, "SFX_003")`.
TopBar addTopPanel(Behavior& screen, std::function<void()> leaving = {}, NType ntype = WithMoney, int z = 1);

/// Puts the main menu into the lower right corner of a screen.
Node& createMainMenu(Node& screen);
/// `startup/Rooms.cpp` sets here how the menu is made.
void setMainMenu(std::function<Node&(Node& screen)> maker);

}  // namespace UITopPanel
