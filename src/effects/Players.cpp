#include "effects/Players.h"

#include "base/Ids.h"
#include "base/Text.h"
#include "config/GlobalConfig.h"
#include "framework/ObjectFactory.h"
#include "framework/ParticleEffects.h"

namespace {

void onceOver(Skeleton& figure, const std::string& movement, std::function<void()> func) {
    const int key = getNextID();
    animationOf(figure).waitAnimationEvent(
        movement, AnimationState::complete, key, [&figure, movement, key, func = std::move(func)](auto, auto&) {
            animationOf(figure).removeAnimationEvent(movement, AnimationState::complete, key);
            func();
        });
}

}  // namespace

Skeleton& cae::PlayJsonAnim(std::string_view armname, std::string_view aniname, const Effect& effect,
                            WrapMode loopmode) {
    Skeleton& figure = effect.node.attach(ObjectFactory::newArmature(armname, ObjectFactory::Folder::Common));
    figure.setVisible(false);
    figure.setPosition(effect.pos);
    figure.setZ(effect.z);
    figure.setScale(effect.scaleX.value_or(effect.scale), effect.scaleY.value_or(effect.scale));

    auto start = [&figure, name = std::string(aniname), loopmode, speed = effect.speed, func = effect.func] {
        figure.setVisible(true);
        if (func && loopmode == WrapMode::Once) onceOver(figure, name, func);
        if (speed) figure.setSpeed(*speed);
        animationOf(figure).play(name, loopmode);
    };
    figure.run(sequence({delay(FramesToSecond(effect.delayframes)), call(start)}));
    return figure;
}

void cae::readAhead(std::string_view armname, Owner& owner) {
    skeletons::load(fmt::format("res/asset/common/animations/{}.xml", armname), owner, [](bool) {});
}

std::string cae::inLanguage(std::string_view armname) {
    return fmt::format("{}_{}", armname, lower(config::LANGUAGE));
}

void cae::PlayParticles(std::string_view parsname, const Sparks& sparks) {
    const double duration = sparks.loopmode == WrapMode::Loop ? -1 : sparks.duration;
    auto start = [&node = sparks.node, name = std::string(parsname), duration, pos = sparks.pos, z = sparks.z,
                  scale = sparks.scale] {
        Particles& made = node.attach(ParticleEffects::Create(name, duration));
        made.setPosition(pos);
        made.setZ(z);
        made.setScale(scale.x, scale.y);
        made.setRemoveWhenDone(true);
    };
    sparks.node.run(sequence({delay(FramesToSecond(sparks.delayframes)), call(start)}));
}

Node& cae::CreateTopNode(Node& parent, Vec2 pos, int z) {
    Node& top = parent.add<Node>();
    top.setPosition(pos);
    top.setZ(z + 10);
    return top;
}
