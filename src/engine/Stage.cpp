#include "engine/Stage.h"

#include "base/Clock.h"
#include "base/Log.h"
#include "engine/Batcher.h"
#include "engine/Core.h"
#include "engine/Png.h"
#include "engine/Textures.h"
#include "engine/Timers.h"

#include <GLES2/gl2.h>
#include <SDL.h>

#include <algorithm>
#include <chrono>
#include <ctime>
#include <thread>

namespace {

constexpr double kSlowFrame = 1 / 30.0;  // seconds

struct State {
    SDL_Window* window = nullptr;
    std::unique_ptr<Batcher> batcher;
    bool open = false, quitting = false, paused = false, background = false, hidden = false, collected = false;
    Size design{960, 640};
    stage::Fit fit = stage::Fit::ShowAll;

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
    Listeners<const SDL_Event&> events;
};

State& state() {
    static State* one = nullptr;
    if (one) return *one;
    one = new State();
    one->root.setAnchor(0, 0);
    one->root.setName("stage");
    Stage::enter(one->root);
    one->overlay = &one->root.add<Node>();
    one->overlay->setAnchor(0, 0);
    one->overlay->setSize(one->design);
    one->overlay->setName("overlay");
    one->overlay->setZ(1);
    return *one;
}

/// Seconds that this thread has worked: what others do on the machine doesn't count.
double workedTime() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

/// Pixels of the window that the picture fills, from the lower left corner, and the part of the world there.
struct View {
    Rect pixels, world;
};

View view() {
    State& all = state();
    Size window = stage::sizeInPixels();
    Size design = all.design;
    float wide = window.width / design.width, high = window.height / design.height;
    if (all.fit == stage::Fit::Exact) return {{0, 0, window.width, window.height}, {0, 0, design.width, design.height}};
    if (all.fit == stage::Fit::ShowAll) {
        float scale = std::min(wide, high);
        float width = std::round(design.width * scale), height = std::round(design.height * scale);
        return {{std::floor((window.width - width) / 2), std::floor((window.height - height) / 2), width, height},
                {0, 0, design.width, design.height}};
    }
    float scale = std::max(wide, high);
    Size seen{window.width / scale, window.height / scale};
    return {{0, 0, window.width, window.height},
            {(design.width - seen.width) / 2, (design.height - seen.height) / 2, seen.width, seen.height}};
}

/// From parts of the window, 0 to 1 and downward.
Vec2 worldPoint(float x, float y) {
    View seen = view();
    Size window = stage::sizeInPixels();
    Vec2 pixel{x * window.width - seen.pixels.x, (1 - y) * window.height - seen.pixels.y};
    return {seen.world.x + pixel.x / seen.pixels.width * seen.world.width,
            seen.world.y + pixel.y / seen.pixels.height * seen.world.height};
}

Vec2 mousePoint(int x, int y) {
    int width = 1, height = 1;
    SDL_GetWindowSize(state().window, &width, &height);
    return worldPoint((static_cast<float>(x) + 0.5f) / static_cast<float>(width),
                      (static_cast<float>(y) + 0.5f) / static_cast<float>(height));
}

void hear(const SDL_Event& event) {
    constexpr int kMouse = 0;
    auto finger = [&event] { return 1 + static_cast<int>(event.tfinger.fingerId % 1000); };
    switch (event.type) {
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.button == SDL_BUTTON_LEFT)
                touches::begin(mousePoint(event.button.x, event.button.y), kMouse);
            return;
        case SDL_MOUSEMOTION:
            return touches::move(mousePoint(event.motion.x, event.motion.y), kMouse);
        case SDL_MOUSEBUTTONUP:
            if (event.button.button == SDL_BUTTON_LEFT)
                touches::end(mousePoint(event.button.x, event.button.y), kMouse);
            return;
        case SDL_FINGERDOWN:
            return touches::begin(worldPoint(event.tfinger.x, event.tfinger.y), finger());
        case SDL_FINGERMOTION:
            return touches::move(worldPoint(event.tfinger.x, event.tfinger.y), finger());
        case SDL_FINGERUP:
            return touches::end(worldPoint(event.tfinger.x, event.tfinger.y), finger());
        case SDL_QUIT:
            return stage::quit();
        case SDL_APP_DIDENTERBACKGROUND:
            return stage::setInBackground(true);
        case SDL_APP_WILLENTERFOREGROUND:
            return stage::setInBackground(false);
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) stage::setInBackground(true);
            if (event.window.event == SDL_WINDOWEVENT_RESTORED) stage::setInBackground(false);
            return;
        default:
            return;
    }
}

