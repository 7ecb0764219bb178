#include "activity/actInvitationController.h"

#include "activity/ActivityMainController.h"
#include "activity/DMActInvitation.h"
#include "activity/InvitationPanels.h"
#include "engine/Button.h"
#include "engine/ListView.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/EncourageM.h"
#include "player/RewardEntry.h"
#include "uikit/Money.h"
#include "uikit/UICommModule.h"

namespace {

constexpr int kItem = 16;  // of the table `activityprop`, whose name stands over the rewards
constexpr float kGap = 6;  // between the parts of a line

}  // namespace

void actInvitationController::onEnter() {
    onTap("Button_incode", [this] { openPanel<actInCode>(); });
    onTap("Button_invitation", [this] {
        asking_.end();
        DMActInvitation::requestCode();
    });
    onTap("Button_invitationed", [this] {
        asking_.end();
        asking_ = DMActInvitation::requestInvited(*this);
    });
    listen(msgid_P_OPACTIVITYINVITATIONCODE_ACK, [this] { openPanel<actFriendCode>(); });
    listen<OpenInvitaionedList>([this] { openPanel<actInvited>(); });
    listen(msgid_P_OPINVITATIONTASK_ACK, [this] { loadList(); });
    keepFresh(DMActInvitation::requestTasks);
}

/// Opens a panel unless another one is open or another page is shown. The user centre may answer when the player has
/// gone on to something else.
template <class Panel>
void actInvitationController::openPanel() {
    asking_.end();
    const bool isShown = root().hit(root().worldCenter());
    if (isShown && !InvitationPanel::isAnyOpen()) SceneM::open<Panel>();
}

void actInvitationController::loadList() {
    const std::vector<Task>& tasks = DMActInvitation::getTasks();
    get("AllDone").setVisible(tasks.empty());
    auto& list = get<ListView>("ScrollView_invitation");
    const Vec2 place = list.offset();
    list.fill(tasks, [this](Node& row, const Task& task) { refreshItem(row, task); });
    list.setOffset(place);
    ActivityMainController::setActivityTips(ActivityQueue::Invitation, DMActInvitation::getInvitationTip());
}

void actInvitationController::refreshItem(Node& row, const Task& task) {
    row.get<Label>("Label_itemtitle").setText(getDispText(task.db, "Dsc"));
    const std::vector<RewardEntry> rewards = rewardsOf(task.db);
    if (!rewards.empty()) {
        const RewardEntry& reward = rewards.front();
        UICommModule::put(row.get("Image_itembg"), UICommModule::createImgByParams(reward));
        UICommModule::explain(*this, row.get("Image_itembg"), reward);
        if (const Money* money = moneyOf(reward.kind.value_or(0)))
            row.get<Sprite>("Image_gold").setPicture(res::common(money->sign));
        row.get<Label>("Label_num").setText(fmt::format("X {}", reward.count));
    }
    Label& tip = row.get<Label>("Label_rewardTip");
    tip.setText(punctuated(getTips("signrewarditem"), ':'));
    Node &money = row.get("Image_gold"), &count = row.get("Label_num");
    money.setX(tip.position().x + tip.size().width + kGap);
    count.setX(money.position().x + money.size().width * money.scale().x + kGap);

    const bool isDone = task.TState == Task::Finished;
    row.get<Label>("Panel_tasknum")
        .setText(fmt::format("{}/{}", task.reached.value_or(0), task.db["FinishConditionParam1"].integer()));
    row.get("Panel_tasknum").setVisible(!isDone);
    row.get("Button_geted").setVisible(isDone);
    onTap(row.get("Button_geted"), [this, task, &row] { claim(task, row); });
}

void actInvitationController::claim(const Task& task, Node& row) {
    line_ = task.TLineID;
    idx_ = task.TIdx;
    row_ = row;
    claiming_ = on(
        msgid_P_RCV_TASK_ENC_ACK, [this](const Reply& reply) { onClaimed(reply); },
        [this](const Reply& reply) {
            claiming_.end();
            NetController::refused(reply);
            DMActInvitation::requestTasks();
        });
    NetController::sendMsg(msgid_P_RCV_TASK_ENC_REQ, {{"TLineID", task.TLineID}});
}

void actInvitationController::onClaimed(const Reply& reply) {
    claiming_.end();
    DMActInvitation::requestTasks();
    EncourageM::createEncourage(reply["EncInfo"]);
    ActivityMainController::showRewardInvitation(kItem, reply.data);
    showClaimed();
}

/// The task stays in the list, marked as claimed, until the list comes without it.
void actInvitationController::showClaimed() {
    if (line_ == 0 || !row_) return;
    DMActInvitation::setClaimed(line_, idx_);
    Button& button = row_->get<Button>("Button_geted");
    button.setEnabled(false);
    button.setCaption(getTips("已领取"));
    ActivityMainController::setActivityTips(ActivityQueue::Invitation, DMActInvitation::getInvitationTip());
}
