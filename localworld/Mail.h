#pragma once

#include "localworld/Rewards.h"

#include <string>

namespace localworld {

struct Letter {
    std::string title, content, from;
    Rewards rewards{};  // six at most; the player takes them out of the letter
    bool fromFriend = false;
};

/// Puts a letter into the player's mailbox, and marks the button of his mail. The mailbox is his entry `MailLst`, with
/// the newest letter first. When it is full, the oldest letter without a prize makes room. When all of them hold
/// prizes, the new one waits.
void sendMail(Player& player, const Letter& letter);
/// Puts the letters that wait into the mailbox, as far as there is room.
void deliverMail(Player& player);
/// Marks the button of the player's mail while a letter is unread, or takes the mark back.
void tellOfMail(Player& player);

}  // namespace localworld
