#pragma once

#include "social/FriendM.h"

/// The player's social circle for a screen that shows it whole: friends, applicants and those whom he has blacklisted,
/// a search by pages, and the card of another player. While it runs, it hears the server's messages in the place of
/// FriendM, so only the screen that shows it starts it. Private messages that come meanwhile stay on the server until
/// FriendM has read them.
///
/// After each reply it posts the reply's number with `ErrCode`, also after a refused one.
namespace SocialityM {

void init();
void cleanup();

const std::vector<Friend>& getFriends();
const std::vector<Friend>& getApplyers();
const std::vector<Friend>& getBlacklist();

// There is no list of strangers: these do nothing for `FriendM::Stranger`, and find nobody.

/// Nobody stands in a list twice.
void addSocPlayer(FriendM::Relation list, const Friend& player);
const Friend* getSocPlayerByPID(FriendM::Relation list, PlayerId player);
void removeSocPlayerByPID(FriendM::Relation list, PlayerId player);

struct SearchPage {
    int totalNum = 0;  // on all pages together
    int pageIdx = 0;
    std::vector<Friend> playerList;
};
const SearchPage& getSearchResult();

/// The reply about the player who was asked for last, as his card takes it.
const Value& getCurPlayerInfo();

struct SocialityNtf {
    PlayerId playerID = 0;
    std::string dispname;
    int captainKID = 0;
    int ntfType = 0;  // 1 he asks for friendship, 2 he has accepted the player's
    std::string createTime;
};
/// What has happened while the player was away.
const std::vector<SocialityNtf>& getNtfLst();

/// What that player has written since this began. Gives nothing when he hasn't.
const Friend* GetChatListById(PlayerId partner);

}  // namespace SocialityM
