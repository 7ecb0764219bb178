// Draws a hundred times as fast as a finger can, and measures the slowest frame.
#include "bench/Bench.h"
#include "recruit/UIDrawController.h"
#include "tests/Playground.h"

namespace {

constexpr int kDraws = 100;

/// Counts how long this thread works for the game server, which a player's machine doesn't do.
class CountedServer : public wire::Server {
public:
    explicit CountedServer(wire::Server& server) : server_(server) {}
    void connected(int client, Line line) override {
        count([&] { server_.connected(client, std::move(line)); });
    }
    void received(int client, std::string_view bytes) override {
        count([&] { server_.received(client, bytes); });
    }
    void disconnected(int client) override { server_.disconnected(client); }
    void tick() override {
        count([&] { server_.tick(); });
    }
    double worked = 0;  // seconds

private:
    template <class Function>
    void count(const Function& function) {
        const double begun = workedTime();
        function();
        worked += workedTime() - begun;
    }
    wire::Server& server_;
};

/// Taps whatever leads on, and says whether that was the offer of another draw.
bool tapOn() {
    const Node* controls = hand::see("DrawShow/Controls");
    if (!touches::enabled() || !controls) return false;
    if (controls->visible()) return hand::shows("AgainBtn") && hand::tap("AgainBtn");
    if (hand::shows("DrawShow/Hero") || hand::shows("DrawShow/Image_DetailBg"))
        hand::tap(Vec2{480, 20});
    else if (hand::see("DrawShow/Card5")->touchable())
        hand::tap("DrawShow/Card5");
    return false;
}

double openAltar() {
    const double begun = workedTime();
    SceneM::open<UIDrawController>();
    return (workedTime() - begun) * 1000;
}

/// Draws by the button, and gives how long each frame took to draw, the longest last.
std::vector<double> drawBy(const char* button, const CountedServer& server) {
    std::vector<double> frames;
    hand::tap(button);
    for (int draws = 0; draws < kDraws; draws += tapOn()) {
        const double before = server.worked;
        hand::wait();
        frames.push_back((stage::drawTime() - (server.worked - before)) * 1000);
    }
    SceneM::close<UIDrawController>();
    std::ranges::sort(frames);
    return frames;
}

}  // namespace

BENCH(recruit) {
    Playground play;
    CountedServer server(play.servers.first);
    CQVNetModule::Instance().setTransport(connectInside(server));
    play.enterAsVeteran(30, {{"Coin", 1e9}, {"Gold", 1e9}});
    hand::wait(2);  // while the city reads ahead what is opened soon
    figure("recruit: the altar opens in", openAltar());
    hand::wait(1);
    drawBy("Btn_One2", server);  // the driver prepares itself for what it draws the first time
    for (const char* button : {"Btn_One2", "Btn_Set2"}) {
        openAltar();
        hand::wait(1);
        const std::vector<double> frames = drawBy(button, server);
        figure(std::string("recruit: the slowest frame of 100 draws by ") + button, frames.back());
    }
}
