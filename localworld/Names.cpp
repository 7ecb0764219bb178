#include "localworld/Names.h"

#include "base/Chance.h"
#include "db/DB.h"
#include "localworld/Handlers.h"
#include "localworld/Neighbours.h"
#include "localworld/Rewards.h"
#include "localworld/Texts.h"
#include "messages/CliPrompt.h"
#include "messages/Constants.h"

namespace localworld {

namespace {

const std::string& anyOf(const std::vector<std::string>& names) {
    return names[static_cast<std::size_t>(chance::between(0, static_cast<int>(names.size()) - 1))];
}

std::vector<std::string> namesIn(const char* pool, std::initializer_list<const char*> columns) {
    std::vector<std::string> names;
    for (const Value& row : DB::getTable(pool))
        for (const char* column : columns)
            if (!row[column].text().empty()) names.push_back(row[column].text());
    if (names.empty()) names.emplace_back();
    return names;
}

/// Whether a player or a neighbour has that name.
bool isTaken(const World& world, const std::string& name) {
    return std::ranges::any_of(world.players, [&](auto& entry) { return entry.second["DispName"].text() == name; }) ||
           std::ranges::any_of(neighbours(world), [&](auto& one) { return one.name == name; });
}

}  // namespace

std::string freeName(const World& world) {
    const char* pool = world.language == "EN" ? "dspnamepool1" : "dspnamepool";
    const auto family = namesIn(pool, {"FamilyName"}), given = namesIn(pool, {"MaleName", "FemaleName"});
    const auto any = [&] {
        const std::string name = anyOf(family) + anyOf(given);
        return world.language == "TW" ? CliPrompt::traditional(name) : name;
    };
    constexpr int kPatience = 50;  // after so many tries most names are taken, and a number is added
    std::string name = any();
    for (int tries = 1; isTaken(world, name) || name.size() > G_DEF::DSPNAME_LEN; ++tries)
        name = any() + (tries > kPatience ? std::to_string(tries) : "");
    return name;
}

ANSWER(msgid_P_GET_RD_DSPNAME_REQ) {
    return {{"DspName", freeName(request.world)}};
}

/// The first name is free. So is the name that he has, because a client asks again when the answer got lost.
ANSWER(msgid_P_SET_DSPNAME_REQ) {
    const std::string name = request["DspName"].text(), own = player["DispName"].text();
    if (const int fault = faultOfName(name)) return refusal(fault);
    if (own != name && isTaken(request.world, name)) return refusal(errcode::dspname_used);
    const int price = own.empty() || own == name ? 0 : DB::getTable("commonprop")[1]["ChgNameCost"].integer();
    if (const int missing = take(player, {{Kind::Gold, price}})) return refusal(missing);
    player.set("DispName", name);
    return {{"CurCoin", player["Coin"]}, {"CurGold", player["Gold"]}};
}

}  // namespace localworld
