#include "uikit/TeamLvM.h"

#include "base/Text.h"
#include "catalogue/HeroM.h"
#include "config/GlobalConfig.h"
#include "db/DB.h"
#include "effects/CATeamLvUp.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "menu/GameGuideM.h"
#include "menu/GameM.h"
#include "menu/MainCityM.h"
#include "menu/MenuM.h"
#include "menu/NewFeatures.h"
#include "messages/Constants.h"
#include "player/PlayerM.h"
#include "uikit/SystemOpenAni.h"

#include <fmt/ranges.h>

#include <deque>

namespace {

constexpr int kBondsHero = 3;  // who presents it

/// A new level whose news the player hasn't seen yet.
struct News {
    TeamLvM::LevelUp levelUp;
    bool isJump = false;
    int buildingID = 0;  // what has opened, or 0
    int told = 0;        // up to this level the player knew before what opens
};

struct State {
    std::optional<News> saved{};
    std::deque<News> waiting{};  // behind the one that is on the screen
    bool announcing = false;     // the banner of a building is on the screen
    bool TeamLvUpOpen = false;   // a victory may tell of a level that opens nothing: from the second one on
    int told = 0;                // the player knows what opens up to this level, or is about to read it
    int opened = 0;              // what opens up to this level is open
};
State state;
Owner started;

/// Cuts a text into the pieces that appear one after another: characters in Chinese, words with the blank after them in
/// English.
std::string inPieces(const std::string& text) {
    if (config::LANGUAGE == "EN") return fmt::format("{}", fmt::join(split(text, " "), " ,"));
    std::vector<std::string> characters;
    for (std::size_t at = 0; at < text.size();) {
        std::size_t next = at + 1;
        while (next < text.size() && (text[next] & 0xC0) == 0x80) ++next;
        characters.push_back(text.substr(at, next - at));
        at = next;
    }
    return fmt::format("{}", fmt::join(characters, ","));
}
std::string opened(const Value& building) {
    return inPieces(getDispText(building, "Desc")) + (config::LANGUAGE == "EN" ? " ," : ",") + getTips("开,启,!");
}

/// Gives what opens at the highest level up to this one, or 0 when nothing does of which the player hasn't been told.
int lastOpened(int level) {
    int building = 0, highest = state.told;
    for (const Value& row : DB::getTable("buildopenprop")) {
        const int opens = row["OpenLevel"].integer();
        if (row["BuildFlag"].integer() != 1 || opens <= highest || opens > level) continue;
        building = row["BuildID"].integer();
        highest = opens;
    }
    return building;
}

/// Opens what a level opens whose news got lost with the connection. The news of the next level tells of it.
void openMissed() {
    const int level = PlayerM::getPlayLevel();
    if (std::exchange(state.opened, level) < level) NotificationCenter::postEvent(TeamLvUp{.playLv = level});
}

void presentNext();

void end(const News& news) {
    if (news.isJump) {
        GameGuideM::teamLvUpGuide(news.levelUp.sceneType);
        NotificationCenter::postEvent(UnlockBuilding{news.buildingID, news.buildingID != 0});
    }
    state.announcing = false;
    presentNext();
}

/// Shows the building that has opened, when a guide will lead there or it is the boss's.
void presentBuilding(const News& news) {
    const Value& building = DB::getTable("buildopenprop").find("BuildID", news.buildingID);
    const bool shown = (news.isJump || news.buildingID == buildId::BOSS) && !building["Icon"].text().empty();
    if (!shown) return end(news);
    state.announcing = true;
    // The banner stays when the player leaves the game, but then it leads nowhere.
    const auto tapped = [news] {
        if (state.announcing) end(news);
    };
    UICommModule::createSystemOpenAni({.str = opened(building), .buildName = building["Icon"].text(), .func = tapped});
}

/// A tap leads to the hero, unless a guide begins, which leads elsewhere.
void presentBonds(bool guided) {
    UICommModule::createSystemOpenAni({.str = getTips("英,雄,契,约,开,启,!"),
                                       .hero = HeroM::getAnimationName(kBondsHero),
                                       .func = guided ? [] {} : std::function<void()>(),
                                       .key = MenuM::eMenu_Role,
                                       .value = {{"nSelectHeroID", kBondsHero}, {"isJumpFirst", true}}});
}

/// Whether the heroes' bonds open between these levels. They have news of their own.
bool opensBonds(int told, int level) {
    const int opens = MainCityM::getBuildingOpenLevel(buildId::BONDS);
    return told < opens && opens <= level;
}

void closed(const News& news) {
    if (opensBonds(news.told, news.levelUp.TargetPlayerLevel)) presentBonds(news.isJump);
    if (news.levelUp.aftereFunc) news.levelUp.aftereFunc(news.isJump);
    presentBuilding(news);
}

void presentNext() {
    if (state.announcing || SceneM::isOpen<CATeamLvUp>() || state.waiting.empty()) return;
    const News news = std::move(state.waiting.front());
    state.waiting.pop_front();
    const TeamLvM::LevelUp& levelUp = news.levelUp;
    if (levelUp.beforeFunc) levelUp.beforeFunc();
    if (!SceneM::open<CATeamLvUp>(levelUp.props, levelUp.TargetPlayerLevel, news.told, [news](auto) { closed(news); }))
        closed(news);
}

}  // namespace

