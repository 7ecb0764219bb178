#pragma once

#include "battle/Account.h"
#include "battle/Timing.h"

#include <string>
#include <variant>
#include <vector>

/// What is seen and heard of a fight, moment by moment. A cue names fighters by their ids; where they stand and how
/// large they are is for the battlefield to know.
namespace cue {

/// Stands for the spirit of the rune that acts, wherever a cue asks for a figure.
inline constexpr FighterId kSpirit = -1;

// Figures

struct Play {
    FighterId who = 0;
    std::string movement;
    bool loops = false;
};
/// Stops a figure in the middle of its movement, or lets it go on.
struct Hold {
    FighterId who = 0;
    bool held = true;
};
/// Moves a figure; in no time when `seconds` is 0.
struct Go {
    enum To { Home, BeforeTarget, BehindTarget, ToGroup } to = Home;
    FighterId who = 0, target = 0;
    Group group = Group::None;
    double seconds = 0;
};
/// Runs to the edge of the screen and back.
struct Rush {
    FighterId who = 0;
    FrameEventEntry::Rush rush;
};
/// Turns a figure away from its foes, or back to them.
struct Face {
    FighterId who = 0;
    bool away = false;
};
/// Decides over whom a figure is drawn: like somebody else, in front of everybody, or as its own place has it.
struct Stack {
    enum Order { Own, Like, Front } order = Own;
    FighterId who = 0, like = 0;
};
struct Vanish {
    FighterId who = 0;
    double seconds = 0;
};
/// Whoever has fallen fades, and whoever is brought back stands at home again.
struct Fade {
    FighterId who = 0;
    bool out = true;
};

/// Throws, presses or turns somebody who then stands as before.
struct Toss {
    FighterId who = 0;
    std::vector<TossPose> poses;
};

// Life

struct Life {
    Amount amount;
    bool critical = false;
};
struct Anger {
    FighterId who = 0;
    int anger = 0;
};
struct Word {
    enum Kind { Dodge, Block, MImmune, PImmune } kind = Dodge;
    FighterId who = 0;
};

/// Jolts the ground.
struct Shake {
    FrameEventEntry::Shake shake;
};

// Light

/// Light of a figure's own.
struct Light {
    FighterId who = 0;
    EffectEventEntry effect;
    FighterId target = 0;  // the first one
};
/// An effect on a fighter, which plays once.
struct Shine {
    FighterId who = 0;
    Impact effect;
};
struct Fly {
    FighterId from = 0, target = 0;
    bool own = false;  // the side from which it comes
    Missile missile;
};
struct Carry {
    FighterId target = 0;
    CarryOff carry;
};
struct Mirage {
    FighterId who = 0, target = 0;
    MirrorImage image;
};

// Buffs

struct BuffBegins {
    BattleRecord::Buff buff;
    std::optional<BuffLook> look{};
    bool ownActs = false;  // the side whose action brings it
};
struct BuffEnds {
    BattleRecord::Buff buff;
};
struct AllBuffsEnd {
    FighterId who = 0;
};

// Ultimates

/// Says the name of a skill over its fighter.
struct SkillName {
    FighterId who = 0;
    int skill = 0;
};
/// Announces an ultimate across the whole screen.
struct Banner {
    FighterId who = 0;
    int skill = 0;
    std::string movement;
};
/// Darkens everybody but one, stops them, and lets the fight run at the pace of close-ups; or ends that.
struct CloseUp {
    FighterId who = 0;
    bool on = true;
};
/// Stops everybody, or lets them go on.
struct Freeze {
    bool on = true;
};
struct Zoom {
    FighterId who = 0;
    bool in = true;
    bool ahead = false;  // towards the one before him
};

// Runes

/// The rune and the elements that it takes fly together, and the field darkens.
struct Compose {
    int rune = 0;
    bool own = false;
    std::vector<BattleRecord::Elements> spent;
};
struct SpiritEnters {
    int rune = 0;
    bool own = false;
};
/// The rune's name slides in.
struct RuneName {
    int rune = 0;
    bool own = false;
};
/// The spirit has struck: the field is light again.
struct SpiritStrikes {};
struct SpiritGone {};
struct Elements {
    std::vector<BattleRecord::Elements> gained;
    FighterId at = 0;
};

struct Sound {
    std::string key;
};

using What = std::variant<Play, Hold, Go, Rush, Face, Stack, Vanish, Fade, Toss, Life, Anger, Word, Shake, Light, Shine,
                          Fly, Carry, Mirage, BuffBegins, BuffEnds, AllBuffsEnd, SkillName, Banner, CloseUp, Freeze,
                          Zoom, Compose, SpiritEnters, RuneName, SpiritStrikes, SpiritGone, Elements, Sound>;

}  // namespace cue

struct Cue {
    double at = 0;  // seconds since the step began
    cue::What what;
};
