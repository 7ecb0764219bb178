#include "social/FriendM.h"

#include "base/Clock.h"
#include "base/Files.h"
#include "base/Log.h"
#include "engine/Timers.h"
#include "framework/NotificationCenter.h"
#include "menu/MainCityM.h"
#include "messages/Constants.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "network/ResumedEvent.h"
#include "player/PlayerM.h"
#include "social/Conversations.h"
#include "social/SocialReplies.h"

#include <algorithm>
#include <deque>

using NetController::tell, SocialReplies::refuse;

namespace {

constexpr int kMostFriends = 25;
constexpr double kBeforeWriting = 1;        // seconds after a change
constexpr const char* kOwnTime = "time01";  // stands for the time of the player's own messages

struct Sent {
    PlayerId partner;
    std::string content;
    std::int64_t number;  // the server takes each number of a player only once

    bool says(PlayerId whom, const std::string& what) const { return partner == whom && content == what; }
};

struct State {
    std::vector<Friend> friends, applyers;
    bool friendsCame = false, applicantsCame = false;
    FriendM::PlayerList searchResult, recommendList;
    std::map<PlayerId, Friend> infoTemp;  // what was told last of each player
    int sendLimitNum = 0;
    bool isOpenController = false;

    Conversations conversations;
    std::string chatLog;  // the path of their file
    bool bParsering = false;