void TeamLvM::init() {
    state = {.told = PlayerM::getPlayLevel(), .opened = PlayerM::getPlayLevel()};
    NotificationCenter::listen<AskAgain>(started, openMissed);
}

void TeamLvM::cleanup() {
    started.endAll();
    state = {};
}

std::optional<TeamLvM::LevelUp> TeamLvM::levelUpIn(const Value& teamUpInfo) {
    const auto rise = [&](const char* before, const char* after) {
        return Rise{teamUpInfo[before].number(), teamUpInfo[after].number()};
    };
    const Rise level = rise("BUpgradeLevel", "AUpgradeLevel");
    if (level.before >= level.after) return {};
    return LevelUp{.props = {level, rise("BUpgradedStrength", "AUpgradeStrength"),
                             rise("BUpgradeStrengthMax", "AUpgradeStrengthMax"), level,
                             rise("BUpgradeRuneExp", "AUpgradeRuneExp")},
                   .TargetPlayerLevel = teamUpInfo["AUpgradeLevel"].amount()};
}

void TeamLvM::saveData(LevelUp levelUp) {
    if (levelUp.TargetPlayerLevel <= state.told) return;
    // When the news of an earlier level hasn't been shown yet, the new one tells of the whole rise.
    if (state.saved)
        for (std::size_t i = 0; i < levelUp.props.size(); ++i)
            levelUp.props[i].before = state.saved->levelUp.props[i].before;
    const int level = PlayerM::getPlayLevel(), building = lastOpened(level);
    const bool opens = building != 0;
    state.saved = {std::move(levelUp), GameGuideM::isDue(), building};
    state.opened = level;
    NotificationCenter::postEvent(TeamLvUp{building, opens, level});
    PlayerM::notifyPanelUpdate();
    GameM::setUnlockBuilding(building, opens);
    CATeamLvUp::readAhead(started);
}

void TeamLvM::showTeamLvUp() {
    if (!state.saved) return;
    News news = *std::exchange(state.saved, {});
    news.told = std::exchange(state.told, news.levelUp.TargetPlayerLevel);
    state.waiting.push_back(std::move(news));
    presentNext();
}

bool TeamLvM::showAfterVictory() {
    const bool open = std::exchange(state.TeamLvUpOpen, true);
    if (!state.saved) return false;
    const int level = state.saved->levelUp.TargetPlayerLevel;
    if (!open && newFeatures(state.told, level).empty() && !opensBonds(state.told, level)) {
        state.saved.reset();
        state.told = level;
        return false;
    }
    showTeamLvUp();
    return true;
}
