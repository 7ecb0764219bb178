#include "worldboss/BossSceneM.h"

#include "base/Text.h"
#include "battle/BattleM.h"
#include "catalogue/HeroM.h"
#include "catalogue/Records.h"
#include "db/DB.h"
#include "dialogs/UISystemTips.h"
#include "engine/Timers.h"
#include "framework/NotificationCenter.h"
#include "framework/functions.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "shop/Purchase.h"
#include "uikit/PopWinM.h"

#include <algorithm>

namespace {

constexpr double kTick = 0.1;
constexpr double kLongestFight = 3600;  // seconds, after which a fall doesn't count any more
constexpr int kMinute = 60;

struct State : BossWarData {
    bool canBeatBoss = false;
    bool isComing = false;  // until everybody has been told that he is here
    int comesFromMainScene = 0;
    Purchase purchase;
};
State state;
Owner started;

/// Takes what many replies say of the boss and of the player's rank.
void takeStanding(const Reply& reply) {
    state.bossID = reply["BossID"].integer();
    if (const Value& boss = HeroM::getMonsterDB(state.bossID); !boss.isNothing()) {
        state.bossLevel = boss["Level"].integer();
        state.bossTotalHP = boss["HP"].number();
    }
    state.bossCurrHP = reply["BossHp"].number();
    state.bossHPPercent = reply["BossHpPercent"].within(0, 100);
    state.playerDamageRanking = reply["PlayerRank"].amount();
}

// ---- The lobby

bool addOtherPlayer(const BossLobbyPlayer& player) {
    const auto isHe = [&player](const BossLobbyPlayer& other) { return other.PlayerID == player.PlayerID; };
    if (player.PlayerID == PlayerM::getPlayerId() || std::ranges::any_of(state.otherPlayer, isHe)) return false;
    state.otherPlayer.push_back(player);
    return true;
}

void onLobby(const Reply& reply) {
    takeStanding(reply);
    state.playerCurrDamage = reply["PlayerCut"].number();
    state.dragonSoulNum = reply["PlayerBossCoin"].amount(state.dragonSoulNum);
    const bool lives = state.bossTotalHP > 0 && state.bossCurrHP > 0;
    state.playerRebornCD = lives ? Countdown(reply["FailCD"].number()) : Countdown();
    state.bossComingTime = Countdown(reply["LastCDTime"].number());
    state.isComing = state.bossComingTime.running();
    state.canBeatBoss = !state.isComing;
    state.otherPlayer.clear();
    for (const Value& entry : entriesOf(reply.data, "PlayerQueue", "PlayerNum"))
        addOtherPlayer(BossLobbyPlayer::read(entry));
    NetController::tell(reply);
}

void onPlayerIn(const Reply& reply) {
    if (addOtherPlayer(BossLobbyPlayer::read(reply["PlayerInfo"])))
        NotificationCenter::postEvent(reply.id, reply["PlayerInfo"]);
}

void onPlayerOut(const Reply& reply) {
    const std::string id = reply["PlayerID"].text();
    if (std::erase_if(state.otherPlayer, [&id](const BossLobbyPlayer& player) { return player.PlayerID == id; }) > 0)
        NetController::tell(reply);
}

// ---- Fights and revivals

void onFightRefused() {
    state.canBeatBoss = false;
    const bool isDead = state.bossCurrHP <= 0;
    if (isDead && state.bossID == BossSceneM::kFirstBoss) return UISystemTips::SystemTips("boss_killed_wait");
    UISystemTips::SystemTips(isDead && state.bossID == BossSceneM::kHiddenBoss ? "hide_boss_killed"
                                                                               : "boss_donot_come");
}

void onFight(const Reply& reply) {
    takeStanding(reply);
    state.playerThisBattleDamage = reply["OnceCutHp"].number();
    if (reply["IsInWar"].integer() != 0 || !BattleM::begin(reply)) {
        onFightRefused();
        return NetController::tell(reply);
    }
    state.canBeatBoss = true;
    state.isPlayerDie = reply["BattleIf"][0]["BRet"].integer() == 1;
    state.playerThisBattleCoin = reply["EncInfo"][0]["Param1"].amount();
    state.playerThisBattleDragonSoul = reply["EncInfo"][1]["Param1"].amount();
    state.playerRebornCDLimit = Countdown(state.isPlayerDie ? kLongestFight : 0);
}

void onRevived(const Reply& reply) {
    state.playerRebornCD = {};
    NetController::tell(reply);
}

void onRevivalRefused(const Reply& reply) {
    PopWinM::JudgeMoney(reply.errCode());
    if (reply.errCode() != errcode::war_have_over) return;
    state.canBeatBoss = false;
    NetController::sendMsg(msgid_P_OPBSMAP_REQ, {{"Ext", 0}}, false);  // tells who comes next, and when
}

// ---- The trader

void onShop(const Reply& reply) {
    state.purchase.answered(reply);
    state.shopItems.clear();
    for (const Value& grid : entriesOf(reply.data, "GridInfo", "GridNum"))
        state.shopItems.push_back({.MainType = grid["MainType"].integer(),
                                   .itemID = grid["GoodID"].integer(),
                                   .itemNum = grid["GoodNum"].amount(),
                                   .dragonSoulPrice = grid["BossCoin"].amount()});
    state.shopRefreshCost = reply["RefreshCoin"].amount(state.shopRefreshCost);
    state.dragonSoulNum = reply["BossCoin"].amount(state.dragonSoulNum);  // told after a refresh only
    NetController::tell(reply);
}

void onBought(const Reply& reply) {
    const int grid = state.purchase.answered(reply).what;
    constexpr const char* kRefusals[] = {"username_not_exist", "selled", "coin_not_enoughs", "bossbagenmax"};
    if (const int result = reply["Result"].integer(); result > 0) {
        if (result <= static_cast<int>(std::size(kRefusals))) UISystemTips::SystemTips(kRefusals[result - 1]);
        return;
    }
    state.dragonSoulNum = reply["PlayerBossCoin"].amount(state.dragonSoulNum);
    NotificationCenter::postEvent(reply.id, {{"GridID", grid}});
}

void onPurchaseRefused(const Reply& reply) {
    state.purchase.answered(reply);
    NetController::refused(reply);
    if (reply.errCode() == errcode::shop_goods_changed) NetController::askAgain();
}

// ---- What the panels tell

void onRanking(const Reply& reply) {
    takeStanding(reply);
    state.canBeatBoss = reply["IsInWar"].integer() == 0;
    state.playerRankDamage = reply["CutLastHP"].number();
    state.playerDamageRankingList.clear();
    for (const Value& entry : entriesOf(reply.data, "BpSupport", "nNntNum"))
        state.playerDamageRankingList.push_back(
            {entry["PlayerID"].text(), oneLine(entry["PlayerName"].text()), entry["GetHP"].number()});
    NetController::tell(reply);
}

std::optional<BossPrize> prizeAmong(const std::vector<BossPrizeRule>& bands, int rank) {
    for (const BossPrizeRule& band : bands)
        if (rank > 0 && band.MaxRank <= rank && rank <= band.MinRank)
            return BossPrize{.DragonSoul = band.EncResID1Param1,
                             .Coin = band.EncResID2Param1,
                             .itemType = band.EncResID3,
                             .ItemID = band.EncResID3Param2,
                             .ItemNum = band.EncResID3Param1};
    return {};
}

void onPrizes(const Reply& reply) {
    state.bossPrizeRuleList.clear();
    for (const Value& band : entriesOf(reply.data, "EncData", "EncNum"))
        state.bossPrizeRuleList.push_back(BossPrizeRule::read(band));
    NetController::tell(reply);
}

void onRules(const Reply& reply) {
    if (reply.data.has("TimeValue2")) {
        state.bosswarTime1 = reply["TimeValue1"].text();
        state.bosswarTime2 = reply["TimeValue2"].text();
    } else {
        state.ruleDate = reply["TimeValue1"].text();
    }
    NetController::tell(reply);
}

// ---- What is counted down

std::string comingText(double seconds) {
    const int minutes = static_cast<int>(seconds) / kMinute;
    if (minutes >= 45) return getTips("come_in_hours", {std::max(minutes / 60, 1)});
    for (const int limit : {30, 15, 5})
        if (minutes >= limit) return getTips("come_in_minute", {limit == 5 ? 15 : limit + 15});
    return getTips("come_soon");
}

void tick() {
    const bool comes = state.bossComingTime.running();
    state.bossComingNotify = comes ? comingText(state.bossComingTime.seconds()) : "";
    if (std::exchange(state.isComing, comes) && !comes) {
        state.canBeatBoss = true;
        NotificationCenter::postEvent(StartBeatBoss{});
    }
    NotificationCenter::postEvent(BossComingTime{});
}

const NetController::Handlers kHandlers{{msgid_P_OPBSMAP_ACK, onLobby},
                                        {msgid_P_OPBOSSOUTMAP_ACK, NetController::ignored},
                                        {msgid_P_OPBOSSMAPPLAYERIN_NTF, onPlayerIn, onPlayerIn},
                                        {msgid_P_OPBOSSMAPPLAYEROUT_NTF, onPlayerOut, onPlayerOut},
                                        {msgid_P_OPBOSSMAPPLAYERSPEAK_NTF, NetController::tell, NetController::tell},
                                        {msgid_P_OPBOSSMAPPLAYERSPEAK_ACK, NetController::ignored},
                                        {msgid_P_OPBSWAR_ACK, onFight},
                                        {msgid_P_OPBSWAREND_ACK, NetController::tell},
                                        {msgid_P_OPINSTANTLYRESURGENCE_ACK, onRevived, onRevivalRefused},
                                        {msgid_P_OPBSSP_ACK, onShop},
                                        {msgid_P_OPBSSPREFRESH_ACK, onShop, onPurchaseRefused},
                                        {msgid_P_OPBSSPBUY_ACK, onBought, onPurchaseRefused},
                                        {msgid_P_OPBSSUPPORT_ACK, onRanking},
                                        {msgid_P_OPBOSSWARRULEPAGE_ACK, onPrizes},
                                        {msgid_P_OPBOSSWARTIMEPAGE_ACK, onRules}};

}  // namespace

