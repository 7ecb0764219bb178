#include "signin/SignDays.h"

#include "engine/Label.h"
#include "engine/ListView.h"
#include "engine/Slider.h"
#include "engine/Sprite.h"
#include "framework/Audio.h"
#include "framework/ResM.h"
#include "framework/functions.h"
#include "menu/GameM.h"
#include "player/PlayerM.h"
#include "signin/SignM.h"
#include "uikit/UICommModule.h"

#include <algorithm>

namespace {

constexpr int kColumns = 4, kRowsInView = 3;
constexpr float kRow = 121;
constexpr Size kBesideDouble{54, 20};  // the room for a number beside the word "Double"
constexpr float kAmount = 80;          // its middle
constexpr float kPrints = 24;          // how far a print is turned at most, in degrees
constexpr Vec2 kCorner{92, 95};        // the place of a small print, which leaves the icon free
constexpr float kSmall = 0.5f;         // its scale
constexpr int kPale = 150;             // the opacity of the texts about a reward that is used up
constexpr double kGlow = 0.5;          // seconds
constexpr double kFall = 0.22;         // in which the stamp comes down
constexpr double kPrint = 0.04;        // in which the print appears

/// A double day pays twice from a VIP level on.
bool paysWhole(int day) {
    return !SignM::getIsVipByIndex(day) || PlayerM::getVipLv() >= SignM::getVipByIndex(day);
}

/// The print takes the place of a reward that is used up. While a second one can be had, it is small and leaves room.
void showPrint(Node& cell, bool isSigned, bool taken) {
    Node& print = cell.get("Panel_Signed");
    print.setVisible(isSigned);
    if (isSigned && !taken) {
        print.setPosition(kCorner);
        print.setScale(kSmall);
    }
    cell.get("Image_Geted").setVisible(taken);
    cell.get("Icon").setOpacity(taken ? 0 : 255);
    for (const char* text : {"Label_ItemNum", "Label_ItemVipTip"}) cell.get(text).setOpacity(taken ? kPale : 255);
}

void startGlow(Node& cell) {
    Sprite& frame = cell.add<Sprite>(res::common("comm_clickCheck"));
    frame.setName("Glow");
    frame.setPosition(cell.get("Image_itemBg").position());
    frame.run(sequence({fadeTo(kGlow, 255), fadeTo(kGlow, 100)}).forever());
}

}  // namespace

void SignDays::onEnter() {
    get<ListView>("ScrollView_Sign").setSlider(get<Slider>("ScrollView_slider"));
}

void SignDays::setTip(std::function<void(int, Vec2)> show, std::function<void()> hide) {
    showTip_ = std::move(show);
    hideTip_ = std::move(hide);
}

void SignDays::build() {
    auto& list = get<ListView>("ScrollView_Sign");
    list.whenFree([this, &list] {
        const Vec2 place = list.offset();
        list.fill(SignM::getTotalDay().value_or(0), [this](Node& cell, int index) { showDay(cell, index + 1); });
        list.finishFilling();
        const int month = SignM::getMonth().value_or(0);
        std::exchange(month_, month) == month ? list.setOffset(place) : showToday();
    });
}

/// Late in the month the day that waits lies below the others. The view shows whole rows.
void SignDays::showToday() {
    auto& list = get<ListView>("ScrollView_Sign");
    const int row = std::min(SignM::getGetDay().value_or(0), SignM::getTotalDay().value_or(0) - 1) / kColumns;
    list.setOffset({0, kRow * static_cast<float>(std::max(row + 1 - kRowsInView, 0))});
}

void SignDays::showDay(Node& cell, int day) {
    if (SignM::getDataByIndex(day).isNothing()) return cell.setVisible(false);
    cell.setName(fmt::format("Day{}", day));
    fill(cell, day);
    const State state = stateOf(day);
    showPrint(cell, state.isSigned, state.taken);
    if (state.deed == Deed::Sign) {
        cell.get<Sprite>("Image_itemBg").setPicture(res::common("comm_sign_next"));
        startGlow(cell);
    }
    wire(cell, day, state.deed);
}

