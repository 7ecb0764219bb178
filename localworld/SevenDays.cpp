// The first week: a reward for each of the first seven days on which the player signs in. Days that he misses don't
// count against him.

#include "base/Clock.h"
#include "db/DB.h"
#include "localworld/Activity.h"
#include "localworld/Dots.h"
#include "localworld/Handlers.h"
#include "localworld/Prizes.h"

#include <algorithm>

namespace localworld {

namespace {

const char* const kEntry = "SevenDays";

struct Signs {
    int today;     // as 20261231
    int last = 0;  // the date of the last one
    int count = 0;

    bool isSigned() const { return last == today; }
};

/// A clock that was set back doesn't bring the same day again.
Signs signsOf(const Player& player) {
    const timing::Date date = timing::date();
    const Value& entry = player[kEntry];
    Signs signs{(date.year * 100 + date.month) * 100 + date.day, entry["last"].integer(), entry["count"].integer()};
    signs.today = std::max(signs.today, signs.last);
    return signs;
}

Value days() {
    Value rows = Value::list();
    for (const Value& row : DB::getTable("signincontinueprop")) rows.push(row);
    return rows;
}

bool isDayLeft(const Signs& signs) {
    return signs.count < static_cast<int>(days().size());
}

DOT(Dot::Activities, canSignDay) {
    const Signs signs = signsOf(player);
    return isDayLeft(signs) && !signs.isSigned();
}

}  // namespace

/// The page can still be seen on the day of the last sign-in.
ACTIVITY_FIELD(HasEncContinue) {
    const Signs signs = signsOf(player);
    return isDayLeft(signs) || signs.isSigned() ? 1 : 0;
}

ANSWER(msgid_P_OP_SIGNINCONTINUE_REQ) {
    const Signs signs = signsOf(player);
    const Value all = days();
    Value reply{{"GDayNum", signs.count}, {"IsSign", signs.isSigned() ? 1 : 0}, {"GoodIF", all}};
    const Value& last = all[all.size() - 1];
    if (last["EncType"].integer() == int(Kind::Souls))
        reply.set("HeroID", last["EncID"]).set("HeroStar", 0).set("HeroSoul", last["EncNum"]);
    return reply;
}

ANSWER(msgid_P_SIGNINCONTINUE_REQ) {
    const Signs signs = signsOf(player);
    if (signs.isSigned()) return refusal(errcode::sign_have_done);
    if (!isDayLeft(signs)) return refusal(errcode::activity_hasrewarded);
    grant(player, prizesIn(days()[signs.count]));
    player.set(kEntry, {{"last", signs.today}, {"count", signs.count + 1}});
    tellTotals(player);
    return {};
}

}  // namespace localworld
