#include "heroes/HeroSkills.h"

#include "catalogue/AttribM.h"
#include "catalogue/SkillM.h"
#include "dialogs/UISystemTips.h"
#include "effects/cae.h"
#include "engine/ListView.h"
#include "engine/RichText.h"
#include "framework/Audio.h"
#include "framework/ResM.h"
#include "framework/functions.h"
#include "menu/GameGuideM.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "uikit/PopWinM.h"
#include "uikit/SkillText.h"
#include "uikit/UICommModule.h"

namespace {

constexpr float kMountSpeed = 4, kBreakSpeed = 0.5f;
constexpr int kGreen = 2, kBlue = 4;  // the quality steps at which locked skills open

double attackOf(const HeroRecord& hero) {
    return hero.basicAttr[AttribM::Attack] + hero.equipsAttr[AttribM::Attack] + hero.skillsAttr[AttribM::Attack];
}

int openStep(const SkillRecord& skill) {
    return skill.db()["OpenNeedColorLevel"].integer();
}

}  // namespace

void HeroSkills::onEnter() {
    screen_.onControl("Btn_Skill", [this] {
        sendMsgForOpenSkill();
        GameGuideM::stepUpdate("SkillTab");
        screen_.state().bSkill = true;
        screen_.changeSkillOrAttrPanel(true);
    });
    listen<HeroShown>([this] { onUpdatePanelSkillBar(); });
    on(
        msgid_P_OPSKILLTAB_ACK,
        [this](const Reply& reply) {
            known_ = isOpen_ = true;
            DMRole::InitSkill(reply.data);
            PlayerM::setSkillp(reply["SkillP"]);
            onUpdatePanelSkillBar();
        },
        [this](const Reply& reply) {
            known_ = true;
            if (reply.errCode() == errcode::not_unlock_err) return get("Btn_Skill").setVisible(false);
            NetController::refused(reply);
            close();
        });
    on(
        msgid_P_SKILLUP_ACK, [this](const Reply& reply) { upgraded(reply); },
        [](const Reply& reply) {
            const int code = reply.errCode();
            if (code == errcode::gold_not_enough || code == errcode::coin_not_enough)
                return PopWinM::JudgeMoneyFor(code, getTips("levelup"));
            NetController::refused(reply);
        });
}

void HeroSkills::sendMsgForOpenSkill() {
    if (!known_) NetController::sendMsg(msgid_P_OPSKILLTAB_REQ, {{"Ext", 0}}, false);
}

void HeroSkills::onHeroesLoaded() {
    if (std::exchange(known_, false)) sendMsgForOpenSkill();
}

Node& HeroSkills::row(int index) {
    Node* cell = get<ListView>("SV_SkillBar").cell(index);
    return cell ? *cell : inert<Node>();
}

void HeroSkills::onUpdatePanelSkillBar() {
    if (!isOpen_ || DMRole::chosenPlace() == 0) return;
    ListView& list = get<ListView>("SV_SkillBar");
    list.clear();
    const int count = static_cast<int>(DMRole::chosen().vSkills.size());
    for (int index = 0; index < count; ++index) {
        Node& cell = list.addCell();
        cell.setName("Skill" + std::to_string(index + 1));
        screen_.onControl(cell, [this, index] { onClickSkill(index); });
        screen_.onControl(cell.get("Btn_SkillUp"), [this, index] { upgrade(index); });
        onUpdateSkillInfo(index);
    }
    onClickSkill(0);
}

void HeroSkills::showPoints() {
    get<Label>("Label_SkillPValue").setText(PlayerM::getSkillp());
}