    // Requests whose replies don't say whom they were about. The replies come in the same order.
    std::deque<Sent> sent;
    std::deque<PlayerId> accepted;
    std::deque<Sent> unanswered;  // the messages whose replies got lost with the connection
    std::int64_t lastNumber = 0;  // of a message
};
State state;
Owner started;
Handle writing;

template <class T>
std::optional<T> takeFirst(std::deque<T>& waiting) {
    if (waiting.empty()) return {};
    T first = std::move(waiting.front());
    waiting.pop_front();
    return first;
}

// The file of the conversations

void setAside() {
    const std::string kept = state.chatLog + ".broken";
    if (std::rename(state.chatLog.c_str(), kept.c_str()) == 0)
        echoInfo("the conversations can't be read; they are kept as {}", kept);
}

void readChatLog() {
    state.chatLog = files::writableFolder() + PlayerM::getPlayerId() + ".chat";
    const std::optional<std::string> file = files::read(state.chatLog);
    if (!file) return;
    state.bParsering = true;
    if (!state.conversations.read(*file)) setAside();
    state.bParsering = false;
}

void writeSoon() {
    if (!writing.running()) writing = timers::after(started, kBeforeWriting, FriendM::SaveChatLog);
}

// The lists

void remember(const std::vector<Friend>& players) {
    for (const Friend& player : players) state.infoTemp[player.playerID] = player;
}

bool isUnread(PlayerId player) {
    const Friend* conversation = state.conversations.find(player);
    return conversation && conversation->isShowGreen;
}

std::vector<Friend> listOf(const Value& players) {
    std::vector<Friend> all = Friend::readAll(players["PlayerLst"]);
    for (Friend& player : all) player.isShowGreen = isUnread(player.playerID);
    remember(all);
    return all;
}

const Friend* known(PlayerId player) {
    const Friend* found = FriendM::getFriendByID(player);
    return found ? found : FriendM::getApplyersByID(player);
}

/// Strangers can be told from friends only when both lists have come.
void sortOutStrangers() {
    if (state.friendsCame && state.applicantsCame)
        state.conversations.forgetHeld([](PlayerId player) { return known(player) != nullptr; });
}

void setFriends(const Value& players) {
    state.friends = listOf(players);
    state.friendsCame = true;
    sortOutStrangers();
}

void setApplyers(const Value& players) {
    state.applyers = listOf(players);
    state.applicantsCame = true;
    sortOutStrangers();
}

std::vector<Friend>* listOfRelation(FriendM::Relation relation) {
    if (relation == FriendM::Befriended) return &state.friends;
    return relation == FriendM::Applicant ? &state.applyers : nullptr;
}

void mark(PlayerId player, bool unread) {
    state.conversations.mark(player, unread);
    for (std::vector<Friend>* list : {&state.friends, &state.applyers})
        if (const auto found = findPlayer(*list, player); found != list->end()) found->isShowGreen = unread;
}

// Replies

void onLists(const Reply& reply) {
    setFriends(reply["Friends"]);
    setApplyers(reply["Applyers"]);
    state.sendLimitNum = reply["HasPrePhyNum"].amount();
    tell(reply);
    FriendM::askForMessages();  // somebody may have written before he was known as a friend
}

/// The city asks for one list only. These numbers of lists aren't those of the relations.
void onOneList(const Reply& reply) {
    enum ListType { Applicants = 1, Friends };
    if (reply["LstType"].integer() == Applicants) setApplyers(reply["Players"]);
    if (reply["LstType"].integer() == Friends) setFriends(reply["Players"]);
    tell(reply);
}

FriendM::PlayerList pageOf(const Value& totalNum, const Value& players) {
    std::vector<Friend> all = Friend::readAll(players["PlayerLst"]);
    remember(all);
    return {totalNum.amount(), std::move(all)};
}

void onFound(const Reply& reply) {
    state.searchResult = pageOf(reply["TotalNum"], reply["Players"]);
    tell(reply);
}

void onRecommended(const Reply& reply) {
    state.recommendList = pageOf(reply["Friends"]["TotalNum"], reply["Friends"]);
    tell(reply);
}

void onApplicant(const Reply& news) {
    const std::optional<Friend> applicant = Friend::read(news["ApplyNtf"]);
    if (!applicant) return;
    remember({*applicant});
    FriendM::addSocPlayerByPID(FriendM::Applicant, applicant->playerID);
}

void onAccepted(const Reply& reply) {
    if (const std::optional<PlayerId> applicant = takeFirst(state.accepted)) {
        FriendM::removeSocPlayerByPID(FriendM::Applicant, *applicant);
        FriendM::addSocPlayerByPID(FriendM::Befriended, *applicant);
    }
    tell(reply);
}

void onNotAccepted(const Reply& reply) {
    takeFirst(state.accepted);
    refuse(reply);
}

void onParted(const Reply& news) {
    const int list = news["Flag"].integer();  // 1 friends, 2 applicants
    const PlayerId player = news["PlayerID"].whole();
    if (list == 1) FriendM::removeSocPlayerByPID(FriendM::Befriended, player);
    if (list == 2) FriendM::removeSocPlayerByPID(FriendM::Applicant, player);
    NotificationCenter::postEvent(news.id, {{"PlayerID", player}, {"Flag", list}});
}

void onGiven(const Reply& reply) {
    ++state.sendLimitNum;
    tell(reply);
}

// Messages

void onSent(const Reply& reply) {
    const Sent message = takeFirst(state.sent).value_or(Sent{});
    if (message.partner != 0) {
        const Friend* partner = known(message.partner);
        if (!partner) partner = state.conversations.find(message.partner);
        const PrivateMsg own{.content = message.content, .sendTime = kOwnTime, .nFlag = 1, .isRecv = 1};
        state.conversations.add(partner ? *partner : Friend{.playerID = message.partner}, own);
        FriendM::SaveChatLog();  // nobody else keeps the player's own messages
    }
    NotificationCenter::postEvent(reply.id,
                                  {{"ErrCode", 0}, {"PlayerID", message.partner}, {"Content", message.content}});
}

void onNotSent(const Reply& reply) {
    takeFirst(state.sent);
    refuse(reply);
}

void onMessage(const Reply& news) {
    const std::optional<Friend> sender = Friend::read(news.data);
    if (!sender || !news["PrivMsg"].isObject()) return;
    const auto tellOfIt = [&] { NotificationCenter::postEvent(news.id, {{"PlayerID", sender->playerID}}); };
    if (!state.isOpenController) tellOfIt();

    const PrivateMsg message = PrivateMsg::read(news["PrivMsg"]);
    if (known(sender->playerID))
        state.conversations.add(*sender, message);
    else if (!state.friendsCame || !state.applicantsCame)
        state.conversations.hold(*sender, message);
    else
        return;
    mark(sender->playerID, true);
    writeSoon();
    tellOfIt();
}

void onMessagesWhileAway(const Reply& reply) {
    for (const Value& entry : reply["SenderLst"].items()) {
        const std::optional<Friend> sender = Friend::read(entry);
        if (!sender) continue;
        std::vector<PrivateMsg> messages;
        for (const Value& message : entry["PrivMsg"].items()) messages.push_back(PrivateMsg::read(message));
        state.conversations.holdAll(*sender, std::move(messages));
        mark(sender->playerID, true);
    }
    sortOutStrangers();
    NotificationCenter::postEvent(reply.id, {{"PlayerNum", reply["PlayerNum"]}});
}

const NetController::Handlers kHandlers{{msgid_P_OPEN_SOC_TAB_ACK, onLists, refuse},
                                        {msgid_P_GET_SOC_PLAYER_LST_ACK, onOneList, refuse},
                                        {msgid_P_SEARCH_PLAYER_ACK, onFound, refuse},
                                        {msgid_P_FRIEND_RECOMMEND_ACK, onRecommended, refuse},
                                        {msgid_P_SEND_FRIEND_APPLY_ACK, tell, refuse},
                                        {msgid_P_FRIEND_APPLY_NTF, onApplicant},
                                        {msgid_P_PROC_FRIEND_APPLY_ACK, onAccepted, onNotAccepted},
                                        {msgid_P_DEL_FRIEND_ACK, tell, refuse},
                                        {msgid_P_DEL_FRIEND_NTF, onParted},
                                        {msgid_P_GET_PLAYER_INFO_ACK, tell},
                                        {msgid_P_PRESENTPHY_ACK, onGiven, refuse},
                                        {msgid_P_SEND_PRIV_MSG_ACK, onSent, onNotSent},
                                        {msgid_P_PRIV_MSG_NTF, onMessage},
                                        {msgid_P_GET_OFLMSG_LST_ACK, onMessagesWhileAway},
                                        {msgid_P_STOP_PUSH_ACK, NetController::ignored}};

/// Sends a request whose reply has to be told from others. Without a connection there will be no reply.
template <class T>
void ask(int messageId, const Value& message, std::deque<T>& waiting, T about) {
    if (NetController::isConnect()) waiting.push_back(std::move(about));
    NetController::sendMsg(messageId, message, false);
}

void send(const Sent& message) {
    ask(msgid_P_SEND_PRIV_MSG_REQ,
        {{"PlayerID", message.partner}, {"Content", message.content}, {"TransID", message.number}}, state.sent,
        message);
}

/// With a new connection, what was asked before gets no reply any more.
void giveUpReplies() {
    std::ranges::move(state.sent, std::back_inserter(state.unanswered));
    state.sent.clear();
    state.accepted.clear();
}

/// Nobody knows whether these messages have arrived. The server doesn't deliver them again if they have.
void sendAgain() {
    for (const Sent& message : std::exchange(state.unanswered, {})) send(message);
}

}  // namespace

