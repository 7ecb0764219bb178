#pragma once

#include "formation/DMEmbattle.h"

#include <vector>

/// What the server says of the tower.
namespace TowerM {

void init();
void cleanup();

// The line-up that fights in the tower, as the server has it
const std::vector<EmbHeroRecord>& getMFHeroList();
const std::vector<RuneRecord>& getMyRuneList();
/// The power of its heroes and runes.
int getFightValue();

}  // namespace TowerM
