#pragma once

#include "arena/ArenaRecords.h"
#include "framework/Behavior.h"

/// The ranking of the arena: its best players with their teams, and below them the player himself.
class ArenaRankUI : public Behavior {
public:
    static constexpr const char *kPanel = "Panel_Rank", *kLayout = "res/asset/arenaScene/atlas/uiArenaRank.json";
    void onEnter() override;

private:
    void createItem(Node& row, int place, const ArenaPlayer& player);
    void createMyItem();
    void tell(Node& row, const ArenaPlayer& player, int power);
    void showTeam(Node& row, const ArenaPlayer& player);
};
