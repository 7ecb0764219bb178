#include "db/DB.h"
#include "localworld/Fight.h"

#include <cmath>
#include <iostream>

using namespace localworld;

/// Has fights of the campaign decided for balance.py. Each line asks for one and gets one back:
///
///     {"Stage": 12, "Seed": 1, "Heroes": [{"ID": 7, "Level": 5, "Color": 2, "Gear": [[2201, 10]]}]}
///     {"Won": 1, "Stars": 3, "Left": 71, "Steps": [4, 6, 9], "Power": 1480}
///
/// "Might" asks what would be if the foes had so many percent of their strength.
int main() {
    for (std::string line; std::getline(std::cin, line);) {
        const Value asked = Value::parse(line).value_or(Value());
        Team team;
        for (const Value& one : asked["Heroes"].items()) {
            Hero hero{one["ID"].integer(), one["Level"].integer(), 0, one["Color"].integer(), 1, {}, {}, false};
            for (const Value& piece : one["Gear"].items())
                hero.gear[static_cast<int>(hero.gear.size()) + 1] = {piece[0].integer(), 0, piece[1].integer(), {}};
            const Strength strength = strengthOf(hero);
            team.fighters.push_back(heroAt(static_cast<int>(team.fighters.size()) + 1, hero, strength));
            team.power += strength.power();
        }
        const Value& stage = DB::getTable("instanceprop").find("Idx", asked["Stage"]);
        const Value& rival = DB::getTable("robotprop")[asked["Rival"].integer()];
        std::vector<Team> foes = rival.isNothing() ? wavesOf(stage) : std::vector{foesOf(rival, "")};
        if (const double might = asked["Might"].number(); might > 0)
            for (Team& wave : foes)
                for (Fighter& foe : wave.fighters)
                    for (const int id : {11, 12, 19, 20})  // life, attack and both defences
                        foe.attributes.add(id, static_cast<int>(std::round(foe.attributes[id] * (might - 100) / 100)));
        const Fight fight = decide(team, foes, static_cast<std::uint32_t>(asked["Seed"].integer()));

        double life = 0, left = 0;
        for (const Fighter& fighter : fight.own) life += fighter.attributes[Attributes::kFirst], left += fighter.life();
        Value steps = Value::list(), rounds = Value::list();
        for (const Value& wave : fight.record["BattleIf"].items()) {
            steps.push(wave["RoundN"]);
            rounds.push(wave["BattleInfo"].items().back()["RoundIdx"]);
        }
        std::cout
            << Value{{"Won", fight.won ? 1 : 0}, {"Stars", fight.stars}, {"Left", static_cast<int>(100 * left / life)},
                     {"Steps", steps},           {"Rounds", rounds},     {"Foes", foes.back().power},
                     {"Power", team.power}}
                   .json()
            << std::endl;
    }
}
