#pragma once

#include "base/Owner.h"
#include "base/Value.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// How anything is asked of the user centre, the service beside the game servers that knows accounts, servers, versions
/// and notices. Which address: the `..._URL` of the configuration.
namespace UserCenterRequest {

struct Answer {
    int error = 0;               // of the transfer: 7 no connection, 12 and 28 time-outs; 0 when it arrived
    std::optional<Value> reply;  // nothing when it is no JSON object

    /// Most replies say so; a few have a status of their own.
    bool ok() const { return reply && (*reply)["result"].integer() == 1; }
};

/// Fields without a value are left out.
Handle send(const std::string& url, const Value& fields, Owner& owner, std::function<void(const Answer&)> done,
            double timeout = 15);

/// What proves that a request comes from the game. Plain names, in the order that the user centre expects.
std::string sign(const std::vector<std::pair<std::string_view, Value>>& fields);

/// The fields for the log, without passwords, tokens and sign-on ids.
std::string forLog(const Value& fields);

}  // namespace UserCenterRequest
