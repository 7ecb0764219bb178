#pragma once

#include <map>
#include <string>

class Value;

/// The team has reached a new level. `TeamLvM` posts it.
struct TeamLvUp {
    int buildingID = 0;  // the building or feature that the level-up announces; 0 for none
    bool playAni = false;
    int playLv = 0;
};

/// Which buildings of the city and which features are open for the player: each opens at a level of the team.
namespace MainCityM {

void init();
void cleanup();

struct Building {
    int nOpenLevel = 0;  // 99 for what doesn't open in this version of the game
    bool bState = false;
    std::string strName;    // in the player's language
    std::string strNameEn;  // the menu id of a building
};
/// All buildings and features, by the ids of the table `buildopenprop`.
const std::map<int, Building>& getAllBuildingData();

// An id that the table doesn't know is closed and has no name.
bool buildingIsOpen(int buildId);
int getBuildingOpenLevel(int buildId);
const std::string& getBuildingName(int buildId);
const std::string& getBuildingEnName(int buildId);
/// The row of the table, or nothing.
const Value& getBuildingIDwithName(int buildId);

/// Whether a finger may turn the planet.
bool getMoveCity();
void setMoveCity(bool allowed);

}  // namespace MainCityM
