// What the player changes about himself in the main city, his name and his portrait, and what the city tells him.

#include "db/DB.h"
#include "localworld/Handlers.h"
#include "localworld/Heroes.h"
#include "localworld/Rewards.h"
#include "messages/Constants.h"

namespace localworld {

ANSWER(msgid_P_OP_HEADIMG_REQ) {
    Value heroes = Value::list();
    for (const auto& [id, hero] : player.heroes) heroes.push(Value::object({{"HeroId", id}}));
    return {{"HeroNum", heroes.size()}, {"HeroLst", heroes}};
}

ANSWER(msgid_P_RESET_HEADIMG_REQ) {
    const int hero = request["HeroId"].integer();
    if (!findHero(player, hero)) return refusal(errcode::hero_not_exist);
    player.set("MHero", hero);
    return {};
}

ANSWER(msgid_P_SET_DSPNAME_REQ) {
    const std::string name = request["DspName"].text();
    if (name.find_first_not_of(' ') == std::string::npos) return refusal(errcode::dspname_null);
    if (name.size() > G_DEF::DSPNAME_LEN) return refusal(errcode::dspname_too_long);
    for (const auto& [id, other] : request.world.players)
        if (other["DispName"].text() == name) return refusal(errcode::dspname_used);
    const int price = DB::getTable("commonprop")[1]["ChgNameCost"].integer();
    if (const int missing = take(player, {{Kind::Gold, price}})) return refusal(missing);
    player.set("DispName", name);
    return {{"CurCoin", player["Coin"]}, {"CurGold", player["Gold"]}};
}

/// Whether a piece of gear could be strengthened.
ANSWER(msgid_P_TOUP_PROMPT_REQ) {
    const int most = player["Level"].integer();
    for (const auto& [id, hero] : player.heroes)
        for (const auto& [slot, piece] : hero.gear)
            if (piece.level < most) return {{"IsPrompt", 1}};
    return {{"IsPrompt", 0}};
}

}  // namespace localworld
