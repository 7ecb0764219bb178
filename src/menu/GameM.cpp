#include "menu/GameM.h"

#include "config/GlobalConfig.h"
#include "framework/NotificationCenter.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"

#include <algorithm>
#include <vector>

namespace {

struct State {
    std::vector<GameM::Visited> way;
    std::map<int, bool> tips;
    std::map<int, GameM::Bonus> bonuses;
    UnlockBuilding unlocked;
};
State state;
Owner started;
bool isStarted = false;
bool isReconnected = false;  // outlives the log-in that begins the state anew

template <class E>
void post(bool show) {
    E news;
    news.show = show;
    NotificationCenter::postEvent(news);
}

void tellTip(int tip, bool show) {
    constexpr void (*kPosts[])(bool) = {post<OnTipNtfEmail>, post<OnTipNtfDrawHero>, post<OnTipNtfActivity>,
                                        post<OnTipNtfSign>,  post<OnTipNtfEmbattle>, post<OnTipNtfSoulTree>,
                                        post<OnTipNtfTask>,  post<OnTipNtfRune>,     post<OnFirstRecharge>};
    if (tip >= GameM::Email && tip <= GameM::FirstRecharge) kPosts[tip - 1](show);
}

void onTip(const Reply& news) {
    const int tip = news["TypeVec"].integer();
    const bool show = news["ShowFlag"].integer() == 0;
    const auto known = state.tips.find(tip);
    if (known != state.tips.end() && known->second == show) return;
    state.tips[tip] = show;
    tellTip(tip, show);
}

void onLoaded(const Reply& reply) {
    if (std::exchange(isReconnected, false)) NotificationCenter::postEvent(UpdateMainTip{});
    state.bonuses.clear();
    for (const Value& entry : entriesOf(reply.data, "PlusLst", "PlusNum"))
        state.bonuses[entry["Type"].integer()] = {.TimeFlag = entry["TimeFlag"].integer() == 1,
                                                  .RestTime = Countdown(entry["RestTime"].number()),
                                                  .UseNum = entry["UseNum"].integer(),
                                                  .NumLimit = entry["NumLimit"].integer(),
                                                  .GoodID = entry["GoodID"].integer()};
    if (!state.bonuses.empty()) NetController::tell(reply);
}

const NetController::Handlers kHandlers{{msgid_P_GS_TIP_NTF, onTip}, {msgid_P_LOAD_ACK, onLoaded}};

}  // namespace

void GameM::init() {
    state = {};
}

void GameM::cleanup() {
    started.endAll();
    isStarted = false;
}

void GameM::InitGlobalMsg() {
    started.endAll();
    isStarted = true;
    NetController::registerMsg(started, kHandlers);
}

bool GameM::isInit() {
    return isStarted;
}

void GameM::setAgain(bool reconnected) {
    isReconnected = reconnected;
}

void GameM::pushScene(const std::string& menuId, Value value, const std::string& opened) {
    const bool waits =
        std::ranges::any_of(state.way, [&](const Visited& one) { return one.key == menuId && one.opened == opened; });
    if (!waits) state.way.push_back({menuId, std::move(value), opened});
}

std::optional<GameM::Visited> GameM::popScene(const std::string& opened) {
    std::optional<Visited> newest;
    std::erase_if(state.way, [&](Visited& one) {
        if (one.opened != opened) return false;
        newest = std::move(one);
        return true;
    });
    return newest;
}

void GameM::ClearAllScene() {
    state.way.clear();
}
int GameM::getSceneStackNum() {
    return static_cast<int>(state.way.size());
}

bool GameM::getIsTipsInfo(Tip tip) {
    const auto known = state.tips.find(tip);
    return known != state.tips.end() && known->second;
}
void GameM::cleanTipList() {
    state.tips.clear();
}

const std::map<int, GameM::Bonus>& GameM::PlusLst() {
    return state.bonuses;
}

const UnlockBuilding& GameM::getUnlockBuilding() {
    return state.unlocked;
}
void GameM::setUnlockBuilding(int buildingId, bool playAni) {
    state.unlocked = {buildingId, playAni};
}

bool GameM::isUsedVip() {
    return config::OPEN_VIP;
}
bool GameM::isRandomName() {
    return config::RANDOM_NAME;
}
bool GameM::isPosAdjust() {
    return config::POS_ADJUST;
}
bool GameM::useFaceBookSDK() {
    return config::USE_FACEBOOK_SDK;
}
bool GameM::isGivePhy() {
    return config::GIVE_PHY;
}
