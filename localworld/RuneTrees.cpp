// The four trees in which runes grow, paid with talent points.

#include "db/DB.h"
#include "localworld/Dots.h"
#include "localworld/Handlers.h"
#include "localworld/Lineups.h"
#include "localworld/Rewards.h"

namespace localworld {

namespace {

constexpr int kTrees = 4;

const Value& runeRow(int rune) {
    return DB::getTable("runeprop").find("ID", rune);
}

/// The runes of a tree, the first one to learn at the front.
std::vector<Value> runesOf(int tree) {
    std::vector<Value> rows;
    for (const Value& row : DB::getTable("runeprop"))
        if (row["Sequence"].integer() == tree) rows.push_back(row);
    std::ranges::stable_sort(rows, {}, [](const Value& one) { return one["Sort"].integer(); });
    return rows;
}

/// The talent points that the player has put into a tree.
int pointsIn(const Player& player, int tree) {
    int points = 0;
    for (const Value& row : runesOf(tree)) {
        const ListCell costs(row["UpNeedRuneP"]);
        for (int level = countOf(player.runes, row["ID"].integer()); level > 0; --level)
            points += costs.atStep(level).integer();
    }
    return points;
}

Value treeInfo(const Player& player, int tree) {
    const int points = pointsIn(player, tree);
    Value runes = Value::list();
    for (const Value& row : runesOf(tree))
        runes.push({{"RuneID", row["ID"]},
                    {"CurLevel", countOf(player.runes, row["ID"].integer())},
                    {"IsOpen", row["RuneNeedExp"].integer() <= points ? 1 : 0}});
    return {{"QueueID", tree}, {"PowerTotalNum", points}, {"Runes", runes}};
}

/// Gives the error code of what keeps a rune from its next level; 0 for nothing.
int hindrance(const Player& player, const Value& row) {
    const int level = countOf(player.runes, row["ID"].integer()), before = row["NeedRuneID"].integer();
    if (row.isNothing()) return errcode::rune_not_exist;
    if (level >= row["RuneLevelLimit"].integer()) return errcode::rune_level_full;
    if (ListCell(row["NeedLevel"]).atStep(level + 1).integer() > player["Level"].integer())
        return errcode::team_level_not_enough;
    if (before != 0 && countOf(player.runes, before) == 0) return errcode::rune_before_not_open;
    if (pointsIn(player, row["Sequence"].integer()) < row["RuneNeedExp"].integer()) return errcode::not_unlock_err;
    return 0;
}

/// The talent points that a rune's next level takes.
int costOfNext(const Player& player, const Value& row) {
    return ListCell(row["UpNeedRuneP"]).atStep(countOf(player.runes, row["ID"].integer()) + 1).integer();
}

}  // namespace

/// A rune can reach its next level at once.
DOT(Dot::Runes, canLearnRune) {
    const auto& runes = DB::getTable("runeprop");
    return std::ranges::any_of(runes, [&](const Value& row) {
        return costOfNext(player, row) <= player["RuneExp"].integer() && hindrance(player, row) == 0;
    });
}

ANSWER(msgid_P_OPRUNESEL_REQ) {
    Value trees = Value::list();
    for (int tree = 0; tree < kTrees; ++tree) trees.push(treeInfo(player, tree));
    return {{"RuneExp", player["RuneExp"]}, {"RuneTreeInfo", trees}};
}

ANSWER(msgid_P_OPRUNELEVELUP_REQ) {
    const int rune = request["RuneID"].integer();
    const Value& row = runeRow(rune);
    if (const int error = hindrance(player, row)) return refusal(error);
    if (const int missing = take(player, {{Kind::RuneExp, costOfNext(player, row)}})) return refusal(missing);
    player.runes[rune] += 1;
    tellTotals(player);
    return {{"PlayerPower", powerOf(player)}, {"RuneExp", player["RuneExp"]}};
}

ANSWER(msgid_P_OPRUNERESET_REQ) {
    const int tree = request["RuneQueueID"].integer(), points = pointsIn(player, tree);
    if (points == 0) return refusal(errcode::rune_nothing_to_reset);
    const double price = DB::result(DB::getTable("runebaseprop")[1], "ResetNeedCoin", {{"RuneExp", points}});
    if (const int missing = take(player, {{Kind::Coin, static_cast<int>(price)}})) return refusal(missing);
    for (const Value& row : runesOf(tree)) {
        const int rune = row["ID"].integer();
        player.runes.erase(rune);
        for (auto& [formation, lineup] : player.lineups)
            std::erase_if(lineup.runes, [rune](auto& slot) { return slot.second == rune; });
    }
    grant(player, {{Kind::RuneExp, points}});
    tellTotals(player);
    return {{"ReSult", 0}, {"CurCoin", player["Coin"]}, {"PowerNum", player["RuneExp"]}};
}

}  // namespace localworld
