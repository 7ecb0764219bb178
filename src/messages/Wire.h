#pragma once

#include <cstddef>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

/// How the client and the game server write messages to each other: a length, the message's number, a serial, then
/// its JSON text. The three numbers have 32 bits, the high byte first; the length counts what follows it.
namespace wire {

inline constexpr std::size_t kLongestText = 4 * 1024 * 1024;

struct Message {
    int id = 0, serial = 0;
    std::string text;
};

/// The text must not be longer than kLongestText.
std::string pack(int id, int serial, std::string_view text);

/// Puts messages together from bytes, however they were cut on the way.
class Reader {
public:
    /// Adds the messages that have become whole. False when the bytes can't be messages: the connection is spoilt.
    bool read(std::string_view bytes, std::vector<Message>& whole);

private:
    std::string rest_;
};

/// A game server as its connections see it. TCP carries the bytes, or a call inside the same process.
class Server {
public:
    struct Line {
        std::function<void(std::string bytes)> send;
        std::function<void()> hangUp;
    };

    virtual ~Server() = default;
    /// The line is good until `disconnected`, which isn't called for those that the server hung up itself.
    virtual void connected(int client, Line line) = 0;
    virtual void received(int client, std::string_view bytes) = 0;
    virtual void disconnected(int client) = 0;
    /// Comes many times a second, for what is due by the clock.
    virtual void tick() {}
};

}  // namespace wire
