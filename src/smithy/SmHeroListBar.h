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
    /// with that id is chosen with him. Only the first time does the list go to the chosen hero.
    void upDateHeroList(int heroId, int equipId);
    /// Chooses a hero, and goes to him in the list.
    void show(int heroId);

private:
    void showHero(Node& cell, int index);
    void showMark(int index);
    void choose(int index);
    void turnPage(int way);
    bool leads(int way) const;
    void showArrows();

    UISmithyController& screen_;
    ListView* list_ = nullptr;
    int chosen_ = -1;
    int wantedEquip_ = 0;
};
