#pragma once

#include "framework/Behavior.h"

/// The page of the rewards that each team level brings once.
class actLevelUpController : public Behavior {
public:
    void onEnter() override;

private:
    void loadItems();
    void showClaimable();
    void loadItemData(Node& cell, int index);
    void showState(Node& cell, int index);
    void onClaimed(int item);
};
