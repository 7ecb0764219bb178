#pragma once

#include "localworld/World.h"
#include "messages/Wire.h"

#include <map>
#include <string>

namespace localworld {

/// Lets players in and answers their requests. Only who is signed on gets a player, and only his own; a second log-in
/// of a player sends the first one away.
class GameServer : public wire::Server {
public:
    /// Players belong to the server of that number alone.
    explicit GameServer(World& world, int zone = 1) : world_(world), zone_(zone) {}

    /// What can go wrong on the way, for tests of the client.
    struct Faults {
        bool drop = false;  // what the server says gets lost
        double delay = 0;   // seconds that it takes
        bool cut = false;   // the connection breaks in the middle of the next message
    };
    Faults faults;
    /// As if the net failed; the server could be reached again at once.
    void cutAll();
    /// Hears every request but heartbeats, for tests that look at what the client sent.
    std::function<void(int requestId, const Value& request)> watch;

    void connected(int client, Line line) override;
    void received(int client, std::string_view bytes) override;
    void disconnected(int client) override;
    void tick() override;

private:
    struct Client {
        Line line;
        wire::Reader reader;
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
    Value listPlayers(const Value& request);
    Value enter(int client, const Value& request);
    Value reconnect(int client, const Value& request);
    void occupy(int client, Player& player, bool tellOther);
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
};

}  // namespace localworld
