#pragma once

#include "base/Countdown.h"
#include "base/Value.h"

#include <optional>
#include <string>
#include <vector>

/// A countdown has run out while nobody asked the server: the boss is here.
struct StartBeatBoss {};
/// Posted ten times a second, for what is counted down until the boss comes.
struct BossComingTime {};
/// The player wants to fight the boss: he has walked into the portal, or tapped on him.
struct PrepareBossFighting {};

/// Somebody else who stands in the boss's lobby.
struct BossLobbyPlayer {
    static BossLobbyPlayer read(const Value& entry);

    std::string PlayerID;
    std::string PlayerName;
    int CaptainID = 0;  // the hero as whom he is seen
};

/// A place on the trader's shelves.
struct BossShopItem {
    enum Type { Thing = 1, Souls };

    int MainType = 0;
    int itemID = 0;
    int itemNum = 0;  // 0 when it is sold
    int dragonSoulPrice = 0;

    bool operator==(const BossShopItem&) const = default;
};

struct BossRankEntry {
    std::string playerID, playerName;
    double damageValue = 0;
};

/// What the ranks from `MaxRank`, the best, to `MinRank` win. A reward is its kind, its count and an id.
struct BossPrizeRule {
    static BossPrizeRule read(const Value& band);

    int MaxRank = 0, MinRank = 0;
    int EncResID1 = 0, EncResID1Param1 = 0, EncResID1Param2 = 0;
    int EncResID2 = 0, EncResID2Param1 = 0, EncResID2Param2 = 0;
    int EncResID3 = 0, EncResID3Param1 = 0, EncResID3Param2 = 0;
};
struct BossPrize {
    int DragonSoul = 0, Coin = 0;
    int itemType = 0, ItemID = 0, ItemNum = 0;
};

/// All that the server has told of the boss of all players, and of the player's part in the war.
struct BossWarData {
    // The boss who is here, or who comes next. Without a boss, `bossID` is 0.
    int bossID = 0, bossLevel = 0;
    double bossTotalHP = 0, bossCurrHP = 0;
    int bossHPPercent = 0;
    Countdown bossComingTime{};    // is over when he is here
    std::string bossComingNotify;  // when he comes, in words; empty when he is here

    std::vector<BossLobbyPlayer> otherPlayer;

    // The player in this war, and in the last one when there is none
    int playerDamageRanking = 0;
    double playerCurrDamage = 0, playerRankDamage = 0;

    // The player's last fight
    double playerThisBattleDamage = 0;
    int playerThisBattleCoin = 0, playerThisBattleDragonSoul = 0;
    bool isPlayerDie = false;

    // The player's revival
    Countdown playerRebornCD{};       // until he can fight again
    Countdown playerRebornCDLimit{};  // for so long his fall can still lead to a wait

    std::vector<BossRankEntry> playerDamageRankingList;
    std::vector<BossPrizeRule> bossPrizeRuleList;

    int dragonSoulNum = 0;  // the coins for which the trader sells
    std::vector<BossShopItem> shopItems;
    int shopRefreshCost = 0;

    std::string bosswarTime1 = "12:30", bosswarTime2 = "18:30";
    std::optional<std::string> ruleDate;  // rules in the words of the server, divided by "|"
};

/// The war against the boss of all players. The screens of the lobby ask the server, and hear by the numbers of its
/// replies when the answer is here. A fight begins by itself.
namespace BossSceneM {

/// The boss who comes at fixed hours, and the one who comes after him.
inline constexpr int kFirstBoss = 20001, kHiddenBoss = 22001;

void init();
void cleanup();

const BossWarData& data();

/// True when the boss is here and alive, as far as the server has told.
bool CanBeatBoss();
/// What a rank wins; nothing for a rank without a prize.
std::optional<BossPrize> GetPrize(int rank);
/// What a rank wins by the table of prizes, for any boss.
std::optional<BossPrize> GetPrizeInTable(int boss, int rank);
/// Diamonds for an immediate revival.
int GetRebornCost();
/// The seconds that a whole wait for a revival takes.
int GetMaxCDTime();

/// The player's fall doesn't lead to a wait any more.
void forgetFall();

/// Asks the trader for his goods.
void openShop();
/// Buys what lies on a place of the trader's shelves, from 1. The reply to that is told on with the place as `GridID`.
/// While the server hasn't answered yet, further purchases are ignored.
void buy(int grid);

/// The main city sets this before it opens a building. The lobby then tells the server that the player came from there.
void setComesFromMainScene(int comes);
int takeComesFromMainScene();

}  // namespace BossSceneM
