#pragma once

#include "arena/ArenaRecords.h"
#include "framework/Behavior.h"

/// The rivals whom the player may challenge, a card for each.
class ArenaRivals : public Behavior {
public:
    void onEnter() override;

    /// Makes the button of the strongest rival the golden one of the screen, or like the others.
    void light(bool best);

private:
    void LoadChaList();
    void fillCard(Node& card, const ArenaPlayer& rival);
    void fight(int rank);

    bool best_ = true;
};
