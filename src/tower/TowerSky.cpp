#include "tower/TowerSky.h"

#include "engine/ScrollView.h"
#include "framework/Screen.h"

namespace {

constexpr float kHighSky = 960;                // the height of the sky's picture
constexpr float kNearY = -8, kNearSinks = 90;  // the clouds before the tower, and how far they sink at its foot
constexpr float kNearFrom = 180;               // from this height on the near clouds are back in their place
constexpr float kFarSinks = 0.1f;              // the far clouds move a tenth as far as the tower

Action drift(Vec2 way, double seconds) {
    return sequence(
               {moveBy(seconds, way).ease(Ease::SineInOut), moveBy(seconds, {-way.x, -way.y}).ease(Ease::SineInOut)})
        .forever();
}

}  // namespace

void TowerSky::onEnter() {
    get("Balloon").run(drift({20, 6}, 7));
    for (const char* wind : {"Wind1", "Wind2", "Wind3", "Wind4"}) get(wind).run(drift({26, 0}, 3.4));
    get("Bird1").run(drift({30, 9}, 5));
    get("Bird2").run(drift({24, 5}, 4.2));
    get("Bird3").run(drift({-26, 8}, 5.6));
    // The cloth on the pole bellies in the wind.
    get("Flag").run(
        sequence({scaleTo(0.7, 1.05f, 0.94f).ease(Ease::SineInOut), scaleTo(0.9, 0.96f, 1.04f).ease(Ease::SineInOut)})
            .forever());
}

void TowerSky::onUpdate(double) {
    const ScrollView& view = get<ScrollView>("ScrollView_Scene");
    const float above = view.largestOffset().y - view.offset().y;  // how high over the foot the player looks
    get("ImageView_Sky").setY(std::max(-above, Screen.height - kHighSky));
    get("Far").setY((kHighSky - Screen.height - std::clamp(above, 0.0f, kHighSky - Screen.height)) * kFarSinks);
    get("Near").setY(kNearY - kNearSinks * std::clamp(1 - above / kNearFrom, 0.0f, 1.0f));
}
