#include "heroes/HeroAdvance.h"

#include "catalogue/HeroM.h"
#include "config/GlobalConfig.h"
#include "dialogs/UISystemTips.h"
#include "effects/CAHeroAdv.h"
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "framework/Audio.h"
#include "framework/ResM.h"
#include "framework/functions.h"
#include "heroes/DMRole.h"
#include "heroes/HeroGear.h"
#include "heroes/HeroShow.h"
#include "heroes/HeroSkills.h"
#include "heroes/HeroStars.h"
#include "menu/GameGuideM.h"
#include "menu/TriggerGuideM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"

namespace {

constexpr double kBeforeFanfare = 1;  // seconds

}  // namespace

void HeroAdvance::onEnter() {
    screen_.onControl("Btn_Advance", [this] {
        if (DMRole::CheckHeroAdvCondition(DMRole::chosen()).met())
            GameGuideM::stepUpdate("Advance");
        else
            TriggerGuideM::stopGuide();
        onClickAdvanceHandle();
    });
    const std::string after = config::LANGUAGE == "EN" ? ". " : "、";
    get<Label>("Condition1").setText("1" + after + punctuated(getTips("str_hero_have_six_equip"), '!'));
    get<Label>("Condition2").setText("2" + after + punctuated(getTips("str_six_equip_need_streng"), '!'));
    onTap("AdvDim", [this] { closeConditions(); });
    onTap("Btn_AdvOk", [this] { insist(); });
    on(msgid_P_RAISE_STAR_ACK, [this](const Reply& reply) { onAdvResult(reply); });
}

bool HeroAdvance::closeConditions() {
    Node& window = get("Panel_AdvCondition");
    if (!window.visible()) return false;
    window.setVisible(false);
    return true;
}

void HeroAdvance::onClickAdvanceHandle() {
    const DMRole::AdvCondition condition = DMRole::CheckHeroAdvCondition(DMRole::chosen());
    if (condition.met()) return send();
    get<Sprite>("Mark1").setPicture(res::common(condition.wearsAll ? "comm_yes" : "comm_no"));
    get<Sprite>("Mark2").setPicture(res::common(condition.allStrengthened ? "comm_yes" : "comm_no"));
    get("Panel_AdvCondition").setVisible(true);
}

void HeroAdvance::insist() {
    const DMRole::AdvCondition condition = DMRole::CheckHeroAdvCondition(DMRole::chosen());
    if (condition.met()) return send();
    UISystemTips::SystemTips(condition.wearsAll ? "hero_advance_condition2" : "hero_advance_condition1");
}

void HeroAdvance::send() {
    NetController::sendMsg(msgid_P_RAISE_STAR_REQ, {{"KindID", DMRole::chosen().id}});
}

void HeroAdvance::onAdvResult(const Reply& reply) {
    TriggerGuideM::setOperationEnd(TriggerGuideM::tgAdvancedHero);
    DMRole::OwnHero& hero = DMRole::chosen();
    const HeroRecord before = hero, after = HeroRecord::read(reply["HeroIf"]);
    std::array<int, 6> worn{};
    for (std::size_t i = 0; i < worn.size(); ++i)
        worn[i] = DMRole::checkEquipSlotState(hero, static_cast<int>(i) + 1).piece.id;

    closeConditions();
    HeroShow& stage = *getComponent<HeroShow>(root());
    stage.setFigureVisible(false);
    performWithDelay([heroId = hero.id] { playFanfare(heroId); }, kBeforeFanfare);
    getComponent<HeroGear>(root())->emptySlots();
    Audio::playSound("SFX_009");
    DMRole::replaceHero(hero, reply["HeroIf"]);
    get("Btn_Advance_bg").setVisible(false);
    NotificationCenter::postEvent(GearOutdated{});

    CAHeroAdv::Create(root(), {.rolename = HeroM::getAnimationName(hero.id),
                               .items = worn,
                               .props = risesOf(before, after),
                               .oldlevel = HeroM::getLevelParam(std::max(after.color - 1, 1)).grade,
                               .level = HeroM::getLevelParam(after.color).grade,
                               .func = [this, &stage] {
                                   DMRole::showAgain();
                                   getComponent<HeroSkills>(root())->onUpdateSkillState();
                                   stage.setFigureVisible(true);
                                   NotificationCenter::postEvent(HeroCellOutdated{DMRole::chosen().id});
                               }});
}
