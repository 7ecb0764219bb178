#pragma once

#include "base/Value.h"

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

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

/// Posted when the answer to a request has been handled, whatever it said.
struct AnsweredEvent {
    int messageId = 0;  // of the answer
};

/// The entries of a list, as many as the reply counts, but never more than arrived. Without a count these are all. They
/// stand in the reply, so they live as long as that.
inline std::span<const Value> entriesOf(const Value& reply, std::string_view list, std::string_view count) {
    const Value::List& entries = reply[list].items();
    const auto arrived = static_cast<int>(entries.size());
    return std::span(entries).first(static_cast<std::size_t>(reply[count].within(0, arrived, arrived)));
}

/// The entries of a list, decoded: `readList<HeroRecord>(reply.data, "HeroLst", "HeroNum")`.
template <class Record>
std::vector<Record> readList(const Value& reply, std::string_view list, std::string_view count) {
    std::vector<Record> records;
    for (const Value& entry : entriesOf(reply, list, count)) records.push_back(Record::read(entry));
    return records;
}
