// The campaign: its strongholds are fought or swept, and stars open the chests of a chapter.
#include "base/Chance.h"
#include "db/DB.h"
#include "localworld/Daily.h"
#include "localworld/Fight.h"
#include "localworld/Handlers.h"
#include "localworld/Lineups.h"
#include "localworld/Occasions.h"
#include "localworld/Prizes.h"
#include "localworld/Progress.h"
#include "localworld/Strongholds.h"
#include "localworld/Tasks.h"
#include "localworld/Vip.h"
#include "messages/Constants.h"

namespace localworld {

namespace {

constexpr int kApart = 10000, kPerChapter = 10, kAllStars = 3, kMostSweeps = 5;
enum ChestState { NotEarned, Claimable, Claimed };

const Value& strongholdIn(const Request& request) {
    return DB::getTable("instanceprop").find("Idx", request["ID"].integer());
}
const Value& rulesOf(const Value& stronghold) {
    return DB::getTable("instancebaseprop").find("ID", stronghold["InstanceType"]);
}

/// The entry `InsInfo` of a stronghold.
Value standing(const Player& player, const Value& stronghold) {
    return {{"ID", stronghold["Idx"].integer() % kApart},
            {"Score", starsAt(player, stronghold)},
            {"CanChalNum", attemptsLeft(player, stronghold)}};
}

int starsIn(const Player& player, int chapter) {
    const int first = chapter / kApart * kApart + (chapter % kApart - 1) * kPerChapter + 1;
    int stars = 0;
    for (int idx = first; idx < first + kPerChapter; ++idx) stars += player["Stars"][std::to_string(idx)].integer();
    return stars;
}

ChestState chestState(const Player& player, const Value& chapter, int chest) {
    if (player["Chests"].has(chapter[fmt::format("BoxID{}", chest)].text())) return Claimed;
    const int needed = chapter[fmt::format("PassStar{}", chest)].integer();
    return starsIn(player, chapter["ChapterID"].integer()) >= needed ? Claimable : NotEarned;
}

/// What a victory brings this time: the heroes who fought learn as much as the team.
Rewards spoils(const World& world, const Player& player, const Value& stronghold) {
    Rewards all = dropsOf(stronghold, percentToday(world, Charm::Luck));
    for (const auto& [place, hero] : lineupOf(player, Formation::Normal).heroes)
        all.push_back({Kind::Exp, stronghold["EncourageExp"].integer(), hero});
    for (Reward& one : all) {
        if (one.kind == Kind::Coin) one.amount = one.amount * percentToday(world, Charm::Wealth) / 100;
        if (one.kind == Kind::Exp) one.amount = one.amount * percentToday(world, Charm::Learning) / 100;
    }
    return all;
}

/// What the first victory with all stars brings.
Rewards starPrize(const Value& row) {
    Rewards prize;
    if (const int item = row["StarEncourageItemID"].integer(); item != 0)
        prize.push_back({Kind::Item, row["StarEncourageItemNum"].integer(1), item});
    if (const int hero = row["StarEncourageHeroID"].integer(); hero != 0)
        prize.push_back({Kind::Souls, row["StarEncourageHeroSoulNum"].integer(1), hero});
    return prize;
}

void setTotals(Value& reply, Player& player) {
    reply.set("CurCoin", player["Coin"]).set("CurGold", player["Gold"]).set("PSIf", player.staminaInfo());
    reply.set("CurPower", powerOf(player));  // heroes rise in sweeps
}

/// A lost fight costs only a part of the stamina, and no attempt.
int costOf(const Value& stronghold, bool won) {
    const int cost = stronghold["CostPhyStrength"].integer();
    return won ? cost : std::max(1, cost * rulesOf(stronghold)["FailPhyRate"].integer() / 100);
}

}  // namespace

ANSWER(msgid_P_OPINSTAB_REQ) {
    const int type = request["Ext"].within(0, 2);
    Value won = Value::list(), chests = Value::list();
    for (const Value& row : DB::getTable("instanceprop"))
        if (row["InstanceType"].integer() == type + 1 && starsAt(player, row) > 0) won.push(standing(player, row));
    for (const Value& row : DB::getTable("instanceboxprop"))
        if (row["ChapterID"].integer() / kApart == type)
            chests.push({{"BoxId1", chestState(player, row, 1)},
                         {"BoxId2", chestState(player, row, 2)},
                         {"BoxId3", chestState(player, row, 3)}});
    Value reply{{"MaxInsNum", won.size()}, {"InsInfo", won}, {"BoxInfo", chests}};
    setTotals(reply, player);
    return reply;
}

ANSWER(msgid_P_INSB_REQ) {
    const Value& stronghold = strongholdIn(request);
    if (const int closed = closedBy(player, stronghold)) return refusal(closed);
    if (attemptsLeft(player, stronghold) == 0) return refusal(errcode::chal_use_out);
    if (player.stamina() < costOf(stronghold, true)) return refusal(errcode::not_enough_phy);

    const auto seed = static_cast<std::uint32_t>(chance::between(1, 1 << 30));
    const Fight fight = decide(teamOf(player, Formation::Normal), wavesOf(stronghold), seed);
    player.addStamina(-costOf(stronghold, fight.won));
    const Progress before(player);
    Value reply = fight.record, gained = Value::list();
    const int starsBefore = starsAt(player, stronghold);
    if (fight.won) {
        useAttempts(player, stronghold);
        win(player, stronghold, fight.stars);
        did(player, G_DEF::ETT_InstanceDay);
        gained = grant(player, spoils(request.world, player, stronghold)).EncInfo;
        reply.set("SEIdx", gained.size());
        if (fight.stars == kAllStars && starsBefore < kAllStars)
            for (const Value& prize : grant(player, starPrize(stronghold)).EncInfo.items()) gained.push(prize);
    }
    before.settle(reply, Formation::Normal, fight.fallen);
    return reply.set("EncInfo", gained)
        .set("Score", fight.stars)
        .set("ScoreFlag", fight.stars > starsBefore ? 1 : 0)
        .set("InsInfo", standing(player, stronghold))
        .set("PSIf", player.staminaInfo())
        .set("CurPower", powerOf(player));
}

ANSWER(msgid_P_ONHOOK_REQ) {
    const Value& stronghold = strongholdIn(request);
    const int times = request["Num"].integer();
    if (times < 1 || times > kMostSweeps) return refusal(errcode::param_err);
    if (starsAt(player, stronghold) < kAllStars) return refusal(errcode::instance_need_three_star);
    const Value& rules = rulesOf(stronghold);
    const std::string kind = times == 1 ? "One" : "More";
    if ((request.world.hasVips && player["VipLevel"].integer() < rules[kind + "VipLevel"].integer()) ||
        player["Level"].integer() < rules[kind + "PlayerLevel"].integer())
        return refusal(errcode::hook_level_not_enough);
    if (attemptsLeft(player, stronghold) < times) return refusal(errcode::chal_use_out);
    if (const int missing = take(player, {{Kind::PhyStrength, costOf(stronghold, true) * times}}))
        return refusal(missing);

    useAttempts(player, stronghold, times);
    did(player, G_DEF::ETT_InstanceDay, times);
    const Progress before(player);
    Value sweeps = Value::list();
    for (int i = 0; i < times; ++i)
        sweeps.push({{"EncInfo", grant(player, spoils(request.world, player, stronghold)).EncInfo}});
    Value reply{{"EncOnHookInfo", sweeps},
                {"MyInfo", before.teamInfo(Formation::Normal)},
                {"TeamUpInfo", before.teamUpInfo()},
                {"InsInfo", standing(player, stronghold)},
                {"CurPower", powerOf(player)}};
    setTotals(reply, player);
    return reply;
}

ANSWER(msgid_P_REV_BOX_REQ) {
    const Value& chapter = DB::getTable("instanceboxprop").find("ChapterID", request["ChapterID"].integer());
    const int chest = request["BoxIdx"].integer();
    if (chapter.isNothing() || chest < 1 || chest > 3) return refusal(errcode::param_err);
    const ChestState state = chestState(player, chapter, chest);
    if (state != Claimable)
        return refusal(state == Claimed ? errcode::instance_box_received : errcode::instance_star_not_enough);
    const Value& box = chapter[fmt::format("BoxID{}", chest)];
    Value claimed = player["Chests"];
    player.set("Chests", claimed.set(box.text(), 1));
    Value reply{{"EncInfo", grant(player, openBox(box.integer())).EncInfo}};
    setTotals(reply, player);
    return reply;
}

ANSWER(msgid_P_OPBUYCHAL_REQ) {
    const Value& stronghold = strongholdIn(request);
    if (stronghold.isNothing()) return refusal(errcode::instance_not_exist);
    return {{"BoughtChalNum", Daily{"Attempts" + stronghold["Idx"].text()}.count(player)},
            {"CanBuyChalNum", vipRow(player)["BuyChalNum"]},
            {"GetChalNum", rulesOf(stronghold)["BuyChalNum"].integer()}};
}

ANSWER(msgid_P_BUYCHAL_REQ) {
    const Value& stronghold = strongholdIn(request);
    if (starsAt(player, stronghold) == 0) return refusal(errcode::instance_not_open);
    const std::string name = "Attempts" + stronghold["Idx"].text();
    const Daily purchases{name};
    const int bought = purchases.count(player);
    if (bought >= vipRow(player)["BuyChalNum"].integer()) return refusal(errcode::chal_buy_out);
    const int price = ListCell(rulesOf(stronghold)["BuyChalGold"]).afterCount(bought).integer();
    if (const int missing = take(player, {{Kind::Gold, price}})) return refusal(missing);
    purchases.add(player);
    Value reply{{"GetChalNumCur", rulesOf(stronghold)["BuyChalNum"].integer()},
                {"InsInfo", standing(player, stronghold)}};
    setTotals(reply, player);
    return reply;
}

}  // namespace localworld
