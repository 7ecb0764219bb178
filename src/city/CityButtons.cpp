#include "city/CityButtons.h"

#include "dialogs/UISystemTips.h"
#include "engine/Sprite.h"
#include "framework/ResM.h"
#include "login/LoginRequestM.h"
#include "menu/GameM.h"
#include "menu/MainCityM.h"
#include "menu/MenuM.h"
#include "player/PlayerM.h"
#include "uikit/MarkM.h"

namespace {

constexpr float kRow = 550;
constexpr int kShop = 15;  // the building
constexpr int kZ = 498, kGlowZ = 500;
constexpr const char* kGift = "comm_recharge";

/// The rooms behind these buttons aren't built yet.
void notOpenYet() {
    UISystemTips::SystemTips("not_unlock_err");
}

struct TopButton {
    const char* picture;
    void (*open)();
};
constexpr TopButton kButtons[] = {
    {kGift, notOpenYet},           {"comm_sign", notOpenYet},  {"comm_topup", MenuM::buyMasory},
    {"comm_activity", notOpenYet}, {"comm_email", notOpenYet}, {"comm_shop", notOpenYet}};

}  // namespace

void CityButtons::onAwake() {
    Sprite& glow = root().add<Sprite>(res::common("comm_reBtn_light"));
    glow.setName("GiftGlow");
    glow.setZ(kZ - 1);
    for (const TopButton& button : kButtons) {
        const std::string usual = std::string(button.picture) + "_cn",
                          pressed = std::string(button.picture) + "_sel_cn";
        Sprite& made = root().add<Sprite>(res::picture(usual));
        made.setName(button.picture);
        made.setZ(kZ);
        made.onTouch(*this, [&made, usual, pressed](const Touch& touch) {
            const bool held = !touch.ended() && !touch.cancelled() && touch.inside;
            made.setPicture(res::picture(held ? pressed : usual));
        });
        onTap(made, button.open);
    }
    get("comm_shop").setVisible(MainCityM::buildingIsOpen(kShop));
    layOut(PlayerM::getRechargeInfo());
}

void CityButtons::onEnter() {
    listen<OnTipNtfEmail>([this](const OnTipNtfEmail& news) { mark("comm_email", news.show); });
    listen<OnTipNtfActivity>([this](const OnTipNtfActivity& news) { mark("comm_activity", news.show); });
    listen<OnTipNtfSign>([this](const OnTipNtfSign& news) { mark("comm_sign", news.show); });
    listen<OnFirstRecharge>([this](const OnFirstRecharge& news) { mark(kGift, news.show); });
    listen<UpdateMainTip>([this] { refreshNtf(); });
    listen<CloseallTip>([this] {
        GameM::cleanTipList();
        refreshNtf();
    });
    listen<UpdateFristRecharge>([this](const UpdateFristRecharge& news) { layOut(news.TState); });
    listen<TeamLvUp>([this] { get("comm_shop").setVisible(MainCityM::buildingIsOpen(kShop)); });
    refreshNtf();
}

void CityButtons::layOut(int rechargeState) {
    const bool gift = rechargeState != PlayerM::ClaimedOrUnknown;
    float x = 350;
    for (const TopButton& button : kButtons) {
        if (button.picture == kGift && !gift) continue;
        get(button.picture).setPosition(x, kRow);
        x += gift ? 90 : 100;
    }
    get(kGift).setVisible(gift);
    if (rechargeState == PlayerM::RewardClaimable) mark(kGift, true);

    Node& glow = get("GiftGlow");
    glow.setPosition(350, kRow + 14);
    glow.setVisible(gift);
    glow.stopActions();
    if (gift) glow.run(sequence({fadeTo(0.8, 255), fadeTo(0.8, 100)}).forever());
}

void CityButtons::refreshNtf() {
    mark("comm_email", GameM::getIsTipsInfo(GameM::Email));
    mark("comm_activity", GameM::getIsTipsInfo(GameM::Activity));
    mark("comm_sign", GameM::getIsTipsInfo(GameM::Sign));
}

void CityButtons::mark(const char* button, bool shown) {
    Node& marked = get(button);
    shown ? MarkM::addExclamation(marked, Vec2{62, 36}) : MarkM::clearExclamation(marked);
}
