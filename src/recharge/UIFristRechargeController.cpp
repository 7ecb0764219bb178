#include "recharge/UIFristRechargeController.h"

#include "catalogue/HeroM.h"
#include "db/DB.h"
#include "effects/cae.h"
#include "engine/Button.h"
#include "engine/Layers.h"
#include "framework/ResM.h"
#include "framework/functions.h"
#include "menu/MenuM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/EncourageM.h"
#include "player/PlayerM.h"
#include "uikit/InfoPanels.h"
#include "uikit/UICommModule.h"

namespace {

constexpr std::size_t kShown = 4;
constexpr float kHeroScale = 1.2f;
constexpr double kGlow = 0.9;
constexpr int kDim = 90;

/// The reward of a task, without the places that are empty.
std::vector<RewardEntry> rewardsOfTask(int line, int idx) {
    const Value& task = DB::getTable("taskprop").find([&](const Value& row) {
        return row["LineID"].integer() == line && row["Idx"].integer() == idx;
    });
    std::vector<RewardEntry> all = rewardsOf(task);
    std::erase_if(all, [](const RewardEntry& reward) { return reward.count <= 0; });
    if (all.size() > kShown) all.resize(kShown);
    return all;
}

}  // namespace

void UIFristRechargeController::onEnter() {
    onBack("Button_close", [this] { close(); });
    on(
        msgid_P_OPFIRSTRECHARGETASK_ACK, [this](const Reply& reply) { onState(reply); }, NetController::ignored);
    on(msgid_P_RCV_TASK_ENC_ACK, [this](const Reply& reply) { onClaimed(reply); });
    // The state also comes when the player has paid in the diamond garden, which lies over this window.
    keepFresh([] { NetController::sendMsg(msgid_P_OPFIRSTRECHARGETASK_REQ, {{"Ext", 0}}, false); });
}

void UIFristRechargeController::onState(const Reply& reply) {
    const Value& task = reply["TaskInfo"][0];
    if (!task.has("TState")) return;
    line_ = task["TLineID"].integer();
    rewards_ = rewardsOfTask(line_, task["TIdx"].integer());
    createIcon(rewards_);
    showState(task["TState"].integer());
}

void UIFristRechargeController::showState(int state) {
    PlayerM::setRechargeInfo(state);
    NotificationCenter::postEvent(UpdateFristRecharge{state});
    auto& button = get<Button>("Button_click");
    button.setEnabled(state != PlayerM::ClaimedOrUnknown);
    if (state == PlayerM::ClaimedOrUnknown) return button.setCaption(getTips("已领取"));
    const bool claimable = state == PlayerM::RewardClaimable;
    button.setCaption(getTips(claimable ? "立即领取" : "立即充值"));
    onTap(
        button, [this, claimable] { claimable ? showRewardView() : MenuM::buyMasory(); }, "SFX_003");
}

void UIFristRechargeController::createIcon(const std::vector<RewardEntry>& rewards) {
    Node& place = get("Panel_icon");
    UICommModule::putRewards(*this, place, rewards);
    for (std::size_t i = 1; i <= rewards.size(); ++i) {
        Node* cell = place.find(fmt::format("Reward{}", i));
        if (!cell) continue;
        Sprite& light = cell->add<Sprite>(res::picture("rc_light"));
        light.setPosition(cell->size().center());
        light.setZ(-1);
        light.run(sequence({fadeTo(kGlow, kDim), fadeTo(kGlow, 255)}).forever());
    }
    Node& stage = get("Hero");
    stage.removeChildren();
    for (const RewardEntry& reward : rewards)
        if (reward.kind == RewardEntry::Hero)
            cae::CreateRole(stage, HeroM::getAnimationName(reward.id)).setScale(kHeroScale);
}

void UIFristRechargeController::showRewardView() {
    get("Panel_reward").setVisible(true);
    UICommModule::putRewards(*this, get("item_list"), rewards_, 2);
    onTap(
        "Button_get",
        [this] {
            get("Panel_reward").setVisible(false);
            NetController::sendMsg(msgid_P_RCV_TASK_ENC_REQ, {{"TLineID", line_}});
        },
        "SFX_003");
}

void UIFristRechargeController::onClaimed(const Reply& reply) {
    EncourageM::createEncourage(reply["EncInfo"]);
    showState(PlayerM::ClaimedOrUnknown);
    showHeroes(reply["HeroPopInfo"].items(), rewardsOf(reply["EncInfo"]));
}

/// Shows the gained heroes one after the other. The tip that lists the other gifts comes last, because it would cover
/// their faces.
void UIFristRechargeController::showHeroes(Value::List heroes, std::vector<RewardEntry> others) {
    if (heroes.empty()) return UICommModule::showAwardInfo(others);
    const Value first = heroes.front();
    heroes.erase(heroes.begin());
    UICommModule::createHeroPopPanel(
        *this, first, [this, heroes = std::move(heroes), others = std::move(others)] { showHeroes(heroes, others); });
}
