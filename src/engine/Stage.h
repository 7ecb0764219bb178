#pragma once

#include "base/Owner.h"
#include "engine/Geometry.h"
#include "engine/Layers.h"

#include <functional>
#include <memory>
#include <string>

/// The window, the running scene and the frames. All this must be called on the thread that opened the stage, unless
/// told otherwise.
namespace stage {

enum class Fit { ShowAll, NoBorder, Exact };

struct Options {
    std::string title{};
    Size design{960, 640};
    Fit fit = Fit::ShowAll;
    int width = 1440, height = 960;  // of the window, in pixels
    bool hidden = false;             // draws without a display, for tests and pictures
    std::string icon{};              // the window's own picture, a PNG file of the game
};

/// Opens the window. When that fails, it writes an error line and gives false.
bool open(const Options& options);
void close();
bool isOpen();

/// Runs one frame: input, functions from `later`, timers, actions, then the picture. With `seconds` the clock is turned
/// by so much, and from then on only moves when it is turned. Such a frame waits for all work of `inBackground`, so
/// that what happens doesn't depend on the machine's speed.
void frame(double seconds = 0);
/// Runs frames until `quit` is called.
void run();
void quit();
bool quitting();

void replace(std::unique_ptr<Scene> scene);
void push(std::unique_ptr<Scene> scene);
void pop();
Scene* current();
/// A node that is drawn above every scene, and stays when scenes change.
Node& overlay();

void pause();
void resume();

/// `size` is the size of the design screen, and `visibleArea` the part of the world that the window shows. It can be
/// larger or smaller than the design screen.
Size size();
Rect visibleArea();
Size sizeInPixels();
void setDesign(Size design, Fit fit);
/// The seconds that the last frame took, with the time scale.
double frameTime();
/// The number of the current frame. Each has a higher one than the frame before.
int frameNumber();

/// Runs the function on the main thread at the beginning of the next frame. May be called on any thread.
void later(std::function<void()> function);
/// Runs `work` on another thread, and then `done` on the main thread, unless the owner is gone by then.
void inBackground(std::function<void()> work, Owner& owner, std::function<void()> done);

/// `guard` runs a function and catches its exceptions. They are written to the log and given to the hook, and the game
/// goes on with the next frame. Timers, listeners and hooks of nodes are guarded already.
void onError(std::function<void(const std::string& message)> hook);
void guard(const std::function<void()>& function);

/// Hear when the game goes to the background, as when it is minimised, and when it comes back.
Handle onBackground(Owner& owner, std::function<void()> function);
Handle onForeground(Owner& owner, std::function<void()> function);
void setInBackground(bool background);

/// Saves the picture on the screen as a PNG file.
bool savePicture(const std::string& path);
/// The number of draw calls of the last frame, and the seconds of our own work for it, without the driver's.
int drawCalls();
double drawTime();

}  // namespace stage
