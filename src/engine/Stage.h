#pragma once

#include "base/Owner.h"
#include "engine/Geometry.h"
#include "engine/Layers.h"

#include <functional>
#include <memory>
#include <string>

/// The window, the running scene and the frame loop. Everything runs on the thread that opened it.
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

/// False when the machine gives no window; the error line says why.
bool open(const Options& options);
void close();
bool isOpen();

/// What was input, was called for, timers, actions, then the picture. On a clock turned by hand the frame
/// takes `seconds`.
void frame(double seconds = 0);
/// Frames until quit.
void run();
void quit();
bool quitting();

void replace(std::unique_ptr<Scene> scene);
void push(std::unique_ptr<Scene> scene);
void pop();
Scene* current();
/// Drawn above every scene and always on stage.
Node& overlay();

void pause();
void resume();

/// The design size, and what of it can be seen.
Size size();
Rect visibleArea();
Size sizeInPixels();
void setDesign(Size design, Fit fit);
/// Seconds that the last frame took, after the time scale.
double frameTime();

/// Runs the function on the main thread at the beginning of the next frame. May be called from any thread.
void later(std::function<void()> function);
/// Runs work on another thread, then `done` on the main thread; `done` is dropped when its owner has gone.
void inBackground(std::function<void()> work, Owner& owner, std::function<void()> done);

/// An exception ends what the outermost call was doing and is reported here; the next frame comes.
void onError(std::function<void(const std::string& message)> hook);
void guard(const std::function<void()>& function);

/// The app went behind others, or came back.
Handle onBackground(Owner& owner, std::function<void()> function);
Handle onForeground(Owner& owner, std::function<void()> function);
void setInBackground(bool background);

/// The picture on screen, as a PNG file.
bool savePicture(const std::string& path);
/// Draw calls of the last frame, and the seconds of work until its batches were handed to the driver.
int drawCalls();
double drawTime();

}  // namespace stage
