#pragma once

#include "base/Owner.h"
#include "engine/Node.h"

#include <exception>
#include <memory>
#include <utility>

union SDL_Event;
struct Png;

/// What the engine's own parts ask of each other. The game never includes this.
namespace core {

/// Keeps a removed node until the frame ends: whoever is still running inside it can finish.
void bury(std::unique_ptr<Node> node);
void emptyGraveyard();

/// Counts up with each frame. What is started during a frame begins to count with the next one.
int frameNumber();
bool insideFrame();

/// What an ended timer or action holds dies after the list has been put in order: it may start others as it goes.
template <class Run>
void sweep(std::vector<std::shared_ptr<Run>>& all) {
    std::vector<std::shared_ptr<Run>> ended;
    for (std::shared_ptr<Run>& run : all)
        if (!run->running.running()) ended.push_back(std::move(run));
    if (!ended.empty()) std::erase(all, nullptr);
}

void runLater();
/// Something still runs in the background.
bool working();
/// The first step of what has just begun: a part of the frame, when that was slow. Else a window that took long to
/// open would be seen in the middle of its motion.
double firstStep();
void advanceTimers(double seconds);
void advanceActions(double seconds);

/// Draws what the next frame would show and reads it back.
Png screen();

/// Everything the window tells, after the stage has seen it: for keys, typed text and input methods.
Listeners<const SDL_Event&>& events();

/// Runs steps that must all happen; the first exception goes on its way when they are done.
class AllSteps {
public:
    template <class Function>
    void run(Function&& function) {
        try {
            function();
        } catch (...) {
            if (!first_) first_ = std::current_exception();
        }
    }
    void finish() {
        if (first_) std::rethrow_exception(std::exchange(first_, nullptr));
    }

private:
    std::exception_ptr first_;
};

}  // namespace core

/// Puts whole trees on stage and takes them off; nobody else may.
class Stage {
public:
    static void enter(Node& root);
    static void exit(Node& root);
    static void draw(Node& root, Renderer& renderer, const Paint& paint);
    /// Ends what a tree has started, for good.
    static void retire(Node& root);
};
