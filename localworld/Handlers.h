#pragma once

#include "localworld/World.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"

#include <functional>

namespace localworld {

struct Request {
    int id;
    const Value& data;
    World& world;
    bool granted = false;  // set for the functions of AFTERWARDS: the request wasn't refused

    const Value& operator[](std::string_view key) const { return data[key]; }
};

/// Makes the reply to a request. Each feature has a file with its handlers, written like this:
///
///     ANSWER(msgid_P_SELLITEM_REQ) {
///         const int item = request["ItemID"].integer(), count = request["SellNum"].integer();
///         if (const int missing = take(player, {{Kind::Item, count, item}})) return refusal(missing);
///         grant(player, {{Kind::Coin, count * priceOf(item)}});
///         return {{"ItemID", item}, {"Num", owned(player, Kind::Item, item)}, {"CurCoin", player["Coin"]}};
///     }
///
/// A reply without `ErrCode` tells a success. Rewards.h, Heroes.h and Lineups.h write the parts that many replies
/// share; Prizes.h reads rewards from tables, Progress.h tells what rose, and Daily.h counts what a day allows.
using Handler = Value (*)(const Request& request, Player& player);

Value refusal(int errorCode);

/// Gives nullptr for a request that no feature answers.
Handler findHandler(int requestId);
int addHandler(int requestId, Handler handler);

using Round = void (*)(World& world);
int addRound(double seconds, Round round);
/// Runs the rounds that are due, and saves what they changed. The game servers call it many times a second.
void goRounds(World& world);

using Sequel = void (*)(const Request& request, Player& player);
int addSequel(Sequel sequel);
/// Runs all sequels of a request that was just answered.
void goOnAfter(const Request& request, Player& player);

#define ANSWER(request_id)                                                             \
    static Value answer_##request_id(const Request& request, Player& player);          \
    static const int added_##request_id = addHandler(request_id, answer_##request_id); \
    static Value answer_##request_id([[maybe_unused]] const Request& request, [[maybe_unused]] Player& player)

/// Runs a function every few seconds, for all players together. What it tells them goes out at once. After a long pause
/// it runs once, not once for each missed time.
///
///     EVERY(5, speak) {
///         for (Player* player : world.present()) player->tell(msgid_P_OPBOSSMAPPLAYERSPEAK_NTF, {...});
///     }
#define EVERY(seconds, name)                                 \
    static void name(World& world);                          \
    static const int round_##name = addRound(seconds, name); \
    static void name([[maybe_unused]] World& world)

/// Runs a function after each answer to a player, to tell him what has come of what he did.
///
///     AFTERWARDS(payGuideTasks) { player.tell(msgid_P_TASK_GUIDE_NTF, {...}); }
#define AFTERWARDS(name)                                      \
    static void name(const Request& request, Player& player); \
    static const int sequel_##name = addSequel(name);         \
    static void name([[maybe_unused]] const Request& request, Player& player)

}  // namespace localworld