void HeroSkills::onUpdateSkillInfo(int index) {
    showPoints();
    const DMRole::OwnHero& hero = DMRole::chosen();
    const SkillRecord& skill = hero.vSkills[static_cast<std::size_t>(index)];
    Node& cell = row(index);
    const bool open = hero.color >= openStep(skill);
    cell.get<Sprite>("Icon").setPicture(ResM::getSkillIconPath(skill.id));
    UICommModule::explainSkill(*this, cell.get("Icon"), skill.id, std::max(skill.level, 1), attackOf(hero));
    cell.get<Label>("Name").setText(SkillM::getDispName(skill.id));
    for (const char* part : {"Level", "Btn_SkillUp", "Costs"}) cell.get(part).setVisible(open);
    for (const char* part : {"Lock", "Unlock"}) cell.get(part).setVisible(!open);
    if (open) return showCosts(cell, skill);

    Label& unlock = cell.get<Label>("Unlock");
    const int step = openStep(skill);
    unlock.setText(step == kGreen ? getTips("str_green_resLock") : step == kBlue ? getTips("str_bule_resLock") : "");
    unlock.setColor(step == kGreen ? ccs::COLOR_G_GREEN : ccs::COLOR_G_BLUE);
}

void HeroSkills::showCosts(Node& cell, const SkillRecord& skill) {
    cell.get<Label>("Level").setText(fmt::format("LV: {}", std::max(skill.level, 1)));
    cell.get<Label>("Points").setText(SkillM::getSkillUpNeedP(skill.id));
    cell.get<Label>("Coins").setText(SkillM::getSkillUpNeedCoin(skill.id, skill.level));
}

void HeroSkills::onClickSkill(int index) {
    nSelectSkillIdx_ = index;
    const ListView& list = get<ListView>("SV_SkillBar");
    for (int i = 0; i < list.count(); ++i) list.cell(i)->get("Chosen").setVisible(i == index);
}

void HeroSkills::upgrade(int index) {
    onClickSkill(index);
    const DMRole::OwnHero& hero = DMRole::chosen();
    NetController::sendMsg(msgid_P_SKILLUP_REQ,
                           {{"HeroID", hero.id}, {"SkillID", hero.vSkills[static_cast<std::size_t>(index)].id}});
}

void HeroSkills::upgraded(const Reply& reply) {
    DMRole::OwnHero& hero = DMRole::chosen();
    const int index = nSelectSkillIdx_;
    if (index < 0 || index >= static_cast<int>(hero.vSkills.size())) return;
    Audio::playSound("SFX_019");
    GameGuideM::stepUpdate("SkillUp");
    SkillRecord& skill = hero.vSkills[static_cast<std::size_t>(index)];
    skill.level = reply["SkillIf"]["Level"].amount();
    const int powerBefore = std::exchange(hero.power, reply["HPower"].amount());
    if (reply.data.has("HeroInfo")) DMRole::onUpdateHeroData(hero, reply["HeroInfo"]);  // some skills raise attributes
    DMRole::showAgain(hero.power - powerBefore);

    const std::string effect =
        skillText(SkillM::getHurtDsc(skill.id, attackOf(hero), skill.level), 0, 15, ccs::COLOR_WHITE)->plainText();
    UISystemTips::addTips(SkillM::getDispName(skill.id) + getTips("up_to_level", {skill.level}) + effect,
                          ccs::COLOR_G_GREEN);
    Node& flash = row(index).add<Node>();
    flash.setPosition(row(index).size().center());
    cae::EquipMount({.node = flash, .speed = kMountSpeed, .func = [flash = Ref<Node>(flash)] { flash->remove(); }});
}

void HeroSkills::onUpdateSkillState() {
    if (!isOpen_) return;
    const DMRole::OwnHero& hero = DMRole::chosen();
    for (int index = 0; index < static_cast<int>(hero.vSkills.size()); ++index) {
        if (openStep(hero.vSkills[static_cast<std::size_t>(index)]) != hero.color) continue;
        screen_.changeSkillOrAttrPanel(true);
        Node& icon = row(index).get("Icon");
        row(index).get("Lock").setVisible(false);
        cae::Unlock_Broken(
            {.node = icon, .pos = icon.size().center(), .func = [this, index] { onUpdateSkillInfo(index); }})
            .setSpeed(kBreakSpeed);
    }
    NotificationCenter::postEvent(GearOutdated{});
}
