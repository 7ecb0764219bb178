// What the player changes about himself in the main city, his portrait, and what the city tells him.

#include "localworld/Handlers.h"
#include "localworld/Heroes.h"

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

/// Whether a piece of gear could be strengthened.
ANSWER(msgid_P_TOUP_PROMPT_REQ) {
    const int most = player["Level"].integer();
    for (const auto& [id, hero] : player.heroes)
        for (const auto& [slot, piece] : hero.gear)
            if (piece.level < most) return {{"IsPrompt", 1}};
    return {{"IsPrompt", 0}};
}

}  // namespace localworld
