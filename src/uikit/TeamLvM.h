#pragma once

#include "base/Value.h"
#include "effects/Rise.h"

#include <array>
#include <functional>
#include <optional>

/// Tells the player that his team has reached a new level, and what opens with it. Who gets a reply with the block
/// `TeamUpInfo` calls both, at once or after the fight was shown:
///
///     if (const auto levelUp = TeamLvM::levelUpIn(reply["TeamUpInfo"])) TeamLvM::saveData(*levelUp);
///     TeamLvM::showTeamLvUp();
namespace TeamLvM {

void init();
void cleanup();

struct LevelUp {
    /// The level, the stamina, its limit, the limit of the heroes' levels, and the talent points.
    std::array<Rise, 5> props{};
    int TargetPlayerLevel = 0;
    int sceneType = 0;  // the kind of fight in which it happened; 0 for none
    std::function<void()> beforeFunc = {};
    /// Called when the player has seen it. `isJump` tells that a guide begins at the new level.
    std::function<void(bool isJump)> aftereFunc = {};
};
/// Gives nothing when the level didn't rise.
std::optional<LevelUp> levelUpIn(const Value& teamUpInfo);

/// Opens what the new level opens, and keeps the news for `showTeamLvUp`. Does nothing when the player has been told of
/// that level already, as after a fight that he watches again.
void saveData(LevelUp levelUp);
/// Shows the news over the scene. Does nothing when there is none.
void showTeamLvUp();
/// Shows the news at the end of a won fight, and says whether there was any. The first victory after a log-in tells of
/// a new level only when that opens something.
bool showAfterVictory();

}  // namespace TeamLvM
