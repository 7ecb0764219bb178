#pragma once

#include "arena/ArenaRecords.h"
#include "framework/Behavior.h"

/// Lets a player of the arena stand on a widget, as the hero who leads his heroes. Who has none is shown as the first
/// hero of the table. No screen uses it today.
class ArenaRank : public Behavior {
public:
    explicit ArenaRank(const ArenaPlayer& player) : player_(player) {}
    const ArenaPlayer& player() const { return player_; }

    /// Shows the figure, and makes the widget as large as it is.
    void createFighter();

private:
    const ArenaPlayer player_;
    Ref<Node> figure_;
};
