#include "campaign/JourneyM.h"

#include "battle/BattleM.h"
#include "campaign/UIShContentController.h"
#include "campaign/UIShMapController.h"
#include "campaign/UIThrQuiController.h"
#include "catalogue/Rows.h"
#include "dialogs/UISystemTips.h"
#include "framework/Audio.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "menu/GameM.h"
#include "menu/MainCityM.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "network/ResumedEvent.h"
#include "player/PlayerM.h"
#include "store/AppCall.h"
#include "uikit/PopWinM.h"

#include <map>

namespace {

constexpr const char* kTypeNames[] = {"Ordinary", "Elite", "Epic"};
constexpr const char* kTypeWords[] = {"ordinary", "elite", "epic"};  // prompts

/// What the map was opened for.
struct Wish {
    JourneyType type = JourneyType::Ordinary;
    std::optional<Idx> target;
    bool mark = false;
    std::string formType = "normal";
};

struct NewStars {
    Idx stronghold;
    int first = 0;  // the first new one, from 1
};

struct State {
    std::optional<Wish> asked;  // for a map that hasn't come yet
    Wish entered;
    bool refreshing = false;  // an answer is on its way that opens nothing
    Journey journey;
    Site shown;
    std::map<JourneyType, Site> backUps;
    bool newLevel = false;  // of the team, since the map was shown last

