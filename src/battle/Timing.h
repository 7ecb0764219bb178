#pragma once

#include "engine/Action.h"
#include "engine/Geometry.h"

#include <optional>
#include <string>
#include <vector>

/// Places on the battlefield, seen from the side that acts.
enum class Group { None = 0, Opponents = 11, Own, Middle, OwnFront, OpponentsFront };

/// An effect by its file and its movement.
struct Look {
    std::string animation, mov;
};

/// What flies from the one who strikes to each of those who are struck. The blow lands when it arrives.
struct Missile {
    enum Way { Straight, Thrown, Piercing, Linked };
    enum End { Middle = 0, Feet = 1 };

    Look look;
    double ttime = 0.3;  // seconds of the flight
    double btime = 0;    // seconds of the way back; 0 means that it doesn't come back
    Way mtype = Straight;
    Group sptype = Group::None;   // where it starts, instead of at the fighter
    Group epgroup = Group::None;  // where it ends, instead of at the target
    End eptype = Middle;
    Vec2 pos1{}, pos2{};  // added to its start and its end; the first is mirrored for foes
    Vec2 anpos{0.5f, 0.5f};
    int zOrder = 100;
    bool dis = false;       // one flies after the other
    bool onlyHurt = false;  // it doesn't fly to those whom the action helps
};

/// What is seen on the one who is struck.
struct Impact {
    enum class At { Feet, Middle, Head };  // each half a figure higher than the one before

    Look look;  // without a file, it is a movement of the victim's own light
    At at = At::Feet;
    Vec2 pos{};  // added to that place
    int zorder = 1000;
    bool instant = false;      // the blow lands at once, while the missile still flies
    bool onlyHurt = false;     // it shows nothing on those whom the action helps
    bool onlyWounded = false;  // it shows nothing on those either who dodge
};

/// Takes the place of the usual looks of the buffs that a blow brings.
struct BuffLook {
    Look look;
    int ptype = -1, loop = 0;  // as in BuffM::Effect
};

struct Strike {
    /// The last blow of a movement brings the buffs as well. Without a value there is no blow, only the buffs.
    std::optional<bool> last;
    std::optional<Missile> bullet{};
    std::optional<Impact> hit{};
    double delay = 0;  // seconds from the impact to the wound
    std::optional<BuffLook> buff{};
};

/// Takes the first target who doesn't dodge off the field for a while.
struct CarryOff {
    Look held;  // is seen instead of the target
    bool flip = false;
    Look cast{};
    double castTime = 0.5, delayTime = 1.5;  // when he is thrown, and when he is back
    Vec2 pos{};                              // of the screen, where he flies to
    float scale = 1;
};

/// Lets a copy of a figure rush at each target.
struct MirrorImage {
    Look figure;
    std::optional<int> effectFrame{};  // when its own light begins
    double moveTime = 0.4;
};

/// How somebody is thrown, pressed or turned at a moment. The way to the next pose has the ease.
struct TossPose {
    double time = 0;  // seconds since the first one
    Vec2 at, scale{1, 1};
    float turn = 0;
    Ease ease = Ease::Line;
};

/// What happens at a frame of a movement.
struct FrameEventEntry {
    std::string action;
    int frameNum = 0;
    std::string frameEvent;
    bool sound = true;
    std::string heard{};  // a sound in the place of the action's own
    std::optional<Strike> attack{};
    std::optional<Strike> spell{};  // takes its place when the movement of ordinary blows shows a skill
    std::optional<Look> effect{};   // the skill's effects count now; a look without a name shows nothing
    struct Rush {
        double toTime = 0, backTime = 0;
    };
    std::optional<Rush> moveHead{};   // he runs to the edge of the screen and back
    std::optional<double> hide{};     // he can't be seen for so many seconds
    std::optional<int> change_pos{};  // he jumps to a Group; -1 is where he began
    std::optional<CarryOff> change{};
    std::optional<MirrorImage> newRole{};
    struct Shake {
        float points = 0;
        double seconds = 0;
    };
    std::optional<Shake> shake{};  // the ground jolts
    std::vector<TossPose> toss{};  // what becomes of those whom the action reaches; they stand as before in the end
    bool pause = false;            // he stands still until the action that he answers is over
};

/// Light that a figure sets free at a frame of a movement.
struct EffectEventEntry {
    enum Place { OnFighter = 0, Ground = 4, FirstTarget = 6 };

    std::string action;
    int frameNum = 0;
    std::string frameEvent;
    std::string effectName;
    std::string animName{};  // the file; usually the figure's name with "_effect" behind it
    Place ptype = OnFighter;
    bool all = false;           // on everybody whom the action reaches and who doesn't dodge, instead of on the first
    Group group = Group::None;  // on the field, instead of at the fighter
    Vec2 pos{};
    int pnum = 0;     // how many more times it plays
    double time = 0;  // seconds that it stays at the end
    std::optional<int> zorder{};
};

/// How an ultimate is presented.
struct FeatureEntry {
    enum Type { None = 0, Freeze = 2, CloseUp = 3 };

    bool bShow = true;  // a banner announces it
    std::string showAction = "attack";
    Type skillType = CloseUp;
    bool closer = true;
    std::optional<int> startFrame{};  // the close-up begins later than the movement
    int endFrame = 0;
    int frameNum = 0;  // when everybody freezes
};

/// Tells what a figure does at which moment of its movements. Most of it stands in the figure's own file; the source of
/// this header adds what is special to somebody.
///
/// Whoever strikes has an event "h_Attack" in his movement "attack", and lights begin at "e_Attack". A movement without
/// a blow of its own strikes at its half.
namespace Timing {

/// Frames of a figure to seconds.
constexpr double seconds(double frames) {
    return frames / 24;
}

const std::vector<FrameEventEntry>& AnimationEventConfig(const std::string& figure);
const std::vector<EffectEventEntry>& EffectConfig(const std::string& figure);
/// How the figure would present an ultimate with that movement.
FeatureEntry FeatureConfig(const std::string& figure, const std::string& movement);

/// The seconds that a movement takes; 0 when the figure lacks it.
double length(const std::string& figure, const std::string& movement);
/// The seconds that an effect of the common animations takes.
double effectLength(const std::string& effect, const std::string& movement);

}  // namespace Timing
