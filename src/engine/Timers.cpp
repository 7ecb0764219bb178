#include "engine/Timers.h"

#include "engine/Core.h"
#include "engine/Stage.h"

#include <cmath>

namespace {

struct Timer {
    std::function<void(double)> function;
    double interval;  // 0: every frame
    bool once;
    core::Start start{};
    double passed = 0;
    Handle running{};
};

struct State {
    std::vector<std::shared_ptr<Timer>> all;
    double scale = 1;
};

State& state() {
    static State* one = new State();
    return *one;
}

Handle start(Owner& owner, double interval, bool once, std::function<void(double)> function) {
    auto timer = std::make_shared<Timer>(Timer{std::move(function), std::max(interval, 0.0), once});
    timer->running = owner.own([timer] {});
    state().all.push_back(timer);
    return timer->running;
}

void advance(Timer& timer, double seconds) {
    if (!timer.running.running() || timer.start.inThisFrame()) return;
    timer.passed += timer.start.step(seconds);
    // The lengths of frames are rounded, so an interval may be over a little early.
    constexpr double kRounding = 1e-6;
    if (timer.passed + kRounding < timer.interval) return;
    double passed = timer.passed;
    if (timer.interval > 0) passed = std::floor((passed + kRounding) / timer.interval) * timer.interval;
    timer.passed = std::max(0.0, timer.passed - passed);
    if (timer.once) timer.running.end();
    stage::guard([&] { timer.function(passed); });
}

}  // namespace

Handle timers::everyFrame(Owner& owner, std::function<void(double seconds)> function) {
    return start(owner, 0, false, std::move(function));
}

Handle timers::every(Owner& owner, double interval, std::function<void()> function) {
    return every(owner, interval, [function = std::move(function)](double) { function(); });
}

Handle timers::every(Owner& owner, double interval, std::function<void(double passed)> function) {
    return start(owner, interval, false, std::move(function));
}

Handle timers::after(Owner& owner, double delay, std::function<void()> function) {
    return start(owner, delay, true, [function = std::move(function)](double) { function(); });
}

void timers::setTimeScale(double scale) {
    state().scale = std::isfinite(scale) ? std::max(scale, 0.0) : 1;
}

double timers::timeScale() {
    return state().scale;
}

int timers::count() {
    return static_cast<int>(
        std::ranges::count_if(state().all, [](const auto& timer) { return timer && timer->running.running(); }));
}

void core::advanceTimers(double seconds) {
    auto& all = state().all;
    for (std::size_t i = 0, count = all.size(); i < count; ++i) {
        const std::shared_ptr<Timer> timer = all[i];
        advance(*timer, seconds);
    }
    sweep(all);
}
