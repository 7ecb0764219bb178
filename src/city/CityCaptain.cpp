#include "city/CityCaptain.h"

#include "catalogue/HeroM.h"
#include "engine/Sprite.h"
#include "framework/Audio.h"
#include "framework/ObjectFactory.h"
#include "framework/ResM.h"

#include <cmath>

namespace {

constexpr float kFeet = 622, kMiddle = 660;  // from the planet's middle
constexpr float kScale = 0.5f;
constexpr float kSpeed = 60;  // degrees a second

}  // namespace

CityCaptain::CityCaptain(Size ground) {
    setSize(ground);
    setPosition(ground.center());
    add<Sprite>(res::picture("city_captain_light")).setPosition(ground.width / 2, ground.height / 2 + kFeet);
}

void CityCaptain::setHero(int heroId) {
    if (heroId == hero_) return;
    hero_ = heroId;
    if (figure_) figure_->remove();
    figure_ = attach(ObjectFactory::newArmature(HeroM::getAnimationName(heroId)));
    figure_->setName("Captain");
    figure_->setPosition(size().width / 2, size().height / 2 + kFeet);
    figure_->setScale(looksLeft_ ? -kScale : kScale, kScale);
    play("stand");
}

void CityCaptain::play(const char* movement) {
    if (figure_) animationOf(*figure_).play(movement, WrapMode::Loop);
}

void CityCaptain::endWalk() {
    stopActions();
    walking_.endAll();
}

void CityCaptain::standAt(float angle) {
    endWalk();
    setRotation(angle);
    play("stand");
}

float CityCaptain::walkToTop(float planetTurn) {
    const float way = std::remainder(-planetTurn - rotation(), 360.0f);
    const float end = rotation() + way;
    if (way == 0) return end;
    endWalk();
    looksLeft_ = way < 0;
    if (figure_) figure_->setScale(looksLeft_ ? -kScale : kScale, kScale);
    play("run");
    if (const int sound = Audio::playSound("walking", true)) walking_.own([sound] { Audio::stopSound(sound); });
    run(sequence({rotateBy(std::abs(way) / kSpeed, way), call([this, end] { standAt(end); })}));
    return end;
}

Vec2 CityCaptain::onScreen() const {
    return toWorld({size().width / 2, size().height / 2 + kMiddle});
}
