#pragma once

#include "menu/GameGuideM.h"

/// The main menu asks the main city to start a triggered guide.
struct TgCreateGuide {
    int step = 0;
};

/// The short guides that start when the server or a finished task asks for them.
namespace TriggerGuideM {

enum Serial {
    tgAdvancedHero = 21,
    CallHero,
    tgEmbattle1,
    tgTrainHero,
    UpStar,
    // The player may refuse these.
    tgWearEquip = 31,
    tgIntensifyEquip,
    tgEmbattle2,
    tgCallHero2
};

void init(const Value& entered);
void cleanup();

/// Starts that guide, if it may start.
void createGuide(int serial, const GuideReport& report = {});
/// Hears from `GameGuideM::stepUpdate` what the screens report.
bool stepUpdate(std::string_view hint, const GuideReport& report = {});
void stopGuide();
/// Takes the running guide off the screen. It stays due, and goes on where it was.
void pauseGuide();
/// Marks a guide as done that the player no longer needs.
void setOperationEnd(int serial);
/// Tells by FuncGuideTask which guide is due.
void triggerfuncGuide();

bool judgeHaveGuide(int serial);
/// The guide that the server has asked for and that hasn't run yet; 0 for none.
int getWaiting();
bool alreadyOpen();

}  // namespace TriggerGuideM
