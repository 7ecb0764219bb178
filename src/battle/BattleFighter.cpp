#include "battle/BattleFighter.h"

#include "config/GlobalConfig.h"
#include "effects/cae.h"
#include "engine/Label.h"
#include "framework/Audio.h"
#include "framework/ResM.h"
#include "framework/ccs.h"

#include <algorithm>

namespace {

// Heroes leave the faces of those behind them free. Who fills the screen keeps his weight.
constexpr float kDrawn = 0.84f;
constexpr float kBarsAbove = 1.1f;  // times the figure's height
constexpr float kAngerBelow = 13;
constexpr Size kArrow{30, 34};
constexpr float kHead = 0.7f;  // of the figure's width
constexpr int kBarsZ = 1000;
constexpr double kBarTime = 0.2, kFadeIn = 1.5;

// The boss of all players fills the screen. His bars hang at its upper edge and nearer to its middle than he stands,
// where neither he nor a dial covers them.
constexpr int kTallModel = 901;
constexpr float kTallHeight = 500, kTallBars = 612, kTallBarsAside = 152, kTallBarSize = 2;

struct Bar {
    Sprite& frame;
    Progress& fill;
};
Bar addBar(Node& bars, const char* fill, float y) {
    Sprite& frame = bars.add<Sprite>(res::picture("hp_bar2"));
    frame.setY(y);
    Progress& inside = frame.add<Progress>(res::picture(fill));
    inside.setPosition(frame.size().center());
    return {frame, inside};
}

void animate(Progress& bar, float percent) {
    bar.stopActions();
    bar.run(progressTo(kBarTime, std::clamp(percent, 0.0f, 100.0f)));
}

}  // namespace

BattleFighter::BattleFighter(Node& ground, FighterId id, const std::string& figure, int model)
    : BattleFigure(ground, figure, fillsScreen(model) ? 1 : kDrawn), id_(id), model_(model) {
    castShadow();
    bars_ = node().add<Node>();
    bars_->setZ(kBarsZ);
    bars_->setY(size().height * kBarsAbove);
    Bar life = addBar(*bars_, isOwn(id) ? "hp_bar0" : "hp_bar1", 0);
    lifeBar_ = life.fill;
    Bar anger = addBar(*bars_, "angry", -kAngerBelow);
    angerFrame_ = anger.frame;
    angerBar_ = anger.fill;
    if (config::INTRANET == 1) {
        lifeText_ = bars_->add<Label>("", ccs::outlined(14));
        lifeText_->setY(kAngerBelow);
    }
    node().setVisible(false);
    look(isOwn(id));
}

void BattleFighter::begin(const BattleRecord::Fighter& fighter) {
    life_ = fighter.life;
    arrows_ = 0;
    lifeBar_->setPercent(
        fighter.fullLife > 0 ? 100.0f * static_cast<float>(fighter.life) / static_cast<float>(fighter.fullLife) : 0);
    if (lifeText_) lifeText_->setText(fmt::format("{}/{}", fighter.life, fighter.fullLife));
    angerFrame_->setVisible(fighter.showsAnger);
    showAnger(fighter.anger);
    if (isOwn(id_) || fighter.immunity == 0 || immunity_) return;
    const char* shell = fighter.immunity == 1 ? "e_mavoid" : "e_pavoid";
    immunity_ = WornLight(body(), shell, shell, WornLight::Way::Forever);
}

void BattleFighter::settle(Vec2 home, int z, float scale) {
    home_ = home;
    z_ = z;
    setScale(scale);
    face(false);
    play("stand", true);
    node().stopActions();
    node().setZ(z);
    node().setPosition(home);
    node().setVisible(true);
    node().setOpacity(0);
    node().run(fadeIn(kFadeIn));
}

Vec2 BattleFighter::overHead() const {
    return model_ == kTallModel ? Vec2{position().x, kTallHeight} : top();
}

Rect BattleFighter::onGround(const Rect& own) const {
    return {position().x + own.x * scale(), position().y + own.y * scale(), own.width * scale(), own.height * scale()};
}

Rect BattleFighter::bars() const {
    const Size bar = angerFrame_->size();
    const float low = bars_->position().y - kAngerBelow - bar.height / 2;
    return onGround({-bar.width / 2, low, bar.width, kAngerBelow + bar.height});
}

Rect BattleFighter::arrows() const {
    const float width = kArrow.width * static_cast<float>(arrows_);
    return onGround({-width / 2, bars_->position().y + angerFrame_->size().height / 2, width, kArrow.height});
}

Rect BattleFighter::head() const {
    const float width = size().width * kHead, height = size().height / 2;
    return onGround({-width / 2, height, width, height});
}

void BattleFighter::turned() {
    if (!bars_) return;
    const float size = model_ == kTallModel ? kTallBarSize : 1;
    bars_->setScale(node().scale().x < 0 ? -size : size, size);  // they always fill from left to right
    if (model_ == kTallModel) bars_->setPosition(kTallBarsAside / scale(), (kTallBars - home_.y) / scale());
}

void BattleFighter::showLife(int life, int fullLife) {
    life_ = life;
    animate(*lifeBar_, fullLife > 0 ? 100.0f * static_cast<float>(life) / static_cast<float>(fullLife) : 0);
    if (lifeText_) lifeText_->setText(fmt::format("{}/{}", life, fullLife));
}

void BattleFighter::showAnger(int anger) {
    animate(*angerBar_, static_cast<float>(anger));
    if (anger < kFullAnger) {
        if (rage_) rage_->remove();
        return;
    }
    if (rage_ || !angerFrame_->visible()) return;
    rage_ = angerFrame_->add<Node>();
    rage_->setPosition(angerFrame_->size().center());
    cae::Rage({.node = *rage_});
}
