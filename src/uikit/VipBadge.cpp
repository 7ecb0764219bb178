#include "engine/Sprite.h"
#include "framework/ResM.h"
#include "menu/GameM.h"
#include "uikit/UICommModule.h"

namespace {

constexpr Vec2 kFirstDigit{36, 12};
constexpr float kApart = 9, kSmaller = 0.6f;

}  // namespace

void UICommModule::showVip(Node& badge, int level, bool withZero) {
    badge.removeChildren();
    badge.setVisible(GameM::isUsedVip() && (level > 0 || withZero));
    Vec2 place = kFirstDigit;
    for (const char digit : std::to_string(std::max(level, 0))) {
        Sprite& shown = badge.add<Sprite>(ResM::getImgByNum(digit - '0'));
        shown.setPosition(place);
        shown.setScale(kSmaller);
        place.x += kApart;
    }
}
