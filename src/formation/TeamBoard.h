#pragma once

#include "uikit/UICommModule.h"

/// A team as others see it, before a fight or after it.
struct FightTeam {
    struct Fighter {
        HeroLook look;
        int place = 0;  // 1 to 6. Whoever has no such place isn't shown
        bool fallen = false;
    };

    std::string name{};
    int level = 0;  // 0 isn't shown
    int power = 0;
    std::vector<Fighter> fighters{};
    std::vector<int> runes{};  // the ids of those that are loaded, in the order of their slots
    bool callsOthers = false;  // empty places show a silhouette as long as more heroes may join
};

/// The boards on which two teams face each other. A layout places them as the templates "own team" and "rival team",
/// whose middles stand at 243, 306 and 717, 306.
namespace TeamBoard {

/// Shows a team on its board. A tap on a hero tells who he is.
void show(Behavior& screen, Node& board, const FightTeam& team);

/// Lets both boards swing in from the sides. They hit each other after `kMeet` seconds and bounce back a little.
void swingIn(Node& own, Node& rival);
inline constexpr double kMeet = 0.24;

}  // namespace TeamBoard
