#pragma once

#include "base/Value.h"

namespace localworld {

struct Ability;
struct Buff;
struct Combatant;

/// One action of a fight as the record tells it. The client counts lives in the order in which the lists stand here, so
/// whatever changes a life is added to them in that order.
class Step {
public:
    enum Kind { Blow = 0, Skill = 1, Rune = 2 };
    static constexpr int kMostPassives = 6;

    Step(Kind kind, bool isOwn, int place) : kind_(kind), own_(isOwn), place_(place) {}

    struct Hit {
        int loss = 0, lifeBefore = 0;
        bool dodged = false, critical = false, blocked = false;
        int immunity = 0, anger = 0;
    };

    bool isRune() const { return kind_ == Rune; }
    void useSkill(int id) { kind_ = kind_ == Rune ? Rune : Skill, skill_ = id; }
    void addAnger(int points) { anger_ += points; }

    void sufferBuff(const Combatant& bearer, const Buff& buff, int amount);
    void hit(const Combatant& target, const Hit& hit);
    /// The source is the step's own actor, or its rune.
    void addEffect(int effect, const Combatant& target, int amount);
    void burnBack(const Combatant& striker, const Buff& flames, int amount);
    void addBuff(const Combatant& bearer, const Buff& buff);
    void endBuff(const Combatant& bearer, const Buff& buff);
    void addElements(int element, int count);
    void spendElements(int element, int count);

    bool hasRoomForPassive() const { return passives_.size() < kMostPassives; }
    void addPassive(const Combatant& owner, int skill, int effect, const Combatant& target, int amount);
    void addPassive(const Combatant& owner, int skill, const Buff& buff);

    /// The entry of `BattleInfo`.
    Value toValue(int round) const;

private:
    Kind kind_;
    bool own_;
    int place_;
    int skill_ = 0, anger_ = 0;
    Value suffered_ = Value::list(), hits_ = Value::list(), effects_ = Value::list(), burns_ = Value::list(),
          passives_ = Value::list(), added_ = Value::list(), gained_ = Value::list(), spent_ = Value::list(),
          ended_ = Value::list();
};

}  // namespace localworld
