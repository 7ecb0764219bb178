#pragma once

#include "base/AllSteps.h"
#include "base/Owner.h"
#include "engine/Node.h"

#include <memory>
#include <utility>

union SDL_Event;
struct Png;

/// What the engine's own parts ask of each other. The game never includes this.
namespace core {

/// Ends what a tree has started, and keeps it until the frame ends: whoever is still running inside it can finish.
void bury(std::unique_ptr<Node> node);
void emptyGraveyard();

/// Counts up with each frame.
int frameNumber();

/// When something was started: its time counts from the next frame on. Of that one it may count only a part, when it
/// was slow. Else a window that took long to open would be seen in the middle of its motion.
class Start {
public:
    Start();
    bool inThisFrame() const { return frame_ == frameNumber(); }
    /// What the frame adds to its time.
    double step(double frameSeconds);

private:
    int frame_;  // -1 between frames
    bool counts_ = false;
};

/// What an ended timer or action holds dies after the list has been put in order: it may start others as it goes.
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
/// Goes on with the work that was left when the stage was closed.
void openBackground();
/// Waits for the work that has begun, and leaves the rest for later: no thread may outlive what it uses.
void closeBackground();
void advanceTimers(double seconds);
void advanceActions(double seconds);

/// Draws what the next frame would show and reads it back.
Png screen();

/// Turns what the window tells into touches, and calls the listeners of `events`.
void hearInput();
/// Everything the window tells, for keys, typed text and input methods.
Listeners<const SDL_Event&>& events();

}  // namespace core

/// What the stage does with a node and all that it holds.
class NodeTree {
public:
    static void enter(Node& root);
    static void exit(Node& root);
    static void draw(Node& root, Renderer& renderer, const Paint& paint);
    static void retire(Node& root);
};
