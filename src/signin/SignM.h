#pragma once

#include "base/Value.h"
#include "player/RewardEntry.h"

#include <optional>
#include <vector>

/// The calendar of this month's sign-ins. It counts sign-ins, not dates: its seventh day is the seventh on which the
/// player signs in. On a double day, who has the VIP level gets the main reward twice; who reaches that level later on
/// the same day can still fetch the second one.
///
/// The window asks for the calendar when it opens and after each sign-in, and listens to `msgid_P_OP_SIGNIN_ACK` and
/// `msgid_P_SIGNIN_ACK`. Everything here tells of the last calendar that came, and nothing before the first.
namespace SignM {

void init();
void cleanup();

// What the window asks for
void requestCalendar();
/// Signs today's day. When that is done already, it fetches the day's second reward.
void requestSign();

std::optional<int> getTotalDay();
std::optional<int> getMonth();
/// How many days are signed.
std::optional<int> getGetDay();
/// The day that counts as today's, if the server tells one.
std::optional<int> getGSingNum();
std::optional<int> getRemainDay();
std::optional<int> getIsSign();
int getHasMakeUp();
int getIsMakeUp();

/// The record of a day, from 1, or nothing.
const Value& getDataByIndex(int day);
/// Whether the day's main reward comes twice from a VIP level on, and from which.
bool getIsVipByIndex(int day);
int getVipByIndex(int day);
int getRewardNumByIndex(int day);
/// All rewards of a day, the main one first.
const std::vector<RewardEntry>& getSignData(int day);

}  // namespace SignM
