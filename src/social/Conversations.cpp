#include "social/Conversations.h"

#include <algorithm>
#include <optional>

namespace {

constexpr std::size_t kMostKept = 50;

/// Gives the messages that the conversation doesn't have yet. A message that was sent twice has to be there twice.
std::vector<PrivateMsg> newOnes(const std::vector<PrivateMsg>& messages, std::vector<PrivateMsg> known) {
    std::vector<PrivateMsg> fresh;
    for (const PrivateMsg& message : messages) {
        const auto same = std::find_if(known.begin(), known.end(), [&](const PrivateMsg& one) {
            return one.isRecv == message.isRecv && one.sendTime == message.sendTime && one.content == message.content;
        });
        same == known.end() ? fresh.push_back(message) : void(known.erase(same));
    }
    return fresh;
}

Value toValue(const PrivateMsg& message) {
    return {{"content", message.content},
            {"sendTime", message.sendTime},
            {"nFlag", message.nFlag},
            {"isRecv", message.isRecv}};
}

std::optional<PrivateMsg> messageOf(const Value& kept) {
    const bool whole = kept["content"].isText() && kept["sendTime"].isText() && kept["nFlag"].isNumber() &&
                       kept["isRecv"].isNumber();
    if (!whole) return {};
    return PrivateMsg{
        kept["content"].text(), kept["sendTime"].text(), kept["nFlag"].integer(), kept["isRecv"].integer()};
}

std::optional<Friend> partnerOf(const Value& kept) {
    const bool whole = kept["playerID"].isNumber() && kept["dispname"].isText() && kept["captainKID"].isNumber() &&
                       kept["chatLog"].isList();
    if (!whole) return {};
    std::optional<Friend> partner =
        Friend::read({{"PlayerID", kept["playerID"]}, {"DispName", kept["dispname"]}, {"CHeroID", kept["captainKID"]}});
    if (!partner) return {};
    for (const Value& message : kept["chatLog"].items()) {
        std::optional<PrivateMsg> one = messageOf(message);
        if (!one) return {};
        partner->chatLog.push_back(std::move(*one));
    }
    return partner;
}

}  // namespace

const Friend* Conversations::find(PlayerId partner) const {
    const auto found = all_.find(partner);
    return found == all_.end() ? nullptr : &found->second;
}

/// Gives the conversation with that player, who may have another name or hero than before.
Friend& Conversations::with(const Friend& partner) {
    Friend& known = all_.try_emplace(partner.playerID, Friend{.playerID = partner.playerID}).first->second;
    known.dispname = partner.dispname;
    known.captainKID = partner.captainKID;
    return known;
}

void Conversations::add(const Friend& partner, PrivateMsg message) {
    merge(partner.playerID);
    with(partner).chatLog.push_back(std::move(message));
}

void Conversations::hold(const Friend& sender, PrivateMsg message) {
    held_[sender.playerID].push_back(std::move(message));
    with(sender).isShowGreen = true;
}

void Conversations::holdAll(const Friend& sender, std::vector<PrivateMsg> messages) {
    std::vector<PrivateMsg>& held = held_[sender.playerID];
    // What the server doesn't tell again has come since.
    for (PrivateMsg& later : newOnes(held, messages)) messages.push_back(std::move(later));
    held = std::move(messages);
    with(sender).isShowGreen = true;
}

bool Conversations::merge(PlayerId partner) {
    const auto held = held_.find(partner);
    if (held == held_.end()) return false;
    std::vector<PrivateMsg>& log = all_.at(partner).chatLog;
    const std::vector<PrivateMsg> fresh = newOnes(held->second, log);
    log.insert(log.end(), fresh.begin(), fresh.end());
    held_.erase(held);
    return !fresh.empty();
}

void Conversations::forgetHeld(const std::function<bool(PlayerId)>& known) {
    for (auto held = held_.begin(); held != held_.end();) {
        const PlayerId sender = held->first;
        if (known(sender)) {
            ++held;
            continue;
        }
        held = held_.erase(held);
        all_.at(sender).chatLog.empty() ? void(all_.erase(sender)) : mark(sender, false);
    }
}

void Conversations::mark(PlayerId partner, bool unread) {
    const auto found = all_.find(partner);
    if (found != all_.end()) found->second.isShowGreen = unread;
}

std::string Conversations::write() const {
    Value file = Value::list();
    for (const auto& [id, partner] : all_) {
        const std::vector<PrivateMsg>& log = partner.chatLog;
        Value last = Value::list();
        for (std::size_t i = log.size() - std::min(log.size(), kMostKept); i < log.size(); ++i)
            last.push(toValue(log[i]));
        file.push({{"playerID", id},
                   {"dispname", partner.dispname},
                   {"captainKID", partner.captainKID},
                   {"chatLog", last}});
    }
    return file.json();
}

bool Conversations::read(std::string_view file) {
    const std::optional<Value> kept = Value::parse(file);
    if (!kept || !kept->isList()) return false;
    std::map<PlayerId, Friend> whole;
    for (const Value& entry : kept->items()) {
        std::optional<Friend> partner = partnerOf(entry);
        if (!partner) return false;
        whole[partner->playerID] = std::move(*partner);
    }
    all_ = std::move(whole);
    return true;
}
