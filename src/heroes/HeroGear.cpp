#include "heroes/HeroGear.h"

#include "catalogue/AttribM.h"
#include "catalogue/EquipM.h"
#include "dialogs/UISystemTips.h"
#include "effects/cae.h"
#include "framework/Audio.h"
#include "framework/ResM.h"
#include "framework/functions.h"
#include "heroes/HeroShow.h"
#include "menu/GameGuideM.h"
#include "menu/MenuM.h"
#include "menu/TriggerGuideM.h"
#include "messages/Constants.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "uikit/UICommModule.h"

using UICommModule::EquipAnswer;

namespace {

constexpr float kMountSpeed = 4;
constexpr int kStrengthen = 1;                   // the page of the smithy
constexpr int kGuidedHero = 7, kGuidedSlot = 2;  // who has found the slot himself needs no guide to it
constexpr Vec2 kTipFrom{480, 360};

std::string slotName(int slot) {
    return "EquipSlot" + std::to_string(slot);
}

}  // namespace

void HeroGear::onEnter() {
    for (int slot = 1; slot <= G_DEF::MAX_HERO_EQUIP_NUM; ++slot)
        screen_.onControl(slotName(slot), [this, slot] { onClickEquipSlotHandle(slot); });
    listen<HeroShown>([this] { onUpdatePanelEquipBar(); });
    listen<HeroPageLeft>([this] { endEffects(); });
    on(msgid_P_DRESS_ACK, [this](const Reply& reply) { dressed(reply); });
    on(msgid_P_CHIP_COMP_ACK, [this](const Reply& reply) { composed(reply); });
}

void HeroGear::onUpdatePanelEquipBar() {
    const DMRole::OwnHero& hero = DMRole::chosen();
    get("Btn_Advance").setVisible(hero.color != hero.db()["MaxColor"].integer());
    for (int slot = 1; slot <= G_DEF::MAX_HERO_EQUIP_NUM; ++slot) showSlot(slot);
}

void HeroGear::emptySlots() {
    for (int slot = 1; slot <= G_DEF::MAX_HERO_EQUIP_NUM; ++slot) get(slotName(slot)).get("Content").removeChildren();
}

void HeroGear::showSlot(int number) {
    const DMRole::Slot slot = DMRole::checkEquipSlotState(DMRole::chosen(), number);
    Node& place = get(slotName(number)).get("Content");
    place.removeChildren();
    const auto picture = [&place](const std::string& path) {
        place.add<Sprite>(path).setPosition(place.size().center());
    };
    const auto write = [&place](const std::string& text) {
        Label& label = place.add<Label>(text, ccs::outlined(15, ccs::COLOR_G_GREEN, 2));
        label.setAnchor(1, 0);
        label.setPosition(place.size().width - 6, 3);
    };
    switch (slot.state) {
        case UICommModule::Worn:
            UICommModule::put(place, UICommModule::createItemImg(slot.piece.id));
            if (slot.piece.level > 0)
                write(slot.piece.level >= EquipM::getEquipStrengMax(slot.piece.id)
                          ? "Max"
                          : fmt::format("+{}", slot.piece.level));
            return;
        case UICommModule::InBag:
            return picture(res::common("comm_add"));
        case UICommModule::LevelTooLow:
            picture(res::common("comm_add3"));
            return write("LV" + slot.piece.db()["DressLevel"].text());
        case UICommModule::CanCompose:
            return picture(res::common("comm_add2"));
        case UICommModule::Missing:
            return picture(res::picture(fmt::format("role_equip_slot{}_cn", number)));
    }
}

void HeroGear::onClickEquipSlotHandle(int number) {
    GameGuideM::stepUpdate("WeaponSlot");
    const DMRole::OwnHero& hero = DMRole::chosen();
    if (hero.id == kGuidedHero && number == kGuidedSlot) GameGuideM::setOperationEnd(GameGuideM::WearEqu);
    const DMRole::Slot slot = DMRole::checkEquipSlotState(hero, number);
    if (slot.piece.id == 0) return;
    screen_.state().nSelectEquipSlot = number;
    piece_ = slot.piece;
    slot_ = number;
    UICommModule::createOwnEquipInfoPanel(
        *this,
        {.piece = slot.piece,
         .state = slot.state,
         .owned = DMRole::getEquipNumFormData(slot.piece.id),
         .chips = DMRole::getChipNumFormData(EquipM::getEquipComposeDB(slot.piece.id)["Chip1ID"].integer())},
        [this, slot](EquipAnswer answer) { answered(slot, answer); });
}

