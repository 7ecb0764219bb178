#include "base/Files.h"
#include "battle/Showing.h"
#include "db/DB.h"
#include "localworld/Neighbours.h"
#include "localworld/SoulTree.h"
#include "localworld/TowerGuards.h"
#include "localworld/WorldBoss.h"

#include <iostream>

using namespace localworld;

namespace {

Team teamOf(const Value& heroes, const Value& runes) {
    Team team;
    for (const Value& rune : runes.items())
        team.runes[static_cast<int>(team.runes.size()) + 1] = {rune[0].integer(), rune[1].integer()};
    for (const Value& one : heroes.items()) {
        Hero hero{one["ID"].integer(), one["Level"].integer(), 0, one["Color"].integer(), 1, {}, {}, false};
        for (const Value& piece : one["Gear"].items())
            hero.gear[static_cast<int>(hero.gear.size()) + 1] = {piece[0].integer(), 0, piece[1].integer(), {}};
        const Strength strength = strengthOf(hero);
        team.fighters.push_back(heroAt(static_cast<int>(team.fighters.size()) + 1, hero, strength));
        team.power += strength.power();
    }
    return team;
}

/// Gives foes other values than their rows in `monsterprop` have.
void change(std::vector<Team>& waves, const Value& values) {
    for (Team& wave : waves)
        for (Fighter& foe : wave.fighters) {
            const Value& changed = values[std::to_string(foe.kind)];
            if (changed.isNothing()) continue;
            const Value& row = DB::getTable("monsterprop").find("ID", foe.kind);
            const Attributes before = Attributes::of(row), after = Attributes::of(changed);
            for (const int id : {11, 12, 19, 20})  // life, attack and both defences
                foe.attributes.add(id, after[id] - before[id]);
        }
}

std::vector<Team> foesOf(const Value& asked, int power) {
    static World world;
    static const Player& player = world.addPlayer(1);
    const int number = asked["Number"].integer();
    const std::string where = asked["Where"].text();
    if (where == "arena") return {neighbours(world)[static_cast<std::size_t>(number) - 1].team()};
    if (where == "tower") return {guardsOf(world, player, number, asked["Level"].integer())};
    if (where == "tree") return {guestsOf(DB::getTable("ygodinstanceprop")[number], asked["Leader"].integer())};
    if (where == "lair") return {bossFor(DB::getTable("bosswarprop")[number], power)};
    return wavesOf(DB::getTable("instanceprop").find("Idx", number));
}

/// How a fight has gone.
Value told(const Fight& fight) {
    double life = 0, left = 0;
    for (const Fighter& fighter : fight.own) life += fighter.attributes[Attributes::kFirst], left += fighter.life();
    const Value& lastSteps = fight.record["BattleIf"].items().back()["BattleInfo"];
    return {{"Won", fight.won ? 1 : 0},
            {"Left", static_cast<int>(100 * left / life)},
            {"Fallen", fight.fallen.size()},
            {"Rounds", lastSteps.items().back()["RoundIdx"]}};
}

std::size_t stepsOf(const Fight& fight) {
    std::size_t steps = 0;
    for (const Value& wave : fight.record["BattleIf"].items()) steps += wave["BattleInfo"].size();
    return steps;
}

}  // namespace

/// Has fights decided for balance.py and temper.py. Each line asks for some and gets one back:
///
///     {"Where": "journey", "Number": 12, "Fights": 2,
///      "Heroes": [{"ID": 7, "Level": 5, "Color": 2, "Gear": [[2201, 10]]}], "Runes": [[8101, 3]]}
///     {"Power": 1480, "Fights": [{"Won": 1, "Left": 71, "Fallen": 0, "Rounds": 4},
///                                {"Won": 0, "Left": 0, "Fallen": 1, "Rounds": 6}]}
///
/// Number names a stage of the journey, a rank of the arena, a floor of the tower (whose guards have the Level that is
/// told), a group of the tree (with the hero Leader, if one is told) or a boss of all players in his lair. Left is the
/// percent of the team's life that is left, Fallen counts its heroes who fell, Rounds counts those of the last wave.
/// Foes can give monsters other values than the tables do, by their ids. Timed adds the Seconds for which a player sees
/// the fight with the most steps.
int main() {
    files::setSearchFolders({".", "build/painted"});
    for (std::string line; std::getline(std::cin, line);) {
        const Value asked = Value::parse(line).value_or(Value());
        const Team team = teamOf(asked["Heroes"], asked["Runes"]);
        std::vector<Team> foes = foesOf(asked, team.power);
        change(foes, asked["Foes"]);
        Value fights = Value::list();
        Fight longest;
        for (int seed = 1; seed <= asked["Fights"].integer(1); ++seed) {
            Fight fight = decide(team, foes, static_cast<std::uint32_t>(seed));
            fights.push(told(fight));
            if (stepsOf(fight) > stepsOf(longest)) longest = std::move(fight);
        }
        Value answer{{"Power", team.power}, {"Fights", fights}};
        if (asked["Timed"].truth()) answer.set("Seconds", secondsOf(BattleRecord::read(longest.record).value()));
        std::cout << answer.json() << std::endl;
    }
}
