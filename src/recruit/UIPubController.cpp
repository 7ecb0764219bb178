#include "recruit/UIPubController.h"

#include "base/Chance.h"
#include "base/Clock.h"
#include "db/DB.h"
#include "dialogs/UISystemTips.h"
#include "engine/Button.h"
#include "engine/Progress.h"
#include "engine/RichText.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "menu/MainCityM.h"
#include "menu/MenuM.h"
#include "menu/TriggerGuideM.h"
#include "messages/Constants.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "recruit/PubPopups.h"
#include "uikit/UITopPanel.h"

#include <algorithm>

namespace {

constexpr const char *kButtons[] = {"Btn_StarOk", "Btn_StarAdvOK", "Btn_SoulOk"},
                     *kPopups[] = {"Img_Info", "Img_Ask", "Img_GainHero"};

const Value& rules() {
    return DB::getTable("heropubbaseprop")[1];
}

/// What the next gathering costs after so many.
int priceAfter(const char* column, int gathered) {
    return ListCell(rules()[column]).afterCount(gathered).integer();
}

void tellRefusal(const Reply& reply) {
    UISystemTips::SystemTips(reply.errCode());
}

}  // namespace

void UIPubController::onEnter() {
    UITopPanel::addTopPanel(*this).title.setText(MainCityM::getBuildingName(buildId::PUB));
    carousel_ = addComponent<PubCarousel>(
        root(), PubCarousel::Hears{.chosen = [this] { showHero(); }, .tapped = [this] { showHeroInfo(); }});
    switchButtons(false);
    onTap("Btn_StarOk", [this] { gather(); });
    onTap("Btn_StarAdvOK", [this] { gatherForDiamonds(); });
    onTap("Btn_SoulOk", [this] {
        close();
        MenuM::gotoMenu(MenuM::eMenu_DHero);
    });
    onTap("CancelBtn", [this] { closePopups(); });
    onTap("Panel_Back", [this] {
        if (!get("Img_Ask").visible()) closePopups();
    });
    onTap("Img_GainHero", [this] { closePopups(); });  // it has no button

    on(
        msgid_P_OPPUBTAB_ACK, [this](const Reply& reply) { onList(reply); },
        [this](const Reply& reply) { onNoList(reply); });
    on(
        msgid_P_PLEASEH_ACK, [this](const Reply& reply) { onGathered(reply); },
        [this](const Reply& reply) {
            tellRefusal(reply);
            closePopups();
        });
    on(
        msgid_P_CLRPCD_ACK,
        [this](const Reply&) {
            pub_.OCD = {};
            showCounts();
            closePopups();
        },
        tellRefusal);
    playSound(fmt::format("tl_bar{}", chance::between(1, 2)));
    keepFresh([] { NetController::sendMsg(msgid_P_OPPUBTAB_REQ); });
}

void UIPubController::onExit() {
    NotificationCenter::postEvent(ExitGUI{});
}

/// Shows the heroes. When they come anew, the one whom the player looks at stays in front.
void UIPubController::onList(const Reply& reply) {
    const int shown = pub_.PubInfo.empty() ? 0 : hero().HeroID;
    pub_ = DMPub::InitData(reply.data);
    if (pub_.PubInfo.empty()) return onNoList(reply);
    closePopups();
    get("Empty").setVisible(false);
    switchButtons(true);
    showCounts();
    const auto same = std::ranges::find(pub_.PubInfo, shown, &PubHero::HeroID);
    carousel_->fill(pub_.PubInfo, same != pub_.PubInfo.end() ? static_cast<int>(same - pub_.PubInfo.begin())
                                                             : DMPub::findDefaultHeroIdx(pub_));
}

void UIPubController::onNoList(const Reply& reply) {
    if (!reply.ok()) tellRefusal(reply);
    pub_ = {};
    carousel_->fill({}, 0);
    switchButtons(false);
    get("Empty").setVisible(true);
    get<Label>("EmptyWords").setText(getTips(reply.ok() ? Value("英雄尚未开放，敬请期待") : Value(reply.errCode())));
}

void UIPubController::switchButtons(bool on) {
    for (const char* button : kButtons) get(button).setEnabled(on);
}

/// The end of the wait is only sold to somebody who can gather souls then. All others hear from the server that they
/// can't.
void UIPubController::gather() {
    if (!pub_.OCD.running() || pub_.CPNum == 0 || hero().soulsNeeded() == 0) return request(false);
    ask(getTips("是否支付"), rules()["ClrPleaseCDGold"].integer(), punctuated(getTips("popwinreset"), '?'),
        [] { NetController::sendMsg(msgid_P_CLRPCD_REQ); });
    sellsRest_ = true;
}

