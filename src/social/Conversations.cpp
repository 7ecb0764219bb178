#include "social/Conversations.h"

#include <algorithm>
#include <optional>

namespace {

constexpr std::size_t kMostKept = 50;

/// Compares two messages. Whether they were read doesn't count.
bool isSame(const PrivateMsg& one, const PrivateMsg& other) {
    return one.isRecv == other.isRecv && one.sendTime == other.sendTime && one.content == other.content;
}

/// Puts the messages into the log that it doesn't have yet, and says whether there were any. Each stands before the
/// next message that both have, because the log may have lost its older ones. What was sent twice has to be there
/// twice.
bool putInto(std::vector<PrivateMsg>& log, const std::vector<PrivateMsg>& messages) {
    bool any = false;
    std::size_t place = log.size();
    std::vector<bool> matched(log.size());
    for (auto message = messages.rbegin(); message != messages.rend(); ++message) {
        std::size_t same = log.size();
        while (same > 0 && (matched[same - 1] || !isSame(log[same - 1], *message))) --same;
        if (same > 0) {
            place = std::min(place, same - 1);
            matched[same - 1] = true;
            continue;
        }
        log.insert(log.begin() + static_cast<std::ptrdiff_t>(place), *message);
        matched.insert(matched.begin() + static_cast<std::ptrdiff_t>(place), true);
        any = true;
    }
    return any;
}

Value toValue(const PrivateMsg& message) {
    return {{"content", message.content},
            {"sendTime", message.sendTime},
            {"nFlag", message.nFlag},
            {"isRecv", message.isRecv}};
}

std::optional<PrivateMsg> messageOf(const Value& kept) {
    const bool whole =
        kept["content"].isText() && kept["sendTime"].isText() && kept["nFlag"].isNumber() && kept["isRecv"].isNumber();
    if (!whole) return {};
    return PrivateMsg{kept["content"].text(), kept["sendTime"].text(), kept["nFlag"].integer(),
                      kept["isRecv"].integer()};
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
    putInto(messages, held);  // adds what has come since the server made its list
    held = std::move(messages);
    with(sender).isShowGreen = true;
}

bool Conversations::merge(PlayerId partner) {
    const auto held = held_.find(partner);
    if (held == held_.end()) return false;
    const bool fresh = putInto(all_.at(partner).chatLog, held->second);
    held_.erase(held);
    return fresh;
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
        file.push(
            {{"playerID", id}, {"dispname", partner.dispname}, {"captainKID", partner.captainKID}, {"chatLog", last}});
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
