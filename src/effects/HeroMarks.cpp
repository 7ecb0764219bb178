#include "effects/Players.h"
#include "framework/ObjectFactory.h"
#include "framework/ResM.h"

void cae::CreateUpLevel(const UpLevel& mark) {
    auto& words = mark.node.add<Sprite>(res::picture("comm_heroUpgrade_cn"));
    words.setPosition(40 * mark.upLevelScale, 0);
    words.setScale(mark.upLevelScale);
    words.setZ(mark.z);
    words.run(sequence({moveBy(1.5, {0, 40}), fadeOut(1.5), removeSelf()}));

    Skeleton& light =
        PlayJsonAnim("light_s", "light_s", {.node = mark.node, .z = mark.z, .scale = mark.scale, .speed = mark.speed});
    light.onMoment(light, [&light](Skeleton::Moment moment, auto&) {
        if (moment == Skeleton::Moment::Complete) light.remove();
    });
}

Skeleton& cae::CreateRole(Node& node, std::string_view name, Vec2 pos, int z) {
    Skeleton& hero = node.attach(ObjectFactory::newArmature(name));
    hero.setPosition(pos);
    hero.setZ(z);
    animationOf(hero).play("stand", WrapMode::Loop);
    return hero;
}
