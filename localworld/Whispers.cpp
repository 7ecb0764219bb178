// Private messages, and what the neighbours write and give.

#include "base/Clock.h"
#include "db/DB.h"
#include "localworld/Handlers.h"
#include "localworld/Mail.h"
#include "localworld/NeighbourDeeds.h"
#include "localworld/Neighbours.h"
#include "localworld/People.h"
#include "localworld/Texts.h"

#include <fmt/format.h>

#include <algorithm>

namespace localworld {

namespace {

constexpr std::size_t kMostWaiting = 200;  // messages to somebody who doesn't read them
constexpr std::size_t kMostKnown = 50;     // numbers of messages that are remembered for each sender
constexpr const char* kTaken = "WhispersTaken";
constexpr double kThinks = 3;  // seconds until a neighbour does something

constexpr Words kGreetings[] = {
    {"你好！一起冒险吧。", "Hello! Let's have an adventure."},
    {"终于有人加我啦，太开心了！", "A new friend! That makes my day."},
    {"听说你的英雄很厉害，改天教教我。", "Your heroes are famous. Will you teach me one day?"},
    {"欢迎欢迎！体力不够就说一声。", "Welcome! Tell me when you run short of stamina."},
};
constexpr Words kAnswers[] = {
    {"哈哈，说得对！", "Ha, you're right!"},
    {"我正在打副本，等我一会儿。", "I'm in the middle of a stage. Give me a minute."},
    {"那条龙今天又睡着了。", "The dragon has fallen asleep again."},
    {"先把队长的装备强化一下，会好很多。", "Strengthen your captain's gear first. It helps a lot."},
    {"真的吗？我也想去看看！", "Really? I want to see that, too!"},
    {"晚上一起打魔王吧。", "Shall we face the demon lord tonight?"},
};

/// Each neighbour begins somewhere else and then says one line after the other.
template <std::size_t N>
std::string lineOf(const World& world, const Words (&lines)[N], int neighbour, int number) {
    return said(world, lines[static_cast<std::size_t>(neighbour + number) % N]);
}

/// A text for each moment. Two messages never share one, so that a client can tell them apart.
std::string stamp(Player& to) {
    const timing::Date now = timing::date();
    return fmt::format("{}-{:02}-{:02} {:02}:{:02}:{:02} #{}", now.year, now.month, now.day, now.hour, now.minute,
                       now.second, to.add("LastWhisper", 1));
}

/// A client that has lost the answer to a message sends it again, with the same number.
bool wasTaken(const Player& player, const Value& number) {
    const Value::List& taken = player[kTaken].items();
    return std::ranges::find(taken, number) != taken.end();
}

void remember(Player& player, const Value& number) {
    if (!number.isNumber()) return;
    Value::List taken = player[kTaken].items();
    taken.push_back(number);
    if (taken.size() > kMostKnown) taken.erase(taken.begin());
    player.set(kTaken, Value(std::move(taken)));
}

/// Only friends and applicants can be read. What a stranger wrote would keep its mark for ever.
bool knows(const Player& player, int other) {
    const Relation relation = relationTo(player, other);
    return relation == Relation::Friend || relation == Relation::Applicant;
}

void act(World& world, Player& player, NeighbourDeed deed, const Neighbour& neighbour) {
    const int number = static_cast<int>(player.add("Answers", 1));
    const auto person = findPerson(world, player, neighbour.id);
    if (deed == NeighbourDeed::Welcome && person)
        player.tell(msgid_P_FRIEND_APPLY_PASS_NTF, {{"PassNtf", personEntry(player, *person)}});
    if (deed == NeighbourDeed::GiveBack) return sendStamina(world, player, neighbour.name);
    const bool answers = deed == NeighbourDeed::Answer;
    whisper(world, player, neighbour.id,
            answers ? lineOf(world, kAnswers, neighbour.id, number) : lineOf(world, kGreetings, neighbour.id, number));
}

}  // namespace

void plan(Player& player, NeighbourDeed deed, int neighbour) {
    Value planned = player["Planned"];
    const auto isThis = [&](const Value& one) {
        return one["Deed"] == Value(deed) && one["Neighbour"].integer() == neighbour;
    };
    if (std::ranges::any_of(planned.items(), isThis)) return;
    player.set("Planned",
               planned.push({{"At", timing::calendar() + kThinks}, {"Deed", deed}, {"Neighbour", neighbour}}));
}

EVERY(1, doWhatIsPlanned) {
    for (Player* player : world.present()) {
        const Value planned = player->operator[]("Planned");
        if (planned.empty() || planned[0]["At"].number() > timing::calendar()) continue;
        Value::List later = planned.items();
        later.erase(later.begin());
        player->set("Planned", Value(std::move(later)));
        if (const Neighbour* neighbour = findNeighbour(world, planned[0]["Neighbour"].integer()))
            act(world, *player, static_cast<NeighbourDeed>(planned[0]["Deed"].integer()), *neighbour);
    }
}

void whisper(World& world, Player& to, int from, const std::string& content) {
    const auto sender = findPerson(world, to, from);
    if (!sender || !knows(to, from)) return;
    const Value message{{"Content", content}, {"SendTime", stamp(to)}};
    Value::List waiting = to["Whispers"].items();
    waiting.push_back({{"PlayerID", from}, {"PrivMsg", message}});
    if (waiting.size() > kMostWaiting) waiting.erase(waiting.begin());
    to.set("Whispers", Value(std::move(waiting)));
    Value news = personEntry(to, *sender);
    to.tell(msgid_P_PRIV_MSG_NTF, news.set("PrivMsg", message));
}

void sendStamina(const World& world, Player& to, const std::string& from) {
    const int points = DB::getTable("commonprop")[1]["PresentPhyOnceNum"].integer();
    sendMail(to, {.title = said(world, "体力礼物", "A gift of stamina"),
                  .content = said(world, "路还很长，喝一口再走吧！", "The road is long. Have a sip before you go on!"),
                  .from = from,
                  .rewards = {{Kind::PhyStrength, points}},
                  .fromFriend = true});
}

ANSWER(msgid_P_SEND_PRIV_MSG_REQ) {
    const int id = request["PlayerID"].integer();
    const std::string content = request["Content"].text();
    const Value& number = request["TransID"];
    if (wasTaken(player, number)) return {};
    if (!knows(player, id)) return refusal(errcode::friend_not_exist);
    if (const int fault = faultOfLine(content)) return refusal(fault);
    if (findNeighbour(request.world, id)) {
        remember(player, number);
        plan(player, NeighbourDeed::Answer, id);
        return {};
    }
    const auto other = request.world.players.find(id);
    if (other == request.world.players.end()) return refusal(errcode::player_not_exist);
    if (isIn(other->second, "Blacklist", player.id)) return refusal(errcode::friend_in_blacklist);
    if (!knows(other->second, player.id)) return refusal(errcode::friend_not_exist);
    remember(player, number);
    whisper(request.world, other->second, player.id, content);
    return {};
}

/// Tells all messages that the player hasn't read yet, by their senders.
ANSWER(msgid_P_GET_OFLMSG_LST_REQ) {
    std::vector<std::pair<int, Value>> senders;
    for (const Value& waiting : player["Whispers"].items()) {
        const int id = waiting["PlayerID"].integer();
        if (!knows(player, id)) continue;  // they have parted since
        auto known = std::ranges::find_if(senders, [id](auto& one) { return one.first == id; });
        if (known == senders.end()) known = senders.insert(known, {id, Value::list()});
        known->second.push(waiting["PrivMsg"]);
    }
    Value list = Value::list();
    for (const auto& [id, messages] : senders)
        if (const auto sender = findPerson(request.world, player, id))
            list.push(personEntry(player, *sender).set("PrivMsg", messages).set("MsgLst", messages));
    return {{"PlayerNum", list.size()}, {"SenderLst", list}};
}

/// The player has read what that one wrote.
ANSWER(msgid_P_STOP_PUSH_REQ) {
    Value::List waiting = player["Whispers"].items();
    const Value& sender = request["PlayerID"];
    if (std::erase_if(waiting, [&](const Value& one) { return one["PlayerID"] == sender; }) > 0)
        player.set("Whispers", Value(std::move(waiting)));
    return {};
}

}  // namespace localworld
