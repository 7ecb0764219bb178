#pragma once

#include "base/Value.h"

#include <functional>
#include <string>

/// A message of the game server, decoded. One that didn't decode, or an answer without its error code, never gets here.
struct Reply {
    int session = 0, serial = 0, id = 0;
    std::string text;  // as received
    Value data;

    int errCode() const { return data["ErrCode"].integer(); }
    bool ok() const { return errCode() == 0; }
    const Value& operator[](std::string_view key) const { return data[key]; }
};

using ReplyHandler = std::function<void(const Reply&)>;
