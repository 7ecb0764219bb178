#include "effects/CAObFlash.h"
#include "effects/cae.h"
#include "framework/ObjectFactory.h"
#include "framework/ResM.h"

namespace {

constexpr double kGrow = 0.3, kRest = 0.75;

void flash(Node& place, const char* name, float size, double step) {
    addComponentAs<CAObFlash>(place, name,
                              CAObFlash::Param{.unitNextTime = step, .size = size, .strIcon = "comm_stars"});
}

void shine(Node& place) {
    Skeleton& light = place.attach(ObjectFactory::newArmature("light_s", ObjectFactory::Folder::Common));
    light.setScale(0.5f);
    light.setSpeed(0.3f);
    light.play("light_s", Skeleton::Loop::Once);
}

}  // namespace

Node& cae::CreateFlashingStars(const FlashingStar& asked) {
    Node& place = asked.node.add<Node>();
    place.setPosition(asked.pos);
    place.setZ(asked.z);
    auto& star = place.add<Sprite>(res::common("comm_stars"));
    star.setOpacity(0);
    star.setScale(0);

    star.run(together({fadeIn(kGrow), scaleTo(kGrow, 1).ease(Ease::BackOut)}));
    std::vector<Action> steps{call([&place] { flash(place, "small", 0.5f, 0.05); }), delay(kGrow), call([&place] {
                                  shine(place);
                                  flash(place, "large", 1, 0.1);
                              })};
    if (asked.remove) steps.insert(steps.end(), {delay(kRest), call([&star] { star.remove(); })});
    place.run(sequence(steps));
    return place;
}
