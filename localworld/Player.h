#pragma once

#include "localworld/Belongings.h"

#include <optional>
#include <string_view>
#include <utility>
#include <vector>

namespace localworld {

/// A player as the game server knows him. His heroes, goods, runes and line-ups are plain members that features change
/// in place:
///
///     player.heroes.at(7).star += 1;
///
/// Everything else is an entry with the name that messages use for it, such as `player["Coin"]`. A feature may keep
/// entries of its own. Use the functions of Rewards.h to give and take money, goods and heroes.
class Player : public Belongings {
public:
    Player(int playerId, int accountId) : id(playerId), account(accountId) {}

    const int id, account;

    const Value& operator[](std::string_view entry) const { return data_[entry]; }
    void set(std::string_view entry, Value value);
    /// Adds to a number and gives the new total.
    double add(std::string_view entry, double amount);
    /// How much add() has taken away from a number since the server started, whatever it has given meanwhile. Tests
    /// compare it with the prices that the client has shown.
    double spent(std::string_view entry) const;

    /// The number of the game server that he plays on. Players of different servers never meet.
    int zone() const { return data_["Zone"].integer(1); }
    /// Says whether he is in the game now.
    bool isPresent() const { return present_; }

    /// Stamina grows with time, so use these two instead of the entry `Stamina`.
    int stamina();
    void addStamina(int points);
    /// Gives the block `PSIf` of many replies: the points, and the seconds until the next one.
    Value staminaInfo();

    /// Sends him a message that he didn't ask for, right after the reply that is being made. Does nothing while he
    /// isn't in the game.
    void tell(int pushId, Value message) { news_.emplace_back(pushId, std::move(message)); }

private:
    friend class World;
    friend class GameServer;
    void growStamina();

    /// The player as the last save left him.
    struct Saved {
        Value data;
        Belongings belongings;
    };
    bool isSaved() const { return !changed_ && saved_ && saved_->belongings == *this; }

    Value data_;
    bool changed_ = false;
    std::optional<Saved> saved_;  // nothing for a player who wasn't saved yet
    bool present_ = false;
    std::map<std::string, double, std::less<>> spent_;
    std::vector<std::pair<int, Value>> news_;
};

}  // namespace localworld
