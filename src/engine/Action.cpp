/*
 * Plays actions on nodes, frame by frame. An Action is a recipe, from which make() builds a fresh
 * Step that holds the state of one playing. Node::run() puts that Step into the common list
 * runs(), and core::advanceActions() gives each entry the time passed. A Step is told the time
 * since its own beginning, not since the last frame, so combining steps can bend, scale or shift
 * that time and hand it to the steps inside them. Stopping only ends a run; its entry stays until
 * the sweep after a pass.
 */
#include "engine/Action.h"

#include "engine/Core.h"
#include "engine/Sprite.h"
#include "engine/Stage.h"
#include "engine/Step.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

namespace {

constexpr double kEndless = std::numeric_limits<double>::infinity();
/// The seconds by which an action may end early, because the lengths of frames are rounded.
constexpr double kRounding = 1e-6;
constexpr double kMadeUp = 100;  // rounds
constexpr float kPi = std::numbers::pi_v<float>;

// Starts at 0 for any period, since the sine of minus a quarter round is -1, then swings round 1
// ever more narrowly. A small rest can remain at t = 1.
float elasticOut(float t, float period) {
    return std::pow(2.0f, -10 * t) * std::sin((t - period / 4) * 2 * kPi / period) + 1;
}

// Four parabolas that meet at the height 1. As 7.5625 is 2.75 squared, the first reaches 1 at t =
// 1 / 2.75; the second dips to 0.75 and is back at 1 at 2 / 2.75.
float bounceOut(float t) {
    constexpr float kStrength = 7.5625f, kStep = 2.75f;
    if (t < 1 / kStep) return kStrength * t * t;
    if (t < 2 / kStep) {
        t -= 1.5f / kStep;
        return kStrength * t * t + 0.75f;
    }
    if (t < 2.5f / kStep) {
        t -= 2.25f / kStep;
        return kStrength * t * t + 0.9375f;
    }
    t -= 2.625f / kStep;
    return kStrength * t * t + 0.984375f;
}

/// The second halves of the curves. First halves and whole curves are made of them.
float easedOut(Ease family, float t, float parameter) {
    switch (family) {
        // Runs beyond the goal before it settles: t = 0.5 gives about 1.09, so users of the result
        // must bear values above 1.
        case Ease::BackOut: {
            constexpr float kSwing = 1.70158f;
            t -= 1;
            return t * t * ((kSwing + 1) * t + kSwing) + 1;
        }
        case Ease::BounceOut:
            return bounceOut(t);
        case Ease::ElasticOut:
            return elasticOut(t, parameter > 0 ? parameter : 0.3f);
        case Ease::ExponentialOut:
            return 1 - std::pow(2.0f, -10 * t);
        case Ease::SineOut:
            return std::sin(t * kPi / 2);
        case Ease::RateOut:
            return std::pow(t, 1 / (parameter > 0 ? parameter : 1));
        default:
            return t;
    }
}

}  // namespace

float eased(Ease ease, float t, float parameter) {
    // The ends are exact, though some curves miss them slightly: ExponentialOut by itself would
    // end at about 0.999.
    if (ease == Ease::Line || t <= 0 || t >= 1) return std::clamp(t, 0.0f, 1.0f);
    // Relies on the order of the enum: from BackIn on, each family has three neighbours, first In,
    // then Out, then the whole curve. kind is 0, 1 or 2 in that order, and family is the Out
    // member, the one easedOut() knows.
    const int kind = (static_cast<int>(ease) - static_cast<int>(Ease::BackIn)) % 3;
    const Ease family = static_cast<Ease>(static_cast<int>(ease) - kind + 1);
    // Here the In curve is the plain power: with rate 2, t = 0.5 gives 0.25. Mirroring the Out
    // curve, as below, would give about 0.29.
    if (family == Ease::RateOut && kind != 1) {
        const float rate = parameter > 0 ? parameter : 1;
        if (kind == 0) return std::pow(t, rate);
        return t < 0.5f ? std::pow(2 * t, rate) / 2 : 1 - std::pow(2 - 2 * t, rate) / 2;
    }
    if (kind == 0) return 1 - easedOut(family, 1 - t, parameter);
    if (kind == 1) return easedOut(family, t, parameter);
    return t < 0.5f ? (1 - easedOut(family, 1 - 2 * t, parameter)) / 2
                    : (1 + easedOut(family, 2 * t - 1, parameter)) / 2;
}

