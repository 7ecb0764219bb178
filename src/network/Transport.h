#pragma once

#include "base/Value.h"
#include "messages/Wire.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

/// One attempt to reach a server, and the connection that comes of it. Whatever happens on it waits until the main
/// thread collects it. Gone, it has hung up.
class Transport {
public:
    struct Event {
        enum class Kind { Connected, Failed, Lost, Message } kind;
        std::string reason;  // of a failure
        wire::Message message;
        std::optional<Value> data;  // nothing when the message's text is no JSON
    };

    virtual ~Transport() = default;
    virtual void send(std::string bytes) = 0;
    virtual std::vector<Event> collect() = 0;
    /// How many bytes have come, whole messages or not: the sign of life.
    virtual std::uint64_t heard() const = 0;
};

using TransportMaker = std::function<std::unique_ptr<Transport>(const std::string& ip, int port)>;

/// Connects over the net. All sockets are served, and all JSON is read, on one thread of their own.
std::unique_ptr<Transport> connectTcp(const std::string& ip, int port);
/// Connects to a server inside this process. What it says is there at the next collect.
TransportMaker connectInside(wire::Server& server);
