#include "network/CQVNetModule.h"

#include "base/Clock.h"
#include "localworld/TcpDoor.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"

#include <gtest/gtest.h>

#include <random>
#include <thread>

using namespace netProtocol;

namespace {

/// Answers as the test wants, and keeps the requests.
class ScriptedServer : public wire::Server {
public:
    void connected(int client, Line line) override { lines[client] = std::move(line); }
    void disconnected(int client) override { lines.erase(client); }
    void received(int client, std::string_view bytes) override {
        std::vector<wire::Message> messages;
        readers_[client].read(bytes, messages);
        for (wire::Message& message : messages) {
            if (answer) answer(lines[client], message);
            heard.push_back(std::move(message));
        }
    }

    std::function<void(const Line& line, const wire::Message& message)> answer;
    std::map<int, Line> lines;
    std::vector<wire::Message> heard;

private:
    std::map<int, wire::Reader> readers_;
};

void heartbeats(const wire::Server::Line& line, const wire::Message& message) {
    if (message.id == msgid_P_HEARTBEAT_REQ) line.send(wire::pack(msgid_P_HEARTBEAT_ACK, 0, "{\"ErrCode\":0}"));
}

class Session : public testing::Test {
protected:
    Session() {
        timing::turn(0);
        module_.setTransport(connectInside(server_));
        server_.answer = heartbeats;
    }
    ~Session() override {
        module_.StopSession(session_);
        timing::follow();
    }

    void start() {
        session_ = module_.AddTcpConnecter("server", 1);
        for (int event :
             {ESMID_DISCONNECT, ESMID_SNDTIMEOUT, ESMID_ESTABLISH, ESMID_ERROR, ESMID_CONNTIMEOUT, ESMID_LOGICEXEERR})
            session_->GetQVPacketProcessor().RegisterCommand(event,
                                                             [this](const Reply& told) { events_.push_back(told.id); });
        module_.StartSession(session_);
    }
    void pass(double seconds) {
        for (; seconds > 0; seconds -= 0.5) {
            timing::turn(0.5);
            module_.update();
        }
    }
    void say(int id, std::string_view text) { server_.lines.begin()->second.send(wire::pack(id, 7, text)); }

    ScriptedServer server_;
    CQVNetModule module_;
    std::shared_ptr<QVSession> session_;
    std::vector<int> events_;
};

/// A connection over which nothing ever comes.
class DeadLine : public Transport {
public:
    void send(std::string) override {}
    std::vector<Event> collect() override { return {}; }
    std::uint64_t heard() const override { return 0; }
};

}  // namespace

TEST_F(Session, ConnectsAnswersHeartbeatsAndTellsADrop) {
    start();
    EXPECT_FALSE(session_->IsConnect());
    pass(65);
    EXPECT_EQ(events_, std::vector{ESMID_ESTABLISH});
    EXPECT_EQ(server_.heard.size(), 6u);

    server_.lines.begin()->second.hangUp();
    pass(1);
    EXPECT_EQ(events_, (std::vector{ESMID_ESTABLISH, ESMID_DISCONNECT}));
    EXPECT_FALSE(session_->Reconnect());
    pass(1);
    EXPECT_TRUE(session_->Reconnect());
    EXPECT_EQ(events_.back(), ESMID_ESTABLISH);

    module_.StopSession(session_);
    pass(1);
    EXPECT_EQ(events_.size(), 3u) << "a close that was asked for tells nothing";
    EXPECT_FALSE(session_->Reconnect());
}

