// The world's chat. Each game server has its own.

#include "base/Clock.h"
#include "base/Text.h"
#include "db/DB.h"
#include "localworld/Daily.h"
#include "localworld/Handlers.h"
#include "localworld/Invitations.h"
#include "localworld/Neighbours.h"
#include "localworld/People.h"
#include "localworld/Tasks.h"
#include "localworld/Texts.h"
#include "messages/Constants.h"

#include <fmt/format.h>

#include <algorithm>

namespace localworld {

namespace {

constexpr int kWorldChannel = 1;
constexpr std::size_t kMostKept = 100, kMostTold = 50;
constexpr double kPause = 8;           // seconds after which a neighbour says something
constexpr double kMostMissed = 8 * 6;  // of a longer silence, the neighbours fill only the end
constexpr double kShortestPause = 10;  // between two lines of one player

constexpr Words kTalk[] = {
    {"嘘，那条龙睁开了一只眼睛。", "Shh. The dragon has one eye open."},
    {"空着肚子可不能打仗，汤好了！", "Nobody fights on an empty stomach. Soup is ready!"},
    {"四十位英雄正在收拾行李，干得漂亮！", "Forty heroes are packing their bags. Well done!"},
    {"大家好！我点了一盏灯，可以吗？", "Hello! I lit a lamp. I hope that was all right?"},
    {"刚才那道光是你吗？我在月亮上都看见了！", "That was YOU? I saw it from the moon!"},
    {"荣誉图腾第十二层，有人一起吗？", "Totem Tower, floor 12. Who's coming?"},
    {"求教：火焰符文配谁最好？", "Which hero goes best with a Fire rune?"},
    {"抽到新英雄了，手都在抖！", "I drew a new hero. My hands are shaking!"},
    {"铁匠铺今天的炉火真旺。", "The Smithy is roaring hot today."},
    {"谁送我点体力，就差一场了！", "One more fight! Can anybody spare some stamina?"},
    {"灵魂之树又开花了，好香。", "The Soul Tree is in bloom again. Smell that!"},
    {"竞技场见，我不会手软的。", "See you in the Arena. I won't go easy on you."},
    {"刚来的朋友，我的邀请码是{}！", "New here? My invitation code is {}!"},
};

std::string keyOf(const Player& player) {
    return fmt::format("Chat{}", player.zone());
}

std::string clockAt(double moment) {
    const timing::Date date = timing::date(moment);
    return fmt::format("{:02}:{:02}", date.hour, date.minute);
}

/// Adds a line. The first serial of a world comes from the clock, so that it lies above those that a client may have
/// kept from an earlier one.
void say(Value& chat, const Person& who, const std::string& content, double moment) {
    const int serial = std::max(chat["Last"].integer() + 1, chat.has("Last") ? 0 : static_cast<int>(moment));
    Value::List lines = chat["Lines"].items();
    lines.push_back({{"ChannelID", kWorldChannel},
                     {"ChatSN", serial},
                     {"PlayerID", who.id},
                     {"MHeroID", who.captain},
                     {"Level", who.level},
                     {"DispName", who.name},
                     {"VipLvl", who.vip},
                     {"Content", content},
                     {"ChatTime", clockAt(moment)}});
    if (lines.size() > kMostKept) lines.erase(lines.begin());
    chat.set("Last", serial).set("At", moment).set("Lines", Value(std::move(lines)));
}

int chatLevel() {
    return DB::getTable("commonprop")[1]["ChatLevel"].integer();
}

/// The neighbours whose level lets them speak.
std::vector<int> speakers(const World& world) {
    std::vector<int> ids;
    for (const Neighbour& one : neighbours(world))
        if (one.level >= chatLevel()) ids.push_back(one.id);
    return ids;
}

/// Lets the neighbours fill the silence since the last line.
void chatter(World& world, const Player& player, Value& chat) {
    const double now = timing::calendar();
    const std::vector<int> all = speakers(world);
    if (all.empty()) return;
    for (double at = std::max(chat["At"].number() + kPause, now - kMostMissed); at <= now; at += kPause) {
        const auto number = static_cast<std::size_t>(chat["Spoken"].integer());
        const auto speaker = findPerson(world, player, all[number * 131 % all.size()]);
        const std::string words = said(world, kTalk[number % std::size(kTalk)]);
        if (speaker) say(chat, *speaker, replaced(words, "{}", invitationCode(speaker->id)), at);
        chat.set("Spoken", number + 1);
    }
}

/// The lines that the client doesn't have yet.
Value linesAfter(const Value& chat, int serial) {
    Value::List lines = chat["Lines"].items();
    std::erase_if(lines, [serial](const Value& line) { return line["ChatSN"].integer() <= serial; });
    if (lines.size() > kMostTold) lines.erase(lines.begin(), lines.end() - kMostTold);
    return {{"ChatNum", lines.size()}, {"ChatLst", Value(std::move(lines))}};
}

}  // namespace

ANSWER(msgid_P_GETCHATLIST_REQ) {
    Value chat = request.world.shared(keyOf(player));
    chatter(request.world, player, chat);
    request.world.setShared(keyOf(player), chat);
    return linesAfter(chat, request["CurrMaxSN"].integer());
}

ANSWER(msgid_P_CHAT_REQ) {
    const std::string content = request["Content"].text();
    if (player["Level"].integer() < chatLevel()) return refusal(errcode::say_level_not_enough);
    if (const int fault = faultOfLine(content)) return refusal(fault);
    const double now = timing::calendar();
    if (now - player["SaidAt"].number() < kShortestPause) return refusal(errcode::say_too_fast);
    const auto speaker = findPerson(request.world, player, player.id);
    if (!speaker) return refusal(errcode::player_not_exist);
    Value chat = request.world.shared(keyOf(player));
    say(chat, *speaker, content, now);
    request.world.setShared(keyOf(player), chat);
    player.set("SaidAt", now);
    did(player, G_DEF::ETT_Chat);
    return linesAfter(chat, request["CurrMaxSN"].integer());
}

}  // namespace localworld
