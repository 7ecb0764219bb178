#pragma once

#include "arena/ArenaRecords.h"
#include "framework/Behavior.h"

/// What both requests for a fight against a rival say of him.
Value challengeOf(const ArenaPlayer& rival);

/// Both teams face to face, before a fight. The player can still change his own.
class ArenaChallenge : public Behavior {
public:
    static constexpr const char *kPanel = "Panel_fightBef", *kLayout = "res/asset/arenaScene/atlas/uiArenaFight.json";
    /// `left` is called when the panel closes for the arena.
    explicit ArenaChallenge(std::function<void()> left) : left_(std::move(left)) {}
    void onEnter() override;
    /// Closes the panel.
    void leave();

private:
    void loadPK();

    std::function<void()> left_;
};