// Gives an offset that swings round 0 and dies away, with nothing left at either end. An amplitude
// of 10 gives about 5.9 at t = 0.075, a quarter of the period.
float punch(float amplitude, float t) {
    if (t <= 0 || t >= 1) return 0;
    constexpr float kPeriod = 0.3f;
    return amplitude * std::pow(2.0f, -10 * t) * std::sin(t * 2 * kPi / kPeriod);
}

namespace {

using State = ActionRun::State;
using Step = Action::Step;
using actions::tween;

template <class Function>
Action instant(Function function) {
    struct Once : Step {
        explicit Once(Function what) : Step(0), function(what) {}
        void go(const State& run, double) override {
            // A step can be told its time again after its end, as Together does with its shorter
            // parts. done is set before the call, so the function isn't called a second time even
            // if it throws.
            if (std::exchange(done, true)) return;
            function(*run.node);
        }
        Function function;
        bool done = false;
    };
    return Action([=] { return std::make_unique<Once>(function); });
}

struct Eased : Step {
    Eased(std::unique_ptr<Step> what, Ease curve, float number)
        : Step(what->length), inner(std::move(what)), ease(curve), parameter(number) {}
    void go(const State& run, double time) override {
        // Bends the time but keeps the length. A swinging curve gives times beyond it: BackOut,
        // halfway through 2 s, gives about 2.18 s. Steps of no length or without end have no
        // fraction to bend.
        if (length > 0 && length < kEndless) time = eased(ease, static_cast<float>(time / length), parameter) * length;
        inner->goFromBegin(run, time);
    }
    std::unique_ptr<Step> inner;
    Ease ease;
    float parameter;
};

struct Faster : Step {
    // Twice the speed makes 3 s into 1.5 s. With a factor of 0 or less the end is never reached,
    // so the length is endless.
    Faster(std::unique_ptr<Step> what, double times)
        : Step(times > 0 ? what->length / times : kEndless), inner(std::move(what)), factor(times) {}
    void go(const State& run, double time) override { inner->goFromBegin(run, time * factor); }
    std::unique_ptr<Step> inner;
    double factor;
};

// Plays round after round and makes a fresh step for each, so that a step such as Once, which
// remembers that it is done, can act again. start is the time at which the present round began:
// with rounds of 1 s, a time of 2.5 completes two and leaves 0.5 for the third.
struct Repeated : Step {
    Repeated(const Action& what, double often) : Repeated(what, often, what.make()) {}
    void go(const State& run, double time) override {
        // After a night in which the program stood still, an endless action makes up only its last rounds.
        if (times == kEndless && inner->length > kRounding && time - start > kMadeUp * inner->length)
            start += (std::floor((time - start) / inner->length) - kMadeUp) * inner->length;
        // A repeated action that takes no time is done once a frame. Else an endless one would never end the frame.
        while (run.running.running() && done < times && (time >= length || time - start + kRounding >= inner->length)) {
            // Each round is brought to its exact end, even if a long frame skips over it. Else a
            // relative motion would lose part of its way.
            inner->goFromBegin(run, inner->length);
            start += inner->length;
            if (++done >= times) return;
            const bool instantly = inner->length < 1e-4;
            inner = action.make();
            if (instantly && times == kEndless) return;
        }
        // The rounding lets a round end a little early, so start may lie just ahead of time.
        if (run.running.running() && done < times) inner->goFromBegin(run, std::max(time - start, 0.0));
    }
    Action action;
    double times, done = 0, start = 0;
    std::unique_ptr<Step> inner;

private:
    // The base needs the length of a step, so the public constructor makes the first one and
    // passes it on. An endless action of no length counts kRounding for a round, as 0 times
    // infinity is no number. A finite one keeps the length 0.
    Repeated(const Action& what, double often, std::unique_ptr<Step> first)
        : Step(first->length > 0 || often == kEndless ? std::max(first->length, kRounding) * often : 0),
          action(what),
          times(often),
          inner(std::move(first)) {}
};

std::vector<std::unique_ptr<Step>> makeAll(const std::vector<Action>& actions) {
    std::vector<std::unique_ptr<Step>> all;
    for (const Action& action : actions)
        if (!action.empty()) all.push_back(action.make());
    return all;
}

// Goes through the steps in order and never back. With steps of 1 and 2 s, a time of 1.5 ends the
// first, sets start to 1 and gives 0.5 to the second. Before each step the run is asked whether it
// still runs, since the step before may have stopped it.
struct Sequence : Step {
    explicit Sequence(std::vector<std::unique_ptr<Step>> all) : Step(sum(all)), steps(std::move(all)) {}
    void go(const State& run, double time) override {
        while (next < steps.size() && run.running.running()) {
            Step& step = *steps[next];
            const bool last = next + 1 == steps.size();
            // An ease around the sequence can ask for more than its whole length. The surplus goes
            // to the last step, which alone may swing beyond its end.
            const bool swingsOver = last && time > length;
            if (swingsOver || (time < length && time - start + kRounding < step.length)) {
                step.goFromBegin(run, std::max(time - start, 0.0));
                return;
            }
            step.goFromBegin(run, step.length);
            if (last) return;
            start += step.length;
            ++next;
        }
    }
    static double sum(const std::vector<std::unique_ptr<Step>>& all) {
        double seconds = 0;
        for (auto& step : all) seconds += step->length;
        return seconds;
    }
    std::vector<std::unique_ptr<Step>> steps;
    std::size_t next = 0;
    double start = 0;
};

struct Together : Step {
    explicit Together(std::vector<std::unique_ptr<Step>> all) : Step(longest(all)), parts(std::move(all)) {}
    void go(const State& run, double time) override {
        for (auto& part : parts) {
            if (!run.running.running()) return;
            // Shorter parts rest at their end. Only the longest may swing beyond it.
            part->goFromBegin(run, part->length < length ? std::min(time, part->length) : time);
        }
    }
    static double longest(const std::vector<std::unique_ptr<Step>>& all) {
        double seconds = 0;
        for (auto& part : all) seconds = std::max(seconds, part->length);
        return seconds;
    }
    std::vector<std::unique_ptr<Step>> parts;
};

std::vector<std::shared_ptr<State>>& runs() {
    static auto* all = new std::vector<std::shared_ptr<State>>();
    return *all;
}

// A swinging ease brings t above 1: from 200 to 255, a t of 1.2 gives 266. The clamp keeps 255,
// where the byte would wrap round to 10.
std::uint8_t mixed(int from, int to, float t) {
    return static_cast<std::uint8_t>(std::clamp(std::lround(from + (to - from) * t), 0L, 255L));
}

Vec2 curve(Vec2 a, Vec2 b, Vec2 c, Vec2 d, float t) {
    const float u = 1 - t;
    return a * (u * u * u) + b * (3 * u * u * t) + c * (3 * u * t * t) + d * (t * t * t);
}

// Each jump is a parabola up to height and back. With 2 jumps, t = 0.25 is the middle of the first
// and gives the full height.
Vec2 hop(float height, int jumps, float t) {
    if (t >= 1) return {};
    const float part = std::fmod(t * static_cast<float>(jumps), 1.0f);
    return {0, height * 4 * part * (1 - part)};
}

Vec2 positionOf(Node& node) {
    return node.position();
}

/// Moves by the difference to the last frame, so that several relative motions of one node add up.
template <class Way>
Action moveAlong(double seconds, Way way) {
    return tween(
        seconds, [](Node&) { return Vec2{}; },
        [=](Node& node, Vec2& before, float t) {
            // For a way of 100, going from t = 0.25 to 0.5 adds 50 - 25 = 25, wherever others have
            // moved the node in between.
            const Vec2 now = way(t);
            node.setPosition(node.position() + now - before);
            before = now;
        });
}

}  // namespace

