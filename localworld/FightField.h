#pragma once

#include "localworld/Abilities.h"
#include "localworld/Fight.h"
#include "localworld/FightStep.h"

#include <array>
#include <random>

// What the sources of a fight share. Only they include this file; everybody else calls decide() in Fight.h.

namespace localworld {

enum AttributeId { Life = 11, Attack, Hit, Dodge, Crit, DeCrit, BlockChance, Break, Armour, MagicDefence, Speed };

struct Buff {
    /// The numbers that tables and records use.
    enum Kind {
        Raise = 1,
        RaisePercent = 2,
        Lower = 3,
        LowerPercent = 4,
        Poison = 5,
        Frozen = 21,
        Stunned = 22,
        Burning = 23,
        Shield = 24,
        Flames = 25,
        Guard = 26,
        Taunt = 27
    };

    int kind = 0, attribute = 0, skill = 0;
    double strength = 0;  // an amount, percent, or what is left of a shield or guard
    int rounds = 0;       // of its bearer that are still to come
    bool isNew = false;   // placed during its bearer's own step, which therefore doesn't count
};

/// A fighter on the field. Whatever isn't a buff goes with him into the next wave.
struct Combatant {
    static constexpr int kFullAnger = 100;

    Combatant(const Fighter& fighter, bool isOwn);

    bool stands() const { return life > 0; }
    /// Who has fallen in a step is left alone until it is over, also when he has risen again.
    bool canBeReached() const { return stands() && !fell; }
    /// The value of an attribute, with everything that buffs change.
    int attribute(int id) const;
    bool has(Buff::Kind kind) const;
    /// Adds to the life, which stays between 0 and its maximum.
    void change(int amount);
    void addAnger(int points);

    Fighter fighter;
    bool own;
    int life, most;
    int anger = 0;
    bool hasUltimate = false;  // who has none never gets angry
    bool magic = false;        // his plain blows are
    int angerOfAttack = 0, angerOfHit = 0;
    std::vector<Buff> buffs;
    std::map<int, int> coolDowns;  // his rounds to come until he can use a skill again
    int rebirths = 0;
    bool fell = false;  // in this step
};

struct Side {
    std::vector<Combatant> fighters;
    std::map<int, Known> runes;
    std::array<int, 4> charges{};              // by rune slot, in rounds
    std::array<int, 4> elements{}, dropped{};  // by element; dropped ones count from the next round on

    bool stands() const;
};

/// Chance that gives the same numbers on every machine.
class Dice {
public:
    explicit Dice(std::uint32_t seed) : numbers_(seed) {}
    int below(int end) { return static_cast<int>(numbers_() / 4294967296.0 * end); }
    bool happens(double percent) { return numbers_() / 4294967296.0 * 100 < percent; }

private:
    std::mt19937 numbers_;
};

/// A wave while it is fought.
struct Field {
    Side own, foes;
    Dice dice;
    int round = 0;
    Value steps = Value::list();

    Side& side(bool isOwn) { return isOwn ? own : foes; }
};

// FightBlows.cpp

/// What an attack of this strength takes from a target. It grows from round to round, so that every fight ends.
int damage(double strength, const Combatant& target, int defence, bool magic, int round);
int plainDamage(const Combatant& striker, const Combatant& target, int round);
/// Lowers the life of a target whom a blow has reached, and his shields. Gives the loss that the record tells.
int land(Combatant& target, int loss, bool magic, Step::Hit hit, Step& step);
/// What an ability does to a target besides the blow, which took `loss` from him: it heals, drains and places its buff.
void affect(Field& field, Combatant* actor, Combatant& target, const Ability& ability, int level, int loss, Step& step);
/// Whom an ability of a side reaches. `actor` is nothing for a rune.
std::vector<Combatant*> targetsOf(Field& field, const Ability::Target& wanted, bool isOwn, Combatant* actor);
/// False for a healing ability while nobody on the side is hurt.
bool isOfUse(const Ability& ability, const Side& side);
/// A living fighter's action, and everything that answers it.
void act(Field& field, Combatant& actor, Step& step);

// FightBuffs.cpp

/// The buffs of whoever has his turn burn or heal him.
void sufferBuffs(Combatant& bearer, Step& step);
/// Counts a round of the bearer's buffs. Those that are over leave with the step.
void countBuffs(Combatant& bearer, Step& step);
Buff makeBuff(const Ability& ability, int level, double attack);
/// Gives somebody a buff. One that he has already begins anew; one that he gets in his own step works from his next one
/// on.
void place(Combatant& bearer, const Buff& buff, bool duringOwnStep);
/// Takes all harmful buffs off the bearer.
void cleanse(Combatant& bearer, Step& step);
/// What is left of a hit on somebody with a shield or a guard.
int shielded(Combatant& target, int hit, Step& step);

// FightPassives.cpp

/// Whoever has fallen in this step and can rise again does.
void riseAgain(Field& field, Step& step);
/// A target that can dance out of the way of a blow may do so.
bool evades(Field& field, Combatant& target, Step& step);
/// What the targets and the striker do after an attack. Losses are by target, as the record shows them.
void answerAttack(Field& field, Combatant& striker, const std::vector<std::pair<Combatant*, int>>& losses, Step& step);

// FightRunes.cpp

/// Runes charge, and what was dropped is gathered.
void beginRound(Side& side);
/// The first rune of a side that is charged and whose elements are there strikes. Gives nothing when there is none.
std::optional<Step> strikeWithRune(Field& field, bool isOwn);
void dropElements(Field& field, bool isOwn, const Ability* skill, Step& step);

}  // namespace localworld
