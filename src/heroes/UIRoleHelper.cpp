#include "heroes/UIRoleHelper.h"

#include "catalogue/HeroM.h"
#include "engine/Label.h"
#include "engine/Progress.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "menu/MainCityM.h"
#include "messages/Constants.h"
#include "player/PlayerM.h"
#include "uikit/HeroCard.h"

namespace {

constexpr float kCareerBelowLevel = 138.5f, kCareerOnTop = 173.5f;
constexpr Color kAsleep{0x8c, 0x84, 0xe0};  // heroes who wait are seen through violet glass

bool hasNewsOfBond(const DMRole::OwnHero& hero) {
    return hero.isHistoryShow && PlayerM::getPlayLevel() >= MainCityM::getBuildingOpenLevel(buildId::BONDS);
}

bool canGrow(const DMRole::OwnHero& hero) {
    const bool advances = DMRole::CheckHeroAdvCondition(hero).met() && hero.color != hero.db()["MaxColor"].integer();
    const bool getsStar =
        hero.star != HeroM::kMostStars && hero.soulNum >= HeroM::getHeroNextStarSoul(hero.id, hero.star);
    return hasNewsOfBond(hero) || advances || getsStar;
}

void showSun(Node& cell, bool shines) {
    for (const char* part : {"comm_clickHero", "Glow"}) cell.get(part).setVisible(shines);
}

std::string miniature(const DMRole::Slot& slot) {
    switch (slot.state) {
        case UICommModule::Worn:
            return ResM::getEquipIconPath(slot.piece.id);
        case UICommModule::InBag:
            return res::common("comm_add");
        case UICommModule::LevelTooLow:
            return res::common("comm_add3");
        case UICommModule::CanCompose:
            return res::common("comm_add2");
        case UICommModule::Missing:
            break;
    }
    return {};
}

}  // namespace

void UIRoleHelper::onUpdateOneOwnHeroPanel(Node& cell, const DMRole::OwnHero& hero) {
    fillHeroCard(
        cell, {.id = hero.id, .color = hero.color, .star = hero.star, .level = hero.level, .placed = hero.fomtIdx != 0},
        "role_hero_slot");
    cell.get("Head").setColor(ccs::COLOR_WHITE);
    cell.get("Career").setY(kCareerBelowLevel);
    cell.get("SoulBar").setVisible(false);
    cell.get("Slots").setVisible(true);
    showSun(cell, canGrow(hero));
    onUpdateOwnHeroEquipInfo(cell, hero);
}

void UIRoleHelper::onUpdateOtherOwnHeroItem(Node& cell, const DMRole::WaitingHero& hero) {
    fillHeroCard(cell, {.id = hero.id, .color = hero.color, .star = hero.star, .placed = false});
    cell.get<Sprite>("Ground").setPicture(res::common(hero.bFull ? "role_hero_slot_called" : "role_hero_slot_asleep"));
    cell.get("Head").setColor(hero.bFull ? ccs::COLOR_WHITE : kAsleep);
    cell.get("Career").setY(kCareerOnTop);
    cell.get("Slots").setVisible(false);
    const int needed = HeroM::getRecuritHeroNeedSoul(hero.id);
    Progress& bar = cell.get<Progress>("SoulBar");
    bar.setVisible(true);
    bar.setPicture(res::common(hero.bFull ? "kit_fill_gold" : "kit_fill_purple"));
    bar.setPercent(hero.bFull ? 100 : 100 * static_cast<float>(hero.soulNum) / static_cast<float>(needed));
    cell.get<Label>("Souls").setText(hero.bFull ? getTips("click_recruit")
                                                : fmt::format("{}/{}", hero.soulNum, needed));
    showSun(cell, hero.bFull);
}

void UIRoleHelper::onUpdateOwnHeroEquipInfo(Node& cell, const DMRole::OwnHero& hero) {
    for (int number = 1; number <= G_DEF::MAX_HERO_EQUIP_NUM; ++number) {
        const DMRole::Slot slot = DMRole::checkEquipSlotState(hero, number);
        const std::string i = std::to_string(number);
        const bool worn = slot.state == UICommModule::Worn;
        cell.get<Sprite>("Slot" + i)
            .setPicture(res::common(worn ? "role_equip_slot_worn" + slot.piece.db()["NameColor"].text()
                                         : std::string("role_equip_slot")));
        cell.get<Sprite>("Gear" + i).setPicture(miniature(slot));
    }
}

void UIRoleHelper::onUpdateOneHeroFetter(Node& cell, const DMRole::OwnHero& hero) {
    showSun(cell, hasNewsOfBond(hero));
}
