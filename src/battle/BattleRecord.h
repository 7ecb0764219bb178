#pragma once

#include "base/Value.h"
#include "catalogue/RuneM.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

/// Names a fighter during a wave. The player's own have the numbers 11 to 16, his foes 1 to 6: the last digit is the
/// place where the fighter stands. 0 names nobody.
using FighterId = int;

constexpr FighterId fighterId(bool own, int place) {
    return place == 0 ? 0 : (own ? 10 : 0) + place;
}
constexpr bool isOwn(FighterId id) {
    return id > 10;
}
constexpr int placeOf(FighterId id) {
    return id % 10;
}

/// Whether a foe who looks like that fills the screen. Nobody can throw him.
constexpr bool fillsScreen(int model) {
    return model == 901 || model == 902;
}

/// Who has so much anger strikes his greatest blow next.
inline constexpr int kFullAnger = 100;

/// A fight as the server has decided it. Nothing here is computed by the client: it only plays back what it reads.
struct BattleRecord {
    /// A blow that reaches a fighter.
    struct Hit {
        FighterId target = 0;
        int change = 0;  // of his life; below 0 it is a loss
        bool dodged = false, critical = false, blocked = false;
        int immunity = 0;          // 1: he is immune to magic, 2: to weapons
        int anger = 0;             // what it adds to the target's anger
        std::vector<int> buffs{};  // kinds that a counter-blow places, to be loaded before the fight
    };

    /// What a skill does besides its blows. The numbers are those of the server.
    enum class Kind {
        Vampire = 1,
        Recover,
        Rebound,
        AttackBack,
        Transfer,
        HurtFriend,
        Relive,
        DevourBuff,
        DevourDeBuff,
        Recover2,
        ChaseAttack,
        Sacrifice,
        CopySkill
    };
    struct SkillEffect {
        FighterId source = 0;
        Kind kind = Kind::Recover;
        FighterId target = 0;
        int change = 0;  // of somebody's life
        int skill = 0;   // the skill that CopySkill casts again
    };

    /// What a buff does to an attribute of its bearer.
    struct BuffEffect {
        FighterId target = 0;
        int buff = 0, attribute = 0;
        int change = 0;
    };
    /// A buff that begins or ends. The three numbers together say how it looks.
    struct Buff {
        FighterId target = 0;
        int buff = 0, attribute = 0, skill = 0;
    };
    /// The end of a buff that had moved maximum life from one fighter to another.
    struct TransferEnd {
        FighterId target = 0;
        int change = 0;        // what the buff did to the target's maximum; below 0
        FighterId gainer = 0;  // who had gained it, or nobody
    };

    struct Elements {
        bool own = false;
        RuneElementID element = RuneElementID::Fire;
        int count = 0;
        bool dropped = false;  // they lie on the field until the player picks them up
    };

    /// A skill that answers an action.
    struct Passive {
        FighterId owner = 0;
        int skill = 0;
        std::vector<SkillEffect> effects;
        std::vector<BuffEffect> buffEffects;
        std::vector<Buff> buffs;
    };

    /// One action of one fighter, or of a rune.
    struct Step {
        enum class Type { Attack, Skill, Rune } type = Type::Attack;
        int round = 0;
        bool own = false;
        int place = 0;  // of the fighter, or of the rune
        int skill = 0;  // or the rune's id
        int anger = 0;  // what the action adds to its fighter's anger

        std::vector<BuffEffect> before;  // what buffs do to fighters before the action
        std::vector<Hit> hits;
        std::vector<SkillEffect> effects;
        std::vector<BuffEffect> buffEffects;
        std::vector<Passive> passives;
        std::vector<Buff> buffs;
        std::vector<Elements> gained, spent;
        std::optional<TransferEnd> transferEnd;
        std::vector<Buff> ended;

        /// Who acts. A rune has nobody.
        FighterId actor() const { return type == Type::Rune ? 0 : fighterId(own, place); }
        /// Whom the action is aimed at: those who are hit, or else those who get its buffs. Nobody comes twice.
        std::vector<FighterId> targets() const;
    };

    struct Fighter {
        int kind = 0;  // the id of the hero or monster
        int level = 0, place = 0;
        int life = 0, fullLife = 0;
        int immunity = 0;  // as in Hit, for the whole wave
        int color = 0, star = 0;
        int anger = 0;
        bool showsAnger = false;
    };
    struct Rune {
        int id = 0, place = 0;
        int charge = 0;  // in rounds
    };
    struct Team {
        std::string name;
        int level = 0, power = 0;
        std::vector<Fighter> fighters;
        std::vector<Rune> runes;
        ElementCounts elements;
    };
    struct Wave {
        Team own, foes;
        bool lost = false;
        std::vector<Step> steps;
        std::vector<Buff> standing;  // buffs that somebody bears at the start

        const Team& team(bool ownSide) const { return ownSide ? own : foes; }
        const Fighter* find(FighterId id) const;
    };

    std::vector<Wave> waves;
    std::map<FighterId, int> lifeAtEnd;

    bool won() const;
    /// The last wave ended because it took too long.
    bool isRoundOut() const;

    /// Reads the reply to a request for a fight. Gives nothing for a refusal, for a reply without a fight, and for one
    /// in which anything doesn't fit together.
    static std::optional<BattleRecord> read(const Value& reply);
};
