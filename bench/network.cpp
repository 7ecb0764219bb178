#include "base/Clock.h"
#include "bench/Bench.h"
#include "localworld/TcpDoor.h"
#include "messages/MsgID.h"
#include "network/CQVNetModule.h"

#include <thread>

/// Measures how fast messages of the game server arrive through TCP, and how long a large reply keeps the main thread
/// busy.
namespace {

constexpr int kMessages = 100000;
constexpr int kLargeReplies = 50;

/// A server that answers a request with as many replies as it asks for.
class Flood : public wire::Server {
public:
    explicit Flood(std::string text) : text_(std::move(text)) {}
    void connected(int, Line line) override { line_ = std::move(line); }
    void disconnected(int) override {}
    void received(int, std::string_view bytes) override {
        std::vector<wire::Message> requests;
        reader_.read(bytes, requests);
        for (const wire::Message& request : requests) {
            if (request.id != msgid_P_OPENBAG_REQ) continue;
            for (int serial = 1, count = std::stoi(request.text); serial <= count; ++serial)
                line_.send(wire::pack(msgid_P_OPENBAG_ACK, serial, text_));
        }
    }

private:
    std::string text_;
    Line line_;
    wire::Reader reader_;
};

struct Result {
    double seconds = 0;   // until all had come
    double longest = 0;   // that the main thread was held at once
    bool inOrder = true;  // and complete
};

/// Asks for so many replies at once, `waves` times.
Result run(const std::string& text, int waves, int replies) {
    asio::io_context context;
    Flood server(text);
    localworld::TcpDoor door(context, server, "127.0.0.1", 0);
    std::thread serving([&] { context.run(); });

    Result result;
    CQVNetModule module;
    auto session = module.AddTcpConnecter("127.0.0.1", door.port());
    int last = 0;
    session->GetQVPacketProcessor().RegisterCommand(msgid_P_OPENBAG_ACK, [&](const Reply& reply) {
        result.inOrder &= reply.serial == last + 1 && reply.text.size() == text.size();
        last = reply.serial;
    });
    module.StartSession(session);
    while (!session->IsConnect()) module.update();
    const double begun = timing::now();
    for (int wave = 0; wave < waves; ++wave) {
        last = 0;
        session->Send(msgid_P_OPENBAG_REQ, std::to_string(replies), false);
        while (last < replies) {
            const double before = workedTime();
            module.update();
            result.longest = std::max(result.longest, workedTime() - before);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }
    result.seconds = timing::now() - begun;
    module.StopSession(session);
    context.stop();
    serving.join();
    return result;
}

std::string bag(std::size_t bytes) {
    std::string text = "{\"ErrCode\":0,\"ItemLst\":[";
    for (int id = 1; text.size() < bytes; ++id)
        text += fmt::format("{}{{\"ID\":{},\"GoodID\":{},\"Num\":{},\"InlayGen\":[0,0,0,0]}}", id > 1 ? "," : "", id,
                            20000 + id, id % 99);
    return text + "]}";
}

}  // namespace

BENCH(network) {
    const Result small = run(bag(2000), 1, kMessages);
    figure("network: messages of 2 KB a second", kMessages / small.seconds);
    figure("network: lost or out of order", small.inOrder ? 0 : 1);
    const Result large = run(bag(500000), kLargeReplies, 1);
    figure("network: a reply of 500 KB holds the main thread", large.longest * 1000);
}
