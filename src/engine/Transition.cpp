#include "engine/Transition.h"

#include "engine/Action.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace {

/// How a scene, or a piece of one, looks when it is gone.
struct Gone {
    Vec2 way{};            // how far it has gone, in screens; every second piece goes the other way
    Vec2 scale{1, 1};      // its size at the end
    float axis = 0;        // the direction along which it shrinks, in degrees
    float lean = 0;        // how far it has tipped over, like a card
    float turn = 0;        // degrees
    float opacity = 1;     // its opacity at the end
    Vec2 pivot{.5f, .5f};  // the point around which it turns and shrinks, from 0 to 1
};

/// The pieces in which the old scene leaves, one after another.
struct Pieces {
    int columns = 1, rows = 1;
    Vec2 toward{};   // the last piece lies in this direction; without one they leave in no order
    float time = 1;  // the part of the whole time that each piece takes
};

constexpr float kPi = 3.14159265f;

Affine moved(Vec2 way) {
    return {1, 0, 0, 1, way.x, way.y};
}
Affine turned(float degrees) {
    const float angle = degrees * kPi / 180, sine = std::sin(angle), cosine = std::cos(angle);
    return {cosine, -sine, sine, cosine, 0, 0};
}

/// The transform of a thing that fills the box, when this share of its way is done.
Affine placeOf(const Gone& gone, float share, const Rect& box, Vec2 way) {
    const Vec2 pivot{box.x + box.width * gone.pivot.x, box.y + box.height * gone.pivot.y};
    const Affine shrunk{1 + (gone.scale.x - 1) * share, gone.lean * share, 0, 1 + (gone.scale.y - 1) * share, 0, 0};
    return moved(pivot + way * share) * turned(gone.axis + gone.turn * share) * shrunk * turned(-gone.axis) *
           moved(-pivot);
}

/// The moment at which a piece begins to leave, from 0 to 1. `middle` counts from the middle of the screen, in screens.
float turnOf(int piece, Vec2 middle, Vec2 toward) {
    const float reach = std::abs(toward.x) + std::abs(toward.y);
    if (reach > 0) return (middle.x * toward.x + middle.y * toward.y) / reach + .5f;
    return std::fmod(static_cast<float>(piece) * .618034f, 1.0f);  // steps of the golden section scatter evenly
}

Gone mirrored(Gone gone) {
    gone.pivot.x = 1 - gone.pivot.x;
    gone.lean = -gone.lean;
    return gone;
}

}  // namespace

struct Transition::Way {
    Gone leaves{}, comes{};
    Pieces pieces{};
    bool inTurn = false;    // the new scene comes when the old one is gone
    bool newAbove = false;  // the new scene comes over the old one
    bool veiled = false;    // a colour lies between the scenes
    float distance = 1;     // the size of both scenes half-way
    float hop = 0;          // how much higher both stand half-way, in screens
};

namespace {

constexpr Gone kPoint{.scale = {0, 0}};
constexpr Gone kFlatX{.scale = {0, 1}, .lean = .2f}, kFlatXBack{.scale = {0, 1}, .lean = -.2f};
constexpr Gone kFlatY{.scale = {0, 1}, .axis = 90, .lean = .2f}, kFlatYBack{.scale = {0, 1}, .axis = 90, .lean = -.2f};
constexpr Gone kFlatAngular{.scale = {0, 1}, .axis = 45};

const std::map<std::string_view, Transition::Way> kWays{
    {"CROSSFADE", {.leaves = {.opacity = 0}}},
    {"FADE", {.inTurn = true, .veiled = true}},
    {"FADEBL", {.leaves = kPoint, .pieces = {12, 8, {-1, -1}, .4f}}},
    {"FADETR", {.leaves = kPoint, .pieces = {12, 8, {1, 1}, .4f}}},
    {"FADEDOWN", {.leaves = {.scale = {1, 0}}, .pieces = {1, 12, {0, -1}, .4f}}},
    {"FADEUP", {.leaves = {.scale = {1, 0}}, .pieces = {1, 12, {0, 1}, .4f}}},
    {"FLIPANGULAR", {.leaves = kFlatAngular, .comes = kFlatAngular, .inTurn = true}},
    {"FLIPX", {.leaves = kFlatX, .comes = kFlatXBack, .inTurn = true}},
    {"FLIPY", {.leaves = kFlatY, .comes = kFlatYBack, .inTurn = true}},
    {"JUMPZOOM", {.leaves = {.way = {-1, 0}}, .comes = {.way = {1, 0}}, .distance = .5f, .hop = .2f}},
    {"MOVEINB", {.comes = {.way = {0, -1}}, .newAbove = true}},
    {"MOVEINL", {.comes = {.way = {-1, 0}}, .newAbove = true}},
    {"MOVEINR", {.comes = {.way = {1, 0}}, .newAbove = true}},
    {"MOVEINT", {.comes = {.way = {0, 1}}, .newAbove = true}},
    {"PAGETURN", {.leaves = {.scale = {0, 1}, .lean = .2f, .pivot = {0, .5f}}}},
    {"ROTOZOOM", {.leaves = {.scale = {0, 0}, .turn = 360}, .comes = {.scale = {0, 0}, .turn = -360}, .inTurn = true}},
    {"SHRINKGROW",
     {.leaves = {.scale = {0, 0}, .pivot = {.67f, .5f}}, .comes = {.scale = {0, 0}, .pivot = {.33f, .5f}}}},
    {"SLIDEINB", {.leaves = {.way = {0, 1}}, .comes = {.way = {0, -1}}}},
    {"SLIDEINL", {.leaves = {.way = {1, 0}}, .comes = {.way = {-1, 0}}}},
    {"SLIDEINR", {.leaves = {.way = {-1, 0}}, .comes = {.way = {1, 0}}}},
    {"SLIDEINT", {.leaves = {.way = {0, -1}}, .comes = {.way = {0, 1}}}},
    {"SPLITCOLS", {.leaves = {.way = {0, 1}}, .pieces = {3, 1}}},
    {"SPLITROWS", {.leaves = {.way = {1, 0}}, .pieces = {1, 3}}},
    {"TURNOFFTILES", {.leaves = {.opacity = 0}, .pieces = {12, 8, {}, .2f}}},
    {"ZOOMFLIPANGULAR", {.leaves = kFlatAngular, .comes = kFlatAngular, .inTurn = true, .distance = .5f}},
    {"ZOOMFLIPX", {.leaves = kFlatX, .comes = kFlatXBack, .inTurn = true, .distance = .5f}},
    {"ZOOMFLIPY", {.leaves = kFlatY, .comes = kFlatYBack, .inTurn = true, .distance = .5f}},
};

}  // namespace

