#include "engine/Skeleton.h"

#include "base/Files.h"
#include "engine/Core.h"
#include "engine/Renderer.h"
#include "engine/SkeletonData.h"
#include "engine/Stage.h"
#include "engine/Timers.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double kFramesASecond = 60;  // at speed 1
constexpr double kMadeFor = 24;

float eased(Rig::Way way, float t) {
    switch (way) {
        case Rig::Way::Line:
            return t;
        case Rig::Way::In:
            return t * t;
        case Rig::Way::Out:
            return t * (2 - t);
        case Rig::Way::Both:
            return t * t * (3 - 2 * t);
        case Rig::Way::Step:
            return 0;
    }
    return t;
}

/// The last key before this frame, or the first one when none has come yet.
template <class Key>
const Key& keyAt(const std::vector<Key>& track, float frame) {
    auto next = std::ranges::upper_bound(track, frame, {}, &Key::frame);
    return next == track.begin() ? *next : *std::prev(next);
}

template <class Key>
float shareOfWay(const std::vector<Key>& track, const Key& from, float frame) {
    if (&from == &track.back() || frame <= from.frame) return 0;
    const Key& to = *(&from + 1);
    return (frame - from.frame) / (to.frame - from.frame);
}

Affine placed(const Rig::Bone& bone, const std::vector<Rig::Key>* track, float frame) {
    Vec2 at = bone.at, scale = bone.scale;
    float turn = bone.turn;
    if (track && !track->empty()) {
        const Rig::Key& from = keyAt(*track, frame);
        const float share = eased(from.way, shareOfWay(*track, from, frame));
        const Rig::Key& to = share > 0 ? *(&from + 1) : from;
        at += from.at + (to.at - from.at) * share;
        scale = scale * (from.scale + (to.scale - from.scale) * share);
        turn += from.turn + (to.turn - from.turn) * share;
    }
    const float angle = turn * 0.017453292f, sine = std::sin(angle), cosine = std::cos(angle);
    return {cosine * scale.x, -sine * scale.x, sine * scale.y, cosine * scale.y, at.x, at.y};
}

/// How hasty a figure is, from -1 to 1. Figures that are made one after another differ much, so that they don't move in
/// step.
float nextTemper() {
    static double made = 0;
    made += 0.618034;
    return static_cast<float>(made - std::floor(made)) * 2 - 1;
}

}  // namespace

/// The movement that a figure is playing.
struct Skeleton::Player {
    /// All that a copy takes along.
    struct State {
        const Data::Movement* playing = nullptr;
        bool loops = false, runs = false, paused = false;
        double frame = 0, told = -1;  // frames up to `told` have been reported
        std::vector<int> only;        // the bones that show, or none for all
    } state;
    bool completing = false;  // a movement that doesn't exist
    int turn = 0;             // counts movements, so that a listener's play() is noticed
    const float temper = nextTemper();

    std::vector<Affine> bones;
    bool posed = false;

    Listeners<Moment, std::string> moments;
    Listeners<FrameEvent> frames;
    Handle clock;

    /// The picture and colour that a slot has at this moment.
    struct Seen {
        const Data::Shown* shown;
        Color color;
        bool add = false;
    };
    Seen seen(const Data::Slot& slot, std::size_t number) const {
        Seen now{&slot.rest, slot.color};
        if (!state.playing) return now;
        const std::vector<Data::Look>& track = state.playing->slots[number];
        auto at = static_cast<float>(state.frame);
        if (track.empty() || at < track.front().frame) return now;
        const Data::Look& from = keyAt(track, at);
        const float share = shareOfWay(track, from, at);
        now.color = share > 0 ? from.color.toward((&from + 1)->color, share) : from.color;
        now.add = from.add;
        if (from.shows) now.shown = &from.shown;
        return now;
    }

