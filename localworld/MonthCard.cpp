// What a month card brings: a gift for each card, and diamonds on each day on which one runs.

#include "localworld/MonthCard.h"

#include "db/DB.h"
#include "localworld/Activity.h"
#include "localworld/Recharge.h"

namespace localworld {

namespace {

constexpr int kGift = 1;  // its place on the page; the daily diamonds come behind it

}  // namespace

int monthCardDaysToCome(const Player& player) {
    const Value& diamonds = DB::getTable("activityprop").find([](const Value& row) {
        return row["ActivityBaseID"].integer() == static_cast<int>(Activity::MonthCard) &&
               row["Idx"].integer() != kGift;
    });
    return monthCardDays(player) - (claimsToday(player, diamonds) > 0 ? 1 : 0);
}

ACTIVITY(Activity::MonthCard, monthCard) {
    const int days = monthCardDays(player);
    if (item["Idx"].integer() == kGift) {
        if (claims(player, item) < monthCards(player)) return {ItemState::Claimable};
        return {days > 0 ? ItemState::Claimed : ItemState::NotYet};
    }
    if (days == 0) return {ItemState::NotYet};
    return {claimsToday(player, item) > 0 ? ItemState::Claimed : ItemState::Claimable, days};
}

}  // namespace localworld