void UIPubController::gatherForDiamonds() {
    if (hero().soulsNeeded() == 0) return UISystemTips::SystemTips("hero_star_full");
    ask(getTips("是否支付"), priceAfter("QueryGold", pub_.QNum), getTips("进行高级聚魂！！！"), [this] {
        closePopups();
        request(true);
    });
}

/// Prices begin anew each day, so those of yesterday make way for today's before anything is paid.
void UIPubController::request(bool forDiamonds) {
    if (hero().Lock) return UISystemTips::SystemTips("pub_hero_lock");
    if (pub_.day != timing::date().day) return NetController::askAgain();
    NetController::sendMsg(msgid_P_PLEASEH_REQ, {{"HeroID", hero().HeroID}, {"SoulType", forDiamonds ? 1 : 0}});
}

void UIPubController::onGathered(const Reply& reply) {
    closePopups();
    if (pub_.PubInfo.empty()) return;
    const PubHero before = hero();
    DMPub::setHeroData(hero(), reply["HeroIf"]);
    DMPub::takeCounts(pub_, reply.data);
    showCounts();
    showHero();
    if (hero().Star != before.Star) TriggerGuideM::setOperationEnd(TriggerGuideM::UpStar);
    if (hero().Pos == before.Pos) return;
    TriggerGuideM::setOperationEnd(TriggerGuideM::CallHero);
    TriggerGuideM::setOperationEnd(TriggerGuideM::tgCallHero2);
    fillGainedHero(get("Img_GainHero"), before);
    openPopup("Img_GainHero");
}

void UIPubController::showHero() {
    const PubHero& shown = hero();
    get("Panel_Likeability").setVisible(shown.Lock);
    get("Panel_Intimacy").setVisible(!shown.Lock);
    carousel_->showState(carousel_->chosen(), shown);
    showProgress(shown.SoulNum, shown.soulsNeeded());
    get<Label>("Label_CostNor").setText(priceAfter("QueryCoin", pub_.PNum - pub_.CPNum));
    get<Label>("Label_CostAdv").setText(priceAfter("QueryGold", pub_.QNum));
}

/// A hero who needs nothing more has a full bar.
void UIPubController::showProgress(int souls, int needed) {
    const float percent = needed > 0 ? 100.0f * static_cast<float>(souls) / static_cast<float>(needed) : 100;
    get<Progress>("LB_Value").setPercent(std::min(percent, 100.0f));
    get<Label>("Label_LB").setText(needed > 0 ? fmt::format("{}/{}", souls, needed) : "Max");
}

/// Shows how many gatherings are left today, and the time until the next one if there is any.
void UIPubController::showCounts() {
    get<Label>("Count").setText(fmt::format("{}/{}", pub_.CPNum, pub_.PNum));
    for (const char* part : {"Clock", "Time", "UntilNext"}) get(part).setVisible(pub_.CPNum > 0);
    countdown_.end();
    countdown_ = every(1, [this] { showRest(); });
    showRest();
}

void UIPubController::showRest() {
    constexpr int kHour = 3600;  // hours aren't shown
    get<Label>("Time").setText(formatTime_M_S(pub_.OCD.left() % kHour));
    if (sellsRest_ && !pub_.OCD.running()) closePopups();
}

void UIPubController::showHeroInfo() {
    fillHeroInfo(get("Img_Info"), hero());
    openPopup("Img_Info");
    // The hero stands before the darkened room.
    Node& front = get("Front");
    front.attach(get("Img_Pos").clone());
    front.attach(carousel_->figure().clone());
}

void UIPubController::ask(const std::string& before, int diamonds, const std::string& after,
                          std::function<void()> pay) {
    get<RichText>("Question").clear();
    get<RichText>("Question")
        .text(before + " ", ccs::plain(18, ccs::kInk))
        .picture(res::common("comm_gem"), 0.82f)
        .text(fmt::format(" {} ", diamonds), ccs::plain(19, ccs::kNumberInk))
        .text(after, ccs::plain(18, ccs::kInk));
    onTap("OkBtn", std::move(pay));
    openPopup("Img_Ask");
}

void UIPubController::openPopup(const char* name) {
    closePopups();
    get("Panel_Back").setVisible(true);
    get(name).setVisible(true);
}

void UIPubController::closePopups() {
    sellsRest_ = false;
    get("Panel_Back").setVisible(false);
    get("Front").removeChildren();
    for (const char* popup : kPopups) get(popup).setVisible(false);
}