std::vector<std::string_view> Transition::names() {
    std::vector<std::string_view> all;
    for (auto& [name, way] : kWays) all.push_back(name);
    return all;
}

std::unique_ptr<Transition> Transition::make(std::string_view name, double seconds, Picture old,
                                             TransitionOptions options) {
    auto known = kWays.find(name);
    return known == kWays.end() ? nullptr
                                : std::make_unique<Transition>(known->second, seconds, std::move(old), options);
}

Transition::Transition(const Way& way, double seconds, Picture old, TransitionOptions options)
    : way_(way), seconds_(seconds), old_(std::move(old)), options_(options) {}

bool Transition::pass(double seconds) {
    passed_ += seconds;
    return passed_ >= seconds_;
}

void Transition::draw(Renderer& renderer, const Paint& paint, const std::function<void(const Paint&)>& drawNew) const {
    if (!old_) return drawNew(paint);
    const float share = seconds_ > 0 ? static_cast<float>(std::min(passed_ / seconds_, 1.0)) : 1;
    const float time = eased(Ease::SineInOut, share);
    const float midway = std::sin(kPi * time);
    const Rect screen{0, 0, old_.size.width, old_.size.height};

    Paint both = paint;
    const Gone far{.scale = {way_.distance, way_.distance}};
    both.transform = paint.transform * placeOf(far, midway, screen, {0, way_.hop * screen.height});

    auto drawOldPart = [&] {
        if (!way_.inTurn || time < .5f) drawOld(renderer, both, way_.inTurn ? time * 2 : time);
    };
    if (way_.newAbove) drawOldPart();
    if (!way_.inTurn || time >= .5f) {
        const Gone comes = options_.otherWay ? mirrored(way_.comes) : way_.comes;
        const float missing = way_.inTurn ? 2 - time * 2 : 1 - time;
        Paint own = both;
        own.transform = both.transform * placeOf(comes, missing, screen, comes.way * Vec2{screen.width, screen.height});
        renderer.pushClip(own, screen);
        drawNew(own);
        renderer.popClip();
    }
    if (!way_.newAbove) drawOldPart();
    if (way_.veiled) drawVeil(renderer, paint, midway);
}

void Transition::drawOld(Renderer& renderer, const Paint& paint, float gone) const {
    const Pieces& pieces = way_.pieces;
    const Gone leaves = options_.otherWay ? mirrored(way_.leaves) : way_.leaves;
    const Vec2 screen{old_.size.width, old_.size.height};
    const Vec2 piece{1 / static_cast<float>(pieces.columns), 1 / static_cast<float>(pieces.rows)};
    const Size size{screen.x * piece.x, screen.y * piece.y};
    Picture part = old_;
    part.pixels.width *= piece.x;
    part.pixels.height *= piece.y;
    for (int i = 0; i < pieces.columns * pieces.rows; ++i) {
        const auto column = static_cast<float>(i % pieces.columns), row = static_cast<float>(i / pieces.columns);
        const Rect box{column * size.width, row * size.height, size.width, size.height};
        const float turn = turnOf(i, Vec2{column + .5f, row + .5f} * piece - Vec2{.5f, .5f}, pieces.toward);
        const float share = std::clamp((gone - turn * (1 - pieces.time)) / pieces.time, 0.0f, 1.0f);

        Paint own = paint;
        own.transform = paint.transform * placeOf(leaves, share, box, leaves.way * screen * (i % 2 ? -1.0f : 1.0f));
        own.color.a = static_cast<std::uint8_t>(static_cast<float>(own.color.a) * (1 + (leaves.opacity - 1) * share));
        part.pixels.x = old_.pixels.x + column * part.pixels.width;
        part.pixels.y = old_.pixels.top() - (row + 1) * part.pixels.height;
        renderer.picture(own, part, box);
    }
}

void Transition::drawVeil(Renderer& renderer, const Paint& paint, float share) const {
    Color color = options_.through;
    color.a = static_cast<std::uint8_t>(static_cast<float>(color.a) * share);
    const float right = old_.size.width, top = old_.size.height;
    const Vertex corners[] = {
        {0, 0, 0, 0, color}, {right, 0, 0, 0, color}, {right, top, 0, 0, color}, {0, top, 0, 0, color}};
    renderer.quad(paint, nullptr, corners);
}