    bool musicPaused = false;  // for the sake of a fight that hasn't come yet
    std::optional<NewStars> newStars;
    bool sweptMany = false;
    struct {
        int chapter = 0, chest = 0;
    } claimed;
};
State state;
Owner started;

Wish wishIn(const Value& params) {
    Wish wish;
    wish.formType = params["tbFormType"].text("normal");
    const Value& type = params["nType"];
    for (JourneyType known : {JourneyType::Ordinary, JourneyType::Elite, JourneyType::Epic})
        if (type.text() == kTypeNames[static_cast<int>(known)]) wish.type = known;
    if (!type.isNumber()) return wish;
    const Idx target{type.integer()};
    if (JourneyM::getDB(target).isNothing()) return wish;
    wish.type = typeOf(target);
    wish.target = target;
    wish.mark = params["bLogo"].truth();
    return wish;
}

std::vector<Value> rowsOf(JourneyType type) {
    std::vector<Value> rows;
    for (const Value& row : DB::getTable("instanceprop"))
        if (typeOf(Idx{row["Idx"].integer()}) == type) rows.push_back(row);
    return rows;
}

/// The stronghold that comes next in the furthest open chapter.
Site next() {
    const int chapter = JourneyM::getUnlockChapterNum();
    return {chapter, JourneyM::getLocalChLevelId(chapter)};
}

void jumpCorrection() {
    state.shown = state.backUps[state.journey.type()];
    if (state.shown.chapter == 0) state.shown = next();
}

void open(const Wish& wish) {
    state.entered = wish;
    if (state.journey.type() != wish.type || state.journey.chapters() == 0)
        state.journey = Journey(wish.type, rowsOf(wish.type));
}

/// The map opens on the target. When the player can't fight there yet, it opens on the stronghold that comes next.
void aim() {
    if (const auto target = state.entered.target)
        state.backUps[typeOf(*target)] = JourneyM::OutInstance() ? next() : siteOf(*target);
}

/// The reply doesn't say which type it tells of. The server answers in order, so what was asked for first comes first.
void onOpened(const Reply& reply) {
    const bool opens = !std::exchange(state.refreshing, false) && state.asked;
    if (opens) open(*std::exchange(state.asked, {}));
    state.journey.read(reply.data);
    if (opens) {
        aim();
        JourneyM::showPlane();
    } else {
        NotificationCenter::postEvent(ShContentDate{});
        NotificationCenter::postEvent(UpDateTextureMap{.stays = true});
    }
    NetController::tell(reply);
}

void onOpenRefused(const Reply& reply) {
    if (!std::exchange(state.refreshing, false)) state.asked = {};
    NetController::refused(reply);
}

/// Undoes what was prepared for a fight that doesn't come.
void calmDown() {
    if (std::exchange(state.musicPaused, false)) Audio::resumeMusic();
}

Idx fought() {
    return {BattleM::getBattleID().value_or(0)};
}

void onFought(const Reply& reply) {
    if (!BattleM::begin(reply)) return;
    state.musicPaused = false;
    if (reply["ScoreFlag"].integer() == 1) {
        const bool loaded = state.journey.type() == typeOf(fought());
        const WonStronghold* before = loaded ? state.journey.won(siteOf(fought())) : nullptr;
        state.newStars = NewStars{fought(), before ? before->score + 1 : 1};
    }
    AppCall::td_PageAction("PName_Main", "BeginHurdle");
    NetController::tell(reply);
}

/// Elite strongholds open when the ordinary one in their place is won, and epic ones after the elite ones.
void tellLowerType() {
    if (typeOf(fought()) == JourneyType::Ordinary) return UISystemTips::SystemTips("jwinthisonopen");
    JourneyM::tellToWin({fought().value - kTypeApart});
}

void tellRefusal(const Reply& reply) {
    switch (reply.errCode()) {
        case errcode::instance_before_not_pass:
            return tellLowerType();
        case errcode::chal_use_out:
            return NotificationCenter::postEvent(OnBuyTimesTouch{});
        case errcode::not_enough_phy:
            return NotificationCenter::postEvent(OnBuyPhy{});
    }
    PopWinM::JudgeMoney(reply.errCode(), getTips("not_enough_phy"));
}

void onFightRefused(const Reply& reply) {
    tellRefusal(reply);
    NetController::tell(reply);
}

void onSwept(const Reply& reply) {
    state.journey.upDateInstanceList(WonStronghold::read(reply["InsInfo"]));
    SceneM::openAnew<UIThrQuiController>(reply.data);
    NotificationCenter::postEvent(ShContentDate{});
    NetController::sendMsg(msgid_P_TODRESS_PROMPT_REQ, {{"Ext", 0}}, false);
    NetController::sendMsg(msgid_P_LOAD_REQ, Value::object({}), false);
    NetController::tell(reply);
}

/// Names the levels that a sweep needs. VIP levels are told only where there are any, and the team's only from the
/// second on.
std::string quiTips(int vip, int level) {
    if (!GameM::isUsedVip()) return getTips("hook_level_limit2", {std::max(level, 1)});
    if (vip == 0) return {};
    return level > 1 ? getTips("hook_level_limit", {vip, level}) : getTips("hook_vip_limit", {vip});
}

void onSweepRefused(const Reply& reply) {
    if (reply.errCode() != errcode::hook_level_not_enough) return PopWinM::JudgeMoney(reply.errCode());
    const Value& rule = JourneyM::getBaseDB(state.journey.type());
    const std::string kind = state.sweptMany ? "More" : "One";
    const std::string text = quiTips(rule[kind + "VipLevel"].integer(), rule[kind + "PlayerLevel"].integer());
    if (!text.empty()) UISystemTips::SystemTips(text);
}

void markClaimed() {
    const auto [chapter, chest] = state.claimed;
    state.journey.setMapBoxOpenInfo(chapter, chest, ChestState::Claimed);
    NotificationCenter::postEvent(UpDateBox{chapter});
}

void onReceived(const Reply&) {
    UISystemTips::SystemTips("receive_success");
    markClaimed();
}

void onReceiveRefused(const Reply& reply) {
    NetController::refused(reply);
    // The chest was given before, in an answer that got lost.
    if (reply.errCode() == errcode::instance_box_received) markClaimed();
}

const NetController::Handlers kHandlers{{msgid_P_OPINSTAB_ACK, onOpened, onOpenRefused},
                                        {msgid_P_INSB_ACK, onFought, onFightRefused},
                                        {msgid_P_ONHOOK_ACK, onSwept, onSweepRefused},
                                        {msgid_P_REV_BOX_ACK, onReceived, onReceiveRefused}};

}  // namespace

void JourneyM::init() {
    state = {};
    NetController::registerMsg(started, kHandlers);
    NotificationCenter::listen<TeamLvUp>(started, [] { state.newLevel = true; });
    NotificationCenter::listen<NetConnectEvent>(started, [] { state.refreshing = false; });
    NotificationCenter::listen<ResumedEvent>(started, [](const ResumedEvent& resumed) {
        if (resumed.sentAgain != msgid_P_OPINSTAB_REQ) state.asked = {};  // the map that was asked for won't come
        if (resumed.unanswered == msgid_P_INSB_REQ || resumed.unanswered == msgid_P_ONHOOK_REQ)
            UISystemTips::SystemTips("fought_unseen");
    });
    NotificationCenter::listen<FightCalledOff>(started, calmDown);
    NotificationCenter::board().listen(started, msgid_P_BUYCHAL_ACK, [](const Value& reply) {
        state.journey.upDateInstanceList(WonStronghold::read(reply["InsInfo"]));
    });
}

