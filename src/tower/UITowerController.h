#pragma once

#include "framework/Behavior.h"

class TowerFight;
class TowerFloors;
class TowerTriumph;

/// The tower. It shows the floors up to the one that the player fights for next, what that one gives, and how often he
/// can begin anew today. A tap on the floor leads to the fight.
class UITowerController : public Behavior {
public:
    static constexpr UIScreen kScreen{"UITower", "res/asset/towerScene/atlas/Tower.json", {.touch = true}};
    void onAwake() override;
    void onEnter() override;

private:
    void setLanguage();
    void wireButtons();
    void leave();
    void pressFloor();
    void showFloors();
    void updateResetNum();
    void askReset();
    void onReset();
    void ShowBuyNum();
    void showRule(bool shown);

    TowerFloors* floors_ = nullptr;
    TowerFight* fight_ = nullptr;
    TowerTriumph* triumph_ = nullptr;
};
