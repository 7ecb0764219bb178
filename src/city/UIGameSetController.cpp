#include "city/UIGameSetController.h"

#include "engine/Label.h"
#include "engine/Slider.h"
#include "framework/Audio.h"
#include "framework/ResM.h"
#include "framework/functions.h"
#include "login/SetM.h"

namespace {

constexpr float kOn = 25, kOff = 75;  // percent of the way

}  // namespace

void UIGameSetController::onEnter() {
    get<Label>("MusicLabel").setText(getTips("teamheadmusic"));
    get<Label>("SoundLabel").setText(getTips("teamheadsounds"));
    wire("Music", SetM::Music(), SetM::controlMusic);
    wire("Sound", SetM::Sound(), SetM::controlSound);
    onBack("CloseBtn", [this] { close(); });
}

void UIGameSetController::wire(const std::string& name, bool on, void (*change)(bool)) {
    show(name, on);
    Slider& slider = get<Slider>(name + "Slider");
    slider.onChange(*this, [this, name, &slider](float percent) {
        slider.setPercent(std::clamp(percent, kOn, kOff));
        showWords(name);
    });
    slider.onTouch(*this, [this, name, change, &slider](const Touch& touch) {
        if (!touch.ended() && !touch.cancelled()) return;
        if (touch.ended()) Audio::playSound("SFX_002");
        const bool chosen = slider.fromWorld(touch.at).x < slider.size().width / 2;
        show(name, chosen);
        change(chosen);
    });
}

/// Each half of the switch says what a tap on it does. The knob has a word of its own, and covers that of its half.
void UIGameSetController::showWords(const std::string& name) {
    const float percent = get<Slider>(name + "Slider").percent();
    get(name + "On").setVisible(percent == kOff);
    get(name + "Off").setVisible(percent == kOn);
}

void UIGameSetController::show(const std::string& name, bool on) {
    Slider& slider = get<Slider>(name + "Slider");
    slider.setPictures(res::common("comm_smi_btnSlotBack"), "",
                       getLanguagePath(res::common(on ? "comm_smi_setNo_cn" : "comm_smi_setOff_cn")));
    slider.setPercent(on ? kOn : kOff);
    showWords(name);
    get<Sprite>(name + "Door").setPicture(res::common(on ? "set_open" : "set_shut"));
    get(name + "Bird").setVisible(on);
}
