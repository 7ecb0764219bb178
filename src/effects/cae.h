#pragma once

#include "engine/Label.h"
#include "engine/Sprite.h"
#include "framework/Animation.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>

/// Gives the seconds that so many frames take. Effects count 24 frames a second.
constexpr double FramesToSecond(double frames) {
    return frames / 24;
}

/// Small effects for any screen. Each stands on a node that the caller gives, and goes with it. None of them has to be
/// waited for or cleaned up, but what ends visibly, such as a title, stays until its node is removed:
///
///     cae::Unlock_Broken({.node = lock, .func = [this] { open(); }}).setSpeed(0.5f);
namespace cae {

// ---- Lights and titles that a figure file describes

/// Says where and when an effect plays. The comments below tell which effects use `scale`, `speed` and `func`; the
/// others ignore them.
struct Effect {
    Node& node;
    double delayframes = 0;
    Vec2 pos = {};
    int z = 0;
    float scale = 1;
    std::optional<float> scaleX = {}, scaleY = {};  // used instead of `scale`
    std::optional<float> speed = {};                // 0.4 plays 24 frames a second
    std::function<void()> func = {};                // called once, when the effect is over
};

// All of these give the figure, which is hidden until it starts. Its speed can be changed at once.

// The following call `func`.
/// Bursts where a piece of gear was put on. Uses `speed`.
Skeleton& EquipMount(const Effect& effect);
/// Breaks a lock open.
Skeleton& Unlock_Broken(const Effect& effect);
/// Lights up a slot once. Uses `scale`, `scaleX` and `scaleY`.
Skeleton& GemSynthetic_SlotLight_Squad(const Effect& effect);
/// Lights up a slot, whose light then gathers into a ball. Uses `scale` and `speed`.
Skeleton& GemSynthetic_SlotLight_Squad2Dot(const Effect& effect);
/// Lights up the slot of an element, whose light then shrinks to a dot. Uses `scale`.
Skeleton& Rune_SlotLight_DotFlash(const Effect& effect);

// The following play once and stay on their last picture.
/// Darkens everything behind the node.
Skeleton& BlackCanvas(const Effect& effect);
/// Opens a bronze chest at once, without a delay.
Skeleton& CopperBoxOpen(const Effect& effect);
Skeleton& ShengjieSuccess(const Effect& effect);   // the title of a hero's advance
Skeleton& ShengxingSuccess(const Effect& effect);  // the title of a hero's new star
/// Lets the stars of a hero burst out, from 1 to 5.
Skeleton& ShengxingStars(const Effect& effect, int level = 1);
Skeleton& BattleWin(const Effect& effect);
Skeleton& BattleLose(const Effect& effect);
/// Shows the title of a fight that can go on after a revival.
Skeleton& BattleLose2(const Effect& effect);
Skeleton& TeamLvUp(const Effect& effect);  // the title of a team's new level
Skeleton& Unlock_StrongBroken(const Effect& effect);
Skeleton& Unlock_Reconciled(const Effect& effect);
Skeleton& StrongFlash(const Effect& effect);

// The following play until they are removed. All use `scale`.
Skeleton& Rune_Ball(const Effect& effect);
/// Glows round the rage bar of a fighter.
Skeleton& Rage(const Effect& effect);
Skeleton& PortalEffect1(const Effect& effect);  // the back of a portal
Skeleton& PortalEffect2(const Effect& effect);  // its front

/// Lets sparks rise for some seconds, or with `WrapMode::Loop` for as long as the node stands.
struct Sparks {
    Node& node;
    double delayframes = 0;
    double duration = 0.5;
    Vec2 pos = {};
    int z = 0;
    Vec2 scale{1, 1};
    WrapMode loopmode = WrapMode::Once;
};
void RisingParticles(const Sparks& sparks);

// ---- Numbers, texts and pictures

/// Counts a label from one number to another. A new count on the same label ends the one before.
void LabelNumScroll(Label& label, double from, double to, double seconds);
/// Shows what somebody says, with the tail of the bubble at `offset`. The bubble removes itself when there was time to
/// read it, so hold it by a Ref.
Node& BubbleTalk(Node& parent, const std::string& text, Vec2 offset);
/// Lets a picture blink, beginning bright or dim. A new blinking on the same picture ends the one before.
void FlashingImg(Node& image, bool bright, double interval);
/// Shows in one row how an attribute rises: its name, both values, and the difference that counts up.
Node& PropertyUp(Node& parent, const std::string& name, double from, double to, Vec2 at);
/// Shows a row of the name and both values only.
Node& PropertyUpSimple(Node& parent, const std::string& name, double from, double to, Vec2 at);

/// Lets the words "level up" rise from a node, over a light.
struct UpLevel {
    Node& node;
    int z = 0;
    float speed = 1;         // of the light
    float scale = 1;         // of the light
    float upLevelScale = 1;  // of the words
};
void CreateUpLevel(const UpLevel& mark);
/// Puts a standing hero on a node, by the name of the hero's figure.
Skeleton& CreateRole(Node& node, std::string_view name, Vec2 pos = {}, int z = 0);

/// Lets one star of the campaign appear and flash.
struct FlashingStar {
    Node& node;
    Vec2 pos = {};
    int z = 2;
    bool remove = false;  // takes the star away at the end
};
/// Gives the node that holds the star and its light.
Node& CreateFlashingStars(const FlashingStar& star);

// ---- What leads the player's finger

/// Lets an arrow bob over a point.
void CreateGuideArrow(Node& node, Vec2 pos = {}, int z = 2);

/// The side of the target on which a pointer stands, with the numbers of the guides' tables.
enum class Side { Above = 1, Below, Left, Right };
/// Points at a target. With a text, the pointer stands still and carries it in a box.
struct Arrow {
    Node& node;
    Vec2 pos = {};
    float offset = 0;  // from the target to the tip
    Side direction = Side::Above;
    std::string strText = {};
};
Node& CreateArrow(const Arrow& arrow);
/// Slides a hand from one point to another, again and again. Without a second point it only nudges.
void CreateMoveArrow(Node& node, Vec2 fromPos, std::optional<Vec2> toPos = {});

/// Darkens the screen around a hole, and decides which touches come through.
struct ZoneMask {
    Node& node;
    std::string img = {};  // the picture that gives the hole its shape; without one all is covered, and nothing shown
    Vec2 pos = {};         // the middle of the hole
    Vec2 scale{1, 1};      // of the picture
    std::optional<Vec2> size = {};       // half the width and height in which touches come through
    std::optional<Vec2> touchSize = {};  // instead of `size`: that part of half the picture
    bool isTouch = true;                 // false: a picture only, all touches come through
    std::function<void()> func = {};     // called at each touch, of which then none comes through
};
void CreateZoneMask(const ZoneMask& mask);

}  // namespace cae
