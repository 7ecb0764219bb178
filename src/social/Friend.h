#pragma once

#include "base/Value.h"

#include <algorithm>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

/// 0 stands for nobody.
using PlayerId = std::int64_t;

/// The player has parted from a friend.
struct DeleteFriend {
    std::string playerID;
};

/// One message of a private conversation.
struct PrivateMsg {
    static PrivateMsg read(const Value& message);

    std::string content;
    std::string sendTime;  // as the sender's side wrote it; it is never shown, but tells messages apart
    int nFlag = 0;         // 1 once the message was read
    int isRecv = 0;        // the name says the opposite: 1 for a message that the player sent, 0 for one to him

    bool operator==(const PrivateMsg&) const = default;
};

/// Another player: a friend, one who asked for friendship, somebody who was found, or a partner in a conversation.
struct Friend {
    /// Reads the entry of a player in a reply. Gives nothing when it doesn't say which player it means.
    static std::optional<Friend> read(const Value& player);
    /// Reads a list of such entries. Nobody stands in it twice.
    static std::vector<Friend> readAll(const Value& players);

    /// The name, or the id of a player without a name. It is one line, whatever he has put into it.
    std::string getDispname() const;
    /// The place in the ranking, in words when he has none.
    std::string getRankNumber() const;
    /// The portrait of the hero who leads his heroes.
    std::string getCKIDIconPath() const;

    PlayerId playerID = 0;
    std::string dispname{};
    int captainKID = 0;
    int socType = 1;  // how he stands to the player: 1 stranger, 2 applicant, 3 friend, 4 blacklisted
    bool isOnline = false;
    int pLvevl = 0, pVip = 0;
    int pFright = 0;           // power
    int pRank = 0;             // 0 for one who isn't in the ranking
    int isCanSendPhy = 1;      // the name says the opposite: 0 while the player can give him stamina
    bool isShowGreen = false;  // true while messages of his wait to be read
    std::vector<PrivateMsg> chatLog{};
};

/// Finds a player in a list. Gives the end of the list when he isn't there.
template <class Players>
auto findPlayer(Players& players, PlayerId id) {
    return std::ranges::find(players, id, &Friend::playerID);
}
