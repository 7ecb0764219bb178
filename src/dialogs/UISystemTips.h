#pragma once

#include "engine/Geometry.h"
#include "framework/ccs.h"

#include <functional>
#include <string>
#include <vector>

/// Posted when a tip has nothing to say: whoever holds other notices back for it lets them go.
struct TipWithoutText {};

/// What the game tells the player above every scene: short tips that float by, and the one dialog. Texts are keys or
/// error codes of the prompts, or finished texts.
namespace UISystemTips {

/// Builds both, above the waiting layer.
void init();

void SystemTips(const Value& text, const std::vector<Value>& arguments = {});
void addTips(std::string text, Color color = ccs::COLOR_WHITE);

struct RisingTip {
    std::string text;
    float size = 24;
    Color color = ccs::COLOR_WHITE;
    float x = 450, y = 440;
    double showTime = 1.5;  // seconds it counts as shown already
};
/// Takes the others along on its way up.
void addTips2(const RisingTip& tip);

enum Buttons { Ok = 1, OkCancel = 2 };
struct Dialog {
    Buttons buttons = Ok;
    std::string title = {};  // empty: the usual one
    std::vector<Value> arguments = {};
    /// Only its own buttons close it; nobody else gets the dialog meanwhile.
    bool stays = false;
};
/// Takes the dialog from whoever had it. `answer` hears true for OK. The number is good for closeDlg.
int SystemDlg(const Value& text, std::function<void(bool ok)> answer = {}, Dialog dialog = {});
/// Nobody hears of it. Open, it is the last dialog again.
void ChangeDlgState(bool open);
/// Closes that dialog, if it is still the one on screen.
void closeDlg(int number);
bool isDlgOpen(int number);

}  // namespace UISystemTips
