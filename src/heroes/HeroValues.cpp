#include "heroes/HeroValues.h"

#include "catalogue/HeroM.h"
#include "effects/cae.h"
#include "engine/Button.h"
#include "engine/Progress.h"
#include "framework/functions.h"
#include "heroes/DMRole.h"
#include "uikit/GoldenButton.h"

#include <cstdlib>

namespace {

constexpr int kMostStars = 5;
constexpr int kQuickRoll = 30;  // up to this change the power counts for one second, else for two
constexpr int kFlashing = 1;    // the tag of the action
constexpr float kCentred = -33;  // how much lower a bar and its words stand when no button is left below them

float percentOf(int part, int whole) {
    return whole > 0 ? std::min(100.0f, 100 * static_cast<float>(part) / static_cast<float>(whole)) : 100;
}

}  // namespace

void HeroValues::onEnter() {
    listen<HeroShown>([this](const HeroShown& shown) {
        showPower(shown.rollNum);
        showLevel();
        showSouls();
        showNextStep();
    });
}

void HeroValues::showPower(int rollNum) {
    get<Label>("Label_Fighting").setText(punctuated(getTips("fighting_value"), ':'));
    const int power = DMRole::chosen().power;
    cae::LabelNumScroll(get<Label>("Power"), power - rollNum, power, rollNum > kQuickRoll ? 2 : 1);
}

void HeroValues::showLevel() {
    const DMRole::OwnHero& hero = DMRole::chosen();
    const int needed = HeroM::getHeroNextLvExp(hero.level);
    get<Label>("Label_Level").setText(fmt::format("LV{}", hero.level));
    get<Label>("Label_LBValueLevel").setText(needed == 0 ? "Max" : fmt::format("{}/{}", hero.exp, needed));
    get<Progress>("LB_Level").setPercent(percentOf(hero.exp, needed));
    get("Btn_AddLevel").setVisible(needed != 0);
    get("LevelTop").setVisible(needed == 0);
    get("Panel_Info").get("Level").setY(needed == 0 ? kCentred : 0);
}

void HeroValues::showSouls() {
    const DMRole::OwnHero& hero = DMRole::chosen();
    const int needed = HeroM::getHeroNextStarSoul(hero.id, hero.star);
    const bool top = hero.star >= kMostStars;
    get<Label>("Label_Star").setText(getTips("str_soul"));
    get<Label>("Label_LBValueStar").setText(top ? "Max" : fmt::format("{}/{}", hero.soulNum, needed));
    get<Progress>("LB_Star").setPercent(top ? 100 : percentOf(hero.soulNum, needed));
    get("Btn_AddStar").setVisible(!top);
    get("SoulsTop").setVisible(top);
    get("Panel_Info").get("Souls").setY(top ? kCentred : 0);
}

/// What the hero is ready for shines, and the best of it is golden. Until he is ready for something, he needs levels.
void HeroValues::showNextStep() {
    const DMRole::OwnHero& hero = DMRole::chosen();
    const bool advances = DMRole::CheckHeroAdvCondition(hero).met() && hero.color != hero.db()["MaxColor"].integer();
    const bool getsStar = hero.star < kMostStars && hero.soulNum >= HeroM::getHeroNextStarSoul(hero.id, hero.star);
    flash("Btn_Advance_bg", advances);
    flash("Img_LBBgStar_bg", getsStar);
    makeGolden(get<Button>("Btn_Advance"), advances);
    makeGolden(get<Button>("Btn_AddStar"), getsStar && !advances);
    makeGolden(get<Button>("Btn_AddLevel"), !getsStar && !advances);
}

void HeroValues::flash(const char* light, bool shines) {
    Node& image = get(light);
    image.setVisible(shines);
    image.stopAction(kFlashing);
    if (shines) image.run(sequence({fadeTo(0.5, 255), fadeTo(0.5, 100)}).forever(), kFlashing);
}
