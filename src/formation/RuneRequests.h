#pragma once

#include "catalogue/RuneM.h"
#include "formation/DMEmbattle.h"
#include "framework/Reply.h"

#include <optional>
#include <vector>

class UIRunSelController;

/// The runes of a line-up have changed, or what they add to its power. Without a list, the one last known stays.
struct UpDateEnRuneBtn {
    EmbType type = EmbType::Normal;
    std::optional<std::vector<RuneRecord>> RuneLst = {};
    std::optional<int> PlayerPower = {};  // what the server counts now
};
/// The runes of the tower's line-up may have changed. Without a list, the one last known stays.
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
/// A rune has risen by a level, and `DMRuneTree` knows it.
struct UpLvRune {
    int RuneID = 0;
};
/// All points were taken out of a tree, and `DMRuneTree` knows it.
struct ResetRune {
    RuneSeries series = RuneSeries::Fire;
};

/// What the server does with runes. The tables' side of this module stands in `catalogue/RuneM.h`.
namespace RuneM {

void init();
void cleanup();

/// Asks the server for the rune trees. They open with its reply.
void reqTree();
/// Asks the server to raise a rune by a level.
void reqLevelUp(int runeId);
/// Asks the server to take all talent points out of a tree, for coins.
void reqReset(RuneSeries series);

// For the managers of all line-ups
/// Opens the choice of runes for a line-up with the server's reply. A choice that is open already stays as it is.
UIRunSelController* openEditor(EmbType type, const Reply& reply);
/// Takes a reply to chosen runes. When the server has taken them, it tells the formation screen, closes the choice, and
/// gives the runes. Otherwise the player hears why, and there is nothing.
std::optional<std::vector<RuneRecord>> runesLoaded(const Reply& reply);
/// Takes a refusal of chosen runes, and tells the player why.
void loadingRefused(const Reply& reply);

}  // namespace RuneM
