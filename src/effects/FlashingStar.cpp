#include "effects/CAObFlash.h"
#include "effects/Players.h"
#include "framework/ResM.h"

namespace {

constexpr double kGrow = 0.3, kRest = 0.75;

void flash(Node& place, const char* name, float size, double step) {
    addComponentAs<CAObFlash>(place, name,
                              CAObFlash::Param{.unitNextTime = step, .size = size, .strIcon = "comm_stars"});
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
                                  PlayJsonAnim("light_s", "light_s", {.node = place, .scale = 0.5f, .speed = 0.3f});
                                  flash(place, "large", 1, 0.1);
                              })};
    if (asked.remove) steps.insert(steps.end(), {delay(kRest), call([&star] { star.remove(); })});
    place.run(sequence(steps));
    return place;
}
