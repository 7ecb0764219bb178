#include "engine/Stage.h"

#include "base/Clock.h"
#include "base/Log.h"
#include "engine/Core.h"
#include "engine/Textures.h"
#include "engine/Timers.h"
#include "engine/Window.h"

#include <malloc.h>

#include <algorithm>
#include <chrono>
#include <ctime>
#include <thread>

namespace {

constexpr double kSlowFrame = 1 / 30.0;  // seconds

struct State {
    bool open = false, quitting = false, paused = false, background = false;

    Node root;  // holds the scene, and the node above it
    Node* overlay = nullptr;
    Ref<Scene> scene;
    std::vector<std::unique_ptr<Node>> waiting;  // scenes under the running one
    std::vector<std::unique_ptr<Node>> graveyard;

    int frame = 0;
    bool insideFrame = false;
    double before = timing::now(), frameTime = 0, firstStep = 0, drawTime = 0;
    std::function<void(const std::string&)> errorHook;
    Listeners<> wentBackground, cameForeground;
};

State& state() {
    static State* one = nullptr;
    if (one) return *one;
    one = new State();
    one->root.setAnchor(0, 0);
    one->root.setName("stage");
    NodeTree::enter(one->root);
    one->overlay = &one->root.add<Node>();
    one->overlay->setAnchor(0, 0);
    one->overlay->setSize(stage::size());
    one->overlay->setName("overlay");
    one->overlay->setZ(1);
    return *one;
}

/// The seconds that this thread has worked. Other programs on the machine don't change it.
double workedTime() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

}  // namespace

bool stage::open(const Options& options) {
    State& all = state();
    if (all.open) return true;
    // Blocks as large as pictures are mapped one by one, so that their memory returns to the machine when they are
    // freed. Without a fixed limit, the allocator would raise it with the first pictures.
    mallopt(M_MMAP_THRESHOLD, 256 * 1024);
    mallopt(M_TRIM_THRESHOLD, 4 * 1024 * 1024);  // keeps the memory that each frame takes and frees
    mallopt(M_ARENA_MAX, 2);                     // else each thread would keep some that the others can't use
    setDesign(options.design, options.fit);
    if (!window::open(options)) return false;
    core::openBackground();
    all.open = true;
    all.quitting = all.paused = all.background = false;
    all.before = timing::now();
    return true;
}

void stage::close() {
    State& all = state();
    core::closeBackground();
    guard([] { replace(nullptr); });
    for (auto& scene : all.waiting) {
        guard([&] { core::bury(std::move(scene)); });
    }
    all.waiting.clear();
    guard([&] { all.overlay->removeChildren(); });
    core::emptyGraveyard();
    pictures::forgetAll();
    timers::setTimeScale(1);
    window::hide();
    all.open = false;
}

bool stage::isOpen() {
    return state().open;
}

void stage::frame(double seconds) {
    State& all = state();
    if (seconds > 0) core::finishWork();
    const double begun = workedTime();
    ++all.frame;
    all.insideFrame = true;
    if (seconds > 0) timing::turn(seconds);
    const double now = timing::now();
    all.frameTime = all.paused ? 0 : (now - all.before) * timers::timeScale();
    all.before = now;
    const bool byHand = seconds > 0;
    all.firstStep = byHand ? all.frameTime : std::min(all.frameTime, kSlowFrame * timers::timeScale());
    core::hearInput();
    core::runLater();
    if (!all.paused) {
        core::advanceTimers(all.frameTime);
        core::advanceActions(all.frameTime);
    }
    if (all.open) {
        if (!all.background) {
            window::collect(all.root);
            all.drawTime = workedTime() - begun;
        }
        if (window::hidden() || all.background)
            window::flush();
        else
            window::showCollected();
    }
    core::emptyGraveyard();
    all.insideFrame = false;
}

/// Most drivers wait for the screen after each frame. Where a driver doesn't, this does, because the game would keep
/// the whole machine busy.
void stage::run() {
    const std::chrono::duration<double> shortest{window::shortestFrame()};
    while (!quitting()) {
        const auto begun = std::chrono::steady_clock::now();
        frame();
        std::this_thread::sleep_until(begun + shortest);
    }
}

void stage::quit() {
    state().quitting = true;
}

bool stage::quitting() {
    return state().quitting;
}

void stage::replace(std::unique_ptr<Scene> scene) {
    State& all = state();
    AllSteps steps;
    const Ref<Scene> next(scene.get());
    if (Ref<Scene> old = std::exchange(all.scene, next)) steps.run([&] { old->remove(); });
    // While it left, the old scene may have replaced the next one by yet another. The last one stays.
    if (scene && all.scene == next)
        steps.run([&] { all.root.attach(std::move(scene)); });
    else if (scene)
        steps.run([&] { core::bury(std::move(scene)); });
    steps.finish();
}

void stage::push(std::unique_ptr<Scene> scene) {
    State& all = state();
    AllSteps steps;
    if (Ref<Scene> old = std::exchange(all.scene, nullptr)) {
        steps.run([&] {
            if (std::unique_ptr<Node> kept = old->detach()) all.waiting.push_back(std::move(kept));
        });
    }
    steps.run([&] { replace(std::move(scene)); });
    steps.finish();
}

void stage::pop() {
    State& all = state();
    if (all.waiting.empty()) return replace(nullptr);
    std::unique_ptr<Node> next = std::move(all.waiting.back());
    all.waiting.pop_back();
    replace(std::unique_ptr<Scene>(static_cast<Scene*>(next.release())));
}

Scene* stage::current() {
    return state().scene.pointer();
}

Node& stage::overlay() {
    return *state().overlay;
}

void stage::pause() {
    state().paused = true;
}

void stage::resume() {
    state().paused = false;
}

double stage::frameTime() {
    return state().frameTime;
}

int stage::frameNumber() {
    return state().frame;
}

void stage::onError(std::function<void(const std::string&)> hook) {
    state().errorHook = std::move(hook);
}

void stage::guard(const std::function<void()>& function) {
    std::string message;
    try {
        return function();
    } catch (const std::exception& error) {
        message = error.what();
    } catch (...) {
        message = "something unknown was thrown";
    }
    echoError("{}", message);
    if (auto hook = state().errorHook) {
        try {
            hook(message);
        } catch (...) {
            echoError("the error hook failed as well");
        }
    }
}

Handle stage::onBackground(Owner& owner, std::function<void()> function) {
    return state().wentBackground.add(owner, std::move(function));
}

Handle stage::onForeground(Owner& owner, std::function<void()> function) {
    return state().cameForeground.add(owner, std::move(function));
}

void stage::setInBackground(bool background) {
    if (std::exchange(state().background, background) == background) return;
    if (background) touches::cancelAll();
    (background ? state().wentBackground : state().cameForeground).call();
}

double stage::drawTime() {
    return state().drawTime;
}

void core::bury(std::unique_ptr<Node> node) {
    Node& known = *node;
    state().graveyard.push_back(std::move(node));
    NodeTree::retire(known);
}

void core::emptyGraveyard() {
    auto& all = state().graveyard;
    while (!all.empty()) {
        auto gone = std::move(all);
        all.clear();
        gone.clear();
    }
}

core::Start::Start() : frame_(state().insideFrame ? state().frame : -1) {}

double core::Start::step(double frameSeconds) {
    return std::exchange(counts_, true) ? frameSeconds : state().firstStep;
}
