#pragma once

#include "framework/Behavior.h"

#include <functional>

/// Closes a fight when it has been shown, opens the screen that tells how it ended, and leads the player on from there.
/// It is a component of the battle scene's root, on which the result covers everything but other screens.
class BattleResult : public Behavior {
public:
    void onEnter() override;
    void onExit() override;

    /// What the end of a fight asks of rooms that stand above or beside it.
    struct RoomsAbove {
        /// Shows what came of a fight against the world boss. When it gives false, the fight ends like any other.
        std::function<bool()> showBossResult = [] { return false; };
        /// Offers to revive the heroes who lost at the Soul Tree. When it gives false, the defeat is final.
        std::function<bool()> offerRevival = [] { return false; };
    };
    static RoomsAbove& above();

private:
    void show(bool win);
    bool showElsewhere(bool win);
    void leave();
    void leaveForCampaign();
    void fightAgain();
    void replay();
    void sellAttempts();

    bool won_ = false;
    Ref<Node> panel_;  // holds the screen that shows the result
};
