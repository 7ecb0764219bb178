#pragma once

#include "localworld/World.h"
#include "messages/Wire.h"

#include <map>
#include <set>
#include <string>

namespace localworld {

/// Lets players in and answers their requests. An account that is signed on gets its own players and no others. When a
/// player logs in a second time, his first connection is closed.
class GameServer : public wire::Server {
public:
    /// The server lets in only players that were made on the server of the same number.
    explicit GameServer(World& world, int zone = 1);
    ~GameServer() override;

    /// Faults of the net, which tests of the client switch on.
    struct Faults {
        bool drop = false;                               // every message to the clients gets lost
        double delay = 0;                                // every message arrives so many seconds late
        bool cut = false;                                // the connection breaks in the middle of the next message
        std::function<Value(const Value& message)> lie;  // gives what arrives in the place of each message
    };
    Faults faults;
    /// Breaks all connections. Clients can connect again at once.
    void cutAll();
    /// Called with every request except heartbeats, for tests that check what the client sends.
    std::function<void(int requestId, const Value& request)> watch;

    void connected(int client, Line line) override;
    void received(int client, std::string_view bytes) override;
    void disconnected(int client) override;
    void tick() override;

private:
    static constexpr std::size_t kLongestRequest = 64 << 10;

    struct Client {
        Line line;
        wire::Reader reader{kLongestRequest};
        int player = 0;
    };
    struct Delayed {
        double due;
        int client;
        std::string bytes;
    };

    void handle(int client, const wire::Message& message);
    Value answer(int client, int requestId, const Value& request);
    bool isHere(const Player& player) const { return player.zone() == zone_; }
    /// True when the request holds the sign-on id of the account that it names.
    bool isSignedOn(const Value& request) const;
    Value listPlayers(const Value& request) const;
    Value enter(int client, const Value& request);
    Value reconnect(int client, const Value& request);
    void occupy(int client, Player& player, bool tellOther);
    void seat(int client, int player);
    void noticePresence(int player);
    std::vector<int> clientsOf(int player) const;
    void goOn();
    void tellNews();
    void say(int client, int messageId, int serial, const Value& message);
    void deliver(int client, std::string bytes);
    void hangUp(int client);

    World& world_;
    const int zone_;
    std::map<int, Client> clients_;
    std::vector<Delayed> delayed_;
    std::set<int> unanswered_;  // requests that the log has told of
};

}  // namespace localworld
