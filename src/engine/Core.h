#pragma once

#include "base/AllSteps.h"
#include "base/Owner.h"
#include "engine/Node.h"
#include "engine/Stage.h"

#include <memory>
#include <utility>

union SDL_Event;
struct Png;

/// Functions that the parts of the engine need from each other. The game never includes this.
namespace core {

/// Ends everything that the nodes of a tree have started, and destroys them at the end of the frame. Until then
/// functions that are still running inside them can finish.
void bury(std::unique_ptr<Node> node);
void emptyGraveyard();

/// The moment at which a timer or an action was started. Its time counts from the next frame on. Of a slow frame only a
/// part counts, else a window that took long to open would first be seen in the middle of its motion.
class Start {
public:
    Start();
    bool inThisFrame() const { return frame_ == stage::frameNumber(); }
    /// Gives how many seconds the frame adds to the time of what was started.
    double step(double frameSeconds);

private:
    int frame_;  // -1 between frames
    bool counts_ = false;
};

/// Removes ended timers or actions from a list. They are destroyed when the list is in order again, because that may
/// start new ones.
template <class Run>
void sweep(std::vector<std::shared_ptr<Run>>& all) {
    std::vector<std::shared_ptr<Run>> ended;
    for (std::shared_ptr<Run>& run : all)
        if (!run->running.running()) ended.push_back(std::move(run));
    if (!ended.empty()) std::erase(all, nullptr);
}

/// Runs what `stage::later` was given before this frame.
void runLater();
/// True while some work of `stage::inBackground` isn't done.
bool working();
/// Waits until all of it is done, unless the stage is closed.
void finishWork();
/// Goes on with the work that was left when the stage was closed.
void openBackground();
/// Waits for the work that has begun, and leaves the rest for later: no thread may outlive what it uses.
void closeBackground();
void advanceTimers(double seconds);
void advanceActions(double seconds);

/// Draws the current picture and reads its pixels.
Png screen();

/// Turns what the window reports into touches, and calls the listeners of `events`.
void hearInput();
/// Everything that the window reports, for parts that need keys, typed text or input methods.
Listeners<const SDL_Event&>& events();

}  // namespace core

/// Functions of the stage that reach a node and everything in it.
class NodeTree {
public:
    static void enter(Node& root);
    static void exit(Node& root);
    static void draw(Node& root, Renderer& renderer, const Paint& paint);
    static void retire(Node& root);
};
