#include "smithy/SmIntensifyBar.h"

#include "catalogue/EquipM.h"
#include "catalogue/ItemM.h"
#include "dialogs/UISystemTips.h"
#include "engine/Button.h"
#include "framework/Audio.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "menu/GameGuideM.h"
#include "menu/TriggerGuideM.h"
#include "messages/MsgID.h"
#include "smithy/SmithyEvents.h"
#include "smithy/SmithyParts.h"
#include "smithy/StrengthenShow.h"
#include "smithy/UISmithyController.h"
#include "smithy/Vein.h"
#include "store/AppCall.h"
#include "uikit/InfoPanels.h"
#include "uikit/PopWinM.h"
#include "uikit/UICommModule.h"

namespace {

constexpr int kMaterials = 3;
constexpr Color kEnough{0x9b, 0xea, 0x7a};
constexpr Color kEmpty{0x8d, 0xa0, 0xd8};  // what is written under a place in which nothing lies
enum Line { FromPiece, FromCoins, FromMaterials };
const std::vector<Vec2> kWays[] = {
    {{430, 506}, {530, 506}},
    {{718, 506}, {618, 506}},
    {{474, 404}, {474, 446}, {548, 446}, {548, 470}},
    {{574, 404}, {574, 470}},
    {{674, 404}, {674, 446}, {600, 446}, {600, 470}},
};
constexpr float kAttributesApart = 200;
// How many times as fast the hero strikes the same piece again. The sound "strengthenedAgain" keeps this pace.
constexpr double kWarmedUp = 2.5;

}  // namespace

void SmIntensifyBar::onEnter() {
    for (const std::vector<Vec2>& way : kWays) veins_.push_back(&get("IntensifyMeters").add<Vein>(way));
    smithy::onPress(*this, get("BtnIntensify"), [this] { strengthen(); });
    listen<OnUpdateIntensifyPanel>([this](const OnUpdateIntensifyPanel& chosen) {
        hero_ = chosen.equip ? chosen.hero : nullptr;
        equip_ = chosen.equip;
        upDatePanel();
        get("Invitation").setVisible(!equip_ && chosen.hero && !chosen.hero->equips.empty());
    });
    on(
        msgid_P_INTENSIFY_ACK, [this](const Reply& reply) { onStrengthened(reply); },
        [](const Reply& reply) {
            PopWinM::JudgeMoney(reply.errCode(), getTips("you_gold_not_reset") + getTips("streng"));
        });
    clearIntensifyPanel();
}

Node& SmIntensifyBar::slot(int material) const {
    return get(fmt::format("IntResIcon{}", material));
}

void SmIntensifyBar::clearIntensifyPanel() {
    for (const char* place : {"CullEquipIcon", "EndEquipIon", "IntResIcon4"})
        UICommModule::put(get(place).get("Thing"), nullptr);
    for (int material = 1; material <= kMaterials; ++material) {
        UICommModule::put(slot(material).get("Thing"), nullptr);
        slot(material).get("Lock").setVisible(true);
        slot(material).get("Thing").setTouchable(false);
        slot(material).get<Label>("Held").setText("");
        slot(material).get<Label>("Needed").setText("");
    }
    for (Vein* vein : veins_) vein->setLit(0);
    get("SmInShowPlane1").setVisible(false);
    get("SmInShowPlane6").setVisible(false);
    get("BtnIntensify").setVisible(true);
    get<Button>("BtnIntensify").setBright(false);
    get<Label>("CullEquipName").setText(getTips("equip"));
    get<Label>("CullEquipName").setColor(kEmpty);
    get<Label>("PriceLabel").setText(UISmithyController::kNoPrice);
    get<Label>("PriceLabel").setColor(kEmpty);
}

void SmIntensifyBar::upDatePanel() {
    clearIntensifyPanel();
    if (!equip_) return;
    if (equip_->level >= EquipM::getEquipStrengMax(equip_->id)) return showHighest();

    std::unique_ptr<Icon> stronger = UICommModule::createItemImg(equip_->id);
    if (stronger) stronger->setLevel(equip_->level + 1);
    UICommModule::put(get("EndEquipIon").get("Thing"), std::move(stronger));
    UICommModule::put(get("CullEquipIcon").get("Thing"), UICommModule::createEquipImg(equip_->id, equip_->level));
    get<Label>("CullEquipName").setText(EquipM::getDispName(equip_->id));
    get<Label>("CullEquipName").setColor(ccs::legible(ccs::qualityColor(equip_->db()["EquipColor"].integer())));
    veins_[FromPiece]->setLit(1);
    get<Button>("BtnIntensify").setBright(true);
    showMaterials();
    showPrice();
    showAttributes();
}

void SmIntensifyBar::showHighest() {
    get("SmInShowPlane1").setVisible(true);
    get<Label>("Highest").setText(punctuated(getTips("strong_max"), '!'));
    get("BtnIntensify").setVisible(false);
    UICommModule::put(get("EndEquipIon").get("Thing"), UICommModule::createEquipImg(equip_->id, equip_->level));
}

