#pragma once

#include "base/Value.h"
#include "campaign/Strongholds.h"
#include "player/RewardEntry.h"

#include <array>
#include <vector>

/// A stronghold that the player has won: an entry of `InsInfo`.
struct WonStronghold {
    static WonStronghold read(const Value& entry);

    InTypeId id;
    int score = 0;       // stars, 0 to 3
    int canChalNum = 0;  // attempts left today
};

enum class ChestState { NotEarned, Claimable, Claimed };
/// The wooden, the silver and the gold chest of a chapter.
using Chests = std::array<ChestState, 3>;

/// What a chest asks for, and what lies in it.
struct ChestPrize {
    int passStar = 0;
    std::vector<RewardEntry> content;
};

/// One type of the campaign as it stands for the player: what he has won there, and what that opens.
class Journey {
public:
    Journey() = default;
    /// Takes the type's rows of `instanceprop`. They stand in order: ten for each chapter, none left out.
    Journey(JourneyType type, std::vector<Value> rows) : type_(type), rows_(std::move(rows)) {}

    /// Takes the lists of a reply over. Without `BoxInfo` the chests stay as they are.
    void read(const Value& reply);
    /// Takes over how a stronghold stands after a sweep or a purchase.
    void upDateInstanceList(const WonStronghold& now);

    JourneyType type() const { return type_; }
    int chapters() const { return static_cast<int>(rows_.size()) / kPlaces; }
    /// The row of a stronghold, or nothing.
    const Value& row(Site site) const;
    /// True for a slot without a stronghold.
    bool isClosed(Site site) const { return row(site)["Stop"].truth(); }
    /// Gives nothing for a stronghold that wasn't won yet.
    const WonStronghold* won(Site site) const;

    struct Unlocked {
        int chapters = 0;
        bool held = false;  // the next chapter waits for a higher level of the team
    };
    /// How many chapters are open. That can be none.
    Unlocked getUnlockChapterNum(int teamLevel) const;
    /// The stronghold that comes next in a chapter; 10 when the whole chapter is open.
    int getLocalChLevelId(int chapter, int teamLevel) const;
    /// How many places of a chapter the player has behind him.
    int getPassLevel(int chapter) const;

    int calculateMapStarNum(int chapter) const;
    int calculateMapStarMax(int chapter) const;
    Chests getMapBoxOpenInfo(int chapter) const;
    /// Chests count from 1.
    void setMapBoxOpenInfo(int chapter, int chest, ChestState state);

private:
    int last() const { return won_.empty() ? 0 : won_.back().id.value; }
    /// The first stronghold after the furthest one that was won; 0 when none is left.
    int next() const;

    JourneyType type_ = JourneyType::Ordinary;
    std::vector<Value> rows_;
    std::vector<WonStronghold> won_;  // the furthest one comes last
    std::vector<Chests> chests_;      // by chapter
};
