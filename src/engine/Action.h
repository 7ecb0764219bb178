#pragma once

#include "base/Owner.h"
#include "engine/Geometry.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

class Node;

/// How a motion gathers and loses speed. `rate` counts for the rate curves, `period` for the elastic ones.
enum class Ease {
    Line,
    BackIn,
    BackOut,
    BackInOut,
    BounceIn,
    BounceOut,
    BounceInOut,
    ElasticIn,
    ElasticOut,
    ElasticInOut,
    ExponentialIn,
    ExponentialOut,
    ExponentialInOut,
    SineIn,
    SineOut,
    SineInOut,
    RateIn,
    RateOut,
    RateInOut,
};
/// The way done at the time `t`, both from 0 to 1. The parameter is the period or the rate; 0 takes 0.3
/// and 1.
float eased(Ease ease, float t, float parameter = 0);
/// A jolt that dies away: 0 at both ends.
float punch(float amplitude, float t);

/// A motion, described. It can be run on any number of nodes, any number of times:
/// `node.run(sequence({delay(0.2), moveTo(0.3, {10, 20}).ease(Ease::BackOut), call([this] { done(); })}));`
class Action {
public:
    struct Step;  // what the engine makes of it, one for each run

    Action() = default;
    explicit Action(std::function<std::unique_ptr<Step>()> make) : make_(std::move(make)) {}

    Action ease(Ease ease, float parameter = 0) const;
    Action repeat(int times) const;
    Action forever() const;
    /// Runs so many times as fast.
    Action speed(float factor) const;

    bool empty() const { return !make_; }
    std::unique_ptr<Step> make() const;

private:
    std::function<std::unique_ptr<Step>()> make_;
};

/// An action at work on a node.
class ActionRun : public Handle {
public:
    struct State;

    ActionRun() = default;
    ActionRun(Handle handle, std::shared_ptr<State> state) : Handle(std::move(handle)), state_(std::move(state)) {}
    /// Changes the pace of the rest.
    void setSpeed(float factor) const;

private:
    std::shared_ptr<State> state_;
};

Action moveTo(double seconds, Vec2 position);
Action moveBy(double seconds, Vec2 way);
/// So many jumps of that height on the way.
Action jumpTo(double seconds, Vec2 position, float height, int jumps);
Action jumpBy(double seconds, Vec2 way, float height, int jumps);
/// A cubic curve with two control points; all three count from the start for the `By` form.
Action curveTo(double seconds, Vec2 control1, Vec2 control2, Vec2 end);
Action curveBy(double seconds, Vec2 control1, Vec2 control2, Vec2 end);
Action scaleTo(double seconds, float both);
Action scaleTo(double seconds, float x, float y);
Action scaleBy(double seconds, float x, float y);
/// `rotateTo` takes the shorter way round.
Action rotateTo(double seconds, float degrees);
Action rotateBy(double seconds, float degrees);
Action fadeTo(double seconds, int opacity);
Action fadeIn(double seconds);
Action fadeOut(double seconds);
Action tintTo(double seconds, Color color);
Action blink(double seconds, int times);
/// Calls with the way done, 0 to 1, each frame: for motions of one's own.
Action during(double seconds, std::function<void(Node&, float)> function);

Action place(Vec2 position);
Action show();
Action hide();
Action delay(double seconds);
Action call(std::function<void()> function);
Action removeSelf();
/// Frames of a sheet, one after another, on a sprite.
Action frames(std::vector<std::string> names, double secondsEach);

Action sequence(std::vector<Action> steps);
Action together(std::vector<Action> parts);

namespace actions {
/// On every node, those above all scenes included.
void stopAll();
}  // namespace actions
