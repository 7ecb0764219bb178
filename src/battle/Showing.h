#pragma once

#include "battle/Account.h"
#include "battle/BattleRecord.h"
#include "battle/BattleUI.h"
#include "battle/Battlefield.h"
#include "battle/CuePlayer.h"
#include "battle/Score.h"

#include <functional>
#include <memory>

/// Shows a fight once, from its first wave to its end. Skipping or repeating it destroys this and makes another.
class Showing : public Owner {
public:
    /// The figure of the dragon whom everybody meets who fights too long, and the sound of his fire.
    static constexpr const char *kBoss = "dragon", *kBossFire = "deed_flames_big";

    struct Place {
        Node& scene;
        Battlefield& field;
        BattleUI& hud;
    };
    /// `dialogue` lets people speak before a wave (with its number) or after the fight (with 0), and then calls the
    /// function.
    using Dialogue = std::function<void(int wave, std::function<void()> then)>;

    Showing(const BattleRecord& record, const Place& place, Dialogue dialogue, std::function<void(bool win)> ended);
    ~Showing() override;

    /// Begins with the first wave.
    void begin();
    /// Shows who is left of both teams, without anything that happened before.
    void showEnd(const std::map<FighterId, int>& lifeAtEnd);
    /// Leaves the field to the result: whoever is left stands there under its title, and steps back when there is
    /// something to read.
    void recede();
    /// Counts the seconds of the fight. Called in each frame.
    void update(double seconds);

private:
    struct Step {
        const BattleRecord::Step* record = nullptr;
        Score score;
        std::size_t next = 0;
        double played = 0;
    };

    const BattleRecord::Wave& wave() const { return record_.waves[wave_]; }
    void beginWave(std::size_t number);
    void runOn();
    void arrive();
    void speak(int wave, std::function<void()> then);
    void beginSteps(double delay);
    void nextStep();
    void beginRound(int round);
    void endWave();
    void roundOut();
    void strikeDown();
    void finish(bool win);

    const BattleRecord record_;  // a copy, because the next fight can arrive while this one is shown
    const Place place_;
    const Dialogue dialogue_;
    const std::function<void(bool)> ended_;

    CuePlayer player_;
    std::size_t wave_ = 0, step_ = 0;
    Cast cast_;
    Account account_;
    std::unique_ptr<Step> playing_;
    int round_ = 0;
    bool gathered_ = false;
};

/// How the fighters of a wave look and strike.
Cast castOf(const BattleRecord::Wave& wave);

/// The player's seconds from the first wave of a fight to its end, at the speed that he has chosen. People who speak
/// and runes that act take longer.
double secondsOf(const BattleRecord& record);
