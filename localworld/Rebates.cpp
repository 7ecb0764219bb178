// Rewards for what a player pays and spends in a month. Those for payments he claims, those for spent diamonds come by
// mail.

#include "localworld/Rebates.h"

#include "base/Clock.h"
#include "localworld/Activity.h"
#include "localworld/Handlers.h"
#include "localworld/Mail.h"
#include "localworld/People.h"
#include "localworld/Rewards.h"

#include <fmt/format.h>

#include <chrono>

namespace localworld {

namespace {

struct Threshold {
    int amount;
    Rewards rewards;  // six at most
};

constexpr int kPotion = 20003, kPowder = 20008;
constexpr int kMoth = 3, kHerald = 40;  // heroes

const std::vector<Threshold>& forPayments() {
    static const std::vector<Threshold> all{
        {6, {{Kind::Gold, 60}, {Kind::Coin, 10000}}},
        {30, {{Kind::Gold, 150}, {Kind::Coin, 30000}, {Kind::Item, 5, kPotion}}},
        {98, {{Kind::Gold, 300}, {Kind::Coin, 60000}, {Kind::Item, 10, kPotion}, {Kind::Item, 5, kPowder}}},
        {198, {{Kind::Gold, 600}, {Kind::Coin, 100000}, {Kind::Item, 10, kPowder}, {Kind::RuneExp, 200}}},
        {328, {{Kind::Gold, 1000}, {Kind::Coin, 200000}, {Kind::Item, 20, kPotion}, {Kind::Souls, 20, kMoth}}},
        {648,
         {{Kind::Gold, 2000},
          {Kind::Coin, 400000},
          {Kind::Item, 30, kPotion},
          {Kind::Item, 20, kPowder},
          {Kind::RuneExp, 500},
          {Kind::Souls, 30, kHerald}}},
    };
    return all;
}

const std::vector<Threshold>& forSpending() {
    static const std::vector<Threshold> all{
        {300, {{Kind::Coin, 20000}, {Kind::PhyStrength, 30}}},
        {1000, {{Kind::Coin, 50000}, {Kind::PhyStrength, 60}, {Kind::Item, 5, kPotion}}},
        {2000, {{Kind::Coin, 100000}, {Kind::PhyStrength, 120}, {Kind::Item, 10, kPotion}}},
        {5000, {{Kind::Coin, 200000}, {Kind::Item, 20, kPotion}, {Kind::Item, 10, kPowder}, {Kind::RuneExp, 300}}},
        {10000, {{Kind::Coin, 500000}, {Kind::Item, 20, kPowder}, {Kind::RuneExp, 600}, {Kind::Souls, 30, kMoth}}},
    };
    return all;
}

constexpr Monthly kMailed{"SpendingMailed"};  // how many of the rewards for spent diamonds

std::string claimOf(int id) {
    return fmt::format("Rebate{}", id);
}
bool isClaimed(const Player& player, int id) {
    return Monthly{claimOf(id)}.count(player) > 0;
}

/// The first moment of this month, or the last minute.
std::string monthsEdge(bool end) {
    const timing::Date now = timing::date();
    const auto at = [&](unsigned day) { return fmt::format("{}-{:02}-{:02}", now.year, now.month, day); };
    if (!end) return at(1) + " 00:00:00";
    using namespace std::chrono;
    const year_month_day_last last(year(now.year), month_day_last(month(static_cast<unsigned>(now.month))));
    return at(static_cast<unsigned>(last.day())) + " 23:59:59";
}

Value rewardList(const Rewards& rewards) {
    Value list = Value::list();
    for (const Reward& reward : rewards)
        list.push({{"EncResID", reward.kind}, {"EncResIDParam1", reward.amount}, {"EncResIDParam2", reward.id}});
    return list;
}

Value page(const char* field, const std::vector<Threshold>& thresholds, int reached, const std::string& title,
           const std::function<bool(int id)>& isRewarded) {
    Value list = Value::list();
    for (const Threshold& one : thresholds) {
        const auto id = static_cast<int>(list.size()) + 1;
        list.push({{"ID", id},
                   {"Title", fmt::format(fmt::runtime(title), one.amount)},
                   {"HasNum", reached},
                   {"MaxNum", one.amount},
                   {"IsReward", isRewarded(id) ? 1 : 0},
                   {"EncNum", one.rewards.size()},
                   {"EncInfo", rewardList(one.rewards)}});
    }
    return {{"ListNum", list.size()}, {field, list}, {"BeginTime", monthsEdge(false)}, {"EndTime", monthsEdge(true)}};
}

}  // namespace

ACTIVITY_FIELD(HasRechargeRebate) {
    return 1;
}
ACTIVITY_FIELD(HasUseGold) {
    return 1;
}

ANSWER(msgid_P_OPRECHARGEREBATEPAGE_REQ) {
    return page("RechargeRebateList", forPayments(), kYuanPaid.count(player),
                said(request.world, "本月充值满{}元", "Top up ¥{} this month"),
                [&](int id) { return isClaimed(player, id); });
}

ANSWER(msgid_P_OPUSEGOLDPAGE_REQ) {
    return page("UseGoldList", forSpending(), kDiamondsSpent.count(player),
                said(request.world, "本月消耗{}钻石", "Spend {} diamonds this month"),
                [&](int id) { return id <= kMailed.count(player); });
}

ANSWER(msgid_P_REWARDRECHARGEREBATEITEM_REQ) {
    const int id = request["ID"].integer();
    if (id < 1 || id > static_cast<int>(forPayments().size())) return refusal(errcode::param_err);
    const Threshold& wanted = forPayments()[static_cast<std::size_t>(id - 1)];
    if (isClaimed(player, id)) return refusal(errcode::activity_hasrewarded);
    if (kYuanPaid.count(player) < wanted.amount) return refusal(errcode::activity_cantreward);
    Monthly{claimOf(id)}.add(player);
    grant(player, wanted.rewards);
    tellTotals(player);
    return refusal(0);
}

AFTERWARDS(payForSpentGems) {
    for (int sent = kMailed.count(player); sent < static_cast<int>(forSpending().size()); ++sent) {
        const Threshold& next = forSpending()[static_cast<std::size_t>(sent)];
        if (kDiamondsSpent.count(player) < next.amount) return;
        kMailed.add(player);
        sendMail(player,
                 {.title = said(request.world, "钻石回礼", "A return for your diamonds"),
                  .content = fmt::format(fmt::runtime(said(request.world,
                                                           "你这个月已经花了{}颗钻石，城里的商人都在夸你！\n"
                                                           "这是他们的回礼。",
                                                           "You have spent {} diamonds this month, and the merchants "
                                                           "sing your praise!\nThey send you this in return.")),
                                         next.amount),
                  .from = said(request.world, "商会", "The Merchants' Guild"),
                  .rewards = next.rewards});
    }
}

}  // namespace localworld
