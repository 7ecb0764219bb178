#include "battle/BattleCloseUp.h"

#include "battle/Ultimates.h"
#include "catalogue/SkillM.h"
#include "engine/Label.h"
#include "engine/Layers.h"
#include "engine/Sprite.h"
#include "framework/ObjectFactory.h"
#include "framework/ResM.h"
#include "framework/Screen.h"
#include "framework/ccs.h"

namespace {

constexpr int kShadeZ = 10, kBannerZ = 1000;

struct Shade {
    Vec2 corner;  // on the screen
    Size beyond;  // how much larger than the screen it is
    int opacity;
};
constexpr Shade kBannerShade{{-350, -50}, {1000, 100}, 180}, kCloseUpShade{{-550, -50}, {1300, 100}, 200};

constexpr float kBannerStart = 1000, kBannerHeight = 324;
constexpr double kComes = 0.35, kHeroWaits = 0.65, kNameGrows = 0.25, kStays = 1.45, kGoes = 0.25;
// Places on the banner, from its middle
constexpr Vec2 kHeroFrom{-900, -60}, kHeroTo{-300, -60}, kNameAt{40, 3};
constexpr float kNameSize = 48, kNameOutline = 3, kNameLarge = 5;
constexpr Color kNameOutlineColor{104, 22, 3};

Node& addShade(Battlefield& field, Node& ground, const Shade& shade) {
    ColorLayer& layer = ground.add<ColorLayer>(Color{0, 0, 0}, shade.opacity);
    layer.setSize(Screen.width + shade.beyond.width, Screen.height + shade.beyond.height);
    layer.setAnchor(0, 0);
    layer.setPosition(field.fromScreen(shade.corner));
    layer.setZ(kShadeZ);
    return layer;
}

}  // namespace

BattleCloseUp::~BattleCloseUp() {
    if (banner_) banner_->remove();
}

void BattleCloseUp::banner(const cue::Banner& banner, const std::string& figure, bool own) {
    const float side = own ? 1 : -1;
    if (banner_) banner_->remove();
    bannerShade_ = addShade(field_, ground_, kBannerShade);

    Node& whole = scene_.add<Node>();
    banner_ = whole;
    whole.setName("SkillBanner");
    whole.setZ(kBannerZ);
    whole.setPosition(-side * kBannerStart, kBannerHeight);
    whole.setScale(side, 1);
    whole.add<Sprite>(res::picture("battle_skill_launch"));
    Skeleton& hero = whole.attach(ObjectFactory::newArmature(fightingFigure(figure)));
    hero.setPosition(kHeroFrom);
    hero.play("stand");
    Label& name = whole.add<Label>(SkillM::getDispName(banner.skill),
                                   ccs::outlined(kNameSize, ccs::COLOR_G_CREAM_COLOURED, kNameOutline));
    name.setOutline(kNameOutline, kNameOutlineColor);
    name.setPosition(kNameAt);
    name.setScale(side * kNameLarge, kNameLarge);
    name.setVisible(false);

    const auto shout = [&hero, &name, side, movement = banner.movement] {
        hero.play(movement, Skeleton::Loop::Once);
        name.setVisible(true);
        name.setOpacity(0);
        name.run(together({fadeIn(kNameGrows), scaleTo(kNameGrows, side, 1)}));
    };
    const auto lighten = [this] {
        if (bannerShade_) bannerShade_->remove();
    };
    whole.run(sequence({moveTo(kComes, {Screen.width / 2, kBannerHeight}),
                        call([&hero] { hero.run(moveTo(kComes, kHeroTo)); }), delay(kHeroWaits), call(shout),
                        delay(kStays), fadeOut(kGoes), call(lighten), removeSelf()}));
}

void BattleCloseUp::begin() {
    if (count_++ > 0) return;
    shade_ = addShade(field_, ground_, kCloseUpShade);
    shade_->setName("CloseUpShade");
    pace_ = BattlePace::hold(*this);
}

void BattleCloseUp::end() {
    if (count_ == 0 || --count_ > 0) return;
    if (shade_) shade_->remove();
    pace_.end();
}
