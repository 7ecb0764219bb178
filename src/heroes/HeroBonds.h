#pragma once

#include "heroes/DMRole.h"
#include "heroes/UIRoleController.h"

/// The chosen hero's bonds: with whom, what they bring, and on a tap the story behind them.
class HeroBonds : public Behavior {
public:
    explicit HeroBonds(UIRoleController& screen) : screen_(screen) {}
    void onEnter() override;

    /// Gives false when no story was open.
    bool closeStory();

private:
    void showFetters();
    void onUpdatePanelHeroHistory();
    void hideStory();
    void showCard(int number);
    void showHeroHistoryDetail(int number);
    void historyDetailSelect(int number);
    void showStory(int number);

    UIRoleController& screen_;
    int hero_ = 0;         // whose bonds are shown
    int showHistory_ = 0;  // the card whose story is open, 1 to 3
};
