#include "localworld/Rewards.h"

#include "base/Log.h"

namespace localworld {

namespace {

double give(Player& player, Reward kind, int amount, int item) {
    switch (kind) {
        case Reward::Coin:
            return player.add("Coin", amount);
        case Reward::Gold:
            return player.add("Gold", amount);
        case Reward::PhyStrength:
            player.addStamina(amount);
            return player.stamina();
        case Reward::Item: {
            const std::string key = std::to_string(item);
            Value goods = player["Goods"];
            const int count = goods[key].integer() + amount;
            player.set("Goods", goods.set(key, count));
            return count;
        }
        case Reward::YGod:
            return player.add("YGod", amount);
        case Reward::SkillP:
            return player.add("SkillP", amount);
        case Reward::BoneP:
            return player.add("BoneP", amount);
    }
    echoError("nobody can be given a reward of kind {}", static_cast<int>(kind));
    return 0;
}

}  // namespace

Value grant(Player& player, Reward kind, int amount, int item) {
    const double total = give(player, kind, amount, item);
    return {{"ID", kind}, {"Param1", amount}, {"Param2", item}, {"Param3", 0}, {"CurValue", total}};
}

Value grantSlots(Player& player, const Value& row) {
    Value granted = Value::list();
    for (int slot = 1; row.has(fmt::format("EncResID{}", slot)); ++slot) {
        const std::string name = fmt::format("EncResID{}", slot);
        const int kind = row[name].integer();
        if (kind == 0) continue;
        granted.push(grant(player, Reward(kind), row[name + "Param1"].integer(), row[name + "Param2"].integer()));
    }
    return granted;
}

}  // namespace localworld
