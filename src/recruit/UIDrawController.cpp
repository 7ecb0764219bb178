#include "recruit/UIDrawController.h"

#include "bag/BagM.h"
#include "engine/Button.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "menu/GameGuideM.h"
#include "menu/MainCityM.h"
#include "menu/MenuM.h"
#include "messages/Constants.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "recruit/Preload.h"
#include "recruit/SingleDraw.h"
#include "recruit/TenDraw.h"
#include "recruit/UnseenDraws.h"
#include "uikit/GoldenButton.h"
#include "uikit/UITopPanel.h"

#include <algorithm>

namespace {

constexpr float kTimeSize = 25, kNoticeSize = 19;
constexpr Color kTooDear = ccs::COLOR_G_RED;

/// The running second isn't shown.
std::string timeText(const Countdown& countdown) {
    if (countdown.left() == 0) return getTips("right_now");
    const int seconds = countdown.left() - 1;
    return seconds >= 3600 ? formatTime_H_M_S(seconds) : formatTime_M_S(seconds);
}

}  // namespace

const UIDrawController::Offer UIDrawController::kOffers[2] = {
    {kCoinChest, "Btn_One1", "Btn_Set1", "Label_CostOne1", "Label_CostSet1", "Image_CoinOne", "Label_CoinCD",
     "CoinWait"},
    {kDiamondChest, "Btn_One2", "Btn_Set2", "Label_CostOne2", "Label_CostSet2", "Image_GoldOne", "Label_GoldCD",
     "GoldWait"}};

void UIDrawController::onEnter() {
    const TopBar top = UITopPanel::addTopPanel(*this, [] { GameGuideM::stepUpdate("LeaveAltar"); });
    back_ = top.back;
    top.title.setText(MainCityM::getBuildingName(buildId::ALTAR));
    showPromise();
    for (const Offer& offer : kOffers) {
        onTap(offer.one, [this, type = offer.chest.single] { press(type); });
        onTap(offer.ten, [this, type = offer.chest.ten] { press(type); });
    }
    listen(msgid_P_OPPACKAGE_ACK, [this] { startCountdown(); });
    listen(msgid_P_USEPACKAGE_ACK, [this] { reveal(); });
    listen<UpdateRoleInfo>([this] { showOffers(); });  // the player may be able to pay now
    listen<OpenBtnTouch>([this](const OpenBtnTouch& touch) {
        switchButtons(touch.open);
        if (touch.open) waiting_.end();
    });
    listen<CheckFirstDraw>([this] { showPromise(); });

    switchButtons(false);
    preloadReveal(*this);
    if (GameGuideM::stepUpdate("Altar")) DrawMgr::setGuid(true);
    keepFresh([] {
        NetController::sendMsg(msgid_P_OPPACKAGE_REQ);
        UnseenDraws::count();
    });
    BagM::requestItems();
}

void UIDrawController::onExit() {
    NotificationCenter::postEvent(ExitGUI{});
}

void UIDrawController::setCloseBtnTouchEnabled(bool on) {
    back_->setTouchable(on);
}

/// Switches the draws on or off. Until their prices are there, they stay off.
void UIDrawController::switchButtons(bool on) {
    for (const Offer& offer : kOffers)
        for (const char* button : {offer.one, offer.ten}) get(button).setTouchable(on && told_);
}

void UIDrawController::press(DrawMgr::DrawType type) {
    if (type == DrawMgr::CoinSingle) GameGuideM::stepUpdate("CoinDraw");
    if (type == DrawMgr::DiamondSingle) GameGuideM::stepUpdate("DiamondDraw");
    draw(type);
}

void UIDrawController::draw(DrawMgr::DrawType type) {
    DrawMgr::setType(type);
    switchButtons(true);  // they work again as soon as the lock ends, even if no answer comes
    if (NetController::isConnect()) waiting_ = lockTouches();  // a request that can't be sent has no answer
    const DrawChest& chest = chestOf(type);
    const bool ten = type == chest.ten;
    NetController::sendMsg(msgid_P_USEPACKAGE_REQ, {{"PackageID", chest.package}, {"UseType", ten ? 1 : 0}});
    UnseenDraws::asked(type);
}

/// When another draw is still being shown, a window tells of this one afterwards.
void UIDrawController::reveal() {
    if (find(DrawShow::kLayer)) return;
    const DrawMgr::DrawType type = DrawMgr::getType();
    const DrawChest& chest = chestOf(type);
    const bool ten = type == chest.ten;
    const bool drawn = ten ? !DMCoinTen::getAllList().empty() : DMLottery::getOneReward().has_value();
    if (type == DrawMgr::None || !drawn) return NotificationCenter::postEvent(OpenBtnTouch{true});
    setCloseBtnTouchEnabled(false);
    if (ten)
        addComponentAs<TenDraw>(root(), chest.tenShow, chest);
    else
        addComponentAs<SingleDraw>(root(), chest.singleShow, chest);
    waiting_.end();
}

void UIDrawController::startCountdown() {
    showPromise();
    if (!std::exchange(told_, true)) switchButtons(true);
    countdown_.end();
    countdown_ = every(1, [this] { showOffers(); });
    showOffers();
}

void UIDrawController::showOffers() const {
    if (!told_) return;
    for (const Offer& offer : kOffers) show(offer);
    showBest();
}

/// Makes the button golden that the player should press now: a free draw before ten, ten before one, and diamonds
/// before coins. Nothing is golden when he can't pay for any draw.
void UIDrawController::showBest() const {
    enum Worth { Free, Ten, One, TooDear };
    Worth highest = TooDear;
    const char* best = nullptr;
    for (const Offer* offer : {&kOffers[1], &kOffers[0]})
        for (const bool ten : {false, true}) {
            const int price = offer->chest.priceNow(ten);
            const Worth worth = price == 0 ? Free : price > offer->chest.balance() ? TooDear : ten ? Ten : One;
            if (worth >= highest) continue;
            highest = worth;
            best = ten ? offer->ten : offer->one;
        }
    for (const Offer& offer : kOffers)
        for (const char* button : {offer.one, offer.ten}) makeGolden(get<Button>(button), button == best);
}

void UIDrawController::show(const Offer& offer) const {
    const DrawMgr::PackageFreeState& state = offer.chest.free();
    Label& wait = get<Label>(offer.wait);
    get(offer.waitCaption).setVisible(!state.FreeOver);
    wait.setFontSize(state.FreeOver ? kNoticeSize : kTimeSize);
    wait.setText(state.FreeOver ? getTips("today_free_over") : timeText(state.GFreeTime));

    const Value& prices = offer.chest.prices();
    showPrice(offer.costOne, offer.chest, prices["Price"].integer());
    showPrice(offer.costTen, offer.chest, prices["GroupPrice"].integer());
    get(offer.sign).setVisible(!state.isFree());
    if (!state.isFree()) return;
    const int limit = prices["FreeLimit"].integer();
    Label& one = get<Label>(offer.costOne);
    one.setColor(ccs::kInk);
    one.setText(limit > 0 ? captioned(getTips("last_free_times"), fmt::format("{}/{}", limit - state.FreeNum, limit))
                          : getTips("free"));
}

void UIDrawController::showPrice(const char* label, const DrawChest& chest, int price) const {
    get<Label>(label).setText(price);
    get<Label>(label).setColor(price > chest.balance() ? kTooDear : ccs::kInk);
}

void UIDrawController::showPromise() {
    const bool amongTen = DrawMgr::getOneGold() == DrawMgr::kPromisesTen;
    get("TenPromise").setVisible(amongTen);
    get("FirstPromise").setVisible(!amongTen);
}
