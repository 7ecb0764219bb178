#pragma once

#include "arena/ArenaRecords.h"
#include "framework/Behavior.h"

/// The rivals whom the player may challenge, a card for each.
class ArenaRivals : public Behavior {
public:
    void onEnter() override;

    /// Makes the button of one rival the golden one of the screen, or like the others. He is the highest whom the
    /// player can beat.
    void light(bool one);

private:
    void LoadChaList();
    void fillCard(Node& card, const ArenaPlayer& rival);
    void fight(int rank);

    bool lit_ = true;
};
