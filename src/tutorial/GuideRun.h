#pragma once

#include "menu/GameGuideM.h"
#include "tutorial/Guide.h"

/// Leads the player through a guide, from hint to hint. Both managers use it, so that only one guide runs at a time. It
/// notices when the player can't do what a hint asks for, and ends the guide then.
namespace GuideRun {

/// What differs between the managers.
struct Manager {
    /// Who speaks on the left with the box at the bottom.
    int (*leftSpeaker)();
    /// Called when only the end is left. With `clearUp` the city is to be shown without windows.
    void (*finished)(bool clearUp);
    /// Ends the guide, because the player can't go on with it.
    void (*giveUp)();
};

/// Starts a guide, or goes on with it where the player has left it.
void start(Guide& guide, const Manager& manager, const GuideReport& report);
/// Shows the next hint if the guide runs and the hint of that name is on the screen.
bool report(const Guide& guide, std::string_view hint, const GuideReport& report);
/// Takes the hint off the screen, and gives back all that was held still for it.
void end();
/// The guide that runs, or nothing.
const Guide* running();

/// Closes all windows, and forgets the way back to them.
void showCity();

}  // namespace GuideRun
