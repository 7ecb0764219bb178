#pragma once

#include "battle/BattleBuffs.h"
#include "battle/BattleCloseUp.h"
#include "battle/BattleEffects.h"
#include "battle/BattleRunes.h"
#include "battle/BattleTexts.h"
#include "battle/BattleUI.h"
#include "battle/Battlefield.h"
#include "battle/Cue.h"
#include "battle/Score.h"

#include <map>
#include <memory>

/// Everybody and everything that a fight puts on the field, and what they do at a cue. It knows nothing of the record:
/// it does what it is told, at once. Destroying it clears the field.
class CuePlayer : public Owner {
public:
    CuePlayer(Node& scene, Battlefield& field, BattleUI& hud);
    ~CuePlayer() override;

    /// Takes over the fighters of a wave. The player's own stay from wave to wave; all foes are new.
    void begin(const BattleRecord::Wave& wave, const Cast& cast);
    /// Puts one side on its places, out of a puff of smoke.
    void settle(bool own);
    /// Lets the player's own fighters run on the spot, or stand again.
    void run(bool runs);
    /// Moves the player's own fighters over the ground.
    void runBy(float way, double seconds);
    /// Lets them stand exactly where they belong on the screen, after the ground has moved.
    void takePlaces();
    /// Brings somebody onto the field who belongs to neither side.
    BattleFigure& addGuest(const std::string& figure);
    /// Takes those off the field who have no life left.
    void removeFallen(const std::map<FighterId, int>& life);

    /// Hides the bars over all heads.
    void hideBars();

    void play(const Cue& cue, bool ownActs);
    BattleFighter* find(FighterId who) const;
    BattleRunes& runes() { return runes_; }
    Node& ground() const { return *ground_; }

private:
    struct Visitor;
    BattleFigure* figure(FighterId who) const;
    Vec2 homeOf(FighterId who) const;
    bool isTaken(Vec2 point) const;
    void holdOthers(FighterId but, bool held);
    void go(const cue::Go& go, bool ownActs);

    Battlefield& field_;
    Ref<Node> ground_;
    std::map<FighterId, std::unique_ptr<BattleFighter>> fighters_;
    std::map<FighterId, int> kinds_;
    std::vector<std::unique_ptr<BattleFigure>> guests_;
    BattleBuffs buffs_;
    BattleEffects effects_;
    BattleTexts texts_;
    BattleRunes runes_;
    BattleCloseUp closeUp_;
    FighterId paused_ = 0;  // whom a close-up's end doesn't wake
    Handle steps_;          // the sound of running
};
