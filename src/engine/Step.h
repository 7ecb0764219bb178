#pragma once

#include "engine/Action.h"
#include "engine/Core.h"

#include <algorithm>
#include <cmath>
#include <memory>

// The inner side of actions, for parts of the engine that bring actions of their own.

struct ActionRun::State {
    Node* node;
    int tag;
    std::unique_ptr<Action::Step> step;
    core::Start start{};
    double passed = 0;
    double speed = 1;
    Handle running{};
};

/// One run of an action. Its time counts from its own beginning. A curve may turn the time back a little or run past
/// the end. Steps that have begun must take that, but none may end twice.
struct Action::Step {
    explicit Step(double seconds) : length(std::isnan(seconds) ? 0 : std::max(seconds, 0.0)) {}
    virtual ~Step() = default;
    virtual void begin(Node&) {}
    virtual void go(const ActionRun::State& run, double time) = 0;

    void goFromBegin(const ActionRun::State& run, double time) {
        if (!begun_) {
            begun_ = true;
            begin(*run.node);
        }
        go(run, time);
    }

    const double length;

private:
    bool begun_ = false;
};

namespace actions {

/// Remembers where the node was at the beginning, and moves it by the part of the way that is done.
template <class From, class Begin, class Go>
struct Tween : Action::Step {
    Tween(double seconds, Begin first, Go each) : Step(seconds), beginning(first), going(each) {}
    void begin(Node& node) override { from = beginning(node); }
    void go(const ActionRun::State& run, double time) override {
        going(*run.node, from, length > 0 ? static_cast<float>(time / length) : 1.0f);
    }
    From from{};
    Begin beginning;
    Go going;
};

/// Makes an action. `begin` gives the value at the start, and `go` gets that value and the part of the way that is
/// done.
template <class Begin, class Go>
Action tween(double seconds, Begin begin, Go go) {
    using From = std::invoke_result_t<Begin, Node&>;
    return Action([=] { return std::make_unique<Tween<From, Begin, Go>>(seconds, begin, go); });
}

}  // namespace actions
