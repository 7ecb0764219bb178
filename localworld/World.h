#pragma once

#include "localworld/Accounts.h"
#include "localworld/Player.h"

#include <map>
#include <string>

namespace localworld {

/// Everything that outlives the program: accounts, players, and what features keep for all players together. It lies in
/// one file, which is whole at any moment, whenever the program is killed.
class World {
public:
    /// Without a file, nothing outlives the program.
    explicit World(std::string file = {});

    /// Of the names that it gives: "CN" or "EN".
    std::string language = "CN";
    Accounts accounts;
    std::map<int, Player> players;
    Player& addPlayer(int account);

    /// The game servers that the user centre offers, as its list names them: `id`, `server_name`, `server_status`,
    /// `server_ip`, `server_port`.
    Value servers;

    /// Of all players together, such as the ranks of the arena.
    const Value& shared(std::string_view entry) const { return shared_[entry]; }
    void setShared(std::string_view entry, Value value);

    /// Writes the file if anything has changed. To be called before anybody is told of the change.
    void save();

private:
    void read();
    bool changed();

    const std::string file_;
    Value shared_;
    bool sharedChanged_ = false;
};

}  // namespace localworld
