#include "activity/ActivitySky.h"

#include "engine/Sprite.h"
#include "framework/ResM.h"

namespace {

/// The lights on the rope, from the left.
constexpr Vec2 kLights[] = {{13, 394},  {58, 386},  {103, 383}, {149, 380}, {194, 378},
                            {240, 378}, {285, 381}, {331, 383}, {376, 388}, {422, 394},
                            {467, 402}, {513, 412}, {558, 423}, {603, 436}, {649, 450}};
constexpr const char* kColours[] = {"gold", "pink", "cyan"};
constexpr double kTurn = 0.16;  // seconds from one light to the next
constexpr int kDim = 120;

struct Rocket {
    const char* colour;
    Vec2 at;
    float size;
    double after;  // seconds
};
constexpr Rocket kRockets[] = {
    {"gold", {92, 340}, 1, 0}, {"cyan", {318, 342}, 0.76f, 0.25}, {"pink", {560, 404}, 0.72f, 0.5}};
constexpr double kBurst = 0.45, kFade = 0.8;

}  // namespace

void ActivitySky::onEnter() {
    int number = 0;
    const double round = kTurn * std::size(kLights);
    for (const Vec2 at : kLights) {
        Sprite& light = get("Sky").add<Sprite>(res::picture(fmt::format("activity_light_{}", kColours[number % 3])));
        light.setPosition(at);
        light.setOpacity(kDim);
        const double wait = kTurn * number++;
        light.run(sequence({delay(wait), fadeTo(0.25, 255), fadeTo(0.6, kDim), delay(round - wait)}).forever());
    }
}

void ActivitySky::celebrate() {
    for (const Rocket& rocket : kRockets) {
        Sprite& light = get("Fireworks").add<Sprite>(res::picture(fmt::format("activity_firework_{}", rocket.colour)));
        light.setPosition(rocket.at);
        light.setScale(0);
        light.run(sequence({delay(rocket.after), scaleTo(kBurst, rocket.size).ease(Ease::SineOut), fadeOut(kFade),
                            call([&light] { light.remove(); })}));
    }
}
