#pragma once

#include "base/Value.h"
#include "player/RewardEntry.h"

#include <string>
#include <vector>

/// One letter of the mailbox.
struct MailRecord {
    int Idx = 0;       // requests name the letter by it
    int MailType = 0;  // 0 from the game, 1 from a friend
    int ReadFlag = 0;  // 1 once it was read
    std::string MailTitle, FromDspName, SendTime, MailContent;
    bool hasFile = false;              // true when something was sent with it, for the player to take
    std::vector<RewardEntry> rewards;  // what that is, six at most
};

/// The player's letters, as the server told them when the mailbox was opened last. After each reply it posts that
/// reply's number. Refused ones are told to the player only.
namespace EmailM {

void init();
void cleanup();

/// The letters in the order in which they are shown: the unread ones first. While friends can't give each other
/// stamina, all letters are together, whichever are asked for.
enum Page { System, Friends };
std::vector<MailRecord> getMails(Page page);
/// Gives nothing for a letter that isn't there any more.
const MailRecord* getMail(int idx);
/// Whether a letter of a friend is unread.
bool checkFriList();

// Mark a letter as read, or take it off the list. The server has agreed to that already.
void setReadEmail(int idx);
void delByid(int idx);

}  // namespace EmailM