void SmIntensifyBar::showMaterials() {
    int material = 0;
    for (const auto& [id, needed] : EquipM::getEquipStrengMaterialList(equip_->id)) {
        if (++material > kMaterials) return;
        const int held = screen_.data().held(id);
        Node& thing = slot(material).get("Thing");
        if (Node* icon = UICommModule::put(thing, UICommModule::createItemImg(id))) {
            // Materials wear the colour of the piece that they go into.
            icon->add<Sprite>(ResM::getFrameByColor(equip_->db()["EquipColor"])).setPosition(icon->size().center());
        }
        slot(material).get("Lock").setVisible(false);
        slot(material).get<Label>("Held").setText(held);
        slot(material).get<Label>("Held").setColor(held < needed ? ccs::kLack : kEnough);
        slot(material).get<Label>("Needed").setText(fmt::format("/{}", needed));
        if (held >= needed) veins_[static_cast<std::size_t>(FromMaterials + material - 1)]->setLit(1);
        onTap(thing, [id = id, held] { UICommModule::createItemInfoPanel(id, held); });
        thing.setTouchable(true);
    }
}

void SmIntensifyBar::showPrice() {
    const int coins = EquipM::getEquipStrengthenCoin(*equip_);
    if (coins == 0) return;
    UICommModule::put(get("IntResIcon4").get("Thing"), std::make_unique<Sprite>(res::common("comm_purse")));
    get<Label>("PriceLabel").setText(coins);
    get<Label>("PriceLabel").setColor({});
    veins_[FromCoins]->setLit(1);
}

void SmIntensifyBar::showAttributes() {
    HeroEquip stronger = *equip_;
    stronger.level += 1;
    const AttribM::Amounts base = EquipM::getEquipBaseAttr(equip_->id);
    AttribM::Amounts before = EquipM::getEquipAddAttr(*equip_), after = EquipM::getEquipAddAttr(stronger);
    Node& area = get("SmInShowPlane6");
    area.setVisible(!base.empty());
    area.get("Divider").setVisible(base.size() > 1);
    area.get("Attribute2").setVisible(base.size() > 1);
    int column = 0;
    for (const auto& [attribute, value] : base) {
        Node& shown = area.get(fmt::format("Attribute{}", ++column));
        const float aside = base.size() > 1 ? (static_cast<float>(column) - 1.5f) * kAttributesApart : 0;
        shown.setX(area.size().width / 2 + aside);
        shown.get<Label>("ShowTitleLabel").setText(AttribM::getAttribDispName(attribute));
        shown.get<Label>("OriginalLabel").setText(value + before[attribute]);
        shown.get<Label>("EndLabel").setText(value + after[attribute]);
    }
}

void SmIntensifyBar::strengthen() {
    if (!equip_) return;
    if (equip_->level >= EquipM::getEquipStrengMax(equip_->id)) return UISystemTips::SystemTips("intensify_level_max");
    NetController::sendMsg(msgid_P_INTENSIFY_REQ, {{"Idx", equip_->idx}});
}

void SmIntensifyBar::onStrengthened(const Reply& reply) {
    screen_.data().takeLeft(reply["LeftIf"]);
    if (!equip_) return;
    AppCall::td_PageAction("PName_Main", "EquipStrengthen");
    GameGuideM::stepUpdate("Strengthen");
    TriggerGuideM::setOperationEnd(TriggerGuideM::tgIntensifyEquip);
    equip_->level = reply["CurLevel"].integer(equip_->level);
    celebrate();
    NotificationCenter::postEvent(UpDateBag{hero_});
    NotificationCenter::postEvent(UpDateHeroList{});
}

void SmIntensifyBar::celebrate() {
    StrengthenShow::Parts parts{.screen = screen_.root(), .panel = root(), .piece = get("EndEquipIon")};
    for (int material = 1; material <= kMaterials; ++material)
        if (!slot(material).get("Lock").visible())
            parts.materials.push_back(
                {slot(material), *veins_[static_cast<std::size_t>(FromMaterials + material - 1)]});
    parts.rest.push_back({get("CullEquipIcon"), *veins_[FromPiece]});
    if (get<Label>("PriceLabel").text() != UISmithyController::kNoPrice)
        parts.rest.push_back({get("IntResIcon4"), *veins_[FromCoins]});
    const bool again = std::exchange(struck_, equip_->idx) == equip_->idx;
    if (again) parts.pace = kWarmedUp;
    Audio::playSound(again ? "strengthenedAgain" : "SFX_008");
    StrengthenShow::play(std::move(parts), [this] {
        upDatePanel();
        showGain();
    });
}

/// The new numbers appear in a light.
void SmIntensifyBar::showGain() {
    constexpr double kLight = 0.4, kNumbers = 1.2;  // seconds
    Node& light = get("SmInShowPlane6_light");
    light.setOpacity(0);
    light.setVisible(true);
    light.run(sequence({fadeIn(kLight), fadeOut(kLight), hide()}));
    for (const char* column : {"Attribute1", "Attribute2"}) {
        Node& number = get(column).get("EndLabel");
        number.setOpacity(0);
        number.run(fadeIn(kNumbers));
    }
}
