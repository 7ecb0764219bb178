#pragma once

#include "activity/ActivityMgr.h"

/// The meals of the day, from 1 in their order. It takes them from each list of activities, and keeps them until the
/// next one.
namespace DMEatFood {

void init();
void cleanup();

std::string getNameByIndex(int meal);
/// When a meal is served, as "09:00-11:00". A meal that nobody knows gives "00-00".
std::string getTimeByIndex(int meal);
/// An `ActivityItem::Status`: cooking, ready, eaten, or missed until tomorrow.
int getStateByIndex(int meal);
/// The item to claim, or 0 for a meal that isn't served.
int getIDByIndex(int meal);

}  // namespace DMEatFood
