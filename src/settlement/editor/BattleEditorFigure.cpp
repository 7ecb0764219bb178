#include "settlement/editor/BattleEditorFigure.h"

#include "battle/BattleFigure.h"
#include "framework/ResM.h"

namespace {

constexpr int kInFront = 1000, kUnderFeet = -1;

Vec2 facing(const Node& figure) {
    return {figure.scale().x < 0 ? -1.0f : 1.0f, 1};
}

Vec2 placeOf(const EffectEventEntry& light, Vec2 figure, Vec2 foes) {
    if (light.group == Group::Middle) return (figure + foes) * 0.5f;
    const bool onFoes = light.group == Group::Opponents || light.group == Group::OpponentsFront;
    return onFoes || light.ptype == EffectEventEntry::FirstTarget ? foes : figure;
}

}  // namespace

void addFrameEvents(Skeleton& figure, const std::string& role) {
    for (const FrameEventEntry& entry : Timing::AnimationEventConfig(role))
        figure.addFrameEvent(entry.action, entry.frameNum, entry.frameEvent);
    for (const EffectEventEntry& entry : Timing::EffectConfig(role))
        figure.addFrameEvent(entry.action, entry.frameNum, entry.frameEvent);
}

void showLight(const Node& figure, const EffectEventEntry& light, Vec2 foes) {
    if (!res::has("effects", light.animName)) return;
    const int z = light.ptype == EffectEventEntry::Ground ? kUnderFeet : kInFront;
    const WornLight shown(*figure.parent(), light.animName, light.effectName, WornLight::Way::Once,
                          light.zorder.value_or(z), light.pnum, light.time);
    shown.setPosition(placeOf(light, figure.position(), foes) + light.pos * facing(figure));
    shown.setScale(facing(figure));
}

void showImpact(const Node& figure, const Impact& impact) {
    if (!res::has("effects", impact.look.animation)) return;
    const WornLight shown(*figure.parent(), impact.look.animation, impact.look.mov, WornLight::Way::Once,
                          impact.zorder);
    shown.setPosition(figure.position() + impact.pos * facing(figure));
    shown.setScale(-facing(figure) * Vec2{1, -1});  // it comes from where the figure looks
}
