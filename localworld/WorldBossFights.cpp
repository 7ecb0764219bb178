// Fights of players against the boss, and how their teams revive after one.
#include "base/Clock.h"
#include "db/DB.h"
#include "localworld/Daily.h"
#include "localworld/Handlers.h"
#include "localworld/Progress.h"
#include "localworld/Rewards.h"
#include "localworld/WorldBoss.h"

namespace localworld {

namespace {

constexpr const char* kSeen = "BossSeen";        // the boss whom the player knows
constexpr const char* kFell = "BossFell";        // when his team has fallen, until the wait for its revival begins
constexpr const char* kRevives = "BossRevives";  // when that wait is over
constexpr double kLongestFight = 3600;           // seconds, after which the wait begins by itself

double waitFrom(double moment) {
    return moment + DB::getTable("bosswarprop")[1]["CDTime"].number();
}

bool isFallen(const Player& player) {
    if (player[kFell].isNothing()) return secondsUntil(player[kRevives].number()) > 0;
    return secondsUntil(waitFrom(player[kFell].number() + kLongestFight)) > 0;
}

/// In whole percents. A boss who lives has one at least.
int percentOf(int life, int most) {
    return static_cast<int>((life * 100LL + most - 1) / most);
}

void revive(Player& player) {
    player.set(kFell, nullptr);
    player.set(kRevives, nullptr);
}

/// Coins always, and dragon soul coins for who hits hard enough.
Rewards payFor(const Value& boss, int damage) {
    const auto per = [&](const char* column) { return damage / std::max(boss[column].integer(), 1); };
    Rewards pay{{Kind::Coin, std::max(per("DeadEncourageCoinRage"), 1)}};
    if (const int souls = per("DeadEncourageBossCoinRage"); souls > 0) pay.push_back({Kind::BossCoin, souls});
    return pay;
}

}  // namespace

Value standingOf(const BossWar& war, const Player& player) {
    const bool isDead = war.fallen() != 0 && player[kSeen].integer() == war.fallen();
    return {{"BossID", isDead ? war.fallen() : war.boss()},
            {"BossHp", isDead ? 0 : war.life()},
            {"BossHpPercent", isDead ? 0 : percentOf(war.life(), war.most())},
            {"PlayerRank", rankIn(isDead ? war.ranking() : war.hits(), player.id)}};
}

void showBoss(const BossWar& war, Player& player) {
    player.set(kSeen, war.boss());
}

int beginRevival(Player& player) {
    if (const Value fell = player[kFell]; !fell.isNothing()) {
        revive(player);
        player.set(kRevives, waitFrom(std::min(timing::calendar(), fell.number() + kLongestFight)));
    }
    return secondsUntil(player[kRevives].number());
}

ANSWER(msgid_P_OPBSWAR_REQ) {
    BossWar war(request.world, player.zone());
    if (!war.isOn()) return standingOf(war, player).set("IsInWar", 1).set("OnceCutHp", 0);
    if (player["Level"].integer() < war.row()["EnterLevel"].integer()) return refusal(errcode::team_level_not_enough);
    if (isFallen(player)) return refusal(errcode::war_not_revive);
    const Team own = teamOf(player, Formation::Normal);
    if (own.fighters.empty()) return refusal(errcode::formation_err);

    const Value boss = war.row();
    const BossWar::Attack attack = war.fight(own);
    const bool fell = attack.fight.fallen.size() == own.fighters.size();
    showBoss(war, player);
    const int most = war.most(), lifeLeft = war.life() - attack.damage;
    const Value hits = war.strike(player.id, player["DispName"].text(), attack.damage);
    revive(player);
    if (fell) player.set(kFell, timing::calendar());

    Value reply = attack.fight.record;
    const Progress before(player);
    const Value gained = grant(player, payFor(boss, attack.damage)).EncInfo;
    before.settle(reply, Formation::Normal, attack.fight.fallen);
    // Whoever still stands when the time is up has done well, though the boss stands too.
    const Value told = Value(reply["BattleIf"][0]).set("BRet", fell ? 1 : 0);
    return reply.set("BattleIf", Value::list({told}))
        .set("BossID", boss["BossID"])
        .set("BossHp", lifeLeft)
        .set("BossHpPercent", percentOf(lifeLeft, most))
        .set("OnceCutHp", attack.damage)
        .set("PlayerRank", rankIn(hits, player.id))
        .set("IsInWar", 0)
        .set("EncNum", gained.size())
        .set("EncInfo", gained);
}

ANSWER(msgid_P_OPBSWAREND_REQ) {
    beginRevival(player);
    return refusal(0);
}

ANSWER(msgid_P_OPINSTANTLYRESURGENCE_REQ) {
    if (!BossWar(request.world, player.zone()).isOn()) return refusal(errcode::war_have_over);
    if (beginRevival(player) == 0) return refusal(errcode::clr_cd_zero);
    const int price = DB::getTable("bossshoptimeprop")[1]["BossWarCDRefreshBossCoin"].integer();
    if (const int missing = take(player, {{Kind::Gold, price}})) return refusal(missing);
    revive(player);
    return {{"CurGold", player["Gold"]}};
}

}  // namespace localworld
