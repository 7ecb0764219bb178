#pragma once

#include "framework/Behavior.h"
#include "settlement/DMVictoryAction.h"

#include <vector>

/// The screen of a won fight. It fills itself from the fight's reply, and DMVictoryAction reveals it bit by bit.
class UIVictoryController : public Behavior {
public:
    static constexpr const char* kLayout = "res/asset/common/atlas/uiVictory/uiVictory.json";
    void onAwake() override;

private:
    void wireButtons();
    void upDateLvAndGold();
    std::vector<DMVictoryAction::Hero> showHero();
    RewardCards& showGoods();

    DMVictoryAction* reveal_ = nullptr;
};
