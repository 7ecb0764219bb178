/*
 * Owns the one SDL window with its OpenGL ES 2 context and decides which part of the world fills
 * which of its pixels. view() works that out anew from the window's size and the design at each
 * use, so drawing and input agree after a resize. A picture takes two steps: collect gives the
 * tree to the batcher, and showCollected finishes it and swaps, guarded by a flag so that it
 * happens once. Reading the screen back goes its own way, without a swap.
 */
#include "engine/Window.h"

#include "base/Files.h"
#include "engine/Batcher.h"
#include "engine/Core.h"
#include "engine/Png.h"

#include <GLES2/gl2.h>
#include <SDL.h>

#include <algorithm>

namespace {

// The smallest size of the window, in pixels. Texts couldn't be read in a smaller one.
constexpr int kSmallestWidth = 480, kSmallestHeight = 320;

// The batcher also tells whether a window was made before. The collected flag is true while a
// picture waits to be finished.
struct State {
    SDL_Window* window = nullptr;
    std::unique_ptr<Batcher> batcher;
    bool hidden = false, collected = false;
    Size design = stage::Options().design;
    stage::Fit fit = stage::Fit::ShowAll;
};

State& state() {
    // Is never deleted, so no destructor touches the driver while the program is ending.
    static State* one = new State();
    return *one;
}

// Gives false, so that a caller can report and return in one statement.
bool fail(const char* what) {
    echoError("{}: {}", what, SDL_GetError());
    return false;
}

/// The pixels of the window that the picture fills, counted from its lower left corner, and the part of the world
/// there.
struct View {
    Rect pixels, world;
};

View view() {
    const State& all = state();
    Size window = stage::sizeInPixels();
    Size design = all.design;
    const float wide = window.width / design.width, high = window.height / design.height;
    // Both directions are stretched on their own, so shapes may be distorted.
    if (all.fit == stage::Fit::Exact) return {{0, 0, window.width, window.height}, {0, 0, design.width, design.height}};
    // The smaller scale lets the whole design fit and leaves bars. A window of 1000 by 640 with a
    // design of 960 by 640 has scale 1, and the picture begins 20 pixels from the left. Rounding
    // keeps its edges on whole pixels.
    if (all.fit == stage::Fit::ShowAll) {
        const float scale = std::min(wide, high);
        float width = std::round(design.width * scale), height = std::round(design.height * scale);
        return {{std::floor((window.width - width) / 2), std::floor((window.height - height) / 2), width, height},
                {0, 0, design.width, design.height}};
    }
    // The larger scale fills the window and cuts the design off. With 1200 by 640 pixels for 960
    // by 640 units it is 1.25, so 512 units of the height are seen, from 64 on.
    const float scale = std::max(wide, high);
    Size seen{window.width / scale, window.height / scale};
    return {{0, 0, window.width, window.height},
            {(design.width - seen.width) / 2, (design.height - seen.height) / 2, seen.width, seen.height}};
}

/// The part of the wanted size that a small screen has room for, together with the window's frame.
float shrunkFor(const stage::Options& options) {
    SDL_Rect free;
    if (options.hidden || SDL_GetDisplayUsableBounds(0, &free) != 0) return 1;
    constexpr float kShare = 0.92f;
    // The 1 keeps a window from growing. For 1000 by 500 wanted and 800 by 600 free, the shares
    // are 0.736 and 1.104, so both sides shrink by 0.736 and keep their proportions.
    return std::min({1.0f, kShare * static_cast<float>(free.w) / static_cast<float>(options.width),
                     kShare * static_cast<float>(free.h) / static_cast<float>(options.height)});
}

/// Sets the window's own picture.
void setIcon(const std::string& name) {
    if (name.empty()) return;
    Png icon = Png::readWhole(files::find(name));
    // A missing icon is only reported; the window opens all the same.
    if (icon.pixels.empty()) return echoError("the window's icon can't be shown: {}", icon.error);
    constexpr int kBits = 32, kBytes = 4;
    // The surface borrows the pixels instead of copying them, so the icon must live until the
    // surface is freed. SDL makes its own copy for the window.
    SDL_Surface* shown = SDL_CreateRGBSurfaceWithFormatFrom(icon.pixels.data(), icon.width, icon.height, kBits,
                                                            icon.width * kBytes, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(state().window, shown);
    SDL_FreeSurface(shown);
}

bool create(const stage::Options& options) {
    State& all = state();
    // SDL reads this when the video part starts, so it must be set before that.
    if (options.hidden) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    // Without these two hints SDL would turn touches into mouse events and the mouse into touches,
    // and one press could arrive twice.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    // These let input methods show their list of characters, and send long texts in one piece.
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return fail("no video");
    // The attributes count only for windows and contexts made afterwards.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
    const unsigned flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    const float scale = shrunkFor(options);
    const int width = static_cast<int>(static_cast<float>(options.width) * scale);
    const int height = static_cast<int>(static_cast<float>(options.height) * scale);
    // Without a display the picture of a window never grows beyond its first size, and a later stage may be larger.
    const stage::Options usual;
    all.window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                  options.hidden ? std::max(width, usual.width) : width,
                                  options.hidden ? std::max(height, usual.height) : height, flags);
    if (!all.window) return fail("no window");
    setIcon(options.icon);
    if (!options.hidden) SDL_SetWindowMinimumSize(all.window, kSmallestWidth, kSmallestHeight);
    if (!SDL_GL_CreateContext(all.window)) return fail("the window can't draw");
    // Goes back to the wanted size, now that the window was created large enough.
    if (options.hidden) SDL_SetWindowSize(all.window, width, height);
    // Needs the context made above. A hidden window has no screen to wait for, so its swaps return
    // at once.
    SDL_GL_SetSwapInterval(options.hidden ? 0 : 1);
    all.batcher = Batcher::make();
    return all.batcher->open();
}

}  // namespace

