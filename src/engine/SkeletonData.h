#pragma once

#include "base/Value.h"
#include "engine/Skeleton.h"
#include "engine/Textures.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

/// Bones and how they move. Many figures share what a rig file says.
struct Rig {
    enum class Way { Line, In, Out, Both, Step };
    struct Bone {
        std::string name;
        int parent = -1;  // stands before it in the list
        Vec2 at, scale{1, 1};
        float turn = 0;
    };
    struct Key {
        float frame = 0, turn = 0;
        Vec2 at, scale{1, 1};
        Way way = Way::Line;
    };
    struct Look {
        float frame = 0;
        std::optional<std::string> show;
        std::optional<std::uint8_t> opacity;
        Color tint;
        bool add = false;
    };
    struct Movement {
        int frames = 1;
        bool loop = false;
        float stray = 0;
        std::vector<std::vector<Key>> bones;             // by the bone's number, empty where it rests
        std::map<std::string, std::vector<Look>> slots;  // by the slot's name
        std::vector<Skeleton::FrameEvent> events;
    };

    std::vector<Bone> bones;
    std::map<std::string, std::shared_ptr<const Movement>, std::less<>> movements;

    int bone(std::string_view name) const;
    /// Adds what a file says. Tells why it can't be used; nothing when it can.
    std::string read(const Value& file);
};

/// A whole figure: a rig with pictures on its bones.
struct Skeleton::Data {
    struct Shown {
        Picture picture;
        Rect place;  // of its drawn part, seen from the joint
    };
    struct Slot {
        std::string name, frame;
        int bone = 0;
        Vec2 anchor;
        Affine turn;
        Color color;
        Shown rest;
    };
    struct Look {
        float frame = 0;
        Color color;
        bool add = false, shows = false;  // `shown` instead of the slot's own
        Shown shown;
    };
    struct Movement {
        std::shared_ptr<const Rig::Movement> made;
        std::vector<std::vector<Look>> slots;  // by the slot's number, empty where it rests
        std::vector<FrameEvent> events;
    };

    std::string path;
    Size size;
    Rig rig;
    std::vector<Slot> slots;
    std::map<std::string, Movement, std::less<>> movements;

    std::string sheet() const { return path.substr(0, path.rfind('.')) + ".plist"; }
    std::string read(const Value& file);
    /// Looks up the pictures. Tells the first that the sheet lacks; nothing when all are there.
    std::string dress();
    Shown shown(const Slot& slot, std::string_view frame) const;
};

namespace skeletons {
/// The registered figure; one that isn't registered is read for this call. Nothing, after an error line, when it can't
/// be.
std::shared_ptr<Skeleton::Data> take(std::string_view path);
}  // namespace skeletons