void collect(Batcher& batcher) {
    View seen = view();
    batcher.begin(seen.world, seen.pixels);
    stage::guard([&] { Stage::draw(state().root, batcher, Paint{}); });
}

/// Nobody sees a hidden stage: what its frames collect goes to the driver only when somebody asks for it.
void showCollected() {
    State& all = state();
    if (!std::exchange(all.collected, false)) return;
    all.batcher->finish();
    SDL_GL_SwapWindow(all.window);
}

bool fail(const char* what) {
    echoError("{}: {}", what, SDL_GetError());
    return false;
}

/// On a small screen the window is smaller than asked for, with room left for its frame.
float shrunkFor(const stage::Options& options) {
    SDL_Rect free;
    if (options.hidden || SDL_GetDisplayUsableBounds(0, &free) != 0) return 1;
    constexpr float kShare = 0.92f;
    return std::min({1.0f, kShare * static_cast<float>(free.w) / static_cast<float>(options.width),
                     kShare * static_cast<float>(free.h) / static_cast<float>(options.height)});
}

bool openWindow(const stage::Options& options) {
    State& all = state();
    if (options.hidden) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    // Input methods show their own list of characters, and tell long drafts in one piece.
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return fail("no video");
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
    unsigned flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    const float scale = shrunkFor(options);
    const int width = static_cast<int>(static_cast<float>(options.width) * scale);
    const int height = static_cast<int>(static_cast<float>(options.height) * scale);
    // Without a display a window can shrink, but what it draws on never grows: the next stage may be a larger one.
    const stage::Options usual;
    all.window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                  options.hidden ? std::max(width, usual.width) : width,
                                  options.hidden ? std::max(height, usual.height) : height, flags);
    if (!all.window) return fail("no window");
    if (!SDL_GL_CreateContext(all.window)) return fail("the window can't draw");
    if (options.hidden) SDL_SetWindowSize(all.window, width, height);
    SDL_GL_SetSwapInterval(options.hidden ? 0 : 1);
    all.batcher = Batcher::make();
    return all.batcher->open();
}

}  // namespace

bool stage::open(const Options& options) {
    State& all = state();
    if (all.open) return true;
    setDesign(options.design, options.fit);
    all.hidden = options.hidden;
    if (!all.batcher) {
        if (!openWindow(options)) return false;
    } else {
        SDL_SetWindowTitle(all.window, options.title.c_str());
        SDL_SetWindowSize(all.window, options.width, options.height);
        SDL_ShowWindow(all.window);
    }
    all.open = true;
    all.quitting = all.paused = all.background = false;
    all.before = timing::now();
    return true;
}

/// The window itself stays hidden until the program ends: a stage that is opened again takes no time, and
/// textures that somebody still holds stay whole.
void stage::close() {
    State& all = state();
    guard([] { replace(nullptr); });
    for (auto& scene : all.waiting) {
        guard([&] { core::bury(std::move(scene)); });
    }
    all.waiting.clear();
    guard([&] { all.overlay->removeChildren(); });
    core::emptyGraveyard();
    pictures::forgetAll();
    timers::setTimeScale(1);
    if (all.window) SDL_HideWindow(all.window);
    all.open = false;
}

bool stage::isOpen() {
    return state().open;
}

