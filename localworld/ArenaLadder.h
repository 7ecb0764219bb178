#pragma once

#include "localworld/World.h"

namespace localworld {

/// Who stands where in the arena of one game server: its players, and the neighbours who live there. A newcomer begins
/// below everybody else.
///
///     ArenaLadder ladder(request.world, player.zone());
///     ladder.join(player.id);
///     if (won) ladder.swap(ladder.rankOf(player.id), rank);
class ArenaLadder {
public:
    /// Entries of a player: the best rank that he has ever reached, and his rank in each night for which he hasn't been
    /// paid yet, such as "7,7,12".
    static constexpr const char *kBestRank = "ArenaBest", *kNightRanks = "ArenaNightRank";

    /// The ranks are settled each night. What is due is done before anybody can look.
    ArenaLadder(World& world, int zone);

    /// The rank of somebody, from 1; 0 when he has never come.
    int rankOf(int id) const;
    /// Who has that rank; 0 for nobody.
    int at(int rank) const;
    int size() const { return static_cast<int>(ids_.size()); }

    void join(int id);
    /// Lets the people on two ranks change places.
    void swap(int rank, int other);
    /// Lets some neighbours pass each other, as they do all day long. Players keep their ranks.
    void stir();

private:
    void sortOnce();
    void settle();
    void keep();
    void noteBest(int rank);

    World& world_;
    const int zone_;
    Value::List ids_;  // from rank 1 on
};

}  // namespace localworld
