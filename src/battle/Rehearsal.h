#pragma once

#include "battle/Score.h"

#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <set>

inline constexpr int kFirstFoe = 501;  // among models. Those below the bosses know no other movement than "attack"

/// Goes through a step from its first moment to its last, and writes down what is seen when. One is made for each step.
///
/// Every moment that is begun says what has to wait for it: the next passive, only the step's end, or nothing. A
/// passive begins when nothing is left that it has to wait for, and the step is over when nothing is left at all.
class Rehearsal {
public:
    Rehearsal(const BattleRecord::Step& step, const StepAmounts& amounts, const Cast& cast,
              const std::map<FighterId, Account::Fighter>& before, bool gathered);
    Score run();

private:
    enum class Waits { Next, Step, Nothing };
    enum class Doing { Standing, Acting, Flinching, Falling, Running };

    struct Beat {
        double at = 0;
        std::function<void()> run;
        bool strikes = false;
    };
    /// A movement that a figure plays. While it is held its beats wait.
    struct Movement {
        std::vector<Beat> beats;
        std::size_t next = 0;
        double played = 0, since = 0;
        bool held = false;
        std::function<void()> ended;

        double due() const { return since + beats[next].at - played; }
        bool hasStrikesLeft() const;
    };
    struct Figure {
        Role role;
        Doing doing = Doing::Standing;
        bool fallen = false, away = false;
        std::shared_ptr<Movement> movement;
        std::function<void()> then;  // waits until he has finished what he does
    };

    /// An action of a fighter or spirit, or a passive.
    struct Deed {
        FighterId who = 0;
        bool own = false;
        std::optional<std::size_t> passive{};
        const std::vector<BattleRecord::SkillEffect>& effects;
        const std::vector<BattleRecord::BuffEffect>& buffEffects;
        const std::vector<BattleRecord::Buff>& buffs;
        std::vector<FighterId> targets{};
        std::map<FighterId, std::deque<Cause>> blows{};  // those that haven't been struck yet
        std::set<FighterId> hurt{};                      // who has been struck, or will be
        std::string movement{}, sound{};
        std::optional<FeatureEntry> ultimate{};
        bool broughtBuffs = false, showedEffects = false;
    };
    using DeedPtr = std::shared_ptr<Deed>;

    // Time, in Rehearsal.cpp
    void show(cue::What what);
    void after(double seconds, Waits waits, std::function<void()> then = {});
    bool advance();
    bool isPending(Waits waits) const;
    void goOn();
    bool goOnWithStep();

    // Figures, in Rehearsal.cpp
    void begin(FighterId who, Doing doing, const std::string& movement, std::vector<Beat> beats,
               std::function<void()> ended);
    void cut(Figure& figure);
    void becomeFree(FighterId who);
    void hold(Figure& figure, bool held);
    void holdOthers(FighterId but, bool held);
    bool stands(FighterId who) const;
    const Role& roleOf(FighterId who) const;
    std::vector<Beat> lightsOf(FighterId who, const std::string& movement);
    std::vector<FighterId> reached() const;
    bool dodges(FighterId who) const;
    bool canBeMoved(FighterId who) const;
    std::string movementOf(const Role& role, int skill) const;

    // What an action comes to, in ScoreBlows.cpp
    void strike(const DeedPtr& deed, const Strike& strike);
    void land(const DeedPtr& deed, const Strike& strike, bool first, FighterId target, const std::vector<Cause>& blows);
    bool isSeen(const Impact& impact, const Deed& deed, FighterId target) const;
    void showBlow(const Cause& cause);
    void bringBuffs(Deed& deed, const std::optional<BuffLook>& look);
    void showEffects(Deed& deed, const Look& look);
    void finish(Deed& deed);
    void dropElements(FighterId at);
    void arrive(const Cause& cause);
    void flush(FighterId who);
    void reveal(const Amount& amount);
    void flinch(FighterId who);
    void fall(const Amount& amount);
    void die(FighterId who);

    // The action itself, in Score.cpp
    void beginAction();
    void sayName(const DeedPtr& deed);
    void approach(const DeedPtr& deed);
    void perform(const DeedPtr& deed, bool ahead);
    bool reachesOnlyBeside(const Deed& deed) const;
    void performed(const DeedPtr& deed);
    std::vector<Beat> beatsOf(const DeedPtr& deed);
    void freeze();
    void act(const DeedPtr& deed, const FrameEventEntry& entry);
    void playSound(const Deed& deed, const FrameEventEntry& entry);
    void beginCloseUp(FighterId who);
    void endCloseUp(FighterId who);
    void goHome();
    void beforeAttack();

    // Passives, in ScorePassives.cpp
    bool beginNextPassive();
    void startPassive(std::size_t number, bool atOnce = false);
    void actPassive(const DeedPtr& deed, const FrameEventEntry& entry);
    void performedPassive(const DeedPtr& deed);
    bool isCounterExpected() const;

    // Runes, in ScoreRunes.cpp
    void beginRune();
    void actRune(const DeedPtr& deed, const FrameEventEntry& entry);
    void leaveRune();

    const BattleRecord::Step& step_;
    const StepAmounts& amounts_;
    const bool gathered_;
    Score score_;

    struct Timer {
        Waits waits;
        std::function<void()> then;
    };
    double now_ = 0;
    std::multimap<double, Timer> timers_;
    std::map<FighterId, Figure> figures_;

    std::vector<bool> arrived_;
    std::map<FighterId, std::deque<std::size_t>> queues_;  // the amounts of each fighter that weren't shown yet

    std::vector<bool> passiveStarted_;
    FighterId paused_ = 0;  // holds his pose until the action that he answers is over
    FighterId dodger_ = 0;  // steps aside of this action
    FighterId beside_ = 0;  // to whom the actor has run before he strikes
    std::set<FighterId> closeUps_;
    bool blinks_ = false;  // the actor comes and goes in no time
    bool actionOver_ = false, countered_ = false, elementsDropped_ = false, shadeGone_ = false;
    enum class Phase { Passives, Home, Leave, End, Rest, Over } phase_ = Phase::Passives;
};
