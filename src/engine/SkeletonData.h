#pragma once

#include "base/Value.h"
#include "engine/Skeleton.h"
#include "engine/Textures.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

/// The bones of a figure and their movements. Many figures share one rig.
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
    /// Adds the bones and movements of a file. Gives the reason when the file can't be used, else an empty text.
    std::string read(const Value& file);
};

/// A figure: a rig, and the pictures on its bones.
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
    std::string wears;  // the file of the figure to which this one only adds movements
    Size size;
    Rig rig;
    std::vector<Slot> slots;
    std::map<std::string, Movement, std::less<>> movements;

    std::string sheet() const {
        const std::string& drawn = wears.empty() ? path : wears;
        return drawn.substr(0, drawn.rfind('.')) + ".plist";
    }
    std::string read(const Value& file);
    /// Looks up the pictures. Gives the name of the first that the sheet lacks, or an empty text.
    std::string dress();
    Shown shown(const Slot& slot, std::string_view frame) const;
};

namespace skeletons {
/// Gives a loaded figure, or reads its file for this call. When that fails, it writes an error line and gives nothing.
std::shared_ptr<Skeleton::Data> take(std::string_view path);
}  // namespace skeletons