TEST_F(Session, TimeOutsCountOnTheClock) {
    module_.setTransport([](const std::string&, int) { return std::make_unique<DeadLine>(); });
    start();
    pass(7.5);
    EXPECT_TRUE(events_.empty());
    pass(1);
    EXPECT_EQ(events_, std::vector{ESMID_CONNTIMEOUT});

    module_.StopSession(session_);
    module_.setTransport(connectInside(server_));
    events_.clear();
    start();
    pass(1);
    session_->Send(msgid_P_OPENBAG_REQ, "{}", true);
    session_->Send(msgid_P_OPVIP_REQ, "{}", false);
    session_->Send(msgid_P_OPTASK_REQ, "{}", true);
    say(msgid_P_OPTASK_ACK, "{\"ErrCode\":0}");
    pass(14.5);
    EXPECT_EQ(events_, std::vector{ESMID_ESTABLISH});
    pass(20);
    EXPECT_EQ(events_, (std::vector{ESMID_ESTABLISH, ESMID_SNDTIMEOUT}));

    server_.answer = nullptr;
    pass(40);
    EXPECT_EQ(events_.back(), ESMID_DISCONNECT) << "a server that says nothing at all is gone";
}

TEST_F(Session, WhatIsNoReplyCountsAsARefusedOne) {
    constexpr int kUnheard = -1;
    int heard = kUnheard;
    start();
    pass(1);
    for (int id : {int{msgid_P_OPENBAG_ACK}, int{msgid_P_NOTICE_NTF}})
        session_->GetQVPacketProcessor().RegisterCommand(id, [&](const Reply& reply) {
            heard = reply.errCode();
            if (reply["Throw"].truth()) throw std::runtime_error("the handler failed");
        });
    const struct {
        int id;
        const char* text;
        int code;
        bool fails = false;
    } cases[] = {
        {msgid_P_OPENBAG_ACK, "{\"ErrCode\":0}", 0},
        {msgid_P_OPENBAG_ACK, "{\"ErrCode\":40}", 40},
        {msgid_P_OPENBAG_ACK, "{\"ItemNum\":3}", errcode::server_data_err},
        {msgid_P_OPENBAG_ACK, "{\"ErrCode\":0", errcode::server_data_err},
        {msgid_P_OPENBAG_ACK, "[0]", errcode::server_data_err},
        {msgid_P_OPENBAG_ACK, "", errcode::server_data_err},
        {msgid_P_OPENBAG_ACK, "{\"ErrCode\":0,\"Throw\":1}", 0, true},
        {msgid_P_NOTICE_NTF, "{}", 0},
        {msgid_P_NOTICE_NTF, "{", kUnheard},
        {ESMID_DISCONNECT, "{}", kUnheard},
        {99999, "{}", kUnheard},
    };
    for (const auto& one : cases) {
        heard = kUnheard;
        events_.clear();
        say(one.id, one.text);
        pass(0.5);
        EXPECT_EQ(heard, one.code) << one.id << one.text;
        EXPECT_EQ(events_, one.fails ? std::vector{ESMID_LOGICEXEERR} : std::vector<int>()) << one.id << one.text;
    }
}

TEST_F(Session, AHandlerMayHangUpWhileMessagesWait) {
    int handled = 0;
    start();
    pass(1);
    session_->GetQVPacketProcessor().RegisterCommand(msgid_P_NOTICE_NTF, [&](const Reply&) {
        ++handled;
        module_.StopSession(session_);
    });
    say(msgid_P_NOTICE_NTF, "{}");
    say(msgid_P_NOTICE_NTF, "{}");
    pass(1);
    EXPECT_EQ(handled, 1);
}

TEST_F(Session, WhateverBytesComeTheWorstIsALostConnection) {
    std::mt19937 random(7);
    start();
    int losses = 0;
    for (int round = 0; round < 3000; ++round) {
        pass(0.5);
        std::string bytes =
            wire::pack(static_cast<int>(random() % 3000), 1, "{\"ErrCode\":0,\"List\":[1,2,{\"a\":\"b\"}]}");
        switch (random() % 3) {
            case 0:
                for (char& byte : bytes) byte = static_cast<char>(random());
                break;
            case 1:
                bytes[random() % bytes.size()] = static_cast<char>(random());
                break;
            default:
                bytes.resize(random() % bytes.size());
        }
        if (!server_.lines.empty()) server_.lines.begin()->second.send(bytes);
        if (events_.empty() || events_.back() != ESMID_DISCONNECT) continue;
        ++losses;
        events_.clear();
        server_.lines.clear();
        session_->Reconnect();
    }
    EXPECT_GT(losses, 10);
    events_.clear();
    server_.lines.begin()->second.hangUp();
    pass(1);
    session_->Reconnect();
    pass(1);
    EXPECT_TRUE(session_->IsConnect());
}

