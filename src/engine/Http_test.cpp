#include "engine/Http.h"

#include "base/Clock.h"
#include "engine/StageTest.h"

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <thread>

namespace {

/// A port of this machine that takes connections and never says a word, or one that nobody listens on.
class Mute {
public:
    explicit Mute(bool listens) {
        sockaddr_in at{};
        at.sin_family = AF_INET;
        at.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof at;
        bind(socket_, reinterpret_cast<sockaddr*>(&at), size);
        getsockname(socket_, reinterpret_cast<sockaddr*>(&at), &size);
        port_ = ntohs(at.sin_port);
        if (listens) listen(socket_, 4);
    }
    ~Mute() { close(socket_); }
    std::string url() const { return "http://127.0.0.1:" + std::to_string(port_) + "/"; }

private:
    int socket_ = socket(AF_INET, SOCK_STREAM, 0);
    int port_ = 0;
};

class HttpTest : public StageTest {
protected:
    HttpTest() { timing::follow(); }
    void waitFor(const std::function<bool()>& done) {
        for (int i = 0; i < 2000 && !done(); ++i) {
            stage::frame();
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
    }
};

}  // namespace

TEST_F(HttpTest, TellsWhyNoAnswerCame) {
    struct Case {
        bool listens;
        int error;
    } cases[] = {{false, 7}, {true, 28}};
    for (auto& [listens, error] : cases) {
        const Mute mute(listens);
        int heard = 0, dropped = 0;
        {
            Owner gone;
            http::post(mute.url(), {{"param", "{}"}}, 0.1, gone, [&](const http::Reply&) { ++dropped; });
        }
        http::post(mute.url(), {{"param", "{}"}}, 0.2, owner, [&](const http::Reply& reply) { heard = reply.error; });
        waitFor([&] { return heard != 0; });
        EXPECT_EQ(heard, error);
        EXPECT_EQ(dropped, 0);
    }
}
