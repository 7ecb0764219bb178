#pragma once

#include "engine/ListView.h"
#include "framework/Behavior.h"

class UISmithyController;

/// The row of all heroes, in which the player chooses whose gear is worked on. A mark tells who has something to do on
/// the open tab.
class SmHeroListBar : public Behavior {
public:
    explicit SmHeroListBar(UISmithyController& screen) : screen_(screen) {}
    void onEnter() override;

    /// Shows the heroes, and chooses the one of that id, or else the first. Whoever is chosen, his piece of equipment
    /// with that id is chosen with him.
    void upDateHeroList(int heroId, int equipId);

private:
    void showHero(Node& cell, int index);
    void showMark(int index);
    void choose(int index);
    void turnPage(float offset);

    UISmithyController& screen_;
    ListView* list_ = nullptr;
    int chosen_ = -1;
    int wantedEquip_ = 0;
    float page_ = 0;  // from where the arrows scroll on
};
