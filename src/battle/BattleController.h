#pragma once

#include "battle/Battlefield.h"
#include "battle/Showing.h"
#include "framework/Behavior.h"

#include <memory>

/// The fight has been shown to its end, or was skipped.
struct BattleShown {
    bool win = false;
};

/// Plays the current fight of BattleM back, as often as the player wants to see it.
class BattleController : public Behavior {
public:
    explicit BattleController(Battlefield& field) : field_(field) {}

    void onEnter() override;
    void onStart() override;
    void onUpdate(double seconds) override;
    void onExit() override;

private:
    void begin();
    void pass();
    void end(bool win);

    Battlefield& field_;
    std::unique_ptr<Showing> showing_;
    bool over_ = false;
};
