#pragma once

#include "base/Value.h"
#include "messages/Wire.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

/// One attempt to reach a server, and the connection that comes of it. What happens on it is kept until the main thread
/// collects it. Its destructor hangs up.
class Transport {
public:
    struct Event {
        enum class Kind { Connected, Failed, Lost, Message } kind;
        std::string reason;  // of a failure
        wire::Message message;
        std::optional<Value> data;  // empty when the message's text is no JSON
    };

    virtual ~Transport() = default;
    virtual void send(std::string bytes) = 0;
    virtual std::vector<Event> collect() = 0;
    /// The number of bytes that have come so far. It grows as long as the server is alive.
    virtual std::uint64_t heard() const = 0;
};

using TransportMaker = std::function<std::unique_ptr<Transport>(const std::string& ip, int port)>;

/// Connects over the net. One thread of its own serves all sockets and reads their JSON.
std::unique_ptr<Transport> connectTcp(const std::string& ip, int port);
/// Connects to a server inside this process. Its answers can be collected at once.
TransportMaker connectInside(wire::Server& server);