bool window::open(const stage::Options& options) {
    State& all = state();
    all.hidden = options.hidden;
    // A second opening reuses window and context, so textures stay valid.
    if (!all.batcher) return create(options);
    SDL_SetWindowTitle(all.window, options.title.c_str());
    SDL_SetWindowSize(all.window, options.width, options.height);
    SDL_ShowWindow(all.window);
    return true;
}

void window::hide() {
    if (state().window) SDL_HideWindow(state().window);
}

// Turns the height round, since the window counts down and the world up, then takes the bars off.
// In the example of 1000 by 640 pixels, (0.5, 0.25) is pixel (480, 480) of the picture and the
// same point of the world. A point on a bar gives one outside the design: x = 0 becomes -20.
Vec2 window::worldPoint(float x, float y) {
    const View seen = view();
    const Size window = stage::sizeInPixels();
    const Vec2 pixel{x * window.width - seen.pixels.x, (1 - y) * window.height - seen.pixels.y};
    return {seen.world.x + pixel.x / seen.pixels.width * seen.world.width,
            seen.world.y + pixel.y / seen.pixels.height * seen.world.height};
}

Vec2 window::mousePoint(int x, int y) {
    // The mouse counts in the window's units, which may be larger than pixels on a dense screen.
    // The ones keep the division defined if SDL gives no size.
    int width = 1, height = 1;
    SDL_GetWindowSize(state().window, &width, &height);
    // The half aims at the middle of the mouse's unit instead of its corner.
    return worldPoint((static_cast<float>(x) + 0.5f) / static_cast<float>(width),
                      (static_cast<float>(y) + 0.5f) / static_cast<float>(height));
}

void window::collect(Node& root) {
    State& all = state();
    const View seen = view();
    all.batcher->begin(seen.world, seen.pixels);
    stage::guard([&] { NodeTree::draw(root, *all.batcher, Paint{}); });
    all.collected = true;
}

void window::showCollected() {
    State& all = state();
    // Takes the flag and clears it in one step, so a second call neither finishes nor swaps again.
    if (!std::exchange(all.collected, false)) return;
    all.batcher->finish();
    SDL_GL_SwapWindow(all.window);
}

void window::flush() {
    glFlush();
}

bool window::hidden() {
    return state().hidden;
}

double window::shortestFrame() {
    SDL_DisplayMode screen;
    const bool known = SDL_GetWindowDisplayMode(state().window, &screen) == 0 && screen.refresh_rate > 0;
    // A driver that waits for the screen gets its picture a little early. Else it would wait for every second one.
    const double share = SDL_GL_GetSwapInterval() == 0 ? 1 : 0.9;
    // At 60 pictures a second this gives 0.015 seconds when the driver waits, and about 0.0167
    // when it doesn't. An unknown rate counts as 60.
    return share / (known ? screen.refresh_rate : 60);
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
    // Without a window, or with an empty one, the design stands in, so view() never divides by 0.
    if (width <= 0 || height <= 0) return state().design;
    return {static_cast<float>(width), static_cast<float>(height)};
}

void stage::setDesign(Size design, Fit fit) {
    // An empty design is ignored and the former one stays, because view() divides by both sides.
    if (design.width <= 0 || design.height <= 0) return;
    state().design = design;
    state().fit = fit;
    overlay().setSize(design);
}

Png core::screen() {
    // The overlay's parent is drawn, so the picture holds the overlay together with what lies
    // beside it in the tree.
    window::collect(*stage::overlay().parent());
    state().batcher->finish();
    // The picture is finished already, so a later showCollected mustn't finish it again. It is
    // read before any swap, since a swap may leave the back buffer undefined.
    state().collected = false;
    const Size size = stage::sizeInPixels();
    Png seen{static_cast<int>(size.width), static_cast<int>(size.height), 1, {}, {}};
    auto row = std::size_t(seen.width) * 4;
    std::vector<std::uint8_t> upsideDown(row * std::size_t(seen.height));
    // A row is a multiple of 4 bytes anyway, so the driver adds no padding and the row length
    // above holds.
    glPixelStorei(GL_PACK_ALIGNMENT, 4);
    glReadPixels(0, 0, seen.width, seen.height, GL_RGBA, GL_UNSIGNED_BYTE, upsideDown.data());
    seen.pixels.reserve(upsideDown.size());
    // The driver gives the lowest row first and the picture wants the highest, so whole rows are
    // copied from the end backwards: 0, 1, 2 becomes 2, 1, 0.
    for (auto end = upsideDown.end(); end != upsideDown.begin(); end -= static_cast<std::ptrdiff_t>(row))
        seen.pixels.insert(seen.pixels.end(), end - static_cast<std::ptrdiff_t>(row), end);
    return seen;
}

bool stage::savePicture(const std::string& path) {
    // Without an open stage this is false with no error line, as nothing was tried.
    return isOpen() && (core::screen().write(path) || fail("the picture wasn't saved"));
}

int stage::drawCalls() {
    // A waiting picture is finished first, so that its calls are counted too.
    if (isOpen()) window::showCollected();
    return state().batcher ? state().batcher->drawCalls() : 0;
}