/// All actions that run, on all nodes.
class ActionQueue {
public:
    static void advance(State& run, double seconds) {
        if (!run.running.running() || run.start.inThisFrame()) return;
        // While the node is off the stage or paused, passed stands still, and the run later goes
        // on from the same point.
        if (!run.node->onStage() || run.node->actionsPaused_) return;
        run.passed += run.start.step(seconds) * run.speed;
        Step& step = *run.step;
        // In its last frame the step gets its exact length instead of the passed time, so it
        // arrives at its goal.
        bool done = run.passed + kRounding >= step.length;
        bool whole = false;
        // whole stays false when the step throws. The run is then ended, so it doesn't fail again
        // in each frame.
        stage::guard([&] {
            step.goFromBegin(run, done ? step.length : run.passed);
            whole = true;
        });
        if (done || !whole) run.running.end();
    }
    static void pause(Node& node, bool paused) { node.actionsPaused_ = paused; }
};

std::unique_ptr<Action::Step> Action::make() const {
    return make_ ? make_() : sequence({}).make();
}

template class std::vector<Action>;

Action Action::ease(Ease ease, float parameter) const {
    return Action([=, inner = *this] { return std::make_unique<Eased>(inner.make(), ease, parameter); });
}

Action Action::repeat(int times) const {
    return Action([=, inner = *this]() -> std::unique_ptr<Step> {
        if (times <= 0) return sequence({}).make();
        return std::make_unique<Repeated>(inner, times);
    });
}

