#include "formation/UIEmbSelController.h"

#include "dialogs/UISystemTips.h"
#include "engine/Label.h"
#include "formation/DMEmbattle.h"
#include "formation/EmbSelectionBar.h"
#include "formation/EmbattleM.h"
#include "framework/functions.h"
#include "menu/GameGuideM.h"
#include "menu/TriggerGuideM.h"
#include "uikit/UICommModule.h"
#include "uikit/UITopPanel.h"

void UIEmbSelController::onEnter() {
    const TopBar bar = UITopPanel::addTopPanel(*this, {}, UITopPanel::BackOnly);
    onTap(
        bar.back, [this] { leave(); }, "SFX_003");
    heroes_ = addComponent<EmbSelectionBar>(root(), [this](int heroId) { touchHero(heroId); });
    listen<EmbSelPlane>([this] { closePlane(); });
    showFighters();
}

void UIEmbSelController::touchHero(int heroId) {
    if (DMEmbattle::addHeroWithPlace(heroId)) {
        GameGuideM::stepUpdate("BenchHero");
        heroes_->heroListTouchEnabled(true);
    } else {
        DMEmbattle::takeOutWithPlace(heroId);
    }
    heroes_->upDateHero(heroId);
    showFighters();
}

void UIEmbSelController::showFighters() {
    const std::vector<const EmbHeroRecord*> fighters = DMEmbattle::countPlaceWithShow();
    // The hero of the lowest place stands at the right, as he does in the fight.
    for (int i = 1; i <= DMEmbattle::kMostHeroes; ++i) {
        Node& place = get("ConfigPanel").get(fmt::format("Place{}", DMEmbattle::kMostHeroes + 1 - i));
        if (i > static_cast<int>(fighters.size())) {
            UICommModule::put(place, nullptr);
            onTap(
                place, [] {}, "");
            continue;
        }
        const EmbHeroRecord& hero = *fighters[fighters.size() - static_cast<std::size_t>(i)];
        UICommModule::put(place, UICommModule::createHeroHeadImg({hero.id, hero.color, hero.star, hero.level}));
        onTap(place, [this, id = hero.id] { touchHero(id); });
    }
    get<Label>("AttackLabel2")
        .setText(fmt::format("{} {}", punctuated(getTips("fighting_value"), ':'), DMEmbattle::calculatePower()));
}

void UIEmbSelController::leave() {
    if (type_ != EmbType::Tower && DMEmbattle::countPlaceWithShow().empty())
        return UISystemTips::addTips(punctuated(getTips("emb_must_have_hero"), '!'));
    TriggerGuideM::setOperationEnd(TriggerGuideM::tgEmbattle1);
    TriggerGuideM::setOperationEnd(TriggerGuideM::tgEmbattle2);
    if (!DMEmbattle::closeWithSendMsg(DMEmbattle::Plane::HeroPool)) closePlane();
}

void UIEmbSelController::closePlane() {
    GameGuideM::stepUpdate("LeaveBench");
    NotificationCenter::postEvent(UpDateLineup{});
    close();
}
