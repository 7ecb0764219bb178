#include "city/UIRoleFrameController.h"

#include "catalogue/HeroM.h"
#include "engine/Label.h"
#include "engine/Progress.h"
#include "engine/Sprite.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "menu/MenuM.h"
#include "player/PlayerM.h"
#include "uikit/PopWinM.h"
#include "uikit/UICommModule.h"

namespace {

constexpr float kHead = 1.2f;  // of the round frame, so that the shoulders run out of it
constexpr Color kMoreThanFull = ccs::COLOR_G_GREEN, kNone = ccs::COLOR_G_RED, kUsual = ccs::COLOR_G_CREAM_COLOURED;

}  // namespace

void UIRoleFrameController::onEnter() {
    onTap("ImageView_Bg", [] { NotificationCenter::postEvent(Menu{MenuM::eMenu_THead}); });
    onTap("Button_GoldUp", [] { MenuM::buyMasory(); });
    onTap("Button_CoinUp", [] { MenuM::buyCoin(); });
    onTap("Button_EngUp", [] { PopWinM::open(PopWinM::BuyStrength); });
    listen<UpdateRoleInfo>([this] { updateInfo(); });
    updateInfo();
}

void UIRoleFrameController::updateInfo() {
    const std::string name = PlayerM::getName();
    get<Label>("Label_Name").setText(name.empty() ? HeroM::getDispName(PlayerM::getCaptainID()) : name);
    get<Label>("Label_Level").setText(PlayerM::getPlayLevel());
    get<Label>("Label_Power").setText(PlayerM::getCurPower());
    get<Label>("Label_Coin").setText(PlayerM::getDispCoin());
    get<Label>("Label_Gold").setText(PlayerM::getDispGold());
    showExperience();
    showStamina();
    UICommModule::showVip(get("Vip"), PlayerM::getVipLv());
    showHead();
}

void UIRoleFrameController::showExperience() {
    const int now = PlayerM::getExp(), needed = PlayerM::getUpNeedExp();
    get<Label>("Label_Exp").setText(needed > 0 ? fmt::format("{}/{}", now, needed) : "Max");
    get<Progress>("LoadingBar_Exp").setPercent(needed > 0 ? 100.0f * static_cast<float>(now) / needed : 100);
}

void UIRoleFrameController::showStamina() {
    const int now = PlayerM::getCurPhyStrength(), most = PlayerM::getMaxPhyStrength();
    Label& points = get<Label>("Label_Eng");
    points.setText(now);
    points.setColor(now > most ? kMoreThanFull : now == 0 ? kNone : kUsual);
    get<Label>("Label_EngTotal").setText(fmt::format("/{}", most));
}

void UIRoleFrameController::showHead() {
    Node& place = get("Head");
    place.removeChildren();
    Sprite& head = place.add<Sprite>(HeroM::getIconPath(PlayerM::getCaptainID()));
    head.setSize(place.size().width * kHead, place.size().height * kHead);
    head.setPosition(place.size().width / 2, place.size().height / 2 - 3);
}