    void pose(const Data& data) {
        if (posed) return;
        posed = true;
        bones.resize(data.rig.bones.size());
        for (std::size_t i = 0; i < bones.size(); ++i) {
            const Rig::Bone& bone = data.rig.bones[i];
            const bool moves = state.playing && i < state.playing->made->bones.size();
            bones[i] = placed(bone, moves ? &state.playing->made->bones[i] : nullptr, static_cast<float>(state.frame));
            if (bone.parent >= 0) bones[i] = bones[static_cast<std::size_t>(bone.parent)] * bones[i];
        }
    }
};

Skeleton::Skeleton(std::string_view path) : Skeleton() {
    state_.data = skeletons::take(path);
    if (state_.data) setSize(state_.data->size);
}

Skeleton::Player& Skeleton::player() {
    if (!player_) player_ = std::make_shared<Player>();
    return *player_;
}

void Skeleton::play(std::string_view movement, Loop loop) {
    std::string name(movement);
    Player& own = player();
    auto found = state_.data ? state_.data->movements.find(name) : decltype(state_.data->movements.end()){};
    if (!state_.data || found == state_.data->movements.end()) {
        if (state_.data) echoError("{} has no movement '{}'", state_.data->path, name);
        return completeAtOnce(name);
    }
    state_.movement = name;
    own.state.playing = &found->second;
    own.state.loops = loop == Loop::AsMade ? found->second.made->loop : loop == Loop::Forever;
    own.state.runs = true;
    own.state.paused = own.posed = false;
    own.state.frame = 0;
    own.state.told = -1;
    ++own.turn;
    own.moments.call(Moment::Start, name);
}

void Skeleton::completeAtOnce(const std::string& movement) {
    Player& own = player();
    if (std::exchange(own.completing, true)) {
        // A listener may play the missing movement again and again. Each further time waits for the next frame, so that
        // the frame can end.
        timers::after(*this, 0, [this, movement, turn = own.turn] {
            if (player().turn == turn) completeAtOnce(movement);
        });
        return;
    }
    AllSteps steps;
    steps.run([&] { own.moments.call(Moment::Complete, movement); });
    own.completing = false;
    steps.finish();
}

void Skeleton::stop() {
    Player& own = player();
    own.state.runs = own.posed = false;
    own.state.frame = 0;
    ++own.turn;
}

void Skeleton::pause() {
    player().state.paused = true;
}
void Skeleton::resume() {
    player().state.paused = false;
}
void Skeleton::setSpeed(float speed) {
    state_.speed = std::isfinite(speed) ? std::max(speed, 0.0f) : 0;
}

std::vector<std::string> Skeleton::movements() const {
    std::vector<std::string> names;
    if (state_.data)
        for (const auto& [name, movement] : state_.data->movements) names.push_back(name);
    return names;
}

double Skeleton::duration(std::string_view movement) const {
    if (!has(movement)) return 0;
    return state_.data->movements.find(movement)->second.made->frames / kMadeFor;
}

bool Skeleton::has(std::string_view movement) const {
    return state_.data && state_.data->movements.find(movement) != state_.data->movements.end();
}

std::vector<Skeleton::FrameEvent> Skeleton::events(std::string_view movement) const {
    if (!has(movement)) return {};
    return state_.data->movements.find(movement)->second.made->events;
}

Handle Skeleton::onMoment(Owner& owner, std::function<void(Moment, const std::string& movement)> function) {
    return player().moments.add(owner, std::move(function));
}

Handle Skeleton::onFrame(Owner& owner, std::function<void(const FrameEvent&)> function) {
    return player().frames.add(owner, std::move(function));
}

void Skeleton::addFrameEvent(std::string_view movement, int frame, std::string_view name) {
    if (!has(movement)) return echoError("no movement '{}' to add the event '{}' to", movement, name);
    Data::Movement& to = state_.data->movements.find(movement)->second;
    FrameEvent added{std::string(name), std::clamp(frame, 0, to.made->frames), 0};
    const bool known = std::ranges::any_of(
        to.events, [&](const FrameEvent& one) { return one.name == added.name && one.placed == added.placed; });
    if (!known) to.events.push_back(std::move(added));
}

