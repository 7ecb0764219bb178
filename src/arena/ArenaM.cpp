#include "arena/ArenaM.h"

#include "base/Countdown.h"
#include "battle/BattleM.h"
#include "catalogue/Records.h"
#include "formation/EmbattleM.h"
#include "formation/RuneRequests.h"
#include "formation/UIEmbattleController.h"
#include "framework/NotificationCenter.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "heroes/DMRole.h"
#include "menu/MenuM.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/EncourageM.h"
#include "player/PlayerM.h"
#include "uikit/PopWinM.h"

#include <algorithm>
#include <span>

namespace {

constexpr std::size_t kRivals = 3, kMostRivals = 4;  // at the first look, and places on the screen

struct State {
    ArenaPlayer me;
    int runePower = 0;  // the part of his power that comes from runes
    int best = 0;
    std::vector<ArenaPlayer> rivals, ranking;
    std::vector<ArenaLogEntry> log;
    int chosenRank = 0;
    int attempts = 0, purchasesLeft = 0;
    std::optional<int> purchases;
    Countdown rest;
    int worshipMarks = 0;  // bit 0 stands for the first place
    std::optional<ArenaM::NightReward> night;
};
State state;

int powerOf(const std::vector<RuneRecord>& runes) {
    int power = 0;
    const std::size_t count = std::min<std::size_t>(runes.size(), DMEmbattle::kRuneSlots);
    for (const RuneRecord& rune : std::span(runes).first(count)) power += rune.power;
    return power;
}

std::vector<ArenaPlayer> readPlayers(std::span<const Value> list, std::size_t most) {
    std::vector<ArenaPlayer> players;
    for (const Value& entry : list)
        if (players.size() < most) players.push_back(ArenaPlayer::read(entry));
    return players;
}

void takeAttempts(const Reply& reply) {
    state.attempts = reply["LeftCha"].amount(state.attempts);
}

std::optional<ArenaM::NightReward> nightReward(const Reply& reply) {
    const auto gained = entriesOf(reply.data, "YEncIF", "YEncNum");
    if (gained.empty()) return {};
    ArenaM::NightReward night{.rank = reply["YRank"].amount()};
    for (const Value& entry : gained) {
        if (entry["ID"].integer() == EncourageM::ERK_Coin) night.coins = entry["Param1"].amount();
        if (entry["ID"].integer() == EncourageM::ERK_Gold) night.diamonds = entry["Param1"].amount();
    }
    return night;
}

void onOpen(const Reply& reply) {
    state.me = ArenaPlayer::read(reply["Myself"]);
    state.runePower = powerOf(RuneRecord::readAll(reply["Myself"]["FormtRune"]));
    state.me.rank = reply["Rank"].amount(state.me.rank);
    state.me.power = reply["Power"].amount(state.me.power);
    state.best = reply["PassHightSort"].amount();
    state.rivals = readPlayers(reply["ChaPlayerLst"].items(), kRivals);
    state.attempts = reply["CanChaNum"].amount();
    state.purchasesLeft = reply["CanBuyNum"].amount();
    state.purchases = reply["BuyNum"].amount();
    state.rest = Countdown(reply["FailCD"].number());
    state.worshipMarks = reply["WorshipN"].integer();
    state.night = nightReward(reply);
    PlayerM::setSkillp(reply["SkillP"]);
    EncourageM::createEncourage(reply["YEncIF"]);
    NetController::tell(reply);
}

void onOtherRivals(const Reply& reply) {
    state.rivals = readPlayers(entriesOf(reply.data, "ChaPlayerLst", "ChaNum"), kMostRivals);
    NetController::tell(reply);
}

/// A fight follows, or the rival has moved on. Then the screen begins anew.
void onFight(const Reply& reply) {
    if (reply["bNeedReset"].integer() != 0) return NetController::tell(reply);
    takeAttempts(reply);
    BattleM::begin(reply);
}

void onRanking(const Reply& reply) {
    constexpr std::size_t kShown = 50;
    state.ranking = readPlayers(reply["RankIF"].items(), kShown);
    NetController::tell(reply);
}

void onLog(const Reply& reply) {
    state.log.clear();
    for (const Value& entry : reply["LogIF"].items()) state.log.push_back(ArenaLogEntry::read(entry));
    std::ranges::reverse(state.log);
    NetController::tell(reply);
}

void onBought(const Reply& reply) {
    takeAttempts(reply);
    state.purchasesLeft = reply["LeftBuy"].amount();
    state.purchases = reply["BuyNum"].amount();
    NetController::tell(reply);
}

void onRested(const Reply& reply) {
    state.rest = {};
    NetController::tell(reply);
}

void onWorshipped(const Reply& reply) {
    if (const int place = reply["Rank"].integer(); place >= 1 && place <= 3) state.worshipMarks |= 1 << (place - 1);
    EncourageM::createEncourage(reply["EncIF"]);
    NetController::tell(reply);
}

/// Offers the money that was missing for a deed. The player hears of no other reason.
ReplyHandler offerMoney(const char* deed) {
    return [deed](const Reply& reply) {
        const int reason = reply.errCode();
        if (reason == errcode::gold_not_enough || reason == errcode::coin_not_enough)
            PopWinM::JudgeMoneyFor(reason, getTips(deed));
    };
}

const NetController::Handlers kHandlers{{msgid_P_OPENRACE_ACK, onOpen},
                                        {msgid_P_OPRACEPLAYERRESET_ACK, onOtherRivals},
                                        {msgid_P_OPRACE_CHALLENGEBUTTON_ACK, NetController::tell},
                                        {msgid_P_CHALLENGE_ACK, onFight},
                                        {msgid_P_REPLAY_ACK, onFight},
                                        {msgid_P_TOPRANK_ACK, onRanking},
                                        {msgid_P_GET_RACELOG_ACK, onLog},
                                        {msgid_P_BUY_CHLG_ACK, onBought},
                                        {msgid_P_CLR_RACE_CD_ACK, onRested, offerMoney("popwinreset")},
                                        {msgid_P_WORSHIP_ACK, onWorshipped, offerMoney("arena_doworshipitem")}};

void takeRunes(const std::vector<RuneRecord>& loaded) {
    state.me.runes.clear();
    for (const RuneRecord& rune : loaded)
        if (rune.id != 0) state.me.runes.push_back(rune.id);
    const int power = powerOf(loaded);
    state.me.power += power - std::exchange(state.runePower, power);
}

/// Takes over the player's normal line-up, which fights for him.
void onLineup(const RefreshAreanData& told) {
    if (told.reply.has("HeroLst")) {
        state.me.team.clear();
        state.me.power = state.runePower;
        for (const EmbHeroRecord& hero : readList<EmbHeroRecord>(told.reply, "HeroLst", "HeroNum")) {
            if (!hero.fights()) continue;
            state.me.team.push_back({hero.id, hero.level, hero.color, hero.star, hero.fomtIdx});
            state.me.power += hero.power;
        }
    }
    if (told.reply.has("RuneLst")) takeRunes(RuneRecord::readLoaded(told.reply));
    NotificationCenter::postEvent(RefreshArean{});
}

/// The player may have changed his heroes or his rune trees on another screen over the arena. The formation screen asks
/// for the line-up itself while it is open.
void renewTeam() {
    if (!SceneM::isOpen<UIEmbattleController>()) NetController::sendMsg(msgid_P_OPSEMBTAB_REQ, {{"Ext", 0}}, false);
}

}  // namespace

