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
};