void SignDays::fill(Node& cell, int day) {
    const Value& record = SignM::getDataByIndex(day);
    const int count = SignM::getRewardNumByIndex(day);
    auto icon = UICommModule::createImgByParams(
        {.kind = record["EncType"].integer(), .count = count, .id = record["EncID"].integer()});
    if (icon) icon->setCount(count);
    UICommModule::put(cell.get("Icon"), std::move(icon));

    const bool isDouble = SignM::getIsVipByIndex(day) && GameM::isUsedVip(), badge = isDouble && record.has("VipLv");
    cell.get("Image_itemVip").setVisible(badge);
    cell.get("Label_ItemVipTip").setVisible(isDouble);
    cell.get<Label>("Label_ItemVipTip").setText(getTips("signdoubletext"));
    cell.get<Label>("vip_v").setText(fmt::format("V{}", SignM::getVipByIndex(day)));
    Label& amount = cell.get<Label>("Label_ItemNum");
    amount.setText("x " + PlayerM::getNumDsc(badge ? 2.0 * count : count));
    if (isDouble) {
        amount.setBox(kBesideDouble, true);
        amount.setX(kAmount);
    }
    // Each day has its own way in which the stamp is held.
    cell.get("Panel_Signed").setRotation(static_cast<float>(day * 37 % 49) - kPrints);
}

SignDays::State SignDays::stateOf(int day) {
    const auto signedDays = SignM::getGetDay();
    if (!signedDays) return {};
    const int last = *signedDays, current = SignM::getGSingNum().value_or(last);
    const bool isDouble = SignM::getIsVipByIndex(day);
    if (day < current && day <= last) return {Deed::Tell, true, true};
    if (day == last && isDouble && SignM::getHasMakeUp() == 1)
        return SignM::getIsMakeUp() == 0 ? State{Deed::Sign, true, false} : State{Deed::Nothing, true, true};
    if (day == last && isDouble) return {Deed::Nothing, true, paysWhole(day)};
    if (day == last) return {Deed::Tell, true, true};
    if (day == last + 1 && !SignM::getIsSign()) return {};
    return {day == last + 1 && SignM::getIsSign() == 0 ? Deed::Sign : Deed::Tell, false, false};
}

void SignDays::wire(Node& cell, int day, Deed deed) {
    if (deed == Deed::Nothing) return;
    if (deed == Deed::Tell) {
        cell.onTouch(*this, [this, &cell, day](const Touch& touch) {
            if (touch.ended() || touch.cancelled()) return hideTip_();
            if (!touch.began()) return;
            Audio::playSound("SFX_002");
            showTip_(day, cell.toWorld({0, 0}));
        });
        return;
    }
    onTap(cell, SignM::requestSign);
}

void SignDays::stamp(Node& stamp) {
    const int day = SignM::getGetDay().value_or(0);
    const Node* cell = get<ListView>("ScrollView_Sign").cell(day - 1);
    if (!cell) return;
    cell->get<Sprite>("Image_itemBg").setPicture(res::common("comm_sign_other"));
    Node& print = cell->get("Panel_Signed");
    print.setOpacity(0);
    print.run(sequence({delay(kFall), fadeIn(kPrint)}));
    if (Node& icon = cell->get("Icon"); icon.opacity() == 0) {
        icon.setOpacity(255);
        icon.run(sequence({delay(kFall), fadeOut(kPrint)}));
    }

    const Vec2 home = stamp.position();
    const float turn = stamp.rotation();
    const Vec2 above{0, 36};  // from the middle of a print to that of the stamp which stands on it
    stamp.setZ(2);
    stamp.run(sequence(
        {together({moveTo(kFall, stamp.parent()->fromWorld(print.worldPosition()) + above), rotateTo(kFall, 0)}),
         delay(0.08), together({moveTo(0.25, home), rotateTo(0.25, turn)}), call([&stamp] { stamp.setZ(0); })}));
}
