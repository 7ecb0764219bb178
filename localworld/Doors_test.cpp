#include "localworld/HttpDoor.h"
#include "localworld/Servers.h"
#include "localworld/TcpDoor.h"
#include "messages/MsgID.h"

#include <gtest/gtest.h>

using namespace localworld;
using asio::ip::tcp;

namespace {

constexpr const char* kHere = "127.0.0.1";

/// A world behind its doors, with clients in the same thread. Nothing here depends on how fast the machine is: each
/// wait ends as soon as it may, and the limit only keeps a broken world from waiting for ever.
class DoorsTest : public testing::Test {
protected:
    bool waitFor(const std::function<bool()>& condition) {
        const auto limit = std::chrono::steady_clock::now() + std::chrono::minutes(2);
        while (!condition() && std::chrono::steady_clock::now() < limit) context_.run_one_for(std::chrono::seconds(1));
        return condition();
    }
    tcp::socket connect(int port) {
        tcp::socket socket(context_);
        socket.connect({asio::ip::make_address(kHere), static_cast<unsigned short>(port)});
        socket.non_blocking(true);
        return socket;
    }
    /// Writes as much as the system takes at once, and gives how much that was.
    static std::size_t push(tcp::socket& socket, const std::string& bytes) {
        std::error_code full;
        return socket.write_some(asio::buffer(bytes), full);
    }
    /// Gives everything that has come, and whether the connection still stands.
    static bool hear(tcp::socket& socket, std::string& heard) {
        char bytes[4096];
        std::error_code error;
        while (const std::size_t size = socket.read_some(asio::buffer(bytes), error)) heard.append(bytes, size);
        return error == asio::error::would_block;
    }
    /// Asks the user centre for its servers, as a game does.
    bool isAnswered() {
        tcp::socket socket = connect(center_.port());
        push(socket, "POST /UserCenter/serverList.action HTTP/1.1\r\nContent-Length: 8\r\n\r\nparam={}");
        std::string heard;
        return waitFor([&] { return !hear(socket, heard) || heard.find("serverList") != std::string::npos; }) &&
               heard.find("serverList") != std::string::npos;
    }

    asio::io_context context_;
    World world_;
    Servers servers_{world_, "EN"};
    int centerAnswers_ = 0;
    std::function<void()> meanwhile_;  // what happens while the user centre makes its first answer
    HttpDoor center_{context_,
                     [this](const HttpRequest& request) {
                         if (++centerAnswers_ == 1 && meanwhile_) meanwhile_();
                         return servers_.center.answer(request);
                     },
                     kHere, 0};
    TcpDoor game_{context_, servers_.first, kHere, 0};
};

}  // namespace

TEST_F(DoorsTest, WhoDoesntReadIsWaitedForByNobody) {
    std::string expecting = "POST / HTTP/1.1\r\n";
    while (expecting.size() < 15000) expecting += "Expect: 100-continue\r\n";
    expecting += "Content-Length: 0\r\n\r\n";
    std::vector<tcp::socket> silent;
    for (int i = 0; i < 5; ++i) silent.push_back(connect(center_.port()));
    for (int round = 0; round < 200; ++round) {
        for (tcp::socket& one : silent) push(one, expecting);
        context_.poll();
    }
    EXPECT_TRUE(isAnswered());

    // He reads none of the refusals, so at some time the world stops taking his requests.
    constexpr std::size_t kTooMuch = 32 << 20;
    tcp::socket deaf = connect(game_.port());
    std::string requests;
    for (int i = 0; i < 3000; ++i) requests += wire::pack(msgid_P_LOAD_REQ, i, "{}");
    std::size_t taken = 0;
    for (int idle = 0; idle < 5 && taken < kTooMuch;) {
        const std::size_t size = push(deaf, requests);
        taken += size;
        idle = size == 0 ? idle + 1 : 0;
        context_.run_for(std::chrono::milliseconds(size == 0 ? 50 : 1));
    }
    EXPECT_LT(taken, kTooMuch);
    EXPECT_TRUE(isAnswered());
}

TEST_F(DoorsTest, ACrowdOfStrangersKeepsNobodyOut) {
    const int account = *world_.accounts.create("liora", "secret");
    const Value entry{{"UserID", account}, {"SID", world_.accounts.signOn(account)}, {"MHero", 7}};
    const auto enter = [&](tcp::socket& player, Value request) {
        std::string heard;
        push(player, wire::pack(msgid_P_ENTERGS_REQ, 1, request.json()));
        return waitFor([&] { return !hear(player, heard) || heard.find("PlayerID") != std::string::npos; }) &&
               heard.find("PlayerID") != std::string::npos;
    };
    tcp::socket first = connect(game_.port());
    ASSERT_TRUE(enter(first, entry));

    std::vector<tcp::socket> crowd;
    for (int i = 0; i < 200; ++i) {
        crowd.push_back(connect(game_.port()));
        crowd.push_back(connect(center_.port()));
        context_.poll();
    }
    EXPECT_TRUE(isAnswered());
    const int other = *world_.accounts.create("otto", "secret");
    tcp::socket second = connect(game_.port());
    EXPECT_TRUE(enter(second, {{"UserID", other}, {"SID", world_.accounts.signOn(other)}, {"MHero", 7}}));
    EXPECT_EQ(world_.present().size(), 2u);
    std::string heard;
    EXPECT_TRUE(hear(first, heard)) << "who plays already has lost his connection";
    EXPECT_TRUE(waitFor([&] { return !hear(crowd.front(), heard); })) << "the first stranger is still there";
}

TEST_F(DoorsTest, PlayersAreAnsweredBetweenTheRequestsOfACrowd) {
    tcp::socket player = connect(game_.port());
    std::vector<tcp::socket> crowd;
    for (int i = 0; i < 50; ++i) crowd.push_back(connect(center_.port()));
    context_.run_for(std::chrono::milliseconds(200));  // all are let in
    for (tcp::socket& one : crowd) push(one, "POST / HTTP/1.1\r\nContent-Length: 0\r\n\r\n");
    meanwhile_ = [&] { push(player, wire::pack(msgid_P_HEARTBEAT_REQ, 1, "{}")); };
    std::string heard;
    ASSERT_TRUE(waitFor([&] { return hear(player, heard) && !heard.empty(); }));
    EXPECT_LT(centerAnswers_, 10);
    EXPECT_TRUE(waitFor([&] { return centerAnswers_ == 50; }));
}
