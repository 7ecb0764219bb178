#pragma once

#include "framework/Behavior.h"

/// Offers to revive the team that has lost at the Soul Tree. One attribute of all heroes grows for the next fight
/// against the same foes.
class UIYGodReviveController : public Behavior {
public:
    static constexpr UIScreen kScreen{"UIYGodRevive", "res/asset/yGodScene/uiYGodRevive.json", {.touch = true}};
    /// Opens the offer after a defeat. Gives false when the team can't be revived any more.
    static bool offer();
    void onEnter() override;

private:
    void showOffer();
    void showPrice();
    void renew();
    void onCheck(int boost);
    void revive();
    void leave();

    int currCheck_ = 1;
    int offered_ = 0;  // how often the team had been revived when the shown offer was made
};
