#include "city/UIGameSetController.h"

#include "engine/CheckBox.h"
#include "engine/Label.h"
#include "framework/functions.h"
#include "login/SetM.h"

void UIGameSetController::onEnter() {
    get<Label>("MusicLabel").setText(getTips("teamheadmusic"));
    get<Label>("SoundLabel").setText(getTips("teamheadsounds"));
    wire("MusicSlider", SetM::Music(), SetM::controlMusic);
    wire("SoundSlider", SetM::Sound(), SetM::controlSound);
    onBack("CloseBtn", [this] { close(); });
}

void UIGameSetController::wire(const char* box, bool on, void (*change)(bool)) {
    CheckBox& check = get<CheckBox>(box);
    check.setSelected(on);
    check.onChange(*this, change);
    onTap(check, [] {});  // the sound of the tap
}
