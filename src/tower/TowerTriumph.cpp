#include "tower/TowerTriumph.h"

#include "base/Chance.h"
#include "catalogue/HeroM.h"
#include "effects/cae.h"
#include "framework/ResM.h"
#include "player/PlayerM.h"

namespace {

constexpr int kJumps = 3;
constexpr double kJump = 0.4, kRest = 1.8;  // seconds
constexpr float kHeight = 28;
constexpr const char* kColours[] = {"gold", "pink", "cyan"};
constexpr double kBetweenRockets = 0.9, kBurst = 0.45, kFade = 0.8;
constexpr Rect kLeft{60, 300, 240, 260}, kRight{760, 200, 160, 280};  // of the tower

}  // namespace

void TowerTriumph::show(bool shown) {
    Node& panel = get("Triumph");
    if (panel.visible() == shown) return;
    panel.setVisible(shown);
    launching_.end();
    Node& place = get("Victor");
    place.removeChildren();
    if (!shown) return;
    Skeleton& victor = cae::CreateRole(place, HeroM::getAnimationName(PlayerM::getCaptainID()));
    victor.run(sequence({delay(kRest), jumpTo(kJumps * kJump, {}, kHeight, kJumps)}).forever());
    launching_ = every(kBetweenRockets, [this] { launch(); });
}

/// The rockets rise at the left and at the right in turn.
void TowerTriumph::launch() {
    const int number = rockets_++;
    const Rect& sky = number % 2 == 0 ? kRight : kLeft;
    Sprite& rocket =
        get("Fireworks")
            .add<Sprite>(res::picture(fmt::format("activity_firework_{}", kColours[number % std::size(kColours)])));
    rocket.setPosition(sky.x + sky.width * static_cast<float>(chance::share()),
                       sky.y + sky.height * static_cast<float>(chance::share()));
    rocket.setScale(0);
    rocket.run(sequence({scaleTo(kBurst, 1).ease(Ease::SineOut), fadeOut(kFade), removeSelf()}));
}
