#pragma once

#include "localworld/Belongings.h"

#include <string_view>
#include <utility>
#include <vector>

namespace localworld {

/// A player as the game server knows him. What he owns are plain members, which anybody changes in place:
///
///     player.heroes.at(7).star += 1;
///
/// Everything else is an entry by name, named as the messages name it: `player["Coin"]`. A feature keeps entries of its
/// own here. Money, goods and heroes are given and taken by the functions of Rewards.h.
class Player : public Belongings {
public:
    Player(int playerId, int accountId) : id(playerId), account(accountId) {}

    const int id, account;

    const Value& operator[](std::string_view entry) const { return data_[entry]; }
    void set(std::string_view entry, Value value);
    /// Gives the new total.
    double add(std::string_view entry, double amount);

    /// The number of the game server that he plays on. He never meets the players of another one.
    int zone() const { return data_["Zone"].integer(1); }
    /// True while he is in the game.
    bool isPresent() const { return present_; }

    /// Stamina grows with time, so it is asked for and changed here alone.
    int stamina();
    void addStamina(int points);
    /// The block `PSIf` of many replies: points, and seconds until the next.
    Value staminaInfo();

    /// Sends a message that he didn't ask for, behind the reply that is being made. It gets lost if he isn't present.
    void tell(int pushId, Value message) { news_.emplace_back(pushId, std::move(message)); }

private:
    friend class World;
    friend class GameServer;
    void growStamina();

    Value data_;
    bool changed_ = false;
    Belongings saved_;  // as they were written last
    bool present_ = false;
    std::vector<std::pair<int, Value>> news_;
};

}  // namespace localworld
