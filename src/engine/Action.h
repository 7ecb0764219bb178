#pragma once

#include "base/Owner.h"
#include "engine/Geometry.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

class Node;

/// The curves by which a motion gains and loses speed.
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
/// Gives how much of the way is done at the time `t`; both go from 0 to 1. The parameter is the period of elastic
/// curves or the rate of rate curves. When it is 0, they take 0.3 and 1.
float eased(Ease ease, float t, float parameter = 0);
/// Gives a jolt that fades out. It is 0 at both ends.
float punch(float amplitude, float t);

/// Describes a motion. It can run on any number of nodes, any number of times: `node.run(sequence({delay(0.2),
/// moveTo(0.3, {10, 20}).ease(Ease::BackOut), call([this] { done(); })}));`
class Action {
public:
    struct Step;  // what the engine makes of it, one for each run

    Action() = default;
    explicit Action(std::function<std::unique_ptr<Step>()> make) : make_(std::move(make)) {}

    Action ease(Ease ease, float parameter = 0) const;
    Action repeat(int times) const;
    Action forever() const;
    /// Makes the motion faster: at 2 it takes half the time.
    Action speed(float factor) const;

    bool empty() const { return !make_; }
    std::unique_ptr<Step> make() const;

private:
    std::function<std::unique_ptr<Step>()> make_;
};

/// An action that runs on a node.
class ActionRun : public Handle {
public:
    struct State;

    ActionRun() = default;
    ActionRun(Handle handle, std::shared_ptr<State> state) : Handle(std::move(handle)), state_(std::move(state)) {}
    /// Changes the speed from now on: at 2 the rest takes half the time.
    void setSpeed(float factor) const;

private:
    std::shared_ptr<State> state_;
};

extern template class std::vector<Action>;

Action moveTo(double seconds, Vec2 position);
Action moveBy(double seconds, Vec2 way);
/// Moves to the position in jumps of that height.
Action jumpTo(double seconds, Vec2 position, float height, int jumps);
Action jumpBy(double seconds, Vec2 way, float height, int jumps);
/// Moves along a cubic curve with two control points. For `curveBy` all three points count from where the node stands.
Action curveTo(double seconds, Vec2 control1, Vec2 control2, Vec2 end);
Action curveBy(double seconds, Vec2 control1, Vec2 control2, Vec2 end);
Action scaleTo(double seconds, float both);
Action scaleTo(double seconds, float x, float y);
/// Turns to an angle, by the shorter way round.
Action rotateTo(double seconds, float degrees);
Action rotateBy(double seconds, float degrees);
Action fadeTo(double seconds, int opacity);
Action fadeIn(double seconds);
Action fadeOut(double seconds);
Action tintTo(double seconds, Color color);
Action blink(double seconds, int times);
/// Calls the function in each frame with how much of the time has passed, from 0 to 1.
Action during(double seconds, std::function<void(Node&, float)> function);

Action place(Vec2 position);
Action show();
Action hide();
Action delay(double seconds);
Action call(std::function<void()> function);
Action removeSelf();
/// Shows frames of a sheet on a sprite, one after another.
Action frames(std::vector<std::string> names, double secondsEach);

Action sequence(std::vector<Action> steps);
Action together(std::vector<Action> parts);

namespace actions {
/// Stops all actions on all nodes, also on those above the scenes.
void stopAll();
}  // namespace actions
