#pragma once

#include "battle/BattleFigure.h"
#include "battle/Battlefield.h"
#include "battle/Cue.h"

#include <functional>

/// What flashes and flies over the fighters of a fight. All of it removes itself.
class BattleEffects {
public:
    using Find = std::function<BattleFigure*(FighterId)>;
    BattleEffects(Battlefield& field, Node& ground, Find find)
        : field_(field), ground_(ground), find_(std::move(find)) {}
    ~BattleEffects();
    BattleEffects(const BattleEffects&) = delete;
    BattleEffects& operator=(const BattleEffects&) = delete;

    void light(const cue::Light& light, bool ownActs);
    void shine(const cue::Shine& shine);
    void fly(const cue::Fly& fly);
    void carry(const cue::Carry& carry);
    void mirage(const cue::Mirage& mirage);
    /// Stops all light that is there, or lets it go on. What begins meanwhile moves.
    void hold(bool held);

private:
    Vec2 endOf(const cue::Fly& fly, const BattleFigure& target) const;
    void throwIt(Skeleton& missile, Vec2 end);

    Battlefield& field_;
    Node& ground_;
    Find find_;
    std::vector<WornLight> lights_;  // of the fighters' own, also those that are over
    Ref<Node> splash_;               // covers the whole screen while somebody is carried off
};

/// The angle at which something points that flies from one point to the other, in degrees.
float getRotation(Vec2 from, Vec2 to);
