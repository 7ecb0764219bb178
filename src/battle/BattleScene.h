#pragma once

#include "battle/Battlefield.h"
#include "framework/Behavior.h"

#include <memory>

/// The scene in which a fight is shown. BattleM holds the fight before the scene is run.
class BattleScene : public Behavior {
public:
    /// Adds what the coming fight needs to what the scene loads: its fighters, their light, skills and buffs.
    static void prepare();

    void onEnter() override;
    void onStart() override;
    void onExit() override;

private:
    std::unique_ptr<Battlefield> field_;
};
