#include "engine/Particles.h"

#include "base/Chance.h"
#include "base/Files.h"
#include "base/Value.h"
#include "engine/Renderer.h"
#include "engine/Timers.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int kMostDrops = 2000;
constexpr double kFurthest = 1e5;
constexpr float kDegree = 0.017453292f;
constexpr double kLongestStep = 0.1;  // seconds; after a longer frame everything would fly too far

/// A value, and how much it may differ for each drop.
struct Spread {
    float middle = 0, stray = 0;
};

float within(const Value& value, double low, double high) {
    return static_cast<float>(std::clamp(value.number(), low, high));
}

Spread spread(const Value& pair, std::size_t from = 0) {
    return {within(pair.isList() ? pair[from] : pair, -kFurthest, kFurthest), within(pair[from + 1], 0, kFurthest)};
}

/// Gives a random number from -1 to 1.
float stray() {
    return static_cast<float>(chance::share()) * 2 - 1;
}

float pick(Spread spread) {
    return spread.middle + spread.stray * stray();
}

}  // namespace

struct Particles::Data {
    Picture picture;
    bool add = false, follow = false;
    std::size_t most = 0;
    double rate = 0, duration = -1;
    Spread life, speed, angle, radial, tangential, begin, end, spin;
    Vec2 gravity, area;
    Color colors[2];

    static std::shared_ptr<const Data> read(const std::string& path);
};

/// The drops that are flying, in the space of the node.
struct Particles::Swarm {
    struct Drop {
        Vec2 at, speed;
        float age, life, begin, end, turn, spin, radial, tangential;
    };
    std::vector<Drop> drops;
    double emitted = 0;  // seconds
    double owed = 0;     // part of the next drop
    bool stopped = false;
    Vec2 place;  // where the emitter was, seen from its parent
};

std::shared_ptr<const Particles::Data> Particles::Data::read(const std::string& path) {
    const std::optional<Value> file = files::readObject(path);
    if (!file) return nullptr;
    if (!(*file)["picture"].isText()) {
        echoError("particles {} can't be used, they name no picture", path);
        return nullptr;
    }
    const Value& from = *file;
    auto made = std::make_shared<Data>();
    made->picture = pictures::get(path.substr(0, path.rfind('/') + 1) + from["picture"].text());
    made->add = from["add"].truth();
    made->follow = from["follow"].truth();
    made->most = static_cast<std::size_t>(within(from["most"], 0, kMostDrops));
    made->rate = within(from["rate"], 0, kFurthest);
    made->duration = from["duration"].number(-1);
    made->life = spread(from["life"]);
    made->speed = spread(from["speed"]);
    made->angle = spread(from["angle"]);
    made->radial = spread(from["radial"]);
    made->tangential = spread(from["tangential"]);
    made->begin = spread(from["size"]);
    made->end = spread(from["size"], 2);
    made->spin = spread(from["spin"]);
    made->gravity = {within(from["gravity"][0], -kFurthest, kFurthest),
                     within(from["gravity"][1], -kFurthest, kFurthest)};
    made->area = {within(from["area"][0], 0, kFurthest), within(from["area"][1], 0, kFurthest)};
    for (std::size_t i = 0; i < 2; ++i) made->colors[i] = Color::read(from["colors"][i].text());
    return made;
}

Particles::Particles(std::string_view path) {
    state_.data = Data::read(std::string(path));
    if (!state_.data) return;
    state_.duration = state_.data->duration;
    swarm_ = std::make_shared<Swarm>();
}

void Particles::setDuration(double seconds) {
    state_.duration = seconds;
}

void Particles::stop() {
    if (swarm_) swarm_->stopped = true;
}

void Particles::restart() {
    if (swarm_) *swarm_ = {};
}

bool Particles::finished() const {
    if (!swarm_) return true;
    const bool emits = !swarm_->stopped && (state_.duration < 0 || swarm_->emitted < state_.duration);
    return !emits && swarm_->drops.empty();
}

void Particles::setRemoveWhenDone(bool remove) {
    state_.removeWhenDone = remove;
}

void Particles::onEnter() {
    if (swarm_) swarm_->place = position();
    clock_ = timers::everyFrame(*this, [this](double seconds) { advance(std::min(seconds, kLongestStep)); });
}

void Particles::onExit() {
    clock_.end();
}

void Particles::emit(double seconds) {
    Swarm& own = *swarm_;
    const Data& data = *state_.data;
    if (own.stopped || (state_.duration >= 0 && own.emitted >= state_.duration)) return;
    own.emitted += seconds;
    own.owed += seconds * data.rate;
    for (; own.owed >= 1; --own.owed) {
        if (own.drops.size() >= data.most) continue;
        const float angle = pick(data.angle) * kDegree, speed = pick(data.speed), spin = pick(data.spin);
        own.drops.push_back({{data.area.x * stray(), data.area.y * stray()},
                             {std::cos(angle) * speed, -std::sin(angle) * speed},
                             0,
                             std::max(pick(data.life), 0.01f),
                             std::max(pick(data.begin), 0.0f),
                             std::max(pick(data.end), 0.0f),
                             spin == 0 ? 0 : 180 * stray(),
                             spin,
                             pick(data.radial),
                             pick(data.tangential)});
    }
}

void Particles::advance(double seconds) {
    if (swarm_ && seconds > 0) {
        Swarm& own = *swarm_;
        const Data& data = *state_.data;
        if (!data.follow && own.place != position()) {
            const Vec2 left = transform().inverse()(own.place);
            for (Swarm::Drop& drop : own.drops) drop.at += left;
        }
        own.place = position();

        auto step = static_cast<float>(seconds);
        for (Swarm::Drop& drop : own.drops) {
            const float distance = drop.at.length();
            const Vec2 out = distance > 0 ? drop.at * (1 / distance) : Vec2{};
            const Vec2 pull = data.gravity + out * drop.radial + Vec2{-out.y, out.x} * drop.tangential;
            drop.speed += pull * step;
            drop.at += drop.speed * step;
            drop.turn += drop.spin * step;
            drop.age += step;
        }
        std::erase_if(own.drops, [](const Swarm::Drop& drop) { return drop.age >= drop.life; });
        emit(seconds);
    }
    if (state_.removeWhenDone && finished()) remove();
}

void Particles::draw(Renderer& renderer, const Paint& paint) {
    if (!state_.data || !state_.data->picture) return;
    const Data& data = *state_.data;
    const Picture& picture = data.picture;
    const Vec2 corner = picture.offset - Vec2{picture.size.width, picture.size.height} * 0.5f;
    Paint one = paint;
    one.additive |= data.add;
    for (const Swarm::Drop& drop : swarm_->drops) {
        const float share = drop.age / drop.life;
        one.color = paint.color * data.colors[0].toward(data.colors[1], share);
        const float size = drop.begin + (drop.end - drop.begin) * share;
        const float sine = std::sin(drop.turn * kDegree), cosine = std::cos(drop.turn * kDegree);
        one.transform = paint.transform * Affine{cosine, -sine, sine, cosine, drop.at.x, drop.at.y};
        const float scale = size / picture.size.width;
        renderer.picture(
            one, picture,
            {corner.x * scale, corner.y * scale, picture.drawn.width * scale, picture.drawn.height * scale});
    }
}

void Particles::copy(const Node& from) {
    Node::copy(from);
    state_ = static_cast<const Particles&>(from).state_;
    if (state_.data) swarm_ = std::make_shared<Swarm>();
}
