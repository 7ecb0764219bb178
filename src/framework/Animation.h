#pragma once

#include "engine/Skeleton.h"
#include "framework/Behavior.h"

#include <functional>
#include <map>
#include <string>
#include <string_view>

// These are cast to Skeleton::Loop and from Skeleton::Moment, so they stand in the same order.
enum class WrapMode { AsMade, Once, Loop };
enum class AnimationState { start, complete, loopComplete };

/// Plays the movements of a figure, and waits for what happens in them. A wait stands until it is removed, or replaced
/// under the same key: it hears every "attack" that completes, not only the next one.
class Animation : public Behavior {
public:
    using FrameListener = std::function<void(const Skeleton::FrameEvent&)>;
    using MovementListener = std::function<void(AnimationState, const std::string& movement)>;

    void onAwake() override;

    void play(std::string_view movement, WrapMode wrap = WrapMode::AsMade, double delay = 0);
    /// Shows the first frame of the movement, and rests there.
    void stop(double delay = 0);
    /// Figures begin with a speed of 0.4, at which they play 24 frames a second.
    void setAnimationSpeed(float speed);

    void waitFrameEvent(std::string_view event, const Value& key, FrameListener listener);
    void removeFrameEvent(std::string_view event, const Value& key = {});
    void waitAnimationEvent(std::string_view movement, AnimationState state, const Value& key,
                            MovementListener listener);
    void removeAnimationEvent(std::string_view movement, AnimationState state, const Value& key = {});
    /// Removes every wait.
    void cleanup();

private:
    /// The listeners of each event, by their keys.
    template <class Listener>
    using Waiting = std::map<std::string, std::map<std::string, Listener>, std::less<>>;

    Skeleton* skeleton_ = nullptr;
    Waiting<FrameListener> frames_;
    Waiting<MovementListener> movements_[3];
};

/// Gives the animation of a figure that the ObjectFactory has made, and an inert one for any other node.
Animation& animationOf(const Node& figure);
