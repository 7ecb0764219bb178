#pragma once

#include "player/RewardEntry.h"

#include <optional>
#include <string>

/// The notice that the game server sends after a log-in, with up to four rewards attached. Later notices of the same
/// log-in are dropped. Its arrival is posted as msgid_P_NOTICE_NTF.
namespace SysNoticeM {

void init();
void cleanup();

// What the last notice says. While there was none, texts are empty and numbers 0.
std::string getNoticeTitle();
std::string getNoticeDesc();
/// Gives another number than 0 when rewards are attached to the notice.
int getNoticeFlag();
/// How many of the four places for rewards are used. A used place may be empty all the same.
int getAmount();
/// The reward at a place, 1 to 4, or nothing when the place isn't used.
std::optional<RewardEntry> getParamsByIndex(int place);

}  // namespace SysNoticeM
