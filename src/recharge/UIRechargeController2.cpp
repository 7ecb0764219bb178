#include "recharge/UIRechargeController2.h"

#include "config/GlobalConfig.h"
#include "db/DB.h"
#include "dialogs/UISystemTips.h"
#include "engine/Button.h"
#include "engine/Digits.h"
#include "engine/ListView.h"
#include "engine/Panel.h"
#include "engine/Progress.h"
#include "engine/Slider.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "menu/GameM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "recharge/DiamondTree.h"
#include "recharge/VipPages.h"
#include "recharge/VipTexts.h"
#include "uikit/UITopPanel.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int kTopLevel = 15;
constexpr float kGap = 6;        // between the labels that tell how much is needed
constexpr float kNameSize = 20;  // where translated texts need other places
constexpr const char* kCardSwitches[] = {"IsShowMonthCard", "IsShowQuarterCard", "IsShowYearCard",
                                         "IsShowLifetimeCard"};  // in the order of VipGood::Kind
const MarkedStyle kRise{{.size = 16}, {.size = 17, .color = {0xff, 0xe6, 0xa0}}};

/// Puts a row of labels into the middle of the header, whatever their widths are.
void centre(Panel& row) {
    float wide = -kGap;
    for (const auto& label : row.children()) wide += label->size().width + kGap;
    row.setSize(wide, row.size().height);
}

/// Writes a line in two parts, smaller if it is wider than its place.
void showMarked(Node& place, const std::string& text) {
    const float room = place.size().width;
    const MarkedText parts = splitMarked(text);
    auto &before = place.get<Label>("Text"), &number = place.get<Label>("Number");
    before.setText(parts.before);
    number.setText(parts.marked + parts.after);
    const float wide = before.size().width + number.size().width;
    place.setScale(std::min(1.0f, room / std::max(wide, 1.0f)));
    place.setVisible(GameM::isUsedVip());
}

void showGood(Node& cell, const VipGood& good) {
    const bool isCard = good.monthFlag != VipGood::Diamonds;
    cell.get<Sprite>("goods_img1").setPicture(res::group("common")["textures"][good.icon].text());
    const MarkedText name = splitMarked(good.goodName);
    auto& first = cell.get<Label>("name_txt1");
    if (GameM::isPosAdjust()) first.setFontSize(kNameSize);
    first.setText(name.before + name.marked);
    cell.get<Label>("name_txt2").setText(name.after);
    showMarked(cell.get("Desc1"), !isCard && good.wasBought ? good.goodDesc2 : good.goodDesc);
    showMarked(cell.get("Desc2"), isCard ? good.goodDesc2 : "");
    cell.get("recommend").setVisible(good.isRecommend);
}

}  // namespace

bool UIRechargeController2::openAnew() {
    if (!config::OPEN_RECHAGE) {
        UISystemTips::SystemTips("recharge_donot_open");
        return false;
    }
    return SceneM::openAnew<UIRechargeController2>() != nullptr;
}

void UIRechargeController2::onEnter() {
    const TopBar bar = UITopPanel::addTopPanel(*this);
    bar.title.setText(getTips("钻石花园"));
    // The garden lies over the screen from which the player came, so the way back opens nothing.
    onBack("BackBtn", [this] { close(); });
    for (const char* part : {"top_img", "vip_privilege_btn", "Tree"}) get(part).setVisible(GameM::isUsedVip());
    addComponent<DiamondTree>(get("Tree"));
    addComponent<VipPages>(get("Panel_Privilege"), [this] { return level_.value_or(0); });
    get<ListView>("listView").setSlider(get<Slider>("Slider_76"));
    onTap("vip_privilege_btn", [] { NetController::sendMsg(msgid_P_OPVIPBAG_REQ, Value::object({})); });
    onTap("AskAgain", [this] {
        showWhyEmpty(true);
        openPanelReq();
    });
    for (const char* part : {"CurVipFront", "CurVipOk"}) onTap(part, [this] { get("Panel_curVip").setVisible(false); });

    on(
        msgid_P_OPVIP_ACK, [this](const Reply& reply) { onVip(reply); },
        [this](const Reply& reply) {
            showWhyEmpty(false);
            UISystemTips::SystemTips(reply.errCode());
            NetController::tell(reply);
        });
    listen<OnRechargeSuccess>([this] { openPanelReq(); });
    keepFresh([this] { openPanelReq(); });
}

