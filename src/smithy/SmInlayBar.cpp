#include "smithy/SmInlayBar.h"

#include "catalogue/EquipM.h"
#include "catalogue/ItemM.h"
#include "db/Cells.h"
#include "dialogs/UISystemTips.h"
#include "effects/Players.h"
#include "framework/Audio.h"
#include "framework/functions.h"
#include "menu/GameGuideM.h"
#include "messages/Constants.h"
#include "messages/MsgID.h"
#include "player/PlayerM.h"
#include "smithy/SmithyEvents.h"
#include "smithy/SmithyParts.h"
#include "smithy/UISmithyController.h"
#include "smithy/Vein.h"
#include "uikit/PopWinM.h"
#include "uikit/UICommModule.h"

namespace {

const std::vector<Vec2> kWays[] = {
    {{386, 354}, {386, 428}, {526, 428}},
    {{511, 354}, {511, 428}, {526, 428}},
    {{637, 354}, {637, 428}, {622, 428}},
    {{762, 354}, {762, 428}, {622, 428}},
};
constexpr Color kGain{0x9b, 0xf0, 0x6a};
constexpr std::size_t kDescriptionStart = 21;  // bytes before what a gem gives: "Set it into gear for "

// Seconds from the moment in which a gem is set
constexpr double kGrown = 0.3, kClimb = 0.4, kFlash = 0.9, kBurst = 1.5, kEnd = 2.0;
constexpr int kLongestCount = 200;  // steps of a hundredth of a second in which the value counts up

}  // namespace

void SmInlayBar::onEnter() {
    for (const std::vector<Vec2>& way : kWays) veins_.push_back(&get("InlayMeters").add<Vein>(way));
    for (int hole = 1; hole <= G_DEF::MAX_INLAY_NUM; ++hole)
        smithy::onPress(*this, holeAt(hole), [this, hole] { touchHole(hole); });
    listen<OnUpdateInlayPanel>([this](const OnUpdateInlayPanel& chosen) {
        equip_ = chosen.equip;
        upDatePanel();
    });
    listen<UpDateBag>([this] { upDatePanel(); });  // the piece may have been strengthened on the other tab
    on(
        msgid_P_INLAY_ACK, [this](const Reply& reply) { onInlaid(reply); },
        [](const Reply& reply) {
            PopWinM::JudgeMoney(reply.errCode(), getTips("you_gold_not_reset") + getTips("set_or_down"));
            NotificationCenter::postEvent(OnPopWinGoBackTouch{});
        });
    clearInlayPanel();
}

Node& SmInlayBar::holeAt(int hole) const {
    return get(fmt::format("SmInlResBack{}", hole));
}

void SmInlayBar::clearInlayPanel() {
    get("InlayLights").removeChildren();
    UICommModule::put(get("SmInlEquipBack"), nullptr);
    for (int hole = 1; hole <= G_DEF::MAX_INLAY_NUM; ++hole) {
        Node& place = holeAt(hole);
        UICommModule::put(place.get("Gem"), nullptr);
        place.setTouchable(false);
        place.get("Lock").setVisible(true);
        place.get("Add").setVisible(false);
        place.get<Label>("GemName").setText("");
        place.get<Label>("GemValue").setText("");
        veins_[static_cast<std::size_t>(hole - 1)]->setLit(0);
    }
}

void SmInlayBar::upDatePanel() {
    clearInlayPanel();
    touchLock_.end();
    if (!equip_) return;
    UICommModule::put(get("SmInlEquipBack"), UICommModule::createEquipImg(equip_->id, equip_->level));
    const ListCell types(equip_->db()["InlayGemCfg"]);
    for (int hole = 1; hole <= G_DEF::MAX_INLAY_NUM; ++hole) {
        if (types.atStep(hole).integer() == 0) continue;
        Node& place = holeAt(hole);
        const int gem = equip_->gems[static_cast<std::size_t>(hole - 1)];
        place.setTouchable(true);
        place.get("Lock").setVisible(false);
        place.get("Add").setVisible(gem == 0);
        place.get("Add").setOpacity(255);
        place.get("Add").setScale(1);
        if (gem != 0) showGem(hole, gem);
    }
}

void SmInlayBar::showGem(int hole, int gem) {
    Node& place = holeAt(hole);
    UICommModule::put(place.get("Gem"), UICommModule::createItemImg(gem));
    place.get<Label>("GemName").setText(ItemM::getChinaName(gem));
    place.get<Label>("GemName").setColor(ccs::legible(ItemM::getColorById(gem)));
    place.get<Label>("GemValue").setText(fmt::format("+{}", ItemM::getDB(gem)["Param2"].integer()));
    veins_[static_cast<std::size_t>(hole - 1)]->setLit(1);
}

