#pragma once

#include "framework/Behavior.h"

/// The settings: music and sounds, each with a switch that takes effect at once.
class UIGameSetController : public Behavior {
public:
    static constexpr UIScreen kScreen{"UIGameSet", "res/asset/common/json/GameSet.json", {.touch = true}};
    explicit UIGameSetController(const Value& = {}) {}
    void onEnter() override;

private:
    void wire(const char* box, bool on, void (*change)(bool));
};
