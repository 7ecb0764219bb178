// Draws a hundred times as fast as a finger can, and measures the slowest frame.
#include "bench/Bench.h"
#include "engine/Timers.h"
#include "recruit/UIDrawController.h"
#include "tests/Playground.h"

namespace {

constexpr int kDraws = 100;

/// Lets time pass. What is loaded in the background gets the real time that it has in the game.
void pass(double seconds) {
    hand::waitFor([] { return false; }, seconds);
}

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
std::vector<double> drawBy(const char* button) {
    std::vector<double> frames;
    Owner watch;
    timers::everyFrame(watch, [&](double) { frames.push_back(stage::drawTime() * 1000); });
    hand::tap(button);
    for (int draws = 0; draws < kDraws; draws += tapOn()) pass(1 / 60.0);
    SceneM::close<UIDrawController>();
    std::sort(frames.begin(), frames.end());
    return frames;
}

}  // namespace

BENCH(recruit) {
    Playground play;
    play.enterAsVeteran(30, {{"Coin", 1e9}, {"Gold", 1e9}});
    hand::wait(2);  // while the city reads ahead what is opened soon
    figure("recruit: the altar opens in", openAltar());
    pass(1);
    drawBy("Btn_One2");  // the driver prepares itself for what it draws the first time
    for (const char* button : {"Btn_One2", "Btn_Set2"}) {
        openAltar();
        pass(1);
        const std::vector<double> frames = drawBy(button);
        figure(std::string("recruit: the slowest frame of 100 draws by ") + button, frames.back());
    }
}
