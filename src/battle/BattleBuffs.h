#pragma once

#include "battle/BattleFighter.h"
#include "battle/Battlefield.h"
#include "battle/Cue.h"

#include <functional>
#include <map>
#include <memory>
#include <vector>

/// Shows who bears which buffs. Buffs that look alike share one effect, which stays until the last of them ends.
class BattleBuffs {
public:
    BattleBuffs(Battlefield& field, Node& ground, std::function<BattleFighter*(FighterId)> find)
        : field_(field), ground_(ground), find_(std::move(find)) {}

    void begin(const cue::BuffBegins& begins);
    void end(const BattleRecord::Buff& buff);
    void endAll(FighterId who);
    void endAll();

private:
    struct Effect;
    using Effects = std::vector<std::shared_ptr<Effect>>;

    void show(Effects& effects, const cue::BuffBegins& begins, BattleFighter& bearer, const struct BuffLight& light);
    std::shared_ptr<Effect> findEffect(const BuffLight& light, FighterId bearer) const;
    void spreadArrows(FighterId who);

    Battlefield& field_;
    Node& ground_;
    std::function<BattleFighter*(FighterId)> find_;
    std::map<FighterId, std::map<int, Effects>> buffs_;  // by their bearer and by what tells one from another
};
