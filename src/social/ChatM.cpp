#include "social/ChatM.h"

#include "base/Text.h"
#include "db/DB.h"
#include "dialogs/UISystemTips.h"
#include "engine/Preferences.h"
#include "engine/Timers.h"
#include "framework/NotificationCenter.h"
#include "framework/functions.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "network/ResumedEvent.h"
#include "player/PlayerM.h"

#include <algorithm>
#include <array>
#include <climits>
#include <set>

namespace {

constexpr std::size_t MAX_RECORD_NUM = 50;
constexpr int kChannels = 4;
constexpr double kPollEvery = 10;  // seconds

struct State {
    std::array<std::vector<ChatRecord>, kChannels + 1> channelRecords;  // by their numbers; the first stays empty
    int currMaxChatSn = 0;                                              // of the newest line that was taken
    std::string maxSnKey;                                               // the preference that keeps it
    std::string unanswered;  // what the player has said last, until the server has taken or refused it
};
State state;
Owner started;
Handle polling;

ChatRecord recordOf(const Value& line) {
    const std::string name = line["DispName"].text();
    return {.channelID = line["ChannelID"].integer(ChatM::kWorld),
            .chatSN = line["ChatSN"].integer(),
            .playerID = line["PlayerID"].whole(),
            .heroID = line["MHeroID"].integer(),
            .level = line["Level"].integer(),
            .vipLvl = line["VipLvl"].integer(),
            .playerName = name.empty() ? line["PlayerID"].text() : oneLine(name),
            .content = oneLine(line["Content"].text()),
            .chatTime = oneLine(line["ChatTime"].text())};
}

void file(int channel, const ChatRecord& record) {
    std::vector<ChatRecord>& records = state.channelRecords[static_cast<std::size_t>(channel)];
    records.push_back(record);
    if (records.size() > MAX_RECORD_NUM) records.erase(records.begin());
}

/// Takes each line that lies behind what was known before, in whatever order they come.
int takeNewLines(const Value& lines) {
    const int known = state.currMaxChatSn;
    std::set<int> taken;
    for (const Value& line : lines.items()) {
        const ChatRecord record = recordOf(line);
        if (record.chatSN <= known || record.chatSN == INT_MAX) continue;  // no later line could be above it
        if (!taken.insert(record.chatSN).second) continue;
        file(ChatM::kWorld, record);
        if (record.channelID > ChatM::kWorld && record.channelID <= kChannels) file(record.channelID, record);
    }
    if (!taken.empty()) state.currMaxChatSn = *taken.rbegin();
    return static_cast<int>(taken.size());
}

/// Says whether the player's own line is among the new ones, though the answer to it got lost with the connection.
bool holdsUnanswered(const Value& lines) {
    const Value own = Value(PlayerM::getPlayerId()).whole();
    return !state.unanswered.empty() && std::ranges::any_of(lines.items(), [&](const Value& line) {
        return line["ChatSN"].integer() > state.currMaxChatSn && line["PlayerID"] == own &&
               line["Content"].text() == state.unanswered;
    });
}

void onLines(const Reply& reply) {
    NewChatRecords news;
    if (reply.id == msgid_P_CHAT_ACK || holdsUnanswered(reply["ChatLst"]))
        news.said = std::exchange(state.unanswered, {});
    news.newRecordNum = takeNewLines(reply["ChatLst"]);
    if (news.newRecordNum > 0) NotificationCenter::postEvent(std::move(news));
}

void onNotSaid(const Reply& reply) {
    state.unanswered.clear();
    if (reply.errCode() == errcode::sensitive_words_err)
        return UISystemTips::SystemTips("content_have_sensitive_words");
    UISystemTips::SystemTips(reply.errCode(), {DB::getTable("commonprop")[1]["ChatLevel"]});
}

const NetController::Handlers kHandlers{{msgid_P_GETCHATLIST_ACK, onLines}, {msgid_P_CHAT_ACK, onLines, onNotSaid}};

}  // namespace

void ChatM::init() {
    state = {};
    state.maxSnKey = "MaxSn" + PlayerM::getPlayerId();
    state.currMaxChatSn = preferences::integer(state.maxSnKey);
    NetController::registerMsg(started, kHandlers);
    NotificationCenter::listen<ResumedEvent>(started, [] {
        if (!state.unanswered.empty()) SendGetChatListReqToServer();
    });
}

void ChatM::cleanup() {
    SaveMaxSn();
    started.endAll();
}

void ChatM::SaveMaxSn() {
    preferences::set(state.maxSnKey, state.currMaxChatSn);
    preferences::flush();
}

void ChatM::registerReq() {
    unregisterReq();
    polling = timers::every(started, kPollEvery, SendGetChatListReqToServer);
}
void ChatM::unregisterReq() {
    polling.end();
}

const std::vector<ChatRecord>& ChatM::getRecord(int channel) {
    const bool exists = channel >= kWorld && channel <= kChannels;
    return state.channelRecords[static_cast<std::size_t>(exists ? channel : 0)];
}

void ChatM::SendGetChatListReqToServer() {
    NetController::sendMsg(msgid_P_GETCHATLIST_REQ, {{"CurrMaxSN", state.currMaxChatSn}}, false);
}

void ChatM::SendChatReqToServer(const std::string& content) {
    state.unanswered = content;
    NetController::sendMsg(msgid_P_CHAT_REQ, {{"PlayerID", Value(PlayerM::getPlayerId()).whole()},
                                              {"CurrMaxSN", state.currMaxChatSn},
                                              {"Content", content}});
}
