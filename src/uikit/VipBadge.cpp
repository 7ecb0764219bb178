#include "engine/Sprite.h"
#include "framework/ResM.h"
#include "menu/GameM.h"
#include "uikit/UICommModule.h"

namespace {

constexpr Vec2 kNumber{40.5f, 12};  // its middle
constexpr float kApart = 9, kSmaller = 0.6f;

}  // namespace

void UICommModule::showVip(Node& badge, int level, bool withZero) {
    badge.removeChildren();
    badge.setVisible(GameM::isUsedVip() && (level > 0 || withZero));
    const std::string number = std::to_string(std::max(level, 0));
    Vec2 place = kNumber - Vec2{kApart * static_cast<float>(number.size() - 1) / 2, 0};
    for (const char digit : number) {
        Sprite& shown = badge.add<Sprite>(ResM::getImgByNum(digit - '0'));
        shown.setPosition(place);
        shown.setScale(kSmaller);
        place.x += kApart;
    }
}
