#pragma once

#include "heroes/LevelPlan.h"
#include "heroes/UIRoleController.h"

#include <array>

/// Trains the chosen hero: the player picks potions, sees at once what they would do, and hands them over.
class HeroPotions : public Behavior {
public:
    explicit HeroPotions(UIRoleController& screen) : screen_(screen) {}
    void onEnter() override;

private:
    enum Deed { Add, TakeBack, All };

    void onUpdatePanelUpExp();
    void wire(Node& row, const char* button, std::size_t potion, Deed deed);
    void press(std::size_t potion, Deed deed);
    void release();
    /// Gives false when nothing more can be done by that button.
    bool step(std::size_t potion, Deed deed);
    bool isAnyChosen() const;
    void showPlan();
    void onUpdatePanelUpInfo2();
    void confirm();
    void trained(const Reply& reply);

    UIRoleController& screen_;
    LevelPlan plan_;
    std::array<LevelPlan::Potion, 3> potions_;
    bool pressed_ = false;  // a finger rests on one of the buttons
    Handle holding_;
};
