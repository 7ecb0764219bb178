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
    int buildingID = 0;
    bool playAni = false;
};

struct State {
    std::optional<News> saved{};
    std::deque<News> waiting{};  // behind the one that is on the screen
    bool announcing = false;     // the banner of a building is on the screen
    bool open = false;
    int told = 0;  // the player knows what has opened up to this level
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

void presentNext();

void end(const News& news) {
    if (news.isJump) {
        GameGuideM::teamLvUpGuide(news.levelUp.sceneType);
        NotificationCenter::postEvent(UnlockBuilding{news.buildingID, news.playAni});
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

/// Called when the player has read the news, having been told of all that opens up to the level `told` before.
void closed(const News& news, int told) {
    const int bonds = MainCityM::getBuildingOpenLevel(buildId::BONDS);
    if (told < bonds && bonds <= state.told) presentBonds(news.isJump);
    if (news.levelUp.aftereFunc) news.levelUp.aftereFunc(news.isJump);
    presentBuilding(news);
}

void presentNext() {
    if (state.announcing || SceneM::isOpen<CATeamLvUp>() || state.waiting.empty()) return;
    const News news = std::move(state.waiting.front());
    state.waiting.pop_front();
    if (news.levelUp.beforeFunc) news.levelUp.beforeFunc();
    const int level = news.levelUp.TargetPlayerLevel, told = std::exchange(state.told, std::max(state.told, level));
    const bool shown = SceneM::open<CATeamLvUp>(news.levelUp.props, level, told,
                                                [news, told](auto) { closed(news, told); }) != nullptr;
    if (!shown) closed(news, told);
}

}  // namespace

void TeamLvM::init() {
    state = {.told = PlayerM::getPlayLevel()};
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
    const int level = PlayerM::getPlayLevel();
    const Value& building = DB::getTable("buildopenprop").find([level](const Value& row) {
        return row["OpenLevel"].integer() == level && row["BuildFlag"].integer() == 1;
    });
    const News news{std::move(levelUp), GameGuideM::isDue(), building["BuildID"].integer(), !building.isNothing()};
    NotificationCenter::postEvent(TeamLvUp{news.buildingID, news.playAni, level});
    PlayerM::notifyPanelUpdate();
    GameM::setUnlockBuilding(news.buildingID, news.playAni);
    state.saved = news;
    CATeamLvUp::readAhead(started);
}

void TeamLvM::showTeamLvUp() {
    if (!state.saved) return;
    state.waiting.push_back(*std::exchange(state.saved, {}));
    presentNext();
}

bool TeamLvM::getTeamLvUpOpen() {
    const int level = state.saved ? state.saved->levelUp.TargetPlayerLevel : 0;
    return state.open || !newFeatures(state.told, level).empty();
}
void TeamLvM::setTeamLvUpOpen(bool open) {
    state.open = open;
}
