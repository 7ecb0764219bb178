#pragma once

#include "base/Owner.h"
#include "base/Value.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// Asks the user centre, the service beside the game servers that knows accounts, servers, versions and notices. The
/// `..._URL` settings of the configuration hold its addresses.
namespace UserCenterRequest {

struct Answer {
    int error = 0;               // 0 when a reply came; 7 without a connection, 12 and 28 after a time-out
    std::optional<Value> reply;  // nothing when it isn't a JSON object

    /// True when the reply's `result` says success. A few endpoints answer in other ways.
    bool ok() const { return reply && (*reply)["result"].integer() == 1; }
};

/// Sends the fields that have a value, and calls `done` with the answer.
Handle send(const std::string& url, const Value& fields, Owner& owner, std::function<void(const Answer&)> done,
            double timeout = 15);

/// Gives the signature that proves that a request comes from the game. The fields must stand in the order that the user
/// centre expects, and have their names without a prefix such as "uc_".
std::string sign(const std::vector<std::pair<std::string_view, Value>>& fields);

/// Writes the fields for the log, without passwords, tokens and sign-on ids.
std::string forLog(const Value& fields);

}  // namespace UserCenterRequest
