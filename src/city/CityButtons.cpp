#include "city/CityButtons.h"

#include "activity/ActivityMainController.h"
#include "city/UIMainCityController.h"
#include "engine/Sprite.h"
#include "framework/Audio.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "login/LoginRequestM.h"
#include "menu/GameM.h"
#include "menu/MainCityM.h"
#include "menu/MenuM.h"
#include "messages/Constants.h"
#include "messages/MsgID.h"
#include "player/PlayerM.h"
#include "recharge/UIFristRechargeController.h"
#include "shop/UIShopController.h"
#include "signin/UISignController.h"
#include "social/CompenstateM.h"
#include "social/UICompenstateController.h"
#include "social/UIEmailController.h"
#include "uikit/MarkM.h"

namespace {

constexpr float kRow = 550, kFirst = 350, kLast = 800;  // beyond the last place, the unfolded menu needs the room
constexpr int kZ = 498;
constexpr const char *kGift = "Gift", *kSign = "Sign", *kEvents = "Events", *kMail = "Mail", *kOffer = "Offer",
                     *kStore = "Store";

void openCalendar() {
    SceneM::open<UISignController>();
}

void openStore() {
    SceneM::open<UIShopController>(UIShopController::PropsShop);
}

struct TopButton {
    const char *name, *picture, *pressed;
    void (*open)();
};
constexpr TopButton kButtons[] = {
    {kGift, "comm_recharge_cn", "comm_recharge_sel_cn", [] { SceneM::open<UIFristRechargeController>(); }},
    {kSign, "comm_sign_cn", "comm_sign_sel_cn", openCalendar},
    {"TopUp", "comm_topup_cn", "comm_topup_sel_cn", MenuM::buyMasory},
    {kEvents, "comm_activity_cn", "comm_activity_sel_cn", [] { SceneM::open<ActivityMainController>(); }},
    {kMail, "comm_email_cn", "comm_email_sel_cn", [] { SceneM::open<UIEmailController>(); }},
    {kOffer, "comm_offer_cn", "comm_offer_sel_cn", [] { SceneM::open<UICompenstateController>(); }},
    {kStore, "comm_shop_cn", "comm_shop_sel_cn", openStore},
};

}  // namespace

void CityButtons::onAwake() {
    Sprite& glow = root().add<Sprite>(res::common("comm_reBtn_light"));
    glow.setName("GiftGlow");
    glow.setZ(kZ - 1);
    for (const TopButton& button : kButtons) {
        Sprite& made = root().add<Sprite>(res::picture(button.picture));
        made.setName(button.name);
        made.setZ(kZ);
        made.onTouch(*this, [this](const Touch& touch) { follow(touch); });
    }
    get(kStore).setVisible(MainCityM::buildingIsOpen(buildId::SHOP));
    recharge_ = PlayerM::getRechargeInfo();
    layOut();
}

void CityButtons::onEnter() {
    listen<OnTipNtfEmail>([this](const OnTipNtfEmail& news) { mark(kMail, news.show); });
    listen<OnTipNtfActivity>([this](const OnTipNtfActivity& news) { mark(kEvents, news.show); });
    listen<OnTipNtfSign>([this](const OnTipNtfSign& news) { mark(kSign, news.show); });
    listen<OnFirstRecharge>([this](const OnFirstRecharge& news) { mark(kGift, news.show); });
    listen<UpdateMainTip>([this] { refreshNtf(); });
    listen<CloseallTip>([this] {
        GameM::cleanTipList();
        refreshNtf();
    });
    listen<UpdateFristRecharge>([this](const UpdateFristRecharge& news) {
        recharge_ = news.TState;
        layOut();
    });
    listen(msgid_P_MAKEUP_ENC_NTF, [this] { layOut(); });
    listen<CloseComBtn>([this] { layOut(); });
    listen<TeamLvUp>([this] { get(kStore).setVisible(MainCityM::buildingIsOpen(buildId::SHOP)); });
    refreshNtf();
}

void CityButtons::follow(const Touch& touch) {
    const bool lifted = touch.ended() || touch.cancelled();
    const TopButton* under = nullptr;
    for (const TopButton& button : kButtons) {
        Sprite& shown = get<Sprite>(button.name);
        const bool touched = shown.visible() && shown.hit(touch.at);
        if (touched) under = &button;
        shown.setPicture(res::picture(touched && !lifted ? button.pressed : button.picture));
    }
    if (!lifted) return;
    if (UIMainCityController* city = getComponent<UIMainCityController>(root())) city->heroMove();
    if (!under || touch.cancelled()) return;
    if (under->open != MenuM::buyMasory) Audio::playSound("SFX_002");  // the menu plays it for what it opens
    under->open();
}

void CityButtons::layOut() {
    const bool gift = recharge_ != PlayerM::ClaimedOrUnknown, offer = !CompenstateM::getOffers().empty();
    const int places = static_cast<int>(std::size(kButtons)) - !gift - !offer;
    const float apart = std::min(gift ? 90.0f : 100.0f, (kLast - kFirst) / static_cast<float>(places - 1));
    float x = kFirst;
    for (const TopButton& button : kButtons) {
        if ((button.name == kGift && !gift) || (button.name == kOffer && !offer)) continue;
        get(button.name).setPosition(x, kRow);
        x += apart;
    }
    get(kGift).setVisible(gift);
    get(kOffer).setVisible(offer);
    if (recharge_ == PlayerM::RewardClaimable) mark(kGift, true);

    Node& glow = get("GiftGlow");
    glow.setPosition(kFirst, kRow + 14);
    glow.setVisible(gift);
    glow.stopActions();
    if (gift) glow.run(sequence({fadeTo(0.8, 255), fadeTo(0.8, 100)}).forever());
}

void CityButtons::refreshNtf() {
    mark(kMail, GameM::getIsTipsInfo(GameM::Email));
    mark(kEvents, GameM::getIsTipsInfo(GameM::Activity));
    mark(kSign, GameM::getIsTipsInfo(GameM::Sign));
}

void CityButtons::mark(const char* button, bool shown) {
    Node& marked = get(button);
    shown ? MarkM::addExclamation(marked, Vec2{62, 36}) : MarkM::clearExclamation(marked);
}