void UIRechargeController2::openPanelReq() {
    NetController::sendMsg(msgid_P_OPVIP_REQ, Value::object({}));
}

void UIRechargeController2::onVip(const Reply& reply) {
    const int level = reply["VipLevel"].within(0, kTopLevel);
    if (level_ && level_ != level && GameM::isUsedVip()) showVipPriPanel(level);
    level_ = level;
    shownCards_ = reply.data;
    updateViewPanel(std::max(reply["CurVipExp"].integer(), 0));
    requestList();
    NetController::tell(reply);
}

void UIRechargeController2::updateViewPanel(int paid) {
    const int level = *level_, next = std::min(level + 1, kTopLevel);
    get<Digits>("cur_vipNum").setNumber(level);
    get<Digits>("next_vipNum").setNumber(next);
    get<Label>("NextLevel").setText(getTips("str_vip_level", {next}));
    getComponent<DiamondTree>(get("Tree"))->show(level);

    auto &progress = get<Label>("processBar_label"), &needed = get<Label>("recharge_num_label");
    const Value& target = DB::getTable("vipprop").find("ID", level + 1);
    get("Needed").setVisible(!target.isNothing());
    get("Highest").setVisible(target.isNothing());
    if (target.isNothing()) {
        progress.setText(" ");
        needed.setText("0");
        centre(get<Panel>("Needed"));
        return get<Progress>("processBar").setPercent(100);
    }
    const int all = std::max(target["VipExp"].integer(), 1);
    progress.setText(fmt::format("{}/{}", paid, all));
    needed.setText(getTips("str_recharge_sum", {std::max(all - paid, 0)}));
    centre(get<Panel>("Needed"));
    get<Progress>("processBar")
        .setPercent(std::clamp(std::ceil(paid * 100.0f / static_cast<float>(all)), 0.0f, 100.0f));
}

void UIRechargeController2::requestList() {
    listing_.end();
    listing_ = RechargM::requestList(*this, [this](const std::vector<VipGood>* goods) {
        if (!goods) return showWhyEmpty(false);
        const std::vector<VipGood> shown = checkList(*goods);
        RechargM::setVipGoodProp(shown);
        initItemPanel(shown);
    });
}

std::vector<VipGood> UIRechargeController2::checkList(const std::vector<VipGood>& goods) const {
    std::vector<VipGood> shown;
    std::ranges::copy_if(goods, std::back_inserter(shown), [this](const VipGood& good) {
        if (good.monthFlag == VipGood::Diamonds) return true;
        if (good.monthFlag < VipGood::MonthCard || good.monthFlag > VipGood::LifetimeCard) return false;
        return shownCards_[kCardSwitches[good.monthFlag - VipGood::MonthCard]].integer(1) == 1;
    });
    return shown;
}

/// While there is nothing to buy, says whether the list is on its way. The player can ask again for one that isn't.
void UIRechargeController2::showWhyEmpty(bool isComing) {
    const bool isEmpty = get<ListView>("listView").count() == 0;
    get("Waiting").setVisible(isEmpty && isComing);
    get("Refused").setVisible(isEmpty && !isComing);
}

void UIRechargeController2::initItemPanel(const std::vector<VipGood>& goods) {
    auto& list = get<ListView>("listView");
    const Vec2 place = list.offset();
    list.fill(goods, [this](Node& cell, const VipGood& good) {
        showGood(cell, good);
        onTap(cell.get("buyBtn"), [id = good.productId] { RechargM::buy(id); });
    });
    list.setOffset(place);
    showWhyEmpty(false);
}

void UIRechargeController2::showVipPriPanel(int level) {
    get<Digits>("NewLevel").setNumber(level);
    get("Panel_curVip").setVisible(true);
    get<ListView>("ScrollView_List")
        .fill(privilegesOf(level), [odd = false](Node& row, const std::string& text) mutable {
            odd = !odd;
            row.get("Stripe").setVisible(odd);
            row.get("Line").removeChildren();
            row.get("Line").attach(markedLine(text, kRise));
        });
}