void Skeleton::onEnter() {
    if (state_.data) player().clock = timers::everyFrame(*this, [this](double seconds) { advance(seconds); });
}

void Skeleton::onExit() {
    player().clock.end();
}

/// Reports the events between the frames that were reported and this one. Gives false when a listener began something
/// else.
bool Skeleton::tellFrames(double until) {
    const std::shared_ptr<Player> own = player_;
    const std::shared_ptr<Data> data = state_.data;
    const int turn = own->turn;
    const double told = std::exchange(own->state.told, until);
    std::vector<FrameEvent> due;  // listeners may add to the movement's own list
    for (const FrameEvent& event : own->state.playing->events)
        if (event.placed > told && event.placed <= until) due.push_back(event);
    std::ranges::stable_sort(due, {}, &FrameEvent::placed);
    for (FrameEvent& event : due) {
        event.current = static_cast<int>(until);
        own->frames.call(event);
        if (own->turn != turn || !onStage()) return false;
    }
    return true;
}

void Skeleton::advance(double seconds) {
    const std::shared_ptr<Player> own = player_;
    if (!own->state.runs || own->state.paused || seconds <= 0 || state_.speed <= 0) return;
    const double length = own->state.playing->made->frames,
                 pace = state_.speed * (1 + own->state.playing->made->stray * own->temper);
    const double frame = own->state.frame + seconds * kFramesASecond * pace;
    own->state.frame = std::min(frame, length);
    own->posed = false;
    if (!tellFrames(own->state.frame) || frame < length) return;

    const int turn = own->turn;
    const std::string name = state_.movement;
    if (!own->state.loops) {
        own->state.runs = false;
        return own->moments.call(Moment::Complete, name);
    }
    own->state.frame = std::fmod(frame, length);
    own->state.told = -1;
    own->moments.call(Moment::LoopComplete, name);
    if (own->turn == turn && onStage()) tellFrames(own->state.frame);
}

Vec2 Skeleton::bonePosition(std::string_view bone) const {
    const int found = state_.data ? state_.data->rig.bone(bone) : -1;
    if (found < 0) return {size().width / 2, 0};
    auto& own = const_cast<Skeleton*>(this)->player();
    own.pose(*state_.data);
    const Affine& place = own.bones[static_cast<std::size_t>(found)];
    return {place.tx + size().width / 2, place.ty};
}

void Skeleton::showOnly(std::initializer_list<std::string_view> bones) {
    if (!state_.data) return;
    std::vector<int>& only = player().state.only;
    only.clear();
    for (const std::string_view bone : bones) only.push_back(state_.data->rig.bone(bone));
}

void Skeleton::draw(Renderer& renderer, const Paint& paint) {
    if (!state_.data) return;
    const Data& data = *state_.data;
    Player& own = player();
    own.pose(data);
    Paint part = paint;
    const Affine feet = paint.transform * Affine{1, 0, 0, 1, size().width / 2, 0};
    const std::vector<int>& only = own.state.only;
    for (std::size_t i = 0; i < data.slots.size(); ++i) {
        const Data::Slot& slot = data.slots[i];
        if (!only.empty() && std::ranges::find(only, slot.bone) == only.end()) continue;
        const Player::Seen seen = own.seen(slot, i);
        if (!seen.shown->picture || seen.color.a == 0) continue;
        part.color = paint.color * seen.color;
        part.additive = paint.additive || seen.add;
        part.transform = feet * own.bones[static_cast<std::size_t>(slot.bone)] * slot.turn;
        renderer.picture(part, seen.shown->picture, seen.shown->place);
    }
}

void Skeleton::copy(const Node& from) {
    Node::copy(from);
    auto& other = static_cast<const Skeleton&>(from);
    state_ = other.state_;
    if (!other.player_) return;
    Player& own = player();
    own.state = other.player_->state;
}
