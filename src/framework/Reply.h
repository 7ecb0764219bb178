#pragma once

#include "base/Value.h"

#include <algorithm>
#include <climits>
#include <functional>
#include <string>

/// A message of the game server, decoded.
struct Reply {
    int session = 0, serial = 0, id = 0;
    std::string text;  // as received
    Value data;

    int errCode() const { return data["ErrCode"].integer(); }
    bool ok() const { return errCode() == 0; }
    const Value& operator[](std::string_view key) const { return data[key]; }
};

using ReplyHandler = std::function<void(const Reply&)>;

/// Gives the entries of a list whose length a reply tells beside it: `counted(reply["HeroLst"], reply["HeroNum"])`.
/// There are never more than really came, whatever the length says. Without a length these are all.
inline Value::List counted(const Value& list, const Value& length) {
    Value::List entries = list.items();
    const auto most = std::max(length.integer(INT_MAX), 0);
    if (entries.size() > static_cast<std::size_t>(most)) entries.resize(static_cast<std::size_t>(most));
    return entries;
}