void ArenaM::init() {
    state = {};
}

void ArenaM::registerMsg(Owner& screen) {
    for (const NetController::Handler& handler : kHandlers)
        NetController::on(screen, handler.messageId, handler.good, handler.refused);
    NotificationCenter::listen<RefreshAreanData>(screen, onLineup);
    NotificationCenter::listen<UpdateArenaRune>(screen, [](const UpdateArenaRune& loaded) {
        takeRunes(loaded.FormtRune);
        NotificationCenter::postEvent(RefreshArean{});
    });
    NotificationCenter::listen<UpLvRune>(screen, renewTeam);
    NotificationCenter::listen<ResetRune>(screen, renewTeam);
    NotificationCenter::listen<HeroesChanged>(screen, renewTeam);
    NotificationCenter::listen<ExitGUI>(screen, renewTeam);
}

const ArenaPlayer& ArenaM::getDataPlayer() {
    return state.me;
}
int ArenaM::getCurRank() {
    return state.me.rank;
}
int ArenaM::getHMaxRank() {
    return state.best;
}
int ArenaM::getMyPower() {
    return state.me.power;
}

const std::vector<ArenaPlayer>& ArenaM::getFighters() {
    return state.rivals;
}
const ArenaPlayer* ArenaM::getPlayerInfoByRank(int rank) {
    const auto found = std::ranges::find(state.rivals, rank, &ArenaPlayer::rank);
    return found == state.rivals.end() ? nullptr : &*found;
}
int ArenaM::getRankClick() {
    return state.chosenRank;
}
void ArenaM::setRanckClick(int rank) {
    state.chosenRank = rank;
}

int ArenaM::getChaAmount() {
    return state.attempts;
}
int ArenaM::getBuyedNum() {
    return state.purchases ? *state.purchases + 1 : 0;
}
int ArenaM::getCanBuyNum() {
    return state.purchasesLeft;
}
int ArenaM::getCD() {
    return state.rest.left();
}

const std::vector<ArenaPlayer>& ArenaM::getRankData() {
    return state.ranking;
}
const std::vector<ArenaLogEntry>& ArenaM::getArenaLogData() {
    return state.log;
}
std::optional<ArenaM::NightReward> ArenaM::getRewardDesc() {
    return state.night;
}

bool ArenaM::getWorship(int place) {
    return place >= 1 && (state.worshipMarks >> (place - 1) & 1) != 0;
}

std::string ArenaM::getWorshipDesc(const Value& reply) {
    constexpr const char* kGains[] = {nullptr,    "str_coin",  "str_gold",  "str_strength", nullptr,
                                      "str_YGod", "str_Skill", "str_BoneP", "str_Exp"};
    std::string text = getTips("str_worship_reward_tip");
    for (const Value& entry : reply["EncIF"].items()) {
        const int kind = entry["ID"].integer();
        if (kind >= 1 && kind < static_cast<int>(std::size(kGains)) && kGains[kind])
            text += getTips(kGains[kind], {entry["Param1"]});
    }
    return text;
}
