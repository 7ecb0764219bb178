#pragma once

#include "framework/Behavior.h"

/// The red dots beside the names of buildings. The server has set some of them; for others the city asks whether a
/// challenger waits in the arena, the tower can be climbed, or a piece of gear can be strengthened. The shop is marked
/// when it has had new goods since the player's last visit.
class CityPrompts : public Behavior {
public:
    void onEnter() override;

private:
    void requestTinyPrompt();
    void refreshNtf();
    void markShop();
    void mark(int buildId, bool shown);
    void markIfOpen(int buildId, bool shown);

    Handle arena_;
};
