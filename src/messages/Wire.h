#pragma once

#include <cstddef>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

/// The form of messages between the client and the game server: a length, the message's number, a serial number, and
/// the JSON text. The three numbers have 32 bits, with the high byte first. The length counts everything that follows
/// it. A reply has the serial number of its request.
namespace wire {

inline constexpr std::size_t kLongestText = 4 * 1024 * 1024;

struct Message {
    int id = 0, serial = 0;
    std::string text;
};

/// Writes a message. Its text must not be longer than kLongestText.
std::string pack(int id, int serial, std::string_view text);

/// Puts messages together again from received bytes, wherever the network has cut them.
class Reader {
public:
    Reader() = default;
    /// Reads only messages whose text isn't longer than that.
    explicit Reader(std::size_t longestText) : longest_(longestText) {}
    /// Takes more bytes, and adds each message that is now complete to `whole`. Gives false when the bytes can't be
    /// messages; the connection can't be used any more then.
    bool read(std::string_view bytes, std::vector<Message>& whole);

private:
    std::size_t longest_ = kLongestText;
    std::string rest_;
};

/// A game server as its connections see it. The bytes come through TCP, or through calls inside one process.
class Server {
public:
    struct Line {
        std::function<void(std::string bytes)> send;
        std::function<void()> hangUp;
    };

    virtual ~Server() = default;
    /// A client has connected. `line` may be used until `disconnected` is called, or until the server has hung up
    /// itself.
    virtual void connected(int client, Line line) = 0;
    virtual void received(int client, std::string_view bytes) = 0;
    virtual void disconnected(int client) = 0;
    /// Is called many times a second, for everything that depends on the time.
    virtual void tick() {}
};

}  // namespace wire
