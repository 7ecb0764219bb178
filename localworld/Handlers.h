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

    const Value& operator[](std::string_view key) const { return data[key]; }
};

/// What the game server does on each request. A feature has a file of its own with its handlers:
///
///     ANSWER(msgid_P_SELLITEM_REQ) {
///         const int item = request["ItemID"].integer(), count = request["SellNum"].integer();
///         if (const int missing = take(player, {{Kind::Item, count, item}})) return refusal(missing);
///         grant(player, {{Kind::Coin, count * priceOf(item)}});
///         return {{"ItemID", item}, {"Num", owned(player, Kind::Item, item)}, {"CurCoin", player["Coin"]}};
///     }
///
/// A reply without an error code is a success.
using Handler = Value (*)(const Request& request, Player& player);

Value refusal(int errorCode);

/// Nothing for a request that no feature has taken.
Handler findHandler(int requestId);
int addHandler(int requestId, Handler handler);

using Round = void (*)(World& world);
int addRound(double seconds, Round round);
/// Runs what is due by the clock, and says whether anything was. The game servers call it many times a second.
bool goRounds(World& world);

#define ANSWER(request_id)                                                             \
    static Value answer_##request_id(const Request& request, Player& player);          \
    static const int added_##request_id = addHandler(request_id, answer_##request_id); \
    static Value answer_##request_id([[maybe_unused]] const Request& request, [[maybe_unused]] Player& player)

/// What happens every few seconds for all players together. Its news goes out at once. After a long pause it happens
/// once.
///
///     EVERY(5, speak) {
///         for (Player* player : world.present()) player->tell(msgid_P_OPBOSSMAPPLAYERSPEAK_NTF, {...});
///     }
#define EVERY(seconds, name)                                 \
    static void name(World& world);                          \
    static const int round_##name = addRound(seconds, name); \
    static void name([[maybe_unused]] World& world)

}  // namespace localworld