Action Action::forever() const {
    return Action([inner = *this] { return std::make_unique<Repeated>(inner, kEndless); });
}

Action Action::speed(float factor) const {
    return Action([=, inner = *this] { return std::make_unique<Faster>(inner.make(), factor); });
}

// Time can't run backward: a negative factor counts as 0, which holds the run still. Without a
// state nothing happens.
void ActionRun::setSpeed(float factor) const {
    if (state_) state_->speed = std::max(factor, 0.0f);
}

ActionRun Node::run(Action action, int tag) {
    auto run = std::make_shared<ActionRun::State>(ActionRun::State{this, tag, action.make()});
    run->running = own([run] {});
    runs().push_back(run);
    return {run->running, run};
}

void Node::stopActions() {
    for (std::size_t i = 0; i < runs().size(); ++i)
        if (runs()[i]->node == this) runs()[i]->running.end();
}

void Node::stopAction(int tag) {
    for (std::size_t i = 0; i < runs().size(); ++i)
        if (runs()[i]->node == this && runs()[i]->tag == tag) runs()[i]->running.end();
}

void Node::pauseActions() {
    ActionQueue::pause(*this, true);
}

void Node::resumeActions() {
    ActionQueue::pause(*this, false);
}

void actions::stopAll() {
    for (std::size_t i = 0; i < runs().size(); ++i) runs()[i]->running.end();
}

void core::advanceActions(double seconds) {
    auto& all = runs();
    // A step may start new actions. They land behind count and wait for the next frame. The list
    // can move in memory when it grows, so the run is held by a pointer of its own.
    for (std::size_t i = 0, count = all.size(); i < count; ++i) {
        const std::shared_ptr<State> run = all[i];
        ActionQueue::advance(*run, seconds);
    }
    sweep(all);
}

// Each frame sets the position anew from the starting point, so it overwrites other motions of the
// node, unlike moveBy.
Action moveTo(double seconds, Vec2 position) {
    return tween(seconds, positionOf,
                 [=](Node& node, Vec2 from, float t) { node.setPosition(from + (position - from) * t); });
}

Action moveBy(double seconds, Vec2 way) {
    return moveAlong(seconds, [=](float t) { return way * t; });
}

Action jumpTo(double seconds, Vec2 position, float height, int jumps) {
    return tween(seconds, positionOf, [=](Node& node, Vec2 from, float t) {
        node.setPosition(from + (position - from) * t + hop(height, jumps, t));
    });
}

Action jumpBy(double seconds, Vec2 way, float height, int jumps) {
    return moveAlong(seconds, [=](float t) { return way * t + hop(height, jumps, t); });
}

Action curveTo(double seconds, Vec2 control1, Vec2 control2, Vec2 end) {
    return tween(seconds, positionOf,
                 [=](Node& node, Vec2 from, float t) { node.setPosition(curve(from, control1, control2, end, t)); });
}

Action curveBy(double seconds, Vec2 control1, Vec2 control2, Vec2 end) {
    return moveAlong(seconds, [=](float t) { return curve({}, control1, control2, end, t); });
}

Action scaleTo(double seconds, float both) {
    return scaleTo(seconds, both, both);
}

