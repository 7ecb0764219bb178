#pragma once

#include "battle/BattleRecord.h"
#include "engine/Node.h"

#include <map>

/// The dials in the upper corners: whoever acts comes to rest on the diagonal of his side's corner. They are made for
/// one wave and take themselves off the screen.
class BattleDials {
public:
    /// Against the boss of all players there is no dial for the foes.
    BattleDials(Node& hud, const BattleRecord::Wave& wave, bool againstBoss);
    ~BattleDials();
    BattleDials(const BattleDials&) = delete;
    BattleDials& operator=(const BattleDials&) = delete;

    void select(FighterId who);

private:
    void fill(Node& dial, const BattleRecord::Team& team, bool own);

    Ref<Node> panel_;
    std::map<FighterId, int> slots_;
    std::map<bool, FighterId> selected_;  // by side
};
