#include "social/SocialityM.h"

#include "framework/NotificationCenter.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "social/SocialReplies.h"

#include <map>

using NetController::tell, SocialReplies::refuse;

namespace {

struct State {
    std::vector<Friend> friends, applyers, blacklist;
    SocialityM::SearchPage searchResult;
    Value curPlayerInfo;
    std::vector<SocialityM::SocialityNtf> ntfLst;
    std::map<PlayerId, Friend> newSocMsgs;
};
State state;
Owner started;

std::vector<Friend>* listOf(FriendM::Relation relation) {
    switch (relation) {
        case FriendM::Applicant:
            return &state.applyers;
        case FriendM::Befriended:
            return &state.friends;
        case FriendM::Blacklisted:
            return &state.blacklist;
        default:
            return nullptr;
    }
}

void onLists(const Reply& reply) {
    state.friends = Friend::readAll(reply["Friends"]["PlayerLst"]);
    state.applyers = Friend::readAll(reply["Applyers"]["PlayerLst"]);
    state.blacklist = Friend::readAll(reply["Blacklist"]["PlayerLst"]);
    tell(reply);
}

/// These numbers of lists aren't those of the relations.
void onOneList(const Reply& reply) {
    std::vector<Friend>* const lists[] = {&state.applyers, &state.friends, &state.blacklist};
    const int type = reply["LstType"].integer();
    if (type >= 1 && type <= 3) *lists[type - 1] = Friend::readAll(reply["Players"]["PlayerLst"]);
    tell(reply);
}

void onFound(const Reply& reply) {
    state.searchResult = {reply["TotalNum"].amount(), reply["PageNo"].amount(),
                          Friend::readAll(reply["Players"]["PlayerLst"])};
    tell(reply);
}

void onPlayerInfo(const Reply& reply) {
    state.curPlayerInfo = reply.data;
    tell(reply);
}

void onNotices(const Reply& reply) {
    state.ntfLst.clear();
    for (const Value& notice : entriesOf(reply.data, "NtfLst", "NtfNum"))
        if (const std::optional<Friend> player = Friend::read(notice))
            state.ntfLst.push_back({player->playerID, player->getDispname(), player->captainKID,
                                    notice["NtfType"].integer(), notice["CreateTime"].text()});
    tell(reply);
}

void addMessages(const Value& sender, const Value::List& messages) {
    const std::optional<Friend> player = Friend::read(sender);
    if (!player) return;
    Friend& known = state.newSocMsgs.try_emplace(player->playerID, *player).first->second;
    for (const Value& message : messages) known.chatLog.push_back(PrivateMsg::read(message));
}

void onMessage(const Reply& news) {
    addMessages(news.data, {news["PrivMsg"]});
    NotificationCenter::postEvent(news.id, {{"PlayerID", news["PlayerID"]}});
}

void onMessagesWhileAway(const Reply& reply) {
    for (const Value& sender : reply["SenderLst"].items()) addMessages(sender, sender["MsgLst"].items());
}

const NetController::Handlers kHandlers{{msgid_P_OPEN_SOC_TAB_ACK, onLists, refuse},
                                        {msgid_P_GET_SOC_PLAYER_LST_ACK, onOneList, refuse},
                                        {msgid_P_SEARCH_PLAYER_ACK, onFound, refuse},
                                        {msgid_P_GET_PLAYER_INFO_ACK, onPlayerInfo, refuse},
                                        {msgid_P_GET_OFLNTF_LST_ACK, onNotices, refuse},
                                        {msgid_P_SEND_PRIV_MSG_ACK, tell, refuse},
                                        {msgid_P_PRIV_MSG_NTF, onMessage},
                                        {msgid_P_GET_OFLMSG_LST_ACK, onMessagesWhileAway}};

}  // namespace

void SocialityM::init() {
    state = {};
    started.endAll();
    for (const NetController::Handler& row : kHandlers)
        NetController::on(started, row.messageId, row.good, row.refused);
}

void SocialityM::cleanup() {
    started.endAll();
}

const std::vector<Friend>& SocialityM::getFriends() {
    return state.friends;
}
const std::vector<Friend>& SocialityM::getApplyers() {
    return state.applyers;
}
const std::vector<Friend>& SocialityM::getBlacklist() {
    return state.blacklist;
}

void SocialityM::addSocPlayer(FriendM::Relation relation, const Friend& player) {
    std::vector<Friend>* list = listOf(relation);
    if (list && findPlayer(*list, player.playerID) == list->end()) list->push_back(player);
}

const Friend* SocialityM::getSocPlayerByPID(FriendM::Relation relation, PlayerId player) {
    const std::vector<Friend>* list = listOf(relation);
    if (!list) return nullptr;
    const auto found = findPlayer(*list, player);
    return found == list->end() ? nullptr : &*found;
}

void SocialityM::removeSocPlayerByPID(FriendM::Relation relation, PlayerId player) {
    if (std::vector<Friend>* list = listOf(relation))
        std::erase_if(*list, [player](const Friend& one) { return one.playerID == player; });
}

const SocialityM::SearchPage& SocialityM::getSearchResult() {
    return state.searchResult;
}
const Value& SocialityM::getCurPlayerInfo() {
    return state.curPlayerInfo;
}
const std::vector<SocialityM::SocialityNtf>& SocialityM::getNtfLst() {
    return state.ntfLst;
}
const Friend* SocialityM::GetChatListById(PlayerId partner) {
    const auto found = state.newSocMsgs.find(partner);
    return found == state.newSocMsgs.end() ? nullptr : &found->second;
}
