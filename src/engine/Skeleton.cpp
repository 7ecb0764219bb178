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

/// The last key that has come; before the first one it is the first.
template <class Key>
const Key& keyAt(const std::vector<Key>& track, float frame) {
    auto next = std::upper_bound(track.begin(), track.end(), frame,
                                 [](float wanted, const Key& key) { return wanted < key.frame; });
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
        float share = eased(from.way, shareOfWay(*track, from, frame));
        const Rig::Key& to = share > 0 ? *(&from + 1) : from;
        at += from.at + (to.at - from.at) * share;
        scale = scale * (from.scale + (to.scale - from.scale) * share);
        turn += from.turn + (to.turn - from.turn) * share;
    }
    float angle = turn * 0.017453292f, sine = std::sin(angle), cosine = std::cos(angle);
    return {cosine * scale.x, -sine * scale.x, sine * scale.y, cosine * scale.y, at.x, at.y};
}

/// -1 to 1, how hasty a figure is. Those made one after another differ much.
float nextTemper() {
    static double made = 0;
    made += 0.618034;
    return static_cast<float>(made - std::floor(made)) * 2 - 1;
}

}  // namespace

/// What one figure is doing.
struct Skeleton::Player {
    const Data::Movement* playing = nullptr;
    bool loops = false, runs = false, paused = false;
    bool completing = false;      // a movement that doesn't exist
    double frame = 0, told = -1;  // frames up to `told` have been reported
    int turn = 0;                 // counts movements, so that a listener's play() is noticed
    const float temper = nextTemper();

    std::vector<Affine> bones;
    bool posed = false;
    std::vector<std::optional<Data::Shown>> dressed;  // other pictures than the file's, by slot

    Listeners<Moment, std::string> moments;
    Listeners<FrameEvent> frames;
    Handle clock;

    /// How a slot looks at this moment.
    struct Seen {
        const Data::Shown* shown;
        Color color;
        bool add = false;
    };
    Seen seen(const Data::Slot& slot, std::size_t number) const {
        bool other = number < dressed.size() && dressed[number];
        Seen now{other ? &*dressed[number] : &slot.rest, slot.color};
        if (!playing) return now;
        const std::vector<Data::Look>& track = playing->slots[number];
        auto at = static_cast<float>(frame);
        if (track.empty() || at < track.front().frame) return now;
        const Data::Look& from = keyAt(track, at);
        float share = shareOfWay(track, from, at);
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
            bool moves = playing && i < playing->made->bones.size();
            bones[i] = placed(bone, moves ? &playing->made->bones[i] : nullptr, static_cast<float>(frame));
            if (bone.parent >= 0) bones[i] = bones[static_cast<std::size_t>(bone.parent)] * bones[i];
        }
    }
};

Skeleton::Skeleton(std::string_view path) : Skeleton() {
    data_ = skeletons::take(path);
    if (data_) setSize(data_->size);
}

Skeleton::Player& Skeleton::player() {
    if (!player_) player_ = std::make_shared<Player>();
    return *player_;
}

void Skeleton::play(std::string_view movement, Loop loop) {
    std::string name(movement);
    Player& own = player();
    auto found = data_ ? data_->movements.find(name) : decltype(data_->movements.end()){};
    if (!data_ || found == data_->movements.end()) {
        if (data_) echoError("{} has no movement '{}'", data_->path, name);
        return completeAtOnce(name);
    }
    movement_ = name;
    own.playing = &found->second;
    own.loops = loop == Loop::AsMade ? found->second.made->loop : loop == Loop::Forever;
    own.runs = true;
    own.paused = own.posed = false;
    own.frame = 0;
    own.told = -1;
    ++own.turn;
    own.moments.call(Moment::Start, name);
}

