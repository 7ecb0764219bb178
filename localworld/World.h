#pragma once

#include "localworld/Accounts.h"
#include "localworld/Player.h"

#include <functional>
#include <map>
#include <string>

namespace localworld {

/// Holds everything that outlives the program: accounts, players, and what features keep for all players together. It
/// is saved in one file, which is whole at any moment, even if the program is killed.
class World {
public:
    /// Without a file name, nothing is saved.
    explicit World(std::string file = {});
    ~World();

    /// New players get names of this language, "CN" or "EN".
    std::string language = "CN";
    /// Whether anything happens by itself, as Occasions.h tells.
    bool isLively = false;
    /// Without VIPs, shrines and sweeps ask nobody for a VIP level.
    bool hasVips = true;
    Accounts accounts;
    std::map<int, Player> players;
    Player& addPlayer(int account);
    /// Gives the players who are in the game now, on all game servers.
    std::vector<Player*> present();
    /// Called with each new player before he enters the game. Tests give him here what they need.
    std::function<void(Player&)> welcome;
    /// Replies that take the place of the features' own, by the request's id, for a test of what a client does then.
    std::map<int, Value> answers;

    /// The game servers that the user centre offers, as its list names them: `id`, `server_name`, `server_status`,
    /// `server_ip`, `server_port`.
    Value servers;

    /// What a feature keeps for all players together, such as the ranks of the arena.
    const Value& shared(std::string_view entry) const { return shared_[entry]; }
    void setShared(std::string_view entry, Value value);

    /// Writes the file if anything has changed. Throws when that fails; the next call tries again.
    void save();
    /// Runs a function that changes the world, and saves. When either fails, the world is as it was before, and the
    /// exception goes on to the caller. Clients may hear of the change only after this.
    void change(const std::function<void()>& deed);

private:
    friend void goRounds(World& world);
    void read();
    void setAside() const;
    void takeBack();
    Value state() const;

    const std::string file_;
    Value shared_, savedShared_;
    bool sharedChanged_ = false;
    std::vector<double> rounds_;  // when each round of the features is due
};

}  // namespace localworld
