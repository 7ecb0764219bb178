#include "engine/SkeletonData.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace {

// The most parts that a file may have. That is far more than any figure needs, so a file with more is broken.
constexpr std::size_t kMostParts = 250;
constexpr std::size_t kMostKeys = 2000;
constexpr int kMostFrames = 24 * 600;
constexpr double kFurthest = 100000;

/// The error for a file that can't be used. It is caught in this file.
struct Broken : std::runtime_error {
    using std::runtime_error::runtime_error;
};

float number(const Value& value, float otherwise, std::string_view what) {
    if (value.isNothing()) return otherwise;
    if (!value.isNumber() || std::abs(value.number()) > kFurthest) throw Broken(fmt::format("{} is no number", what));
    return static_cast<float>(value.number());
}

Vec2 pair(const Value& value, Vec2 otherwise, std::string_view what) {
    if (value.isNothing()) return otherwise;
    if (!value.isList() || value.size() != 2) throw Broken(fmt::format("{} is no pair of numbers", what));
    return {number(value[0], 0, what), number(value[1], 0, what)};
}

std::uint8_t alpha(const Value& value, std::string_view what) {
    return static_cast<std::uint8_t>(std::clamp(number(value, 255, what), 0.0f, 255.0f));
}

std::string word(const Value& value, std::string_view what) {
    if (!value.isText()) throw Broken(fmt::format("{} is no text", what));
    return value.text();
}

const Value::List& list(const Value& value, std::size_t most, std::string_view what) {
    if (!value.isNothing() && !value.isList()) throw Broken(fmt::format("{} is no list", what));
    if (value.size() > most) throw Broken(fmt::format("{} has {} entries", what, value.size()));
    return value.items();
}

const Value::Entries& entries(const Value& value, std::string_view what) {
    if (!value.isNothing() && !value.isObject()) throw Broken(fmt::format("{} is no object", what));
    if (value.size() > kMostParts) throw Broken(fmt::format("{} has {} entries", what, value.size()));
    return value.entries();
}

Rig::Way way(const Value& value) {
    if (value.isNothing() || value == "line") return Rig::Way::Line;
    if (value == "in") return Rig::Way::In;
    if (value == "out") return Rig::Way::Out;
    if (value == "both") return Rig::Way::Both;
    if (value == "step") return Rig::Way::Step;
    throw Broken(fmt::format("unknown ease '{}'", value.text()));
}

/// Adds a key. The keys of a track must follow each other in time.
template <class Key>
void append(std::vector<Key>& track, Key key, std::string_view what) {
    if (!track.empty() && key.frame <= track.back().frame) throw Broken(fmt::format("{}: keys out of order", what));
    track.push_back(std::move(key));
}

/// Reads the bones, and puts them in an order in which parents come before their children.
std::vector<Rig::Bone> ordered(std::vector<Rig::Bone> known, const Value& file) {
    struct Waiting {
        const Value* entry;
        std::string name, parent;
    };
    std::vector<Waiting> waiting;
    for (const Value& entry : list(file, kMostParts, "bones"))
        waiting.push_back({&entry, word(entry["name"], "a bone's name"), entry["parent"].text()});

    auto find = [&](const std::string& wanted) {
        auto found = std::ranges::find(known, wanted, &Rig::Bone::name);
        return found == known.end() ? -1 : static_cast<int>(found - known.begin());
    };
    while (!waiting.empty()) {
        const std::size_t before = waiting.size();
        std::erase_if(waiting, [&](const Waiting& one) {
            const int parent = one.parent.empty() ? -1 : find(one.parent);
            if (parent < 0 && !one.parent.empty()) return false;
            if (find(one.name) >= 0) throw Broken(fmt::format("two bones '{}'", one.name));
            const Value& entry = *one.entry;
            known.push_back({one.name, parent, pair(entry["at"], {}, one.name), pair(entry["scale"], {1, 1}, one.name),
                             number(entry["turn"], 0, one.name)});
            return true;
        });
        if (waiting.size() == before)
            throw Broken(fmt::format("bone '{}' hangs on '{}', which hangs nowhere", waiting.front().name,
                                     waiting.front().parent));
    }
    if (known.size() > kMostParts) throw Broken(fmt::format("{} bones", known.size()));
    return known;
}

