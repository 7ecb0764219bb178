// The calendar of the month: a reward for each day on which the player signs in.

#include "base/Clock.h"
#include "db/DB.h"
#include "localworld/Dots.h"
#include "localworld/Handlers.h"
#include "localworld/Prizes.h"

#include <algorithm>
#include <chrono>

namespace localworld {

namespace {

const char* const kEntry = "SignIn";

/// The second reward of today's double day, which the player's VIP level didn't allow when he signed.
enum class Second { None, Withheld, Fetched };

/// What is known of a player's sign-ins in one month.
struct Signs {
    int today;      // as 20261231
    int last = 0;   // the date of the last one
    int count = 0;  // in this month
    Second second = Second::None;

    bool isSigned() const { return last == today; }
    int month() const { return today / 100 % 100; }
    /// The day of the calendar that counts as today's.
    int current() const { return isSigned() ? count : count + 1; }
};

/// A clock that was set back doesn't bring the same days again.
Signs signsOf(const Player& player) {
    const Value& entry = player[kEntry];
    const timing::Date date = timing::date();
    Signs signs{.today = (date.year * 100 + date.month) * 100 + date.day, .last = entry["last"].integer()};
    signs.today = std::max(signs.today, signs.last);
    if (signs.last / 100 == signs.today / 100) signs.count = entry["count"].integer();
    if (signs.isSigned()) signs.second = Second(entry["second"].integer());
    return signs;
}

void remember(Player& player, const Signs& signs) {
    player.set(kEntry, {{"last", signs.last}, {"count", signs.count}, {"second", signs.second}});
}

/// The days of this month. Only a leap year has a 29th of February.
Value daysOf(const Signs& signs) {
    const std::chrono::year year(signs.today / 10000);
    Value days = Value::list();
    for (const Value& row : DB::getTable("signinprop"))
        if (row["Month"].integer() == signs.month() && (year / signs.month() / row["ID"].integer()).ok())
            days.push(row);
    return days;
}

const Value& dayOf(const Signs& signs) {
    return DB::getTable("signinprop").find([&](const Value& row) {
        return row["Month"].integer() == signs.month() && row["ID"].integer() == signs.current();
    });
}

bool isVipEnough(const Player& player, const Value& day) {
    return player["VipLevel"].integer() >= day["VipLv"].integer();
}

/// Whether the player can fetch the second reward now, or has done so.
bool hasMakeUp(const Player& player, const Signs& signs) {
    return signs.second == Second::Fetched || (signs.second == Second::Withheld && isVipEnough(player, dayOf(signs)));
}

Reward mainReward(const Value& day) {
    return {Kind(day["EncType"].integer()), day["EncNum"].integer(), day["EncID"].integer()};
}

DOT(Dot::SignIn, canSignIn) {
    const Signs signs = signsOf(player);
    return !signs.isSigned() || (signs.second == Second::Withheld && hasMakeUp(player, signs));
}

}  // namespace

ANSWER(msgid_P_OP_SIGNIN_REQ) {
    const Signs signs = signsOf(player);
    const Value days = daysOf(signs);
    return {{"SignDays", days.size()},
            {"CurMonth", signs.month()},
            {"GDayNum", signs.count},
            {"GSignNum", signs.current()},
            {"IsSign", signs.isSigned() ? 1 : 0},
            {"HasMakeUp", hasMakeUp(player, signs) ? 1 : 0},
            {"IsMakeUp", signs.second == Second::Fetched ? 1 : 0},
            {"GoodIF", days}};
}

/// Signs today's day, or fetches its second reward once the player's VIP level allows that.
ANSWER(msgid_P_SIGNIN_REQ) {
    Signs signs = signsOf(player);
    const Value& day = dayOf(signs);
    const bool isDouble = day["IsDiff"].integer() == 1;
    if (day.isNothing()) return refusal(errcode::param_err);
    if (!signs.isSigned()) {
        signs.last = signs.today;
        signs.count += 1;
        signs.second = isDouble && !isVipEnough(player, day) ? Second::Withheld : Second::None;
        grant(player, prizesIn(day));
        if (isDouble && signs.second == Second::None) grant(player, {mainReward(day)});
    } else if (signs.second == Second::Withheld && isVipEnough(player, day)) {
        signs.second = Second::Fetched;
        grant(player, {mainReward(day)});
    } else {
        return refusal(errcode::param_err);
    }
    remember(player, signs);
    tellTotals(player);
    return {};
}

}  // namespace localworld
