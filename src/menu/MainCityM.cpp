#include "menu/MainCityM.h"

#include "config/GlobalConfig.h"
#include "db/DB.h"
#include "framework/NotificationCenter.h"
#include "framework/functions.h"
#include "menu/NewFeatures.h"
#include "player/PlayerM.h"

namespace {

struct State {
    std::map<int, MainCityM::Building> buildings;
    bool canMove = true;
};
State state;
Owner started;

const MainCityM::Building& building(int buildId) {
    static const MainCityM::Building kNone;
    const auto found = state.buildings.find(buildId);
    return found == state.buildings.end() ? kNone : found->second;
}

/// In English the column `Name_EN` holds menu ids such as "DrawHero", so players read the description "The Hero Altar".
std::string nameOf(const Value& row) {
    const std::string description = config::LANGUAGE == "EN" ? row["Desc_EN"].text() : "";
    return description.empty() ? getDispText(row, "Name") : withoutArticle(description);
}

/// Opens everything up to a level. A gain of several levels opens what lies between them, too.
void open(int level) {
    for (auto& [id, one] : state.buildings) one.bState |= one.nOpenLevel <= level;
}

}  // namespace

void MainCityM::init() {
    state = {};
    for (const Value& row : DB::getTable("buildopenprop"))
        state.buildings[row["BuildID"].integer()] = {
            .nOpenLevel = row["OpenLevel"].integer(), .strName = nameOf(row), .strNameEn = row["Name_EN"].text()};
    open(PlayerM::getPlayLevel());
    NotificationCenter::listen<TeamLvUp>(started, [](const TeamLvUp& news) { open(news.playLv); });
}

void MainCityM::cleanup() {
    started.endAll();
}

const std::map<int, MainCityM::Building>& MainCityM::getAllBuildingData() {
    return state.buildings;
}

bool MainCityM::buildingIsOpen(int buildId) {
    return building(buildId).bState;
}
int MainCityM::getBuildingOpenLevel(int buildId) {
    return building(buildId).nOpenLevel;
}
const std::string& MainCityM::getBuildingName(int buildId) {
    return building(buildId).strName;
}
const std::string& MainCityM::getBuildingEnName(int buildId) {
    return building(buildId).strNameEn;
}
const Value& MainCityM::getBuildingIDwithName(int buildId) {
    return DB::getTable("buildopenprop").find("BuildID", buildId);
}

bool MainCityM::getMoveCity() {
    return state.canMove;
}
void MainCityM::setMoveCity(bool allowed) {
    state.canMove = allowed;
}
