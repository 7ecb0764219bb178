#include "battle/BattleFighter.h"

#include "config/GlobalConfig.h"
#include "effects/cae.h"
#include "engine/Label.h"
#include "framework/Audio.h"
#include "framework/ResM.h"
#include "framework/ccs.h"

#include <algorithm>

namespace {

constexpr float kBarsAbove = 1.1f;  // times the figure's height
constexpr float kAngerBelow = 13;
constexpr int kBarsZ = 1000;
constexpr double kBarTime = 0.2, kFadeIn = 1.5;
constexpr int kFullAnger = 100;

// The boss of all players is taller than the screen.
constexpr int kTallModel = 901;
constexpr float kTallHeight = 500;

struct Bar {
    Sprite& frame;
    Progress& fill;
};
Bar addBar(Node& bars, const char* fill, float y) {
    Sprite& frame = bars.add<Sprite>(res::picture("hp_bar2"));
    frame.setY(y);
    Progress& inside = frame.add<Progress>(res::picture(fill));
    inside.setPosition(frame.size().width / 2, frame.size().height / 2);
    return {frame, inside};
}

void animate(Progress& bar, float percent) {
    bar.stopActions();
    bar.run(progressTo(kBarTime, std::clamp(percent, 0.0f, 100.0f)));
}

}  // namespace

BattleFighter::BattleFighter(Node& ground, FighterId id, const std::string& figure, int model)
    : BattleFigure(ground, figure), id_(id), model_(model) {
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
    lifeBar_->setPercent(fighter.fullLife > 0 ? 100.0f * static_cast<float>(fighter.life) / static_cast<float>(fighter.fullLife) : 0);
    if (lifeText_) lifeText_->setText(fmt::format("{}/{}", fighter.life, fighter.fullLife));
    angerFrame_->setVisible(fighter.showsAnger);
    showAnger(fighter.anger);
    if (isOwn(id_) || fighter.immunity == 0 || immunity_) return;
    const char* shell = fighter.immunity == 1 ? "e_mavoid" : "e_pavoid";
    immunity_ = WornLight(node(), shell, shell, WornLight::Way::Forever);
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

void BattleFighter::turned() {
    // The bars always fill from left to right.
    if (bars_) bars_->setScale(node().scale().x < 0 ? -1 : 1, 1);
    if (bars_ && model_ == kTallModel) bars_->setY(kTallHeight / scale());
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
    rage_->setPosition(angerFrame_->size().width / 2, angerFrame_->size().height / 2);
    cae::Rage({.node = *rage_});
}