/// The window is forgotten when it closes, but not when the player leaves the screen from it: it is open again when he
/// comes back.
void HeroGear::answered(const DMRole::Slot& slot, EquipAnswer answer) {
    if (answer == EquipAnswer::Compose) {
        Audio::playSound("SFX_002");
        return NetController::sendMsg(msgid_P_CHIP_COMP_REQ, {{"DestID", slot.piece.id}});
    }
    if (answer == EquipAnswer::Act) {
        switch (slot.state) {
            case UICommModule::Worn:
                return screen_.leaveFor(
                    MenuM::eMenu_Smi,
                    {{"planeIdx", kStrengthen}, {"heroID", DMRole::chosen().id}, {"equipIdx", slot.piece.id}});
            case UICommModule::Missing:
                return screen_.leaveFor(MenuM::eMenu_DHero);
            case UICommModule::LevelTooLow:
                return UISystemTips::SystemTips(punctuated(getTips("wear_level_unachieve"), '!'));
            case UICommModule::InBag:
                NetController::sendMsg(msgid_P_DRESS_REQ, {{"KindID", DMRole::chosen().id}, {"DressPos", slot_}});
                break;
            case UICommModule::CanCompose:
                break;
        }
    }
    screen_.state().nSelectEquipSlot = 0;
}

void HeroGear::dressed(const Reply& reply) {
    TriggerGuideM::setOperationEnd(TriggerGuideM::tgWearEquip);
    // The player has left the screen and come back since he asked. It loads all heroes anew.
    if (slot_ == 0) return;
    Audio::playSound("SFX_012");
    DMRole::OwnHero& hero = DMRole::chosen();
    hero.equips.push_back({.id = piece_.id});
    DMRole::setEquipNum(piece_.id, reply["LeftEqp"]["PileCount"].integer());
    const int powerBefore = hero.power;
    DMRole::onUpdateHeroData(hero, reply["HeroIf"]);
    GameGuideM::stepUpdate("WearWeapon");
    DMRole::showAgain(hero.power - powerBefore);

    mounting_->remove();
    Node& bar = get("Panel_EquipBar");
    Node& effect = bar.add<Node>();
    effect.setPosition(get(slotName(slot_)).position());
    mounting_ = effect;
    cae::EquipMount({.node = effect, .speed = kMountSpeed, .func = [this] { mounting_->remove(); }});

    const Value& row = piece_.db();
    if (const int attribute = row["AttrKind1"].integer())
        showTips(AttribM::getAttribDispName(attribute) + " +" + row["AttrValue1"].text());
    NotificationCenter::postEvent(GearOutdated{});
}

void HeroGear::composed(const Reply& reply) {
    const ItemStack made = ItemStack::read(reply["DestEqp"]);
    DMRole::setChipNum(reply["LeftIf"]["ID"].integer(), reply["LeftIf"]["Num"].integer());
    DMRole::setEquipNum(made.id, made.num);
    NotificationCenter::postEvent(OnComposeEquipResult{[self = Ref<HeroGear>(*this)] {
        if (HeroGear* gear = self.pointer()) gear->onClickEquipSlotHandle(gear->slot_);
    }});
    onUpdatePanelEquipBar();
    NotificationCenter::postEvent(GearOutdated{});
}

void HeroGear::showTips(const std::string& text) {
    tip_->remove();
    Label& tip = get("Panel_HeroShow").add<Label>(text, ccs::outlined(24, ccs::COLOR_G_GREEN, 2.5f));
    tip.setPosition(kTipFrom);
    tip.setZ(1);
    tip_ = tip;
    tip.run(sequence({moveBy(1, {0, 60}), together({moveBy(1.5, {0, 50}), fadeOut(1.5)}), removeSelf()}));
    getComponent<HeroShow>(root())->cheer();
}

void HeroGear::endEffects() {
    tip_->remove();
    mounting_->remove();
}
