#include "heroes/HeroShow.h"

#include "catalogue/HeroM.h"
#include "framework/ObjectFactory.h"
#include "framework/ResM.h"
#include "heroes/DMRole.h"
#include "uikit/HeroCard.h"

#include <algorithm>

namespace {

constexpr double kBeforeEntrance = 0.2;         // seconds
constexpr float kScale = 1.24f, kWidest = 148;  // giants stand a little smaller, or they would cover their gear

}  // namespace

void HeroShow::onEnter() {
    listen<HeroShown>([this] { showHero(); });
}

void HeroShow::showHero() {
    const DMRole::OwnHero& hero = DMRole::chosen();
    if (const std::string name = HeroM::getAnimationName(hero.id); name != strCurHeroName_) load(name);
    fillHeroCard(get("Panel_HeroShow"), {.id = hero.id, .color = hero.color, .star = hero.star});
}

void HeroShow::load(const std::string& name) {
    strCurHeroName_ = name;
    animationHero_->remove();
    get("LevelUp").removeChildren();  // the celebration of the hero who stood here before
    skeletons::load(res::animation(name), *this, [this, name](bool loaded) {
        if (!loaded || name != strCurHeroName_) return;
        performWithDelay(
            [this, name] {
                if (name == strCurHeroName_) stand();
            },
            kBeforeEntrance);
    });
}

void HeroShow::stand() {
    if (animationHero_) return;
    Skeleton& figure = get("Img_Pos").attach(ObjectFactory::newArmature(strCurHeroName_));
    figure.setScale(std::min(kScale, kWidest / std::max(figure.size().width, 1.0f)));
    animationHero_ = figure;
    animationOf(figure).play("stand", WrapMode::Loop);
}

void HeroShow::setFigureVisible(bool visible) {
    if (animationHero_) animationHero_->setVisible(visible);
}

void HeroShow::cheer() {
    if (!animationHero_) return;
    Animation& hero = animationOf(*animationHero_);
    hero.waitAnimationEvent("attack", AnimationState::complete, "cheer",
                            [&hero](auto, auto&) { hero.play("stand", WrapMode::Loop); });
    hero.play("attack", WrapMode::Once);
}
