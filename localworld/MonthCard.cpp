// What a month card brings: a gift for each card, and diamonds on each day on which one runs.

#include "localworld/Activity.h"
#include "localworld/Recharge.h"

namespace localworld {

namespace {

constexpr int kGift = 1;  // its place on the page; the daily diamonds come behind it

}  // namespace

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
