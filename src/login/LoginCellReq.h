#pragma once

#include "base/Owner.h"
#include "base/Value.h"

#include <functional>
#include <string>

/// Sends the requests of the log-in and tells the player what went wrong. Each request reports to its own callbacks,
/// to exactly one of them.
namespace LoginCellReq {

struct Callbacks {
    std::function<void(const Value& reply)> success;
    std::function<void()> netFail, jsonFail;
    std::function<void(const Value& reply)> fbFail;  // the user centre refused
};

/// To the user centre. The request ends with its owner.
void request(const Value& fields, const std::string& url, const std::string& name, Owner& owner, Callbacks callbacks);
/// To the game server; a message handler takes the reply.
void serverRequest(int messageId, const Value& fields, const std::string& name);
/// The log-in can't go on: from its beginning again, or out of the game.
void askToRetry(const std::string& text);

}  // namespace LoginCellReq
