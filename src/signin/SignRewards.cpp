#include "signin/SignRewards.h"

#include "engine/Label.h"
#include "framework/functions.h"
#include "menu/GameM.h"
#include "player/PlayerM.h"
#include "signin/SignM.h"
#include "uikit/UICommModule.h"

#include <algorithm>

namespace {

/// The size of the tip and the middles of its icons, for one to eight rewards.
struct TipForm {
    Size size;
    std::vector<Vec2> places;
};
const TipForm& formFor(std::size_t rewards) {
    static const TipForm forms[] = {
        {{120, 120}, {{60, 60}}},
        {{190, 115}, {{60, 60}, {130, 60}}},
        {{200, 195}, {{60, 60}, {130, 130}, {60, 130}}},
        {{200, 195}, {{60, 60}, {130, 130}, {60, 130}, {130, 60}}},
        {{260, 195}, {{60, 60}, {130, 130}, {60, 130}, {130, 60}, {200, 130}}},
        {{260, 195}, {{60, 60}, {130, 130}, {60, 130}, {130, 60}, {200, 130}, {200, 60}}},
        {{340, 195}, {{60, 60}, {130, 60}, {200, 60}, {60, 130}, {130, 130}, {200, 130}, {270, 130}}},
        {{340, 195}, {{60, 60}, {130, 60}, {200, 60}, {60, 130}, {130, 130}, {200, 130}, {270, 130}, {270, 60}}}};
    return forms[std::min(rewards, std::size(forms)) - 1];
}
constexpr float kAboveDay = 107, kHighest = 423, kIcon = 0.7f;
constexpr float kRightEdge = 952;
constexpr int kInRow = 3;  // rewards of an ordinary day

std::string headline(int day) {
    return punctuated(getTips("signdayreward", {day}), ':');
}

}  // namespace

void SignRewards::loadRewardTip(int day, Vec2 at) {
    Node& tip = get("Image_rewardTip");
    tip.removeChildren();
    const std::vector<RewardEntry>& rewards = SignM::getSignData(day);
    tip.setVisible(rewards.size() > 1);
    if (rewards.size() < 2) return;
    const TipForm& form = formFor(rewards.size() - 1);
    tip.setSize(form.size);
    const float above = at.y + kAboveDay;
    tip.setPosition(std::min(at.x, kRightEdge - form.size.width), above > kHighest ? at.y - form.size.height : above);
    for (std::size_t i = 0; i < form.places.size(); ++i) {
        auto icon = UICommModule::createImgByParams(rewards[i + 1]);
        if (!icon) continue;
        Node& shown = tip.attach(std::move(icon));
        shown.setScale(kIcon);
        shown.setPosition(form.places[i]);
    }
}

void SignRewards::hideTip() {
    get("Image_rewardTip").setVisible(false);
}

void SignRewards::ShowSignReward(int day) {
    if (!SignM::getDataByIndex(day).has("IsDiff")) return;
    const bool isDouble = SignM::getIsVipByIndex(day);
    isDouble ? showDouble(day) : showOrdinary(day);
    const char* panel = isDouble ? "Panel_VipReward" : "Panel_ordinary";
    get(panel).setVisible(true);
    const auto leave = [this, panel] { get(panel).setVisible(false); };
    const char* sound = isDouble ? "SFX_003" : "SFX_002";
    onTap(isDouble ? "Button_VipOk" : "Button_OrdOk", leave, sound);
    onTap(isDouble ? "Button_VipClose" : "Button_ordClose", leave, sound);
}

void SignRewards::showOrdinary(int day) {
    const std::vector<RewardEntry>& rewards = SignM::getSignData(day);
    get("Panel_ordinary").get<Label>("Label_SignReward").setText(headline(day));
    UICommModule::putRewards(*this, get("ScrollView_ncReward"), rewards, rewards.size() > kInRow ? kInRow : 0);
}

/// The main reward stands there twice. Without the VIP level, a lock covers the second one.
void SignRewards::showDouble(int day) {
    const Value& record = SignM::getDataByIndex(day);
    const bool locked = PlayerM::getVipLv() < SignM::getVipByIndex(day);
    Node &first = get("Panel_SignReward_1"), &second = get("Panel_SignReward_2");
    for (Node* panel : {&first, &second}) {
        const std::vector<RewardEntry> reward{{.kind = record["EncType"].integer(),
                                               .count = record["EncNum"].integer(),
                                               .id = record["EncID"].integer()}};
        UICommModule::putRewards(*this, panel->get("Gift"), reward);
    }
    first.get<Label>("Label_SignReward").setText(headline(day));
    first.get("Check").setVisible(SignM::getHasMakeUp() == 1);  // the first copy came with the sign-in itself
    if (record.has("VipLv")) {
        const std::string level = GameM::isUsedVip() ? fmt::format("VIP{}", SignM::getVipByIndex(day)) : "";
        second.get<Label>("Label_SignReward").setText(level + getTips("signotherreward"));
    }
    second.get("Gift").setVisible(!locked);
    second.get("Lock").setVisible(locked);
}