std::shared_ptr<const Rig::Movement> movement(const Rig& rig, const std::string& title, const Value& entry) {
    auto made = std::make_shared<Rig::Movement>();
    made->frames = static_cast<int>(number(entry["frames"], 0, title));
    if (made->frames < 1 || made->frames > kMostFrames) throw Broken(fmt::format("{} has no length", title));
    made->loop = entry["loop"].truth();
    made->stray = std::clamp(number(entry["stray"], 0, title), 0.0f, 0.9f);

    made->bones.resize(rig.bones.size());
    for (const auto& [bone, keys] : entries(entry["bones"], title)) {
        const int moved = rig.bone(bone);
        if (moved < 0) throw Broken(fmt::format("{} moves '{}', which is no bone", title, bone));
        for (const Value& key : list(keys, kMostKeys, title))
            append(made->bones[static_cast<std::size_t>(moved)],
                   Rig::Key{number(key["frame"], 0, title), number(key["turn"], 0, title), pair(key["at"], {}, title),
                            pair(key["scale"], {1, 1}, title), way(key["ease"])},
                   title);
    }
    for (const auto& [slot, keys] : entries(entry["slots"], title)) {
        for (const Value& key : list(keys, kMostKeys, title)) {
            Rig::Look look;
            look.frame = number(key["frame"], 0, title);
            if (key.has("show")) look.show = word(key["show"], title);
            if (key.has("tint")) look.tint = Color::read(word(key["tint"], title));
            if (key.has("opacity")) look.opacity = alpha(key["opacity"], title);
            look.add = key["add"].truth();
            append(made->slots[slot], std::move(look), title);
        }
    }
    for (const Value& event : list(entry["events"], kMostKeys, title))
        made->events.push_back({word(event["name"], title), static_cast<int>(number(event["frame"], 0, title)), 0});
    return made;
}

}  // namespace

int Rig::bone(std::string_view wanted) const {
    for (std::size_t i = 0; i < bones.size(); ++i)
        if (bones[i].name == wanted) return static_cast<int>(i);
    return -1;
}

std::string Rig::read(const Value& file) {
    try {
        if (!file.isObject()) throw Broken("no object");
        bones = ordered(std::move(bones), file["bones"]);
        for (const auto& [title, entry] : entries(file["movements"], "movements"))
            movements[title] = movement(*this, title, entry);
        return {};
    } catch (const Broken& broken) {
        return broken.what();
    }
}

std::string Skeleton::Data::read(const Value& file) {
    try {
        const Vec2 box = pair(file["size"], {}, "size");
        size = {std::max(box.x, 0.0f), std::max(box.y, 0.0f)};
        for (const Value& entry : list(file["slots"], kMostParts, "slots")) {
            Slot slot;
            slot.name = word(entry["name"], "a slot's name");
            slot.bone = rig.bone(entry["bone"].text());
            if (slot.bone < 0) throw Broken(fmt::format("slot '{}' hangs on no bone", slot.name));
            slot.frame = word(entry["frame"], slot.name);
            slot.anchor = pair(entry["anchor"], {}, slot.name);
            const float angle = number(entry["turn"], 0, slot.name) * 0.017453292f;
            slot.turn = {std::cos(angle), -std::sin(angle), std::sin(angle), std::cos(angle), 0, 0};
            slot.color.a = alpha(entry["opacity"], slot.name);
            slots.push_back(std::move(slot));
        }
        return {};
    } catch (const Broken& broken) {
        return broken.what();
    }
}

std::string Skeleton::Data::dress() {
    std::string missing;
    auto take = [&](const Slot& slot, std::string_view frame) {
        Shown found = shown(slot, frame);
        if (!found.picture && !frame.empty() && missing.empty()) missing = frame;
        return found;
    };
    for (Slot& slot : slots) slot.rest = take(slot, slot.frame);
    for (const auto& [title, made] : rig.movements) {
        Movement& movement = movements[title];
        movement.made = made;
        movement.events = made->events;
        movement.slots.resize(slots.size());
        for (std::size_t i = 0; i < slots.size(); ++i) {
            auto track = made->slots.find(slots[i].name);
            if (track == made->slots.end()) continue;
            for (const Rig::Look& look : track->second) {
                Color color = look.tint;
                color.a = look.opacity.value_or(slots[i].color.a);
                movement.slots[i].push_back(
                    {look.frame, color, look.add, look.show.has_value(), take(slots[i], look.show.value_or(""))});
            }
        }
    }
    return missing;
}

Skeleton::Data::Shown Skeleton::Data::shown(const Slot& slot, std::string_view frame) const {
    if (frame.empty()) return {};
    Picture picture = pictures::frame(sheet(), frame);
    Vec2 corner = Vec2{-slot.anchor.x, slot.anchor.y - picture.size.height} + picture.offset;
    return {picture, {corner.x, corner.y, picture.drawn.width, picture.drawn.height}};
}