TEST(Tcp, NothingIsLostOrOutOfOrder) {
    constexpr int kMessages = 20000;
    ScriptedServer server;
    const std::string text = "{\"ErrCode\":0,\"Filling\":\"" + std::string(2000, 'x') + "\"}";
    server.answer = [&](const wire::Server::Line& line, const wire::Message& message) {
        if (message.id == msgid_P_OPENBAG_REQ)
            for (int serial = 1; serial <= kMessages; ++serial)
                line.send(wire::pack(msgid_P_OPENBAG_ACK, serial, text));
    };
    asio::io_context context;
    localworld::TcpDoor door(context, server, "127.0.0.1", 0);
    std::thread serving([&] { context.run(); });

    CQVNetModule module;
    auto session = module.AddTcpConnecter("127.0.0.1", door.port());
    int last = 0;
    bool inOrder = true;
    session->GetQVPacketProcessor().RegisterCommand(
        ESMID_ESTABLISH, [&](const Reply&) { session->Send(msgid_P_OPENBAG_REQ, "{}", false); });
    session->GetQVPacketProcessor().RegisterCommand(msgid_P_OPENBAG_ACK, [&](const Reply& reply) {
        inOrder &= reply.serial == last + 1 && reply.text.size() == text.size();
        last = reply.serial;
    });
    module.StartSession(session);
    for (double until = timing::now() + 60; last < kMessages && timing::now() < until;) {
        module.update();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_EQ(last, kMessages);
    EXPECT_TRUE(inOrder);
    module.StopSession(session);
    context.stop();
    serving.join();
}

TEST(Tcp, AFloodOfSmallMessagesWaitsOutsideTheClient) {
    constexpr std::size_t kMessages = 500000;
    const std::string message = wire::pack(msgid_P_NOTICE_NTF, 1, "{}");
    ScriptedServer server;
    server.answer = [&](const wire::Server::Line& line, const wire::Message&) {
        std::string flood;
        for (std::size_t i = 0; i < kMessages; ++i) flood += message;
        line.send(std::move(flood));
    };
    asio::io_context context;
    localworld::TcpDoor door(context, server, "127.0.0.1", 0);
    std::thread serving([&] { context.run(); });

    const std::unique_ptr<Transport> client = connectTcp("127.0.0.1", door.port());
    client->send(wire::pack(msgid_P_OPENBAG_REQ, 1, "{}"));
    std::uint64_t heard = 0;
    do {
        heard = client->heard();
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
    } while (heard == 0 || heard != client->heard());
    EXPECT_LT(heard, kMessages * message.size() / 2);

    std::size_t collected = 0;
    for (double until = timing::now() + 60; collected < kMessages && timing::now() < until;)
        for (const Transport::Event& event : client->collect())
            collected += event.kind == Transport::Event::Kind::Message;
    EXPECT_EQ(collected, kMessages);
    context.stop();
    serving.join();
}

TEST(Tcp, AClosedDoorIsTold) {
    CQVNetModule module;
    int port = 0;
    {
        asio::io_context context;
        ScriptedServer nobody;
        port = localworld::TcpDoor(context, nobody, "127.0.0.1", 0).port();
    }
    int told = 0;
    auto session = module.AddTcpConnecter("127.0.0.1", port);
    session->GetQVPacketProcessor().RegisterCommand(ESMID_ERROR, [&](const Reply& reply) { told = reply.id; });
    module.StartSession(session);
    for (double until = timing::now() + 5; !told && timing::now() < until;) module.update();
    EXPECT_EQ(told, ESMID_ERROR);
}
