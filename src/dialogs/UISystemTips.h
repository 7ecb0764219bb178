#pragma once

#include "engine/Geometry.h"
#include "framework/ccs.h"

#include <functional>
#include <string>
#include <vector>

/// Posted when a tip without a text was to be shown. A screen that holds other notices back until the tip is over must
/// show them now.
struct TipWithoutText {};
/// Posted when a tip is shown that answers the player, who may have been refused something.
struct TipShown {};

/// Shows short floating tips and the game's dialog above every scene. A text is the key of a prompt, an error code, or
/// the finished text itself.
namespace UISystemTips {

/// Creates the tips and the dialog. To be called after `UIModalLayer::init`, so that they stand above the waiting
/// layer.
void init();

void SystemTips(const Value& text, const std::vector<Value>& arguments = {});
void addTips(std::string text, Color color = ccs::COLOR_WHITE);

struct RisingTip {
    std::string text;
    float size = 24;
    Color color = ccs::COLOR_WHITE;
    float x = 450, y = 440;
    double showTime = 1.5;  // a tip disappears when this has grown to 3 seconds
};
/// Shows a tip that moves up and fades, and takes the others with it.
void addTips2(const RisingTip& tip);
/// Takes the rising tips away, when the player has turned to something else.
void dropTips2();

enum Buttons { Ok = 1, OkCancel = 2 };
struct Dialog {
    Buttons buttons = Ok;
    std::string title = {};  // an empty title shows "Notice"
    std::vector<Value> arguments = {};
    /// True for a dialog that only its own buttons close. No other can open before that.
    bool stays = false;
};
/// Opens the dialog. It takes the place of one that is open, whose answer is never called. `answer` hears true for OK.
/// The number that this gives is for `closeDlg`.
int SystemDlg(const Value& text, std::function<void(bool ok)> answer = {}, Dialog dialog = {});
/// Hides the dialog without calling its answer, or shows it again.
void ChangeDlgState(bool open);
/// Closes the dialog of that number, if it is still open.
void closeDlg(int number);
bool isDlgOpen(int number);

}  // namespace UISystemTips
