#pragma once

#include "tutorial/StateParam.h"

#include <string_view>

/// Finds the controls at which the guides point. Each function gives nothing while its control isn't on the screen.
namespace guideTargets {

using Target = StateParam::Target;

/// Finds "Screen/Widget/Widget inside it" among the open screens.
Node* find(std::string_view path);
Target widget(const char* path);
/// The first cell of a list that fits.
Target cellOf(
    const char* list, std::function<bool(const Node&)> fits = [](const Node&) { return true; });

/// A hero on the bench, while the line-up has room.
Node* heroOnBench();
/// A place of the line-up: `front` is that of somebody who can step back, otherwise the free place behind him.
Target placeToDrag(bool front);
/// The piece into which the player can set a gem, and the hole in it.
Node* pieceForGem();
Node* holeForGem();
/// The stronghold that comes next, on the page that the map shows.
Node* nextStronghold();
/// The button that begins a fight, on whichever screen of foes is open.
Node* fightButton();
/// The floor of the tower that the player has reached.
Node* towerFloor();
/// The Soul Tree's button for other rivals. Two buttons share its place.
Node* matchButton();

}  // namespace guideTargets