void FriendM::init() {
    giveUpReplies();
    const State before = std::exchange(state, {});
    state.lastNumber = static_cast<std::int64_t>(timing::calendar() * 1000);  // above those of the last log-in
    readChatLog();
    NetController::registerMsg(started, kHandlers);
    NotificationCenter::listen<NetConnectEvent>(started, giveUpReplies);
    NotificationCenter::listen<ResumedEvent>(started, [] {
        sendAgain();
        askForMessages();
    });
    if (before.chatLog != state.chatLog) return;
    state.unanswered = before.unanswered;  // the player had to log in anew, because the server didn't take him back
    sendAgain();
}

void FriendM::cleanup() {
    if (writing.running()) SaveChatLog();
    started.endAll();
}

const std::vector<Friend>& FriendM::getFriends() {
    return state.friends;
}
const std::vector<Friend>& FriendM::getApplyers() {
    return state.applyers;
}
const Friend* FriendM::getFriendByID(PlayerId player) {
    const auto found = findPlayer(state.friends, player);
    return found == state.friends.end() ? nullptr : &*found;
}
const Friend* FriendM::getApplyersByID(PlayerId player) {
    const auto found = findPlayer(state.applyers, player);
    return found == state.applyers.end() ? nullptr : &*found;
}
const Friend* FriendM::getSomeOneById(PlayerId player) {
    const auto found = state.infoTemp.find(player);
    return found == state.infoTemp.end() ? nullptr : &found->second;
}
int FriendM::getMaxFriNum() {
    return kMostFriends;
}

