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
///         if (player["Goods"][request["ID"].text()].integer() < 1) return refusal(errcode::goods_not_enough);
///         ...
///         return {{"CurCoin", player["Coin"]}};
///     }
///
/// A reply without an error code is a success.
using Handler = Value (*)(const Request& request, Player& player);

Value refusal(int errorCode);

/// Nothing for a request that no feature has taken.
Handler findHandler(int requestId);
int addHandler(int requestId, Handler handler);

#define ANSWER(request_id)                                                             \
    static Value answer_##request_id(const Request& request, Player& player);          \
    static const int added_##request_id = addHandler(request_id, answer_##request_id); \
    static Value answer_##request_id([[maybe_unused]] const Request& request, [[maybe_unused]] Player& player)

}  // namespace localworld
