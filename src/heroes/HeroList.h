#pragma once

#include "engine/ListView.h"
#include "heroes/UIRoleController.h"

#include <optional>

/// The first page of the hero screen: the player's heroes, and below them those whom he could recruit.
class HeroList : public Behavior {
public:
    explicit HeroList(UIRoleController& screen) : screen_(screen) {}
    void onEnter() override;

    /// Fills the list with what DMRole holds.
    void createHeroList();
    /// Puts a hero who was just recruited behind the player's own.
    void onInsertOwnHero(int heroId);

    /// The player has read the news about a hero's bond.
    void onUpdateOneHeroFetter(int heroId);

    // For the tutorial

    /// Scrolls to a hero, and gives the point of the scene at which he can be tapped. Gives nothing for a stranger.
    std::optional<Vec2> getHeroPosValue(int heroId);
    void heroListTouchEnabled(bool enabled);

private:
    void fill(Node& cell, int index);
    void addTitle(Node& cell, const char* ribbon, const char* text, float height);
    void showCell(Node& cell, int heroId);
    Node* cellOf(int heroId);
    void open(int heroId);
    void openWaiting(int heroId);
    void onUpdateHeroType(int type);
    void onUpdateHeroList(int type);

    ListView& list() { return get<ListView>("SV_HeroList"); }

    UIRoleController& screen_;
    int tab_ = 0;
    std::vector<int> order_;  // the heroes in the order of their cells
};
