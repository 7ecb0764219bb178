#pragma once

#include "effects/CAFadeScale.h"
#include "settlement/Gains.h"
#include "settlement/RewardCards.h"

#include <functional>
#include <vector>

/// Reveals a victory in three phases: the team's experience and its coins, the heroes, then the stars and what was won.
/// The player can skip it at any time: what hasn't begun by then takes no time.
class DMVictoryAction : public Behavior {
public:
    struct Hero {
        Ref<Node> cell;
        gains::Growth growth;
        bool fallen = false;

        bool known() const { return !growth.levels.empty(); }
        bool standing() const { return known() && !fallen; }
    };
    DMVictoryAction(std::vector<Hero> heroes, RewardCards& cards) : heroes_(std::move(heroes)), cards_(cards) {}
    void onAwake() override;
    void onEnter() override;

    void stopAllAction();

private:
    // The phases, each with its steps
    void upDateFist();
    void actTitle();
    void actLvAndGold();
    void fillTeam();
    void countCoins();
    void endPart();

    void upDateSecond();
    void actUpMove();
    void actShowHero();
    void actShowGrayHero();
    void actHeroProgress();
    void fillHero(std::size_t index);
    void endHero();

    void upDateThird();
    void actHeroFlash();
    void flyStars();
    void lightStars();
    void actPropTextAndPLane();
    void actShowProps();
    void close();

    /// Seconds of so many units of time; none once the player has skipped the reveal.
    double units(double count) const { return count * frequency_; }
    void after(double count, std::function<void()> step) { performWithDelay(std::move(step), units(count)); }
    /// Lets things pop in one after another, each from a size that is `from` times its own.
    void popIn(std::vector<CAFadeScale::Unit> things, float from, float size = 1);

    std::vector<Hero> heroes_;
    RewardCards& cards_;
    gains::Resources won_;
    gains::Growth team_;
    double frequency_;
    Ref<Node> title_;
    int partsLeft_ = 2;  // of the first phase: the team's experience and the coins
    std::size_t heroesDone_ = 0;
    int coins_ = 0, pops_ = 0;
    Handle coinTimer_;
};