void Skeleton::completeAtOnce(const std::string& movement) {
    Player& own = player();
    if (std::exchange(own.completing, true)) {
        // A wait that plays it again, and again, must leave the frame some time.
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
    own.runs = own.posed = false;
    own.frame = 0;
    ++own.turn;
}

void Skeleton::pause() {
    player().paused = true;
}
void Skeleton::resume() {
    player().paused = false;
}
void Skeleton::setSpeed(float speed) {
    speed_ = std::isfinite(speed) ? std::max(speed, 0.0f) : 0;
}

std::vector<std::string> Skeleton::movements() const {
    std::vector<std::string> names;
    if (data_)
        for (const auto& [name, movement] : data_->movements) names.push_back(name);
    return names;
}

double Skeleton::duration(std::string_view movement) const {
    if (!has(movement)) return 0;
    return data_->movements.find(movement)->second.made->frames / kMadeFor;
}

bool Skeleton::has(std::string_view movement) const {
    return data_ && data_->movements.find(movement) != data_->movements.end();
}

Handle Skeleton::onMoment(Owner& owner, std::function<void(Moment, const std::string& movement)> function) {
    return player().moments.add(owner, std::move(function));
}

Handle Skeleton::onFrame(Owner& owner, std::function<void(const FrameEvent&)> function) {
    return player().frames.add(owner, std::move(function));
}

void Skeleton::addFrameEvent(std::string_view movement, int frame, std::string_view name) {
    if (!has(movement)) return echoError("no movement '{}' to add the event '{}' to", movement, name);
    Data::Movement& to = data_->movements.find(movement)->second;
    FrameEvent added{std::string(name), std::clamp(frame, 0, to.made->frames), 0};
    bool known = std::any_of(to.events.begin(), to.events.end(), [&](const FrameEvent& one) {
        return one.name == added.name && one.placed == added.placed;
    });
    if (!known) to.events.push_back(std::move(added));
}

void Skeleton::onEnter() {
    if (data_) player().clock = timers::everyFrame(*this, [this](double seconds) { advance(seconds); });
}

void Skeleton::onExit() {
    player().clock.end();
}

/// Reports what lies between the frames told so far and this one; false when a listener began something else.
bool Skeleton::tellFrames(double until) {
    std::shared_ptr<Player> own = player_;
    std::shared_ptr<Data> data = data_;
    int turn = own->turn;
    double told = std::exchange(own->told, until);
    std::vector<FrameEvent> due;  // listeners may add to the movement's own list
    for (const FrameEvent& event : own->playing->events)
        if (event.placed > told && event.placed <= until) due.push_back(event);
    std::stable_sort(due.begin(), due.end(), [](auto& one, auto& other) { return one.placed < other.placed; });
    for (FrameEvent& event : due) {
        event.current = static_cast<int>(until);
        own->frames.call(event);
        if (own->turn != turn || !onStage()) return false;
    }
    return true;
}

void Skeleton::advance(double seconds) {
    std::shared_ptr<Player> own = player_;
    if (!own->runs || own->paused || seconds <= 0 || speed_ <= 0) return;
    double length = own->playing->made->frames, pace = speed_ * (1 + own->playing->made->stray * own->temper);
    double frame = own->frame + seconds * kFramesASecond * pace;
    own->frame = std::min(frame, length);
    own->posed = false;
    if (!tellFrames(own->frame) || frame < length) return;

    int turn = own->turn;
    std::string name = movement_;
    if (!own->loops) {
        own->runs = false;
        return own->moments.call(Moment::Complete, name);
    }
    own->frame = std::fmod(frame, length);
    own->told = -1;
    own->moments.call(Moment::LoopComplete, name);
    if (own->turn == turn && onStage()) tellFrames(own->frame);
}

Vec2 Skeleton::bonePosition(std::string_view bone) const {
    int found = data_ ? data_->rig.bone(bone) : -1;
    if (found < 0) return {size().width / 2, 0};
    auto& own = const_cast<Skeleton*>(this)->player();
    own.pose(*data_);
    const Affine& place = own.bones[static_cast<std::size_t>(found)];
    return {place.tx + size().width / 2, place.ty};
}

void Skeleton::setSlotPicture(std::string_view slot, std::string_view frame) {
    if (!data_) return;
    auto found = std::find_if(data_->slots.begin(), data_->slots.end(), [&](auto& one) { return one.name == slot; });
    if (found == data_->slots.end()) return echoError("{} has no slot '{}'", data_->path, slot);
    Player& own = player();
    own.dressed.resize(data_->slots.size());
    own.dressed[static_cast<std::size_t>(found - data_->slots.begin())] = data_->shown(*found, frame);
}

void Skeleton::draw(Renderer& renderer, const Paint& paint) {
    if (!data_) return;
    Player& own = player();
    own.pose(*data_);
    Paint part = paint;
    Affine feet = paint.transform * Affine{1, 0, 0, 1, size().width / 2, 0};
    for (std::size_t i = 0; i < data_->slots.size(); ++i) {
        const Data::Slot& slot = data_->slots[i];
        Player::Seen seen = own.seen(slot, i);
        if (!seen.shown->picture || seen.color.a == 0) continue;
        part.color = paint.color * seen.color;
        part.additive = paint.additive || seen.add;
        part.transform = feet * own.bones[static_cast<std::size_t>(slot.bone)] * slot.turn;
        renderer.picture(part, seen.shown->picture, seen.shown->place);
    }
}

std::unique_ptr<Node> Skeleton::blank() const {
    return std::make_unique<Skeleton>();
}

void Skeleton::copy(const Node& from) {
    Node::copy(from);
    auto& other = static_cast<const Skeleton&>(from);
    data_ = other.data_;
    speed_ = other.speed_;
    movement_ = other.movement_;
    if (!other.player_) return;
    Player& own = player();
    own.playing = other.player_->playing;
    own.loops = other.player_->loops;
    own.runs = other.player_->runs;
    own.frame = other.player_->frame;
    own.told = other.player_->told;
    own.dressed = other.player_->dressed;
}
