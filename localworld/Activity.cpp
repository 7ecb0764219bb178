// The list of the activities, and the claims of their rewards.

#include "localworld/Activity.h"

#include "db/DB.h"
#include "localworld/Daily.h"
#include "localworld/Dots.h"
#include "localworld/Handlers.h"
#include "localworld/Prizes.h"

#include <algorithm>

namespace localworld {

namespace {

const char* const kClaims = "ActivityClaims";  // the player's entry: how often he has claimed each item

std::map<Activity, StateOf>& activities() {
    static std::map<Activity, StateOf> all;
    return all;
}
std::map<std::string, FieldOf>& fields() {
    static std::map<std::string, FieldOf> all;
    return all;
}

std::vector<const Value*> itemsOf(Activity activity) {
    std::vector<const Value*> items;
    for (const Value& row : DB::getTable("activityprop"))
        if (row["ActivityBaseID"].integer() == int(activity) && row["IsUsing"].integer() == 1) items.push_back(&row);
    std::ranges::stable_sort(items, {}, [](const Value* one) { return (*one)["Idx"].integer(); });
    return items;
}

std::string nameOf(const Value& item) {
    return "Activity" + item["ID"].text();
}

Value queueOf(Player& player, Activity activity, StateOf stateOf) {
    Value items = Value::list();
    for (const Value* item : itemsOf(activity)) {
        const ItemState state = stateOf(player, *item);
        items.push({{"ActivityItemID", (*item)["ID"]}, {"status", state.status}, {"Num", state.Num}, {"HasDouble", 0}});
    }
    return {{"ActivityFireQueueID", activity}, {"ItemFireNum", items.size()}, {"ActivityFireItem", items}};
}

/// The page for shares has no dot in the activity centre, so the city has none for it either.
DOT(Dot::Activities, canClaimItem) {
    for (const auto& [activity, stateOf] : activities()) {
        if (activity == Activity::Share) continue;
        for (const Value* item : itemsOf(activity))
            if (stateOf(player, *item).status == ItemState::Claimable) return true;
    }
    return false;
}

}  // namespace

int addActivity(Activity activity, StateOf stateOf) {
    activities()[activity] = stateOf;
    return static_cast<int>(activity);
}

int addActivityField(const char* field, FieldOf fieldOf) {
    fields()[field] = fieldOf;
    return static_cast<int>(fields().size());
}

int claims(const Player& player, const Value& item) {
    return player[kClaims][item["ID"].text()].integer();
}
int claimsToday(const Player& player, const Value& item) {
    return Daily{nameOf(item)}.count(player);
}

Value claimItem(Player& player, Activity activity, int itemId) {
    const auto known = activities().find(activity);
    const std::vector<const Value*> items = itemsOf(activity);
    const auto found =
        std::ranges::find_if(items, [itemId](const Value* one) { return (*one)["ID"].integer() == itemId; });
    if (known == activities().end() || found == items.end()) return refusal(errcode::param_err);
    const Value& item = **found;
    const ItemState state = known->second(player, item);
    if (state.status == ItemState::Claimed) return refusal(errcode::activity_hasrewarded);
    if (state.status != ItemState::Claimable) return refusal(errcode::activity_cantreward);
    player.set(kClaims, Value(player[kClaims]).set(item["ID"].text(), claims(player, item) + 1));
    Daily{nameOf(item)}.add(player);
    const Granted granted = grant(player, prizesIn(item));
    return {{"EncInfo", granted.things()}, {"HeroPopInfo", granted.HeroPopInfo}};
}

ANSWER(msgid_P_OPACTIVITYPAGE_REQ) {
    Value queues = Value::list();
    for (const auto& [activity, stateOf] : activities()) queues.push(queueOf(player, activity, stateOf));
    Value reply{{"ActivityAllQueue", {{"QueueNum", queues.size()}, {"ActivityAllQueue", queues}}}};
    for (const auto& [field, fieldOf] : fields()) reply.set(field, fieldOf(player));
    return reply;
}

/// Questionnaires are paid for their answers, which come with a request of their own.
ANSWER(msgid_P_OPACTIVITYREWARD_REQ) {
    const auto activity = Activity(request["RewardQueueID"].integer());
    if (activity == Activity::Survey) return refusal(errcode::param_err);
    return claimItem(player, activity, request["RewardItemID"].integer());
}

}  // namespace localworld
