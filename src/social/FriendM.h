#pragma once

#include "social/Friend.h"

/// The player's friends, those who want to become friends, whom he has searched for, and his private conversations. The
/// server keeps the lists; the conversations lie in a file on this machine.
///
/// After each message of the server it posts that message's number: `ErrCode` for a reply, also of a refused one, and
/// `PlayerID` for a notice about somebody.
namespace FriendM {

void init();
void cleanup();

enum Relation { Stranger = 1, Applicant, Befriended, Blacklisted };

// The lists

const std::vector<Friend>& getFriends();
const std::vector<Friend>& getApplyers();
/// These give nothing for somebody who isn't in that list.
const Friend* getFriendByID(PlayerId player);
const Friend* getApplyersByID(PlayerId player);
/// What the server told last of a player, in any list. Gives nothing for somebody of whom it told nothing.
const Friend* getSomeOneById(PlayerId player);
int getMaxFriNum();

/// Mirrors what the server has agreed to. Somebody of whom the server told nothing can't be added.
void addSocPlayerByPID(Relation list, PlayerId player);
void removeSocPlayerByPID(Relation list, PlayerId player);

struct PlayerList {
    int totalNum = 0;  // on all pages together
    std::vector<Friend> playerList;
};
const PlayerList& getSearchResult();
const PlayerList& getRecommendResult();

/// Takes somebody's request for friendship. He is a friend as soon as the server agrees.
void procFriendApply(PlayerId applicant);

// Gifts of stamina

/// How many gifts the player has made today.
int GetSendLimit();
void setPhySended(PlayerId receiver);

// Private conversations

/// Gives nothing when there is no conversation with him.
const Friend* GetChatListById(PlayerId partner);
/// Fetches what was written to the player while he was away. This happens by itself when the lists come, and when a
/// lost connection comes back.
void askForMessages();
/// Begins to read what that player wrote: nothing of his is unread any more, and his messages from the time when the
/// player was away join the conversation. Says whether there were any. The server is told, so that it doesn't tell of
/// them again.
bool readMessages(PlayerId partner, bool wait = true);
/// Sends a message. It joins the conversation when the server has taken it. The event of the reply then tells whom it
/// was for, in `PlayerID`, and its text, in `Content`. A message whose reply got lost is sent again by itself. Until
/// the reply comes, the same message isn't taken a second time.
void sendPrivMsg(PlayerId partner, const std::string& content);
/// While the friends' window is open, messages of strangers aren't told.
void setIsOpen(bool open);

/// Writes the conversations at once. Otherwise they are written a second after a change, and at log-out.
void SaveChatLog();
/// Sets the file of the conversations aside if it was being read when something failed, so that the next log-in
/// doesn't fail on it.
void removeChatLog();

}  // namespace FriendM
