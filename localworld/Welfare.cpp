// Rewards for the team's levels, and three meals a day.

#include "base/Clock.h"
#include "localworld/Activity.h"

#include <fmt/format.h>

namespace localworld {

ACTIVITY(Activity::LevelUp, levelReward) {
    if (claims(player, item) > 0) return {ItemState::Claimed};
    return {player["Level"].integer() < item["FinishCond"].integer() ? ItemState::NotYet : ItemState::Claimable};
}

/// A meal is served from one hour to another, and eaten once a day.
ACTIVITY(Activity::Meals, meal) {
    const timing::Date date = timing::date();
    const std::string now = fmt::format("{:02}:{:02}", date.hour, date.minute);
    if (claimsToday(player, item) > 0) return {ItemState::Claimed};
    if (now < item["StartTime"].text()) return {ItemState::NotYet};
    return {now < item["EndTime"].text() ? ItemState::Claimable : ItemState::Missed};
}

}  // namespace localworld
