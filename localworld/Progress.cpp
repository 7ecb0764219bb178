#include "localworld/Progress.h"

#include "db/DB.h"

namespace localworld {

Progress::Progress(Player& player)
    : player_(player),
      heroes_(player.heroes),
      level_(player["Level"]),
      exp_(player["Exp"]),
      runeExp_(player["RuneExp"].number()),
      stamina_(player.stamina()) {}

Value Progress::teamUpInfo() const {
    const Table& levels = DB::getTable("heroupgradeprop");
    return {{"BUpgradeLevel", level_},
            {"AUpgradeLevel", player_["Level"]},
            {"BUpgradedStrength", stamina_},
            {"AUpgradeStrength", player_.stamina()},
            {"BUpgradeStrengthMax", levels[level_.integer()]["MaxPhyStrength"]},
            {"AUpgradeStrengthMax", levels[player_["Level"].integer()]["MaxPhyStrength"]},
            {"BUpgradeRuneExp", runeExp_},
            {"AUpgradeRuneExp", player_["RuneExp"].number()}};
}

Value Progress::teamInfo(Formation formation, const std::set<int>& fallen) const {
    Value team = Value::list();
    for (auto& [place, id] : lineupOf(player_, formation).heroes) {
        const Hero* now = findHero(player_, id);
        const auto before = heroes_.find(id);
        if (!now || before == heroes_.end()) continue;
        team.push({{"KindID", id},
                   {"Color", now->color},
                   {"Star", now->star},
                   {"SrcLevel", before->second.level},
                   {"Level", now->level},
                   {"SrcExp", before->second.exp},
                   {"TargetExp", now->exp},
                   {"DieFlag", fallen.contains(id) ? 1 : 0}});
    }
    return {{"ObjInfo", team}};
}

void Progress::settle(Value& reply, Formation formation, const std::set<int>& fallen) const {
    reply.set("SrcPlayerLevel", level_).set("TargetPlayerLevel", player_["Level"]);
    reply.set("SrcPlayerExp", exp_).set("TargetPlayerExp", player_["Exp"]);
    reply.set("TeamUpInfo", teamUpInfo()).set("MyInfo", teamInfo(formation, fallen));
}

}  // namespace localworld
