// The three line-ups of a player: who fights and with which runes, each kept apart from the others.

#include "localworld/Handlers.h"
#include "localworld/Lineups.h"
#include "localworld/Rewards.h"
#include "localworld/Tower.h"

namespace localworld {

namespace {

/// Everybody who has a place in a formation, as formation records.
Value placedHeroes(const Player& player, Formation formation) {
    Value placed = Value::list();
    for (auto& [place, id] : lineupOf(player, formation).heroes)
        if (const Hero* hero = findHero(player, id)) placed.push(placedHero(player, *hero, formation));
    return placed;
}

Value editRunes(const Player& player, Formation formation) {
    return {{"RuneEditQueue", runeEditQueue(player, formation)}};
}

Value loadRunes(const Request& request, Player& player, Formation formation) {
    if (const int error = saveRunes(player, formation, request["RuneLodingQueue"])) return refusal(error);
    tellTotals(player);  // clients don't read a power from this reply
    return {{"Result", 0}};
}

}  // namespace

ANSWER(msgid_P_OPSEMBTAB_REQ) {
    return openFormation(player, Formation::Normal);
}

ANSWER(msgid_P_EMBATTLE_REQ) {
    if (const int error = saveHeroes(player, Formation::Normal, request["HFmtIf"])) return refusal(error);
    const Value heroes = placedHeroes(player, Formation::Normal);
    return {{"CurPower", powerOf(player)}, {"HeroNum", heroes.size()}, {"HeroLst", heroes}};
}

ANSWER(msgid_P_OPRUNEEDIT_REQ) {
    return editRunes(player, Formation::Normal);
}

ANSWER(msgid_P_OPRUNELODING_REQ) {
    return loadRunes(request, player, Formation::Normal);
}

// The tower

ANSWER(msgid_P_HEROSELTOWER_REQ) {
    return openFormation(player, Formation::Tower);
}

ANSWER(msgid_P_OP_PREPARE_BATTLE_REQ) {
    Value reply = Value::object({});
    setTowerTeam(reply, player);
    return reply;
}

ANSWER(msgid_P_FMT_HERO_TOWER_REQ) {
    for (const Value& entry : request["HFmtIf"].items())
        if (hasFallen(player, entry["HeroID"].integer())) return refusal(errcode::hero_dead);
    if (const int error = saveHeroes(player, Formation::Tower, request["HFmtIf"])) return refusal(error);
    Value reply{{"CurPower", powerOf(player)}};
    setTowerTeam(reply, player);
    return reply;
}

ANSWER(msgid_P_OPTOWER_RUNEEDIT_REQ) {
    return editRunes(player, Formation::Tower);
}

ANSWER(msgid_P_OPTOWER_RUNELODING_REQ) {
    return loadRunes(request, player, Formation::Tower);
}

// The Soul Tree

ANSWER(msgid_P_OPYGOD_SEMBTAB_REQ) {
    return openFormation(player, Formation::SoulTree);
}

ANSWER(msgid_P_OPYGOD_PUTSEMBTAB_REQ) {
    if (const int error = saveHeroes(player, Formation::SoulTree, request["HFmtIf"])) return refusal(error);
    return {};
}

ANSWER(msgid_P_OPYGOD_RUNEEDIT_REQ) {
    return editRunes(player, Formation::SoulTree);
}

ANSWER(msgid_P_OPYGOD_RUNELODING_REQ) {
    return loadRunes(request, player, Formation::SoulTree);
}

}  // namespace localworld
