#pragma once

#include "framework/Behavior.h"

/// The settings: music and sounds, each with a switch whose knob stands left for on and right for off. It takes effect
/// as soon as the finger lets go.
class UIGameSetController : public Behavior {
public:
    static constexpr UIScreen kScreen{"UIGameSet", "res/asset/common/json/GameSet.json", {.touch = true}};
    void onEnter() override;

private:
    /// The widgets of a switch begin with its name: "MusicSlider", "MusicDoor", "MusicBird".
    void wire(const std::string& name, bool on, void (*change)(bool));
    void show(const std::string& name, bool on);
    void showWords(const std::string& name);
};
