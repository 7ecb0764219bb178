#pragma once

#include "base/Value.h"
#include "engine/Geometry.h"

#include <functional>
#include <optional>
#include <string_view>

/// What a screen may add to its report when a guide goes on.
struct GuideReport {
    std::function<void()> StartFunc = nullptr;  // called before anything is shown
    /// Gets the id of the hero whom the guide speaks of, and tells where he stands on the screen.
    std::function<std::optional<Vec2>(int heroId)> startFunc = nullptr;
    std::function<void(int funcId)> func = nullptr;  // called with the feature's id when the hint is shown
};

/// The guide for a new level of the team is due in the main city.
struct CreateGuide {};
/// A guide has ended. Whoever held something still for it lets it go.
struct GuideEnded {};

/// The guides that lead a new player from feature to feature as his team's level rises.
///
/// Every screen reports what the player does, also when no guide runs: `GameGuideM::stepUpdate("MaxAmount")`. The words
/// are the names of the hints in the tables of guides. Only the report of the hint on the screen has an effect. The
/// code stands in `src/tutorial`.
namespace GameGuideM {

enum Step {
    setName = 1,
    DrawHeroA,
    DrawHeroB,
    Embattle,
    Trip,
    WearEqu,
    Intensify,
    Elite,
    Stadium,
    Skill,
    Shop,
    RuneA,
    RuneB,
    Soul,
    Tower,
    Fuse,
    Inlay,
    Epic
};

/// Takes over which guides are done, and forgets what ran. With `GAME_GUIDE` off all count as done.
void init(const Value& entered);
void cleanup();

/// Tells the story that a player without a name sees first, and then opens the main city.
void firstBattle();
/// Lets the sprite say a word about a chapter that the player sees for the first time, and then goes on.
void createChapterDialog(std::function<void()> then);

/// True when the next guide begins at the team's level.
bool isDue();
/// Starts the guide that is due. False when none is.
bool createGuide(const GuideReport& report = {});
/// Reports that the player did what the hint of that name asks for. True when a guide went on, of whichever manager.
bool stepUpdate(std::string_view hint, const GuideReport& report = {});
/// Ends the running guide as done. Only the one that asks for the team's name stays due until there is a name.
void stopGuide();
/// Marks a guide as done that the player no longer needs.
void setOperationEnd(Step guideStep);
/// Brings the player to the main city if his new level makes a guide due.
void teamLvUpGuide(int sceneType);

/// True when the guide isn't done and the team's level allows it.
bool judgeHaveGuide(Step guideStep);
/// True while a guide is on screen.
bool alreadyOpen();
/// True while a guide runs. News of tasks that lead to features wait for its end.
bool funcDisable();

}  // namespace GameGuideM