BossLobbyPlayer BossLobbyPlayer::read(const Value& entry) {
    return {entry["PlayerID"].text(), oneLine(entry["Name"].text()), entry["SkinID"].integer()};
}

BossPrizeRule BossPrizeRule::read(const Value& band) {
    const auto number = [&band](const char* name) { return band[name].integer(); };
    return {number("MaxRank"),         number("MinRank"),         number("EncResID1"),       number("EncResID1Param1"),
            number("EncResID1Param2"), number("EncResID2"),       number("EncResID2Param1"), number("EncResID2Param2"),
            number("EncResID3"),       number("EncResID3Param1"), number("EncResID3Param2")};
}

void BossSceneM::init() {
    state = {};
    NetController::registerMsg(started, kHandlers);
    timers::every(started, kTick, tick);
}

void BossSceneM::cleanup() {
    started.endAll();
}

const BossWarData& BossSceneM::data() {
    return state;
}

bool BossSceneM::CanBeatBoss() {
    return state.bossID > 0 && state.canBeatBoss && state.bossCurrHP > 0;
}

std::optional<BossPrize> BossSceneM::GetPrize(int rank) {
    return prizeAmong(state.bossPrizeRuleList, rank);
}

std::optional<BossPrize> BossSceneM::GetPrizeInTable(int boss, int rank) {
    std::vector<BossPrizeRule> bands;
    for (const Value& band : DB::getTable("bosslastencprop"))
        if (boss > 0 && band["BossID"].integer() == boss) bands.push_back(BossPrizeRule::read(band));
    return prizeAmong(bands, rank);
}

int BossSceneM::GetRebornCost() {
    return DB::getTable("bossshoptimeprop")[1]["BossWarCDRefreshBossCoin"].integer();
}

int BossSceneM::GetMaxCDTime() {
    return DB::getTable("bosswarprop")[1]["CDTime"].integer();
}

void BossSceneM::forgetFall() {
    state.isPlayerDie = false;
}

void BossSceneM::openShop() {
    state.purchase.letGo();
    NetController::sendMsg(msgid_P_OPBSSP_REQ);
}

void BossSceneM::buy(int grid) {
    state.purchase.ask(msgid_P_OPBSSPBUY_REQ, {{"GridID", grid}}, grid);
}

void BossSceneM::setComesFromMainScene(int comes) {
    state.comesFromMainScene = comes;
}

int BossSceneM::takeComesFromMainScene() {
    return std::exchange(state.comesFromMainScene, 0);
}
