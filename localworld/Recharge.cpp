// What players buy for real money: diamonds, the month card, and the VIP level that grows with it.

#include "localworld/Recharge.h"

#include "base/Clock.h"
#include "db/DB.h"
#include "localworld/Dots.h"
#include "localworld/Handlers.h"
#include "localworld/Rewards.h"
#include "localworld/Tasks.h"
#include "localworld/Vip.h"
#include "messages/Constants.h"

#include <algorithm>
#include <cmath>

namespace localworld {

namespace {

constexpr int kFirstTopUp = 53;  // the event of the task for the first payment
constexpr int kCardDays = 30;
constexpr double kDay = 86400;
constexpr const char *kBought = "ProductsBought", *kCardEnd = "MonthCardEnd", *kCards = "MonthCards",
                     *kBags = "VipBags";

const Value& firstTask() {
    return DB::getTable("taskprop").find("TaskType", kFirstTopUp);
}

/// The moment at which today began.
double midnight() {
    const double now = std::floor(timing::calendar());
    const timing::Date date = timing::date(now);
    return now - (date.hour * 60 + date.minute) * 60 - date.second;
}

/// A card ends at midnight, so that it pays on exactly 30 days.
void extendCard(Player& player) {
    player.set(kCardEnd, std::max(player[kCardEnd].number(), midnight()) + kCardDays * kDay);
    player.add(kCards, 1);
}

bool hasBag(const Player& player, int bag) {
    return player[kBags].has(std::to_string(bag));
}

}  // namespace

const std::vector<Product>& products() {
    static const std::vector<Product> all{{"BuyMonthCard", 30, 0, "card_month", true, true},
                                          {"60diamond", 6, 60, "diamond_6"},
                                          {"300diamond", 30, 300, "diamond_30"},
                                          {"680diamond", 68, 680, "diamond_68"},
                                          {"980diamond", 98, 980, "diamond_98"},
                                          {"1980diamond", 198, 1980, "diamond_198"},
                                          {"3280diamond", 328, 3280, "diamond_328"},
                                          {"6480diamond", 648, 6480, "diamond_648", true}};
    return all;
}

const Product* findProduct(const std::string& id) {
    const auto found = std::ranges::find(products(), id, &Product::id);
    return found == products().end() ? nullptr : &*found;
}

bool hasBought(const Player& player, const Product& product) {
    return player[kBought].has(product.id);
}

void credit(Player& player, const Product& product) {
    const int diamonds = hasBought(player, product) ? product.diamonds : 2 * product.diamonds;
    grant(player, {{Kind::Gold, diamonds}});
    player.set(kBought, Value(player[kBought]).set(product.id, true));
    countPayment(player, product.yuan);
    did(player, kFirstTopUp);
    did(player, G_DEF::ETT_GoldInputDay);
    if (product.monthCard) extendCard(player);
    // Level 0 tells that this is a purchase.
    player.tell(msgid_P_RECHARGE_NTF,
                {{"ErrCode", 0}, {"Level", 0}, {"CurGold", player["Gold"]}, {"VipLevel", player["VipLevel"]}});
}

int monthCardDays(const Player& player) {
    // Days on which the clocks change are an hour longer or shorter.
    return std::max(0, static_cast<int>(std::lround((player[kCardEnd].number() - midnight()) / kDay)));
}

int monthCards(const Player& player) {
    return player[kCards].integer();
}

DOT(Dot::FirstTopUp, canClaimGift) {
    return taskState(player, firstTask()) == TaskState::Finished;
}

ANSWER(msgid_P_OPVIP_REQ) {
    return {{"VipLevel", player["VipLevel"]},
            {"CurVipExp", player["Paid"].integer()},
            {"IsShowMonthCard", 1},
            {"IsShowQuarterCard", 1},
            {"IsShowYearCard", 1},
            {"IsShowLifetimeCard", 1}};
}

ANSWER(msgid_P_OPVIPBAG_REQ) {
    Value bags = Value::list();
    for (const Value& row : DB::getTable("vipprop")) {
        const int level = row["ID"].integer(), bag = row["BoxId"].integer();
        if (bag == 0 || level > player["VipLevel"].integer()) continue;
        bags.push({{"VipLevel", level}, {"BagId", bag}, {"GiftFlag", hasBag(player, bag) ? 1 : 0}});
    }
    return {{"ItemInfo", bags}};
}

ANSWER(msgid_P_GIVEVIPBAG_REQ) {
    const int bag = request["BagID"].integer();
    const Value& level = DB::getTable("vipprop").find("BoxId", bag);
    if (bag == 0 || level.isNothing() || level["ID"].integer() > player["VipLevel"].integer())
        return refusal(errcode::vip_bag_not_open);
    if (hasBag(player, bag)) return refusal(errcode::vip_bag_received);
    player.set(kBags, Value(player[kBags]).set(std::to_string(bag), true));
    grant(player, {{Kind::Item, 1, bag}});
    return refusal(0);
}

ANSWER(msgid_P_OPFIRSTRECHARGETASK_REQ) {
    const Value& task = firstTask();
    return {{"TaskInfo", Value::list({Value::object({{"TLineID", task["LineID"]},
                                                     {"TIdx", task["Idx"]},
                                                     {"TState", static_cast<int>(taskState(player, task))}})})}};
}

}  // namespace localworld