void SmInlayBar::touchHole(int hole) {
    if (!equip_) return;
    powerBefore_ = PlayerM::getCurPower();
    GameGuideM::stepUpdate("GemHole");
    if (equip_->gems[static_cast<std::size_t>(hole - 1)] != 0)
        NotificationCenter::postEvent(UpDateRemoveGemShow{equip_, hole});
    else
        NotificationCenter::postEvent(UpDateChooseGemShow{equip_, hole});
}

void SmInlayBar::onInlaid(const Reply& reply) {
    const int hole = screen_.slotIdx();
    if (!equip_ || hole < 1 || hole > G_DEF::MAX_INLAY_NUM) return;
    const Value& left = reply["LeftIf"];
    const int gem = left["ID"].integer(), held = screen_.data().held(gem);
    int& content = equip_->gems[static_cast<std::size_t>(hole - 1)];
    const bool removed = content != 0;
    content = removed ? 0 : gem;
    screen_.data().setHeld(gem, !removed ? held - 1 : held > 0 ? held + 1 : left["Num"].amount());
    for (const HeroEquip& piece : HeroRecord::read(reply["HeroIf"]).equips)
        if (piece.idx == equip_->idx) equip_->gems = piece.gems;

    Audio::playSound(removed ? "SFX_002" : "SFX_011");
    UISystemTips::addTips2({.text = tell(removed ? "reduce" : "plus", gem, powerBefore_),
                            .color = kGain,
                            .x = PlayerM::getCurPower() == powerBefore_ ? 580.0f : 560.0f});
    if (removed)
        upDatePanel();
    else
        playInlayAnimation(hole, gem);
    NotificationCenter::postEvent(UpDateBagForPage{});
    NotificationCenter::postEvent(UpDateHeroList{});
    NotificationCenter::postEvent(OnPopWinGoBackTouch{});
}

/// Says what the gem gave, and what became of the player's power.
std::string SmInlayBar::tell(const char* change, int gem, int powerBefore) const {
    const std::string description = ItemM::getChinaDesc(gem);
    std::string text = getTips(change);
    if (description.size() > kDescriptionStart) text += description.substr(kDescriptionStart);
    const int power = PlayerM::getCurPower();
    if (power == powerBefore) return text;
    return joined(text, ',', getTips(power > powerBefore ? "fight_up_to" : "fight_down_to") + std::to_string(power));
}

/// The gem grows in its hole, and its light climbs up to the piece.
void SmInlayBar::playInlayAnimation(int hole, int gem) {
    touchLock_ = lockTouches();
    Node &place = holeAt(hole), &piece = get("SmInlEquipBack"), &lights = get("InlayLights");
    Vein* vein = veins_[static_cast<std::size_t>(hole - 1)];
    const Color light = smithy::lightOf(gem);

    showGem(hole, gem);
    vein->setLit(0);
    place.get("Add").run(together({fadeOut(kGrown), scaleTo(kGrown, 0)}));
    Node& icon = place.get("Gem");
    icon.setOpacity(0);
    icon.setScale(0);
    icon.run(together({fadeIn(kGrown), scaleTo(kGrown, 1).ease(Ease::BackOut)}));
    const int value = ItemM::getDB(gem)["Param2"].integer(), first = std::max(0, value - kLongestCount);
    Label& number = place.get<Label>("GemValue");
    number.run(during((value - first) * 0.01, [&number, value, first](Node&, float share) {
        number.setText(fmt::format("+{}", first + static_cast<int>(static_cast<float>(value - first) * share)));
    }));

    const auto flash = [&lights](Node& where, Color color) {
        cae::GemSynthetic_SlotLight_Squad({.node = smithy::lightOver(lights, where), .scale = smithy::slotScale(where)})
            .setColor(color);
    };
    performWithDelay(
        [flash, &place, vein, light] {
            flash(place, light);
            vein->run(during(kClimb, [vein, light](Node&, float share) { vein->setLit(share, light); }));
        },
        kGrown);
    performWithDelay(
        [&lights, &piece, light] {
            cae::PlayJsonAnim("forge_blow", "tink", {.node = smithy::lightOver(lights, piece)}).setColor(light);
        },
        kGrown + kClimb);
    performWithDelay(
        [this, flash, &lights, &piece, light] {
            flash(piece, light);
            // What the hero holds answers with a gleam.
            const Skeleton* hero = smithy::standingHero(screen_.root());
            if (!hero) return;
            const Vec2 hand = lights.fromWorld(hero->toWorld(hero->bonePosition("near_hand")));
            cae::PlayJsonAnim("light_s", "light_s", {.node = lights, .pos = hand}).setColor(light);
        },
        kFlash);
    performWithDelay(
        [&lights, &piece] {
            cae::PlayJsonAnim("light_s", "light_s", {.node = smithy::lightOver(lights, piece), .scale = 1.4f});
        },
        kBurst);
    performWithDelay([this] { upDatePanel(); }, kEnd);
}
