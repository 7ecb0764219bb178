#pragma once

#include "base/Value.h"
#include "catalogue/RuneM.h"

#include <vector>

/// The four trees in which the player's runes grow.
namespace DMRuneTree {

struct Rune {
    int id = 0, level = 0;
    bool isOpen = false;
};
struct Tree {
    RuneSeries series = RuneSeries::Fire;
    int powerTotalNum = 0;  // the talent points in it
    std::vector<Rune> runes{};
};

void InitData(const Value& reply);
/// A tree that the server didn't name has no runes.
const Tree& getTree(RuneSeries series);

/// What keeps a rune from its next level. The first that holds counts.
enum class Hindrance { None, HighestLevel, TeamLevel, RuneBefore, PointsInTree };
Hindrance judgeLvUp(const Tree& tree, std::size_t index);

/// The server has raised a rune by a level. Its cost goes into the tree, and may open others.
void levelUp(int runeId);
/// The server has taken all points out of a tree.
void reset(RuneSeries series);

}  // namespace DMRuneTree
