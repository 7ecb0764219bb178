#pragma once

#include "framework/Behavior.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>

/// What a card tells of another player.
struct PlayerCard {
    /// Reads the block of a player in a reply, such as `PlayerIF`.
    static PlayerCard read(const Value& player);

    std::string name;
    int level = 0, vip = 0;
    int power = 0, rank = 0;  // 0 for one who isn't in the ranking
    int captain = 0;          // the hero who leads his heroes
};

namespace UICommModule {

std::unique_ptr<Node> createFriendIcon(const PlayerCard& player);

enum class FriendQuestion { ConfirmAdd = 1, ListFull, Delete, Add, NotFound, DeleteStranger };
/// Asks about another player over the whole screen, and closes with the answer. Only ConfirmAdd shows his card. A new
/// question takes the place of one that is open.
void createFriendDialog(Behavior& screen, const std::string& playerId, std::function<void(bool ok)> answer,
                        FriendQuestion question = FriendQuestion::ConfirmAdd);

/// Asks whether the player wants this one as a friend, sends him the request and tells how it went. While nobody knows
/// other players, nothing is asked.
void offerFriendship(Behavior& screen, const std::string& playerId);

/// `startup/Rooms.cpp` sets here who knows other players. Of one whom nobody knows, the dialog asks the server.
void setKnownPlayers(std::function<std::optional<PlayerCard>(const std::string& playerId)> known);

}  // namespace UICommModule