void stage::frame(double seconds) {
    State& all = state();
    double begun = workedTime();
    ++all.frame;
    all.insideFrame = true;
    if (seconds > 0) timing::turn(seconds);
    double now = timing::now();
    all.frameTime = all.paused ? 0 : (now - all.before) * timers::timeScale();
    all.before = now;
    bool byHand = seconds > 0;
    all.firstStep = byHand ? all.frameTime : std::min(all.frameTime, kSlowFrame * timers::timeScale());
    SDL_Event event;
    while (all.open && SDL_PollEvent(&event)) {
        guard([&] { hear(event); });
        guard([&] { all.events.call(event); });
    }
    core::runLater();
    if (!all.paused) {
        core::advanceTimers(all.frameTime);
        core::advanceActions(all.frameTime);
    }
    if (all.open) {
        if (!all.background) {
            collect(*all.batcher);
            all.drawTime = workedTime() - begun;
            all.collected = true;
        }
        if (all.hidden || all.background)
            glFlush();  // or what textures ask of the driver piles up
        else
            showCollected();
    }
    core::emptyGraveyard();
    all.insideFrame = false;
}

/// Most drivers wait for the screen; with one that doesn't, the game would keep the whole machine busy.
void stage::run() {
    SDL_DisplayMode screen;
    const bool known = SDL_GetWindowDisplayMode(state().window, &screen) == 0 && screen.refresh_rate > 0;
    const double share = SDL_GL_GetSwapInterval() == 0 ? 1 : 0.9;  // or the driver would wait for every second picture
    const std::chrono::duration<double> shortest{share / (known ? screen.refresh_rate : 60)};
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
    Ref<Scene> next(scene.get());
    if (Ref<Scene> old = std::exchange(all.scene, next)) steps.run([&] { old->remove(); });
    // The old scene may have called for yet another one as it left; that one came later and stays.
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

Size stage::size() {
    return state().design;
}

Rect stage::visibleArea() {
    return view().world;
}

Size stage::sizeInPixels() {
    int width = 0, height = 0;
    if (state().window) SDL_GL_GetDrawableSize(state().window, &width, &height);
    if (width <= 0 || height <= 0) return state().design;
    return {static_cast<float>(width), static_cast<float>(height)};
}

void stage::setDesign(Size design, Fit fit) {
    if (design.width <= 0 || design.height <= 0) return;
    state().design = design;
    state().fit = fit;
    state().overlay->setSize(design);
}

double stage::frameTime() {
    return state().frameTime;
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

Png core::screen() {
    Batcher& batcher = *state().batcher;
    collect(batcher);
    batcher.finish();
    state().collected = false;
    Size size = stage::sizeInPixels();
    Png seen{static_cast<int>(size.width), static_cast<int>(size.height), 1, {}, {}};
    auto row = std::size_t(seen.width) * 4;
    std::vector<std::uint8_t> upsideDown(row * std::size_t(seen.height));
    glPixelStorei(GL_PACK_ALIGNMENT, 4);
    glReadPixels(0, 0, seen.width, seen.height, GL_RGBA, GL_UNSIGNED_BYTE, upsideDown.data());
    seen.pixels.reserve(upsideDown.size());
    for (auto end = upsideDown.end(); end != upsideDown.begin(); end -= static_cast<std::ptrdiff_t>(row))
        seen.pixels.insert(seen.pixels.end(), end - static_cast<std::ptrdiff_t>(row), end);
    return seen;
}

bool stage::savePicture(const std::string& path) {
    return state().open && (core::screen().write(path) || fail("the picture wasn't saved"));
}

int stage::drawCalls() {
    if (state().open) showCollected();
    return state().batcher ? state().batcher->drawCalls() : 0;
}

double stage::drawTime() {
    return state().drawTime;
}

void core::bury(std::unique_ptr<Node> node) {
    Node& known = *node;
    state().graveyard.push_back(std::move(node));
    Stage::retire(known);
}

void core::emptyGraveyard() {
    auto& all = state().graveyard;
    while (!all.empty()) {
        auto gone = std::move(all);
        all.clear();
        gone.clear();
    }
}

int core::frameNumber() {
    return state().frame;
}

core::Start::Start() : frame_(state().insideFrame ? state().frame : -1) {}

double core::Start::step(double frameSeconds) {
    return std::exchange(counts_, true) ? frameSeconds : state().firstStep;
}

Listeners<const SDL_Event&>& core::events() {
    return state().events;
}
