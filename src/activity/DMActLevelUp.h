#pragma once

#include "activity/ActivityMgr.h"

#include <optional>

/// The rewards for the team's levels: what the tables say of them, and how the player stands with them. It takes that
/// from each list of activities, and keeps it until the next one.
namespace DMActLevelUp {

void init();
void cleanup();

/// How many rewards there are.
int getAmount();
/// The row of a reward in the table `activityprop`, from 1 in the order of the levels, or nothing.
const Value& getDataByIndex(int index);
/// The state of a reward that has this id, if the server told it: an `ActivityItem::Status`.
std::optional<int> getStateById(int id);

// Some rewards are multiplied for the first players who claim them. The server lists them in the order of the levels.
bool getIsDouble(int index);
/// How many players can still have the reward multiplied.
int getDoubleNumber(int index);
/// By how much the reward is multiplied, if the tables say so.
std::optional<int> getTwoById(int id);

/// How many rewards waited when the list came, and how many of them were claimed since. The red dot goes with the last
/// one.
int getNoGetAmount();
int getGetAmount();

}  // namespace DMActLevelUp
