#pragma once

#include "settlement/editor/BattleEditorHero.h"

#include <functional>

/// Lets the attackers of the viewer strike a target, one of them in each bout.
class BattleEditorController : public Behavior {
public:
    /// `arrived` is called when the target has come.
    BattleEditorController(BattleEditorTeams& teams, std::function<void()> arrived)
        : teams_(teams), arrived_(std::move(arrived)) {}
    void onAwake() override;

    /// Begins a bout: the attackers run on the spot until a target comes, and then one of them attacks.
    void go();

private:
    void bringTarget();
    void play();
    void moveAll(const char* movement);

    BattleEditorTeams& teams_;
    std::function<void()> arrived_;
    std::size_t turn_ = 0;  // whose it is to attack
};
