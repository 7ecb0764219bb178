#pragma once

#include "localworld/Lineups.h"

#include <set>

namespace localworld {

/// Remembers how far a player has come, for replies that tell what rose since:
///
///     const Progress before(player);
///     const Granted granted = grant(player, dropsOf(stronghold));
///     return {{"EncInfo", granted.EncInfo}, {"TeamUpInfo", before.teamUpInfo()}};
class Progress {
public:
    explicit Progress(Player& player);

    /// The block `TeamUpInfo`: level, stamina and talent points, before and now.
    Value teamUpInfo() const;
    /// The block `MyInfo` of a sweep's or a fight's reply: levels and experience of the team, before and now.
    Value teamInfo(Formation formation, const std::set<int>& fallen = {}) const;
    /// Sets what a won fight's reply tells of the player: both blocks, and his level and experience.
    void settle(Value& reply, Formation formation, const std::set<int>& fallen = {}) const;

private:
    Player& player_;
    const std::map<int, Hero> heroes_;
    const Value level_, exp_, runeExp_;
    const int stamina_;
};

}  // namespace localworld
