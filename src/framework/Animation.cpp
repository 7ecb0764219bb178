#include "framework/Animation.h"

#include "base/Log.h"

namespace {

constexpr float kPace = 24.0f / 60.0f;

template <class Waiting>
void forget(Waiting& waiting, std::string_view event, const Value& key) {
    auto found = waiting.find(event);
    if (found == waiting.end()) return;
    if (key.isNothing())
        waiting.erase(found);
    else
        found->second.erase(key.text());
}

/// Calls the listeners of an event. They may remove and replace one another meanwhile.
template <class Waiting, class... Told>
void tell(const Waiting& waiting, std::string_view event, const Told&... told) {
    auto found = waiting.find(event);
    if (found == waiting.end()) return;
    std::vector<std::string> keys;
    for (auto& [key, listener] : found->second) keys.push_back(key);
    for (const std::string& key : keys) {
        found = waiting.find(event);
        if (found == waiting.end()) return;
        if (auto standing = found->second.find(key); standing != found->second.end()) {
            auto listener = standing->second;
            listener(told...);
        }
    }
}

}  // namespace

void Animation::onAwake() {
    skeleton_ = dynamic_cast<Skeleton*>(&root());
    if (!skeleton_) return echoError("nothing to animate: {}", root().name());
    skeleton_->setSpeed(kPace);
    skeleton_->onFrame(*this, [this](const Skeleton::FrameEvent& event) { tell(frames_, event.name, event); });
    skeleton_->onMoment(*this, [this](Skeleton::Moment moment, const std::string& movement) {
        auto state = static_cast<AnimationState>(moment);
        tell(movements_[static_cast<int>(moment)], movement, state, movement);
    });
}

void Animation::play(std::string_view movement, WrapMode wrap, double delay) {
    if (!skeleton_) return;
    auto loop = static_cast<Skeleton::Loop>(wrap);
    if (delay <= 0) return skeleton_->play(movement, loop);
    performWithDelay([this, name = std::string(movement), loop] { skeleton_->play(name, loop); }, delay);
}

void Animation::stop(double delay) {
    if (!skeleton_) return;
    if (delay <= 0) return skeleton_->stop();
    performWithDelay([this] { skeleton_->stop(); }, delay);
}

void Animation::setAnimationSpeed(float speed) {
    if (skeleton_) skeleton_->setSpeed(speed);
}

void Animation::waitFrameEvent(std::string_view event, const Value& key, FrameListener listener) {
    if (skeleton_) frames_[std::string(event)][key.text()] = std::move(listener);
}

void Animation::removeFrameEvent(std::string_view event, const Value& key) {
    forget(frames_, event, key);
}

void Animation::waitAnimationEvent(std::string_view movement, AnimationState state, const Value& key,
                                   MovementListener listener) {
    if (skeleton_) movements_[static_cast<int>(state)][std::string(movement)][key.text()] = std::move(listener);
}

void Animation::removeAnimationEvent(std::string_view movement, AnimationState state, const Value& key) {
    forget(movements_[static_cast<int>(state)], movement, key);
}

void Animation::cleanup() {
    frames_.clear();
    for (auto& waiting : movements_) waiting.clear();
}

Animation& animationOf(const Node& figure) {
    Animation* animation = getComponent<Animation>(figure);
    return animation ? *animation : inert<Animation>();
}
