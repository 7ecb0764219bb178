#pragma once

#include "localworld/Fight.h"
#include "localworld/Neighbours.h"
#include "localworld/World.h"

#include <string>
#include <vector>

namespace localworld {

inline constexpr int kBossZones = 2;  // game servers that have wars

/// The war of one game server against the boss of all players. The first boss comes at the hours of `bosswarprop`, and
/// a minute after his death a hidden one. There is always one boss: who is here, or else who comes next.
///
/// When he comes, he is as strong as the strongest team that a player of the server can lead against him, and so are
/// the neighbours who strike him. So everybody needs the others, and nobody is useless.
///
///     BossWar war(request.world, player.zone());
///     if (war.isOn()) war.strike(player.id, player["DispName"].text(), damage);
class BossWar {
public:
    /// Plans the first war of a server when there was none yet, and does first what was due before anybody could look.
    BossWar(World& world, int zone);
    /// Whether somebody has ever come to see the boss. Before that, no war goes on.
    static bool isKnown(const World& world, int zone);

    /// The row of `bosswarprop`.
    const Value& row() const;
    int boss() const { return state_["BossID"].integer(); }
    /// Whoever is still on his way has all his life.
    int life() const { return isOn() ? state_["Life"].integer() : most(); }
    int most() const;
    /// The power of the team for which he is made.
    int power() const;
    /// The seconds until he comes; 0 when he is here.
    int comesIn() const;
    bool isOn() const { return comesIn() == 0; }
    /// Who has died last. 0 once the next one is here.
    int fallen() const { return state_["Fallen"].integer(); }
    /// True while everybody still cheers.
    bool hasJustFallen() const;

    struct Attack {
        Fight fight;
        int damage = 0;  // that the boss takes
    };
    /// Lets a team fight against the boss as he stands now. His life changes with `strike` only.
    Attack fight(const Team& team) const;

    /// Takes life from the boss, and gives the ranking after that. With the last blow the prizes go out, and the next
    /// boss is on his way.
    Value strike(int who, const std::string& name, int damage);
    /// Who has dealt how much to the boss who is here, or else to the one before him: `PlayerID`, `PlayerName` and
    /// `GetHP`, the most first.
    const Value& ranking() const { return state_[isOn() ? "Hits" : "LastHits"]; }
    /// Who has dealt how much to the boss who is here, in the form of `ranking`.
    const Value& hits() const { return state_["Hits"]; }

    /// The neighbours who fight against him and meet players in his lobby, and any one of them.
    std::vector<const Neighbour*> raiders() const;
    const Neighbour& anyRaider() const;

    /// Lets the first boss come in so many seconds, whatever was planned.
    void begin(double seconds = 0);

private:
    void goOn();
    void plan(int boss, double comes);
    void end();
    void fall(int killer, const std::string& name);
    void payPrizes(int killer) const;
    void tellEscape() const;
    std::string name() const;
    /// Tells all players of the server a text of the boss's row. A name takes the place of "%s".
    void tellAll(const char* column, const std::string& name = {}) const;
    void keep();

    World& world_;
    const int zone_;
    Value state_;
};

/// The boss of a row of `bosswarprop`, as strong as he is for a team of this power.
Team bossFor(const Value& row, int power);

/// How much somebody has dealt, and his rank by it, from 1. Both are 0 for who isn't in the ranking.
int damageIn(const Value& ranking, int who);
int rankIn(const Value& ranking, int who);

/// The fields `BossID`, `BossHp`, `BossHpPercent` and `PlayerRank` of many replies. When the boss whom the player has
/// seen last is dead, they tell that, until he has seen the next one.
Value standingOf(const BossWar& war, const Player& player);
/// Remembers that the player sees the boss who is here, or who comes next.
void showBoss(const BossWar& war, Player& player);

/// Lets the wait for a player's revival begin, if his team has fallen and waits for that. Gives the seconds that are
/// left.
int beginRevival(Player& player);

/// Lets a war begin at once on all game servers.
void beginBossWars(World& world);

}  // namespace localworld
