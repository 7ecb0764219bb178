#pragma once

#include "framework/Behavior.h"

#include <vector>

struct RuneRecord;
struct TowerHeroEntry;

/// The two teams that are about to fight for a floor, side by side, under the floor's carved head.
class TowerFight : public Behavior {
public:
    void onEnter() override;
    void show();
    /// The server has told anew how the tower stands. The boards go when their floor isn't the one to fight for any
    /// more.
    void renew();

private:
    void hide();
    void swingIn();
    void loadFight();
    void showHeroes(Node& board, const std::vector<TowerHeroEntry>& heroes);
    void createHeroItem(Node& place, const TowerHeroEntry& hero);
    void showRune(const std::string& slots, const std::vector<RuneRecord>& runes, int level);
    void climbTower();

    Ref<Node> uiMainMenu_;
    Handle swinging_;
    int floor_ = 0;  // that the boards were opened for
};