void JourneyM::cleanup() {
    started.endAll();
}

void JourneyM::enter(const Value& params) {
    const Wish wish = wishIn(params);
    if (NetController::isConnect()) state.asked = wish;
    NetController::sendMsg(msgid_P_OPINSTAB_REQ, {{"Ext", static_cast<int>(wish.type)}});
}

void JourneyM::refresh() {
    if (state.asked || std::exchange(state.refreshing, true)) return;
    NetController::sendMsg(msgid_P_OPINSTAB_REQ, {{"Ext", static_cast<int>(state.journey.type())}});
}

void JourneyM::showPlane() {
    jumpCorrection();
    if (SceneM::isOpen<UIShMapController>())
        NotificationCenter::postEvent(UpDateTextureMap{});
    else
        SceneM::open<UIShMapController>();
    // The map takes the place of the stronghold that the player has looked at, which may lie under other screens.
    SceneM::close<UIThrQuiController>();
    SceneM::close<UIShContentController>();
}

const Journey& JourneyM::journey() {
    return state.journey;
}
int JourneyM::getBypeMonsterIdx() {
    return static_cast<int>(state.journey.type()) + 1;
}
int JourneyM::getUnlockChapterNum() {
    return state.journey.getUnlockChapterNum(PlayerM::getPlayLevel()).chapters;
}
int JourneyM::getLocalChLevelId(int chapter) {
    return state.journey.getLocalChLevelId(chapter, PlayerM::getPlayLevel());
}
const std::string& JourneyM::tbFormType() {
    return state.entered.formType;
}

Site JourneyM::shown() {
    return state.shown;
}
Idx JourneyM::shownIdx() {
    return idxOf(state.journey.type(), state.shown);
}

void JourneyM::setBackUp(Site site) {
    state.shown = state.backUps[state.journey.type()] = site;
}
void JourneyM::forgetBackUps() {
    state.backUps.clear();
}

std::optional<Site> JourneyM::marked() {
    if (!state.entered.mark || !state.entered.target) return {};
    return siteOf(*state.entered.target);
}
bool JourneyM::OutInstance() {
    const auto target = state.entered.target;
    return target && inTypeId(*target).value >= inTypeId(next()).value;
}

int JourneyM::takeNewStars(Site site) {
    if (!state.newStars || state.newStars->stronghold != idxOf(state.journey.type(), site)) return 0;
    return std::exchange(state.newStars, {})->first;
}
bool JourneyM::takeUnlockJourneyType() {
    return std::exchange(state.newLevel, false);
}

const Value& JourneyM::getDB(Idx idx) {
    static const RowsByColumn strongholds("instanceprop", "Idx");
    return strongholds[idx.value];
}
const Value& JourneyM::getBaseDB(JourneyType type) {
    static const RowsByColumn types("instancebaseprop", "ID");
    return types[static_cast<int>(type) + 1];
}

std::optional<ChestPrize> JourneyM::getBoxDBByMap(int chapter, int chest) {
    static const RowsByColumn boxes("boxcompose", "BoxGoodsID");
    const Value& row = DB::getTable("instanceboxprop").find("ChapterID", offsetOf(state.journey.type()) + chapter);
    if (row.isNothing()) return {};
    return ChestPrize{row[fmt::format("PassStar{}", chest)].integer(),
                      rewardsOf(boxes.all(row[fmt::format("BoxID{}", chest)].integer()))};
}

void JourneyM::tellToWin(Idx idx) {
    UISystemTips::SystemTips("jwinshouldtake",
                             {getTips(kTypeWords[static_cast<int>(typeOf(idx))]), getDispText(getDB(idx), "Name")});
}

void JourneyM::fight(Idx idx) {
    BattleM::request(msgid_P_INSB_REQ, {{"ID", idx.value}}, idx.value);
    if (!Audio::isMusicPlaying()) return;
    Audio::pauseMusic();
    state.musicPaused = true;
}

void JourneyM::sweep(Idx idx, int times) {
    state.sweptMany = times > 1;
    NetController::sendMsg(msgid_P_ONHOOK_REQ, {{"ID", idx.value}, {"Num", times}});
}

void JourneyM::receiveBox(int chapter, int chest) {
    state.claimed = {chapter, chest};
    NetController::sendMsg(msgid_P_REV_BOX_REQ,
                           {{"BoxIdx", chest}, {"ChapterID", offsetOf(state.journey.type()) + chapter}});
}
