#include "signin/UISignController.h"

#include "config/GlobalConfig.h"
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "framework/ResM.h"
#include "framework/functions.h"
#include "menu/GameM.h"
#include "messages/MsgID.h"
#include "signin/SignDays.h"
#include "signin/SignM.h"
#include "signin/SignRewards.h"

#include <algorithm>

namespace {

constexpr float kGap = 5;     // between a caption and its number
constexpr float kDigit = 52;  // from one digit of the month to the next
constexpr const char* kPages[] = {"sign_page_winter", "sign_page_spring", "sign_page_summer", "sign_page_autumn"};
constexpr double kPrint = 0.6;  // seconds in which the stamp comes down, before the reward is shown

/// Places a label behind another one.
void follow(Node& label, const Node& before) {
    label.setX(before.position().x + before.size().width + kGap);
}

}  // namespace

void UISignController::onEnter() {
    days_ = addComponent<SignDays>(get("Panel_SignVeryDay"));
    rewards_ = addComponent<SignRewards>(root());
    days_->setTip([this](int day, Vec2 at) { rewards_->loadRewardTip(day, at); }, [this] { rewards_->hideTip(); });
    onBack("Button_SignClose", [this] { close(); });
    onTap("Button_Look", [this] { get("Panel_Look").setVisible(true); });
    onBack("Button_LookClose", [this] { get("Panel_Look").setVisible(false); });
    showRules();
    get<Label>("Label_SignTip").setText(punctuated(getTips("signtotaltimes"), ':'));
    get<Label>("Label_remainDayTip").setText(punctuated(getTips("signremainday"), ':'));
    get<Label>("Label_remainDayTip_1").setText(getTips("signdayitem"));
    get("Friend").run(sequence({rotateTo(1.6, 1.2f), rotateTo(1.6, -1.2f)}).forever());

    listen(msgid_P_OP_SIGNIN_ACK, [this] {
        showHeader();
        days_->build();
    });
    listen(msgid_P_SIGNIN_ACK, [this] {
        once(msgid_P_OP_SIGNIN_ACK, [this] { onSigned(); });
        SignM::requestCalendar();
    });
    keepFresh(SignM::requestCalendar);
}

/// Where nobody can become a VIP, no text speaks of it.
void UISignController::showRules() {
    const bool vip = GameM::isUsedVip();
    get<Label>("Panel_LookInfo")
        .setText(fmt::format("   {}\n\n   {}", getTips(vip ? "signalltextrule" : "signalltextrule2"),
                             getTips(vip ? "signallnoterule" : "signallnoterule2")));
}

void UISignController::showHeader() {
    showMonth();
    const int total = SignM::getTotalDay().value_or(0);
    const bool known = total > 0 && SignM::getGetDay();
    get<Label>("Label_SignPer").setText(known ? fmt::format("{}/{}", *SignM::getGetDay(), total) : "0/0");
    get<Label>("Label_remainDay").setText(std::max(SignM::getRemainDay().value_or(0), 0));
    follow(get("Label_SignPer"), get("Label_SignTip"));
    follow(get("Label_remainDay"), get("Label_remainDayTip"));
    follow(get("Label_remainDayTip_1"), get("Label_remainDay"));
}

/// Each season has its own picture. The traditional calendar names no month.
void UISignController::showMonth() {
    Node& place = get("Month");
    place.removeChildren();
    const auto month = SignM::getMonth();
    if (!month || *month < 1 || *month > 12) return;
    get<Sprite>("Page").setPicture(res::common(kPages[*month % 12 / 3]));
    if (config::LANGUAGE == "TW") return;
    float x = 0;
    for (const char digit : std::to_string(*month)) {
        Sprite& number = place.add<Sprite>(res::common(fmt::format("sign_month{}", digit)));
        number.setAnchor(0, 0.5f);
        number.setX(x);
        x += kDigit;
    }
}

/// The stamp comes down on the day, and then the player sees what he got. The new calendar tells which day that is:
/// another month may have begun since he saw the last one.
void UISignController::onSigned() {
    days_->stamp(get("Stamp"));
    const Handle waiting = lockTouches();
    performWithDelay(
        [this, waiting, day = SignM::getGetDay().value_or(0)]() mutable {
            waiting.end();
            rewards_->ShowSignReward(day);
        },
        kPrint);
}