void FriendM::addSocPlayerByPID(Relation relation, PlayerId player) {
    std::vector<Friend>* list = listOfRelation(relation);
    const Friend* told = getSomeOneById(player);
    if (!list || !told || findPlayer(*list, player) != list->end()) return;
    list->push_back(*told);
    list->back().isShowGreen = isUnread(player);
}

void FriendM::removeSocPlayerByPID(Relation relation, PlayerId player) {
    if (std::vector<Friend>* list = listOfRelation(relation))
        std::erase_if(*list, [player](const Friend& one) { return one.playerID == player; });
}

const FriendM::PlayerList& FriendM::getSearchResult() {
    return state.searchResult;
}
const FriendM::PlayerList& FriendM::getRecommendResult() {
    return state.recommendList;
}

void FriendM::procFriendApply(PlayerId applicant) {
    constexpr int kAccept = 1;
    const auto& waiting = state.accepted;
    if (std::ranges::find(waiting, applicant) != waiting.end()) return;
    ask(msgid_P_PROC_FRIEND_APPLY_REQ, {{"PlayerID", applicant}, {"ProcOpt", kAccept}}, state.accepted, applicant);
}

int FriendM::GetSendLimit() {
    return state.sendLimitNum;
}
void FriendM::setPhySended(PlayerId receiver) {
    const auto found = findPlayer(state.friends, receiver);
    if (found != state.friends.end()) found->isCanSendPhy = 1;
}

const Friend* FriendM::GetChatListById(PlayerId partner) {
    return state.conversations.find(partner);
}

void FriendM::askForMessages() {
    if (MainCityM::buildingIsOpen(buildId::FRIEND))
        NetController::sendMsg(msgid_P_GET_OFLMSG_LST_REQ, {{"Ext", 0}}, false);
}

bool FriendM::readMessages(PlayerId partner, bool wait) {
    const bool fresh = state.conversations.merge(partner);
    mark(partner, false);
    // The server forgets what it kept for the player, so it has to be in the file by then.
    if (fresh || writing.running()) SaveChatLog();
    NetController::sendMsg(msgid_P_STOP_PUSH_REQ, {{"Ext", 0}, {"PlayerID", partner}}, wait);
    return fresh;
}

void FriendM::sendPrivMsg(PlayerId partner, const std::string& content) {
    for (const std::deque<Sent>* waiting : {&state.sent, &state.unanswered})
        if (std::ranges::any_of(*waiting, [&](const Sent& one) { return one.says(partner, content); })) return;
    send({partner, content, ++state.lastNumber});
}

void FriendM::setIsOpen(bool open) {
    state.isOpenController = open;
}

void FriendM::SaveChatLog() {
    writing.end();
    files::writePrivate(state.chatLog, state.conversations.write());
}

void FriendM::removeChatLog() {
    if (state.bParsering) setAside();
    state.bParsering = false;
}
