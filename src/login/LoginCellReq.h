#pragma once

#include "base/Owner.h"
#include "base/Value.h"

#include <functional>
#include <string>

/// Sends the requests of the log-in, and tells the player what went wrong.
namespace LoginCellReq {

/// The functions that hear how a request ended.
struct Callbacks {
    std::function<void(const Value& reply)> success;
    std::function<void()> netFail, jsonFail;         // no reply has come, or one that can't be read
    std::function<void(const Value& reply)> fbFail;  // the user centre has refused
};

/// Asks the user centre, and calls exactly one of the callbacks. The request ends with its owner.
void request(const Value& fields, const std::string& url, const std::string& name, Owner& owner, Callbacks callbacks);
/// Asks the game server. The reply goes to the handler that is registered for it.
void serverRequest(int messageId, const Value& fields, const std::string& name);
/// Asks the player whether to begin the log-in again. If not, the game ends.
void askToRetry(const std::string& text);

}  // namespace LoginCellReq