Action scaleTo(double seconds, float x, float y) {
    return tween(
        seconds, [](Node& node) { return node.scale(); },
        [=](Node& node, Vec2 from, float t) { node.setScale(from.x + (x - from.x) * t, from.y + (y - from.y) * t); });
}

Action rotateTo(double seconds, float degrees) {
    return tween(
        seconds, [](Node& node) { return node.rotation(); },
        [=](Node& node, float from, float t) {
            // Takes the shorter way round: from 350 to 10 the remainder is 20, not -340. That way
            // would end at 370, so t = 1 sets the 10 itself.
            node.setRotation(t == 1 ? degrees : from + std::remainder(degrees - from, 360.0f) * t);
        });
}

Action rotateBy(double seconds, float degrees) {
    return tween(
        seconds, [](Node& node) { return node.rotation(); },
        [=](Node& node, float from, float t) { node.setRotation(from + degrees * t); });
}

Action fadeTo(double seconds, int opacity) {
    return tween(
        seconds, [](Node& node) { return node.opacity(); },
        [=](Node& node, int from, float t) { node.setOpacity(mixed(from, opacity, t)); });
}

// Begins at 0 whatever the opacity was, while fadeOut starts from the present one.
Action fadeIn(double seconds) {
    return tween(
        seconds, [](Node&) { return 0; }, [](Node& node, int, float t) { node.setOpacity(mixed(0, 255, t)); });
}

Action fadeOut(double seconds) {
    return fadeTo(seconds, 0);
}

Action tintTo(double seconds, Color color) {
    return tween(
        seconds, [](Node& node) { return node.color(); },
        [=](Node& node, Color from, float t) {
            node.setColor({mixed(from.r, color.r, t), mixed(from.g, color.g, t), mixed(from.b, color.b, t),
                           mixed(from.a, color.a, t)});
        });
}

// Each blink is first hidden, then visible: with 2 blinks the node is gone for the first quarter
// of the time and seen in the second. The end restores the visibility from before.
Action blink(double seconds, int times) {
    return tween(
        seconds, [](Node& node) { return node.visible(); },
        [=](Node& node, bool before, float t) {
            if (t >= 1 || times <= 0) return node.setVisible(before);
            node.setVisible(std::fmod(t * static_cast<float>(times), 1.0f) >= 0.5f);
        });
}

Action during(double seconds, std::function<void(Node&, float)> function) {
    return tween(
        seconds, [](Node&) { return 0; }, [=](Node& node, int, float t) { function(node, t); });
}

Action place(Vec2 position) {
    return instant([=](Node& node) { node.setPosition(position); });
}

Action show() {
    return instant([](Node& node) { node.setVisible(true); });
}

Action hide() {
    return instant([](Node& node) { node.setVisible(false); });
}

Action delay(double seconds) {
    return during(seconds, [](Node&, float) {});
}

Action call(std::function<void()> function) {
    return instant([=](Node&) { function(); });
}

Action removeSelf() {
    return instant([](Node& node) { node.remove(); });
}

Action frames(std::vector<std::string> names, double secondsEach) {
    const double seconds = static_cast<double>(names.size()) * secondsEach;
    return tween(
        seconds, [](Node&) { return std::size_t(-1); },
        [names = std::move(names)](Node& node, std::size_t& shown, float t) {
            auto* sprite = dynamic_cast<Sprite*>(&node);
            if (!sprite || names.empty()) return;
            // The small addition helps when rounding leaves the product just below a whole number.
            // At t = 1, four names give 4, which the next line holds at 3.
            auto now = static_cast<std::size_t>(std::max(t, 0.0f) * static_cast<float>(names.size()) + 1e-3f);
            now = std::min(now, names.size() - 1);
            // shown begins as a number that no picture has, so the first picture is set too. After
            // that, only a change sets one.
            if (std::exchange(shown, now) != now) sprite->setPicture(names[now]);
        });
}

Action sequence(std::vector<Action> steps) {
    return Action([steps = std::move(steps)] { return std::make_unique<Sequence>(makeAll(steps)); });
}

Action together(std::vector<Action> parts) {
    return Action([parts = std::move(parts)] { return std::make_unique<Together>(makeAll(parts)); });
}
