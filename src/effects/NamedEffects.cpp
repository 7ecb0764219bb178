#include "effects/Players.h"

namespace {

using cae::Effect;

/// The fields of an Effect that a named effect takes, besides the node, the point and the order.
enum Takes : unsigned { Delay = 1, Scale = 2, ScaleXY = 4, Speed = 8, Func = 16 };

struct Named {
    const char* armature;
    const char* movement;
    unsigned takes = Delay;
    WrapMode loopmode = WrapMode::Once;
    std::optional<float> speed = {};  // when the caller gives none
};

/// Plays a named effect with those fields of the caller's that it takes.
Skeleton& play(const Named& named, const Effect& asked) {
    Effect effect{.node = asked.node, .pos = asked.pos, .z = asked.z, .speed = named.speed};
    if (named.takes & Delay) effect.delayframes = asked.delayframes;
    if (named.takes & Scale) effect.scale = asked.scale;
    if (named.takes & ScaleXY) {
        effect.scaleX = asked.scaleX;
        effect.scaleY = asked.scaleY;
    }
    if (named.takes & Speed && asked.speed) effect.speed = asked.speed;
    if (named.takes & Func) effect.func = asked.func;
    return cae::PlayJsonAnim(named.armature, named.movement, effect, named.loopmode);
}

/// Plays an effect that carries words. There is a figure of it for each language.
Skeleton& playWords(Named named, const Effect& asked) {
    const std::string armature = cae::inLanguage(named.armature);
    named.armature = armature.c_str();
    return play(named, asked);
}

constexpr float kQuick = 3;

}  // namespace

Skeleton& cae::EquipMount(const Effect& effect) {
    return play({"equip_effects", "equipactions01", Delay | Speed | Func, WrapMode::Once, kQuick}, effect);
}
Skeleton& cae::Unlock_Broken(const Effect& effect) {
    return play({"unlocked", "broken", Delay | Func}, effect);
}
Skeleton& cae::Unlock_StrongBroken(const Effect& effect) {
    return play({"unlocked", "strongbroken"}, effect);
}
Skeleton& cae::Unlock_Reconciled(const Effect& effect) {
    return play({"unlocked", "reconciled"}, effect);
}
Skeleton& cae::GemSynthetic_SlotLight_Squad(const Effect& effect) {
    return play({"gemsynthetic_slotlight", "squadflash", Delay | Scale | ScaleXY | Func}, effect);
}
Skeleton& cae::GemSynthetic_SlotLight_Squad2Dot(const Effect& effect) {
    return play({"gemsynthetic_slotlight", "squad2dot", Delay | Scale | Speed | Func, WrapMode::Once, kQuick}, effect);
}
Skeleton& cae::Rune_SlotLight_DotFlash(const Effect& effect) {
    return play({"rune_slotlight", "dotflash", Delay | Scale | Func}, effect);
}

Skeleton& cae::BlackCanvas(const Effect& effect) {
    return play({"BlackCanvas", "show"}, effect);
}
Skeleton& cae::StrongFlash(const Effect& effect) {
    return play({"strongflash", "show"}, effect);
}
Skeleton& cae::CopperBoxOpen(const Effect& effect) {
    return play({"copperboxopen", "open", 0}, effect);
}
Skeleton& cae::ShengxingStars(const Effect& effect, int level) {
    return play({"shengxing_stars", fmt::format("level_{}", level).c_str()}, effect);
}

Skeleton& cae::ShengjieSuccess(const Effect& effect) {
    return playWords({"shengjie_success", "show"}, effect);
}
Skeleton& cae::ShengxingSuccess(const Effect& effect) {
    return playWords({"shengxing_success", "show"}, effect);
}
Skeleton& cae::BattleWin(const Effect& effect) {
    return playWords({"battle_win", "show"}, effect);
}
Skeleton& cae::BattleLose(const Effect& effect) {
    return playWords({"battle_lose", "show"}, effect);
}
Skeleton& cae::BattleLose2(const Effect& effect) {
    return playWords({"battle_lose", "show2"}, effect);
}
Skeleton& cae::TeamLvUp(const Effect& effect) {
    return playWords({"team_lvup", "show"}, effect);
}

Skeleton& cae::Rune_Ball(const Effect& effect) {
    return play({"rune_ball", "show", Delay | Scale, WrapMode::Loop}, effect);
}
Skeleton& cae::Rage(const Effect& effect) {
    return play({"rage", "show", Delay | Scale, WrapMode::Loop}, effect);
}
Skeleton& cae::PortalEffect1(const Effect& effect) {
    return play({"Portal-effect", "Portal1", Delay | Scale, WrapMode::Loop}, effect);
}
Skeleton& cae::PortalEffect2(const Effect& effect) {
    return play({"Portal-effect", "Portal2", Delay | Scale, WrapMode::Loop}, effect);
}

void cae::RisingParticles(const Sparks& sparks) {
    PlayParticles("risingparticles", sparks);
}
