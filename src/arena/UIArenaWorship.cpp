#include "arena/UIArenaWorship.h"

#include "arena/ArenaM.h"
#include "arena/ArenaPanel.h"
#include "arena/ArenaRules.h"
#include "arena/Candles.h"
#include "base/Text.h"
#include "catalogue/HeroM.h"
#include "db/DB.h"
#include "dialogs/UISystemTips.h"
#include "effects/cae.h"
#include "engine/Button.h"
#include "engine/Skeleton.h"
#include "framework/Audio.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "menu/GameM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "uikit/UICommModule.h"

namespace {

constexpr int kPlaces = 3, kNoVipLevel = 15;
struct Statue {
    int hero;
    float scale;
};
constexpr Statue kStatues[] = {{26, 0.74f}, {1, 0.74f}, {18, 0.8f}};
constexpr Color kTooMuch{0xff, 0x9a, 0x8a};

int priceOf(int place, const char* kind) {
    return DB::getTable("worshipprop")[1][fmt::format("Rank{}{}", place, kind)].integer();
}

/// The VIP level that a shrine needs, when the player hasn't got it.
std::optional<int> missingVip(int place) {
    if (!GameM::isUsedVip() || place == kPlaces) return {};
    const std::optional<int> needed = ArenaM::getVipByIndex(place);
    if (!needed) return place == 1 ? std::optional(kNoVipLevel) : std::nullopt;
    return PlayerM::getVipLv() < *needed ? needed : std::nullopt;
}

}  // namespace

void UIArenaWorship::onEnter() {
    onBack("Button_Close", [this] { fadeAway(*this, [this] { close(); }); });
    candles_ = addComponent<Candles>(get("Candles"));
    for (int place = 1; place <= kPlaces; ++place) {
        const Statue& statue = kStatues[place - 1];
        Node& shrine = get(fmt::format("Panel_Item_{}", place));
        cae::CreateRole(shrine.get("Image_HeroBg"), HeroM::getAnimationName(statue.hero)).setScale(statue.scale);
    }
    showShrines();
    listen(msgid_P_WORSHIP_ACK, [this](const Value& reply) { onWorshipped(reply); });
    // The arena under this screen asks anew when a day has begun or an answer got lost.
    listen(msgid_P_OPENRACE_ACK, [this] { showShrines(); });
    listen<UpdateRoleInfo>([this] { showShrines(); });  // the player may be able to pay now
}

void UIArenaWorship::showShrines() {
    for (int place = 1; place <= kPlaces; ++place) showShrine(place);
}

void UIArenaWorship::showShrine(int place) {
    Node& shrine = get(fmt::format("Panel_Item_{}", place));
    shrine.get<Label>("Label_GetTip").setText(captioned(trim(getTips("worsipgeted")), priceOf(place, "EncSkillP")));
    showPrice(shrine, place);
    showWorshipped(shrine, ArenaM::getWorship(place));
    const std::optional<int> missing = missingVip(place);
    shrine.get("Button_Worship").setVisible(!missing);
    shrine.get("Vip").setVisible(missing.has_value());
    if (missing) UICommModule::showVip(shrine.get("VipLevel"), *missing);
    onTap(
        shrine.get("Button_Worship"),
        [place] {
            if (ArenaM::getWorship(place)) return;
            Audio::playSound("SFX_002");
            NetController::sendMsg(msgid_P_WORSHIP_REQ, {{"Rank", place}});
        },
        "");
}

void UIArenaWorship::showPrice(Node& shrine, int place) {
    const int coins = priceOf(place, "Coin"), price = coins ? coins : priceOf(place, "Gold");
    const bool enough = (coins ? PlayerM::getCoin() : PlayerM::getGold()) >= price;
    shrine.get<Sprite>("Money").setPicture(res::common(coins ? "comm_gold" : "comm_gem"));
    Label& label = shrine.get<Label>("Label_Worship");
    label.setText(price);
    label.setColor(!enough ? kTooMuch : coins ? ccs::kGold : ccs::COLOR_WHITE);
}

void UIArenaWorship::showWorshipped(Node& shrine, bool worshipped) {
    shrine.get<Button>("Button_Worship").setBright(!worshipped);
    shrine.get("Worshipped").setVisible(worshipped);
    for (const char* price : {"Money", "Label_Worship"}) shrine.get(price).setVisible(!worshipped);
}

void UIArenaWorship::onWorshipped(const Value& reply) {
    UISystemTips::addTips(ArenaM::getWorshipDesc(reply));
    const int place = reply["Rank"].integer();
    if (place < 1 || place > kPlaces) return;
    showWorshipped(get(fmt::format("Panel_Item_{}", place)), true);
    candles_->lightOne();
}
