#pragma once

#include "base/Value.h"

#include <string_view>
#include <utility>
#include <vector>

namespace localworld {

/// A player as the game server knows him: entries by name, named as the messages name them. Each feature keeps its own.
class Player {
public:
    Player(int playerId, int accountId) : id(playerId), account(accountId) {}

    const int id, account;

    const Value& operator[](std::string_view entry) const { return data_[entry]; }
    void set(std::string_view entry, Value value);
    /// The new total.
    double add(std::string_view entry, double amount);

    /// Stamina grows with time, so it is asked for and changed here alone.
    int stamina();
    void addStamina(int points);
    /// The block `PSIf` of many replies: points, and seconds until the next.
    Value staminaInfo();

    /// Goes out behind the reply that is being made, if the player is there.
    void tell(int pushId, Value message) { news_.emplace_back(pushId, std::move(message)); }

private:
    friend class World;
    friend class GameServer;
    void growStamina();

    Value data_;
    bool changed_ = false;
    std::vector<std::pair<int, Value>> news_;
};

}  // namespace localworld
