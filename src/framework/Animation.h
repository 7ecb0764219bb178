#pragma once

#include "engine/Skeleton.h"
#include "framework/Behavior.h"

#include <functional>
#include <map>
#include <string>
#include <string_view>

// In the order of Skeleton::Loop and Skeleton::Moment: they are cast to each other.
enum class WrapMode { AsMade, Once, Loop };
enum class AnimationState { start, complete, loopComplete };

/// Plays the movements of a skeleton and waits for what happens in them. A wait stands until it is replaced under the
/// same key or removed: it hears every "attack" that completes, not only the next.
class Animation : public Behavior {
public:
    using FrameListener = std::function<void(const Skeleton::FrameEvent&)>;
    using MovementListener = std::function<void(AnimationState, const std::string& movement)>;

    void onAwake() override;

    void play(std::string_view movement, WrapMode wrap = WrapMode::AsMade, double delay = 0);
    /// Rests on the first frame.
    void stop(double delay = 0);
    /// Figures begin at 0.4: the pace of 24 frames a second on a screen of 60.
    void setAnimationSpeed(float speed);

    void waitFrameEvent(std::string_view event, const Value& key, FrameListener listener);
    void removeFrameEvent(std::string_view event, const Value& key = {});
    void waitAnimationEvent(std::string_view movement, AnimationState state, const Value& key,
                            MovementListener listener);
    void removeAnimationEvent(std::string_view movement, AnimationState state, const Value& key = {});
    /// No event reaches any listener any more.
    void cleanup();

private:
    /// Listeners of one event, by key.
    template <class Listener>
    using Waiting = std::map<std::string, std::map<std::string, Listener>, std::less<>>;

    Skeleton* skeleton_ = nullptr;
    Waiting<FrameListener> frames_;
    Waiting<MovementListener> movements_[3];
};

/// Of a figure made by the ObjectFactory; an inert one for anything else.
Animation& animationOf(const Node& figure);
