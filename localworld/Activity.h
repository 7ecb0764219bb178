#pragma once

#include "localworld/Player.h"

namespace localworld {

/// The activities that clients show, by the numbers of the column `ActivityBaseID` of `activityprop`. Each has a page
/// in the activity centre.
enum class Activity { LevelUp = 2, Meals, MonthCard, GiftCode, Share, Survey, Invitation = 16 };

/// How a player stands with an item of an activity. What the states mean beyond these names depends on the activity,
/// and so does the number.
struct ItemState {
    enum Status { NotYet, Claimable, Claimed, Missed } status = NotYet;
    int Num = 0;
};

/// Puts an activity on the list that clients ask for. Its items are the rows of `activityprop` with its number, in the
/// order of their `Idx`. The function says for each how the player stands with it. Everything else is done here:
/// clients claim what is `Claimable`, get what the row promises, and have a red dot while something waits.
///
///     ACTIVITY(Activity::LevelUp, levelReward) {
///         if (claims(player, item) > 0) return {ItemState::Claimed};
///         const bool reached = player["Level"].integer() >= item["FinishCond"].integer();
///         return {reached ? ItemState::Claimable : ItemState::NotYet};
///     }
using StateOf = ItemState (*)(Player& player, const Value& item);
int addActivity(Activity activity, StateOf stateOf);
#define ACTIVITY(activity, name)                                    \
    static ItemState name(Player& player, const Value& item);       \
    static const int activity_##name = addActivity(activity, name); \
    static ItemState name([[maybe_unused]] Player& player, [[maybe_unused]] const Value& item)

/// How often the player has claimed an item, in all and today.
int claims(const Player& player, const Value& item);
int claimsToday(const Player& player, const Value& item);

/// Gives the player what an item promises, if he can claim it now, and makes the reply to that: the rewards, or a
/// refusal. For activities that have a request of their own.
Value claimItem(Player& player, Activity activity, int itemId);

/// Sets a field of the reply that lists the activities. Those with lists of their own are only told of there:
///
///     ACTIVITY_FIELD(HasRechargeRebate) { return 1; }
///
/// They light the red dot by a `DOT(Dot::Activities, ...)` of their own (Dots.h).
using FieldOf = Value (*)(Player& player);
int addActivityField(const char* field, FieldOf fieldOf);
#define ACTIVITY_FIELD(field)                                         \
    static Value field(Player& player);                               \
    static const int field_##field = addActivityField(#field, field); \
    static Value field([[maybe_unused]] Player& player)

}  // namespace localworld
