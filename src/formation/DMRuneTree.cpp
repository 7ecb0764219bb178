#include "formation/DMRuneTree.h"

#include "player/PlayerM.h"

namespace {

std::vector<DMRuneTree::Tree> trees;

DMRuneTree::Tree* find(RuneSeries series) {
    const auto found = std::ranges::find(trees, series, &DMRuneTree::Tree::series);
    return found == trees.end() ? nullptr : &*found;
}

int pointsToOpen(int runeId) {
    return RuneM::getDB(runeId)["RuneNeedExp"].integer();
}

}  // namespace

void DMRuneTree::InitData(const Value& reply) {
    trees.clear();
    for (const Value& entry : reply["RuneTreeInfo"].items()) {
        Tree tree{.series = RuneSeries(entry["QueueID"].integer()), .powerTotalNum = entry["PowerTotalNum"].amount()};
        for (const Value& rune : entry["Runes"].items())
            tree.runes.push_back({rune["RuneID"].integer(), rune["CurLevel"].amount(), rune["IsOpen"].truth()});
        trees.push_back(std::move(tree));
    }
}

const DMRuneTree::Tree& DMRuneTree::getTree(RuneSeries series) {
    static const Tree none;
    const Tree* tree = find(series);
    return tree ? *tree : none;
}

DMRuneTree::Hindrance DMRuneTree::judgeLvUp(const Tree& tree, std::size_t index) {
    const Rune& rune = tree.runes[index];
    const RuneM::Growth growth = RuneM::getunitRuneParam(rune.id, rune.level);
    if (growth.upNeedRuneP == 0) return Hindrance::HighestLevel;
    if (growth.needLevel > PlayerM::getPlayLevel()) return Hindrance::TeamLevel;
    if (index > 0 && tree.runes[index - 1].level == 0) return Hindrance::RuneBefore;
    if (tree.powerTotalNum < pointsToOpen(rune.id)) return Hindrance::PointsInTree;
    return Hindrance::None;
}

void DMRuneTree::levelUp(int runeId) {
    for (Tree& tree : trees) {
        const auto rune = std::ranges::find(tree.runes, runeId, &Rune::id);
        if (rune == tree.runes.end()) continue;
        rune->level += 1;
        tree.powerTotalNum += RuneM::getunitRuneParam(rune->id, rune->level).beforeUpNeedRuneP;
        for (Rune& one : tree.runes)
            if (pointsToOpen(one.id) <= tree.powerTotalNum) one.isOpen = true;
    }
}

void DMRuneTree::reset(RuneSeries series) {
    Tree* tree = find(series);
    if (!tree) return;
    tree->powerTotalNum = 0;
    for (Rune& rune : tree->runes) rune = {rune.id, 0, &rune == &tree->runes.front()};
}
