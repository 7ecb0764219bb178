#include "formation/EmbConfigurationBar.h"

#include "catalogue/HeroM.h"
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "formation/DMEmbattle.h"
#include "framework/Audio.h"
#include "framework/ObjectFactory.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "menu/GameGuideM.h"

namespace {

constexpr float kFigure = 0.72f;   // the size of heroes
constexpr float kCarried = 1.12f;  // how much larger a hero is while a finger carries him
constexpr int kAboveAll = 900;     // where he is drawn then
constexpr double kWalk = 0.16;     // seconds to his place
constexpr int kStep = 1;           // the tag of his movements
constexpr Color kNumber{0xff, 0xff, 0xff};

}  // namespace

void EmbConfigurationBar::onAwake() {
    for (int place = 1; place <= DMEmbattle::kPlaces; ++place)
        cell(place).onTouch(*this, [this, place](const Touch& touch) { onCellTouch(place, touch); });
}

Node& EmbConfigurationBar::cell(int place) const {
    return get(fmt::format("placeCellPanel{}", place));
}

void EmbConfigurationBar::upDateLineup() {
    for (Ref<Node>& figure : figures_)
        if (figure) figure->remove();
    figures_ = {};
    lifted_ = false;
    held_ = 0;
    coming_ = 1;
}

void EmbConfigurationBar::onUpdate(double) {
    if (coming_ > DMEmbattle::kPlaces) return;
    const int place = coming_++;
    const EmbHeroRecord* hero = DMEmbattle::getHeroByPos(place);
    if (!hero || !hero->fights()) return;
    Skeleton& figure =
        cell(place).get("ContentCellPanel").attach(ObjectFactory::newArmature(HeroM::getAnimationName(hero->id)));
    figure.setPosition(0, 0);
    figure.setScale(kFigure);
    animationOf(figure).play("stand", WrapMode::Loop);
    figures_[static_cast<std::size_t>(place)] = figure;
}

void EmbConfigurationBar::changeWithImgLight(int chosen) {
    for (int place = 1; place <= DMEmbattle::kPlaces; ++place) {
        cell(place).get<Sprite>("LightImg").setPicture(res::common(place == chosen ? "EmSelected" : "EmValid"));
        cell(place).get<Label>("LabelIdx").setColor(place == chosen ? ccs::kGold : kNumber);
    }
}

int EmbConfigurationBar::collisionWithPlace(Vec2 world) const {
    for (int place = DMEmbattle::kPlaces; place > 0; --place)
        if (cell(place).hit(world)) return place;
    return 0;
}

void EmbConfigurationBar::onCellTouch(int place, const Touch& touch) {
    const Ref<Node> figure = figures_[static_cast<std::size_t>(place)];
    if (!figure || coming_ <= DMEmbattle::kPlaces || (held_ != 0 && held_ != place)) return;
    held_ = touch.ended() || touch.cancelled() ? 0 : place;
    if (touch.began()) {
        changeWithImgLight(place);
        chosen_(place);
    }
    if (touch.moved()) {
        if (!lifted_) lift(place);
        figure->setWorldPosition(figure->worldPosition() + touch.at - touch.previous);
        changeWithImgLight(collisionWithPlace(touch.at));
    }
    if (touch.ended()) Audio::playSound("SFX_002");
    if (touch.ended() || touch.cancelled()) drop(place, touch);
}

void EmbConfigurationBar::lift(int place) {
    Node& figure = *figures_[static_cast<std::size_t>(place)];
    const Vec2 at = figure.worldPosition();
    figure.moveInto(root());
    figure.setWorldPosition(at);
    figure.setZ(kAboveAll);
    figure.run(scaleTo(0.1, kFigure * kCarried).ease(Ease::SineOut), kStep);
    lifted_ = true;
}

void EmbConfigurationBar::drop(int place, const Touch& touch) {
    const int target = collisionWithPlace(touch.at);
    const bool moved = DMEmbattle::exchangeSpace(place, target);
    const int end = moved ? target : place;
    Ref<Node>&mover = figures_[static_cast<std::size_t>(place)], &other = figures_[static_cast<std::size_t>(end)];
    if (lifted_ || moved) land(mover, end);
    lifted_ = false;
    if (moved) {
        if (other) land(other, place);
        std::swap(mover, other);
    }
    changeWithImgLight(end);
    chosen_(end);
    if (moved) GameGuideM::stepUpdate("MoveHero");
}

void EmbConfigurationBar::land(Ref<Node> figure, int place) {
    const Vec2 from = figure->worldPosition();
    figure->stopAction(kStep);
    figure->moveInto(cell(place).get("ContentCellPanel"));
    figure->setWorldPosition(from);
    figure->setZ(0);
    // The hero comes down, and his knees give a little.
    figure->run(sequence({together({moveTo(kWalk, {0, 0}).ease(Ease::SineIn), scaleTo(kWalk, kFigure)}),
                          scaleTo(0.06, kFigure * 1.08f, kFigure * 0.9f), scaleTo(0.14, kFigure).ease(Ease::BackOut)}),
                kStep);
}
