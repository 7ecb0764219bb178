#pragma once

#include "catalogue/RuneM.h"
#include "formation/DMEmbattle.h"
#include "framework/Reply.h"

#include <optional>
#include <vector>

/// The runes of a line-up have changed, or what they add to the power. Without a list, the one last known stays.
struct UpDateEnRuneBtn {
    std::optional<std::vector<RuneRecord>> RuneLst = {};
    std::optional<int> PlayerPower = {};  // what the server counts now
};
/// As UpDateEnRuneBtn, for who prepares a fight in the tower.
struct UpdateTowerRune {
    std::optional<std::vector<RuneRecord>> RuneLst = {};
    std::optional<int> PlayerPower = {};
};
/// The normal line-up got other runes.
struct UpdateArenaRune {
    std::vector<RuneRecord> FormtRune;
};
/// The talent points that the player has left.
struct UpDateRuneValue {
    int RuneExp = 0;
};
/// The server has raised the rune by a level for which the player asked.
struct UpLvRune {};
/// The server has taken all points out of the tree for which the player asked.
struct ResetRune {};

/// What the server does with runes. The tables' side of this module stands in `catalogue/RuneM.h`.
namespace RuneM {

void init();
void cleanup();

// For the managers of all line-ups
/// Opens the choice of runes for a line-up with the server's reply.
void openEditor(EmbType type, const Reply& reply);
/// Takes a reply to chosen runes. When the server has taken them, it tells the formation screen, closes the choice, and
/// gives the runes. Otherwise the player hears why, and there is nothing.
std::optional<std::vector<RuneRecord>> runesLoaded(const Reply& reply);
/// Takes a refusal of chosen runes, and tells the player why.
void loadingRefused(const Reply& reply);

}  // namespace RuneM
