#pragma once

#include "social/Friend.h"

#include <string>
#include <vector>

/// A line of the world's chat.
struct ChatRecord {
    int channelID = 1;  // 1 world, 2 private, 3 guild, 4 notice
    int chatSN = 0;     // each line has a higher one than all before it
    PlayerId playerID = 0;
    int heroID = 0;
    int level = 0, vipLvl = 0;
    std::string playerName, content;
    std::string chatTime;  // as the server writes it
};

/// New lines have come: the last `newRecordNum` ones of the first list.
struct NewChatRecords {
    int newRecordNum = 0;
    std::string said = {};  // what the player has said, when his own line is among them
};

/// The world's chat: the last lines of each channel, and how far the player has read.
namespace ChatM {

void init();
void cleanup();

inline constexpr int kWorld = 1;
/// The last 50 lines of a channel, the oldest first. Those of the world's channel are the last ones of all channels.
const std::vector<ChatRecord>& getRecord(int channel);

/// From now on new lines are fetched every ten seconds, until `unregisterReq`.
void registerReq();
void unregisterReq();
/// Fetches the lines that are new since the last time.
void SendGetChatListReqToServer();
/// Says something in the world's chat. NewChatRecords tells when the server has taken it.
void SendChatReqToServer(const std::string& content);
/// Writes down how far the player has read. The log-out does so, too.
void SaveMaxSn();

}  // namespace ChatM
