#pragma once

#include "engine/Geometry.h"
#include "localworld/Player.h"
#include "menu/MenuM.h"

#include <deque>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

class Node;

/// A player who doesn't read. He knows no screen, only what pictures mean: he follows arrows, hands, red dots and
/// golden buttons, tries what is new to him, and otherwise taps on whatever can be tapped. After each tap the client
/// has to know exactly what the game server knows, and he has paid only prices that stood on the screen:
///
///     BlindPlayer blind(play.enter());
///     EXPECT_EQ(blind.play(300), "");
///
/// `SEED=7 ./test bag` lets him, and every other test, play another game. The same seed gives the same game again.
///
/// A test can keep him in some rooms:
///
///     blind.visits({MenuM::eMenu_Bag, "UIBagTab", bagFault});
class BlindPlayer {
public:
    struct Room {
        std::string menu;                    // the menu id that opens it; empty when he has to find it by himself
        std::string screen;                  // its name
        std::function<std::string()> fault;  // says what the open screen has wrong, or nothing
        std::set<std::string> likes{};       // widgets that he taps on more often than on others
    };

    explicit BlindPlayer(localworld::Player& player) : player_(player) {}
    void visits(Room room) { rooms_.push_back(std::move(room)); }

    /// He watches his first fight to its end, and skips those after it.
    bool hasSeenAFight = false;

    /// Taps so many times, and gives the first fault, or an empty text.
    std::string play(int taps);
    /// Plays so many taps again and again, until the function gives an empty text instead of what he still has to do,
    /// such as "open a box". Gives the first fault, or what he never came to do, or an empty text.
    std::string playUntil(const std::function<std::string()>& toDo, int taps);
    /// Like the other one, until he has sent each of the requests.
    std::string playUntil(const std::function<bool(int request)>& hasSent, std::vector<int> requests, int taps);

    /// Lets time pass in long frames until the server has answered and every show is over. False when that never comes.
    static bool rest();
    /// Leaves the game for so long, and comes back.
    static void sleep(double seconds);

private:
    struct Thing {
        Vec2 at;
        std::string name;
        bool isPointedAt = false, shines = false;
    };
    struct View;

    std::string act();
    View look() const;
    std::string fight(const View& view);
    std::string imitate(const Node& shown);
    double pull(const Thing& thing) const;
    const Thing& choose(const std::vector<Thing>& all) const;
    bool staysInRooms() const;
    std::string lastingFault() const;
    std::string hiddenPrice() const;
    static bool canTouch(const std::string& screen);
    std::string fault() const;

    localworld::Player& player_;
    std::vector<Room> rooms_;
    std::set<std::string> known_;          // names of what he saw before his last tap
    std::set<int> numbers_;                // that stood on the screen then
    std::map<std::string, double> spent_;  // from each purse until then
    std::deque<std::string> recent_;       // what he has tapped on, the last one at the end
};
