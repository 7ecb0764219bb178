#include "tasks/UITaskController.h"

#include "catalogue/HeroM.h"
#include "effects/cae.h"
#include "engine/ListView.h"
#include "engine/Touch.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/EncourageM.h"
#include "player/PlayerM.h"
#include "tasks/UITaskDetail.h"
#include "uikit/MarkM.h"
#include "uikit/TeamLvM.h"
#include "uikit/UICommModule.h"
#include "uikit/UITopPanel.h"

#include <algorithm>

namespace {

struct Sign {
    TaskM::Tab tab;
    const char* widget;
};
constexpr Sign kSigns[] = {{TaskM::MainTab, "PagingBtn1"}, {TaskM::DailyTab, "PagingBtn3"}};
constexpr float kFirstSign = 458, kSecondSign = 362;  // heights
constexpr Vec2 kMark{100, 78};                        // of the red dot on a sign

constexpr int kReader = 6;  // the hero who stands beside the board
constexpr float kReaderSize = 1.12f;
constexpr int kHopping = 1;  // tag of an action

constexpr Color kOpen{0xff, 0xb8, 0xa8};     // of the states
constexpr float kLeft = 18, kAfterType = 8;  // of a title on its strip
constexpr double kFall = 0.4;                // seconds in which the strips move after a claim
constexpr float kStrip = 92;                 // from one to the next

std::string stateOf(const Task& task) {
    if (task.TState == Task::Claimed && task.LastNum)
        return fmt::format("{}{}{}", getTips("已领,剩余"), *task.LastNum, getTips("天（续费）"));
    constexpr const char* kStates[] = {"str_unaccept", "str_uncomplete", "str_complete", "str_complete"};
    return bracketed(getTips(kStates[task.TState]));
}

}  // namespace

void UITaskController::onEnter() {
    UITopPanel::addTopPanel(*this).title.setText(getTips("str_tasks"));
    get<Label>("ExplainLabel").setText(getTips("str_task_reward"));
    detail_ = addComponent<UITaskDetail>(get("taskInfoPlane"));
    Node& reader = get("Reader");
    cae::CreateRole(reader, HeroM::getAnimationName(kReader));
    reader.setScale(kReaderSize);
    for (const Sign& sign : kSigns) {
        get(sign.widget).setVisible(false);
        onTap(sign.widget, [this, tab = sign.tab] { showTab(tab); });
    }
    onTap("GoToBtn", [this] { claimOrGo(); });
    hearServer();
    keepFresh([] { NetController::sendMsg(msgid_P_OPTASK_REQ); });
    // The bar above the board sells coins and diamonds, and some tasks ask for just that.
    listen(msgid_D_BUYGOLDCOIN_ACK, NetController::askAgain);
    listen<OnRechargeSuccess>(NetController::askAgain);
}

void UITaskController::onStart() {
    hearServer();
}

void UITaskController::hearServer() {
    TaskM::setOpenTask(true);
    on(msgid_P_OPTASK_ACK, [this](const Reply& reply) { onList(reply); });
    on(
        msgid_P_RCV_TASK_ENC_ACK, [this](const Reply& reply) { onClaimed(reply); },
        [](const Reply& reply) {
            NetController::refused(reply);
            NetController::askAgain();  // the list is out of date, as just after midnight
        });
}

void UITaskController::onExit() {
    TaskM::setOpenTask(false);
}

/// Shows the list. When it comes anew, the player stays at his task.
void UITaskController::onList(const Reply& reply) {
    const int line = selected_ < 0 ? 0 : shown_[static_cast<std::size_t>(selected_)].TLineID;
    if (line != 0) TaskM::setOffLine(tab_);
    const Vec2 place = get<ListView>("TaskListView").offset();
    data_.InitData(reply.data);
    const bool hasMain = !data_.isEmpty(TaskM::MainTab);
    get("PagingBtn1").setVisible(hasMain);
    get("PagingBtn3").setVisible(true);
    get("PagingBtn3").setY(hasMain ? kSecondSign : kFirstSign);
    chooseTab();
    const auto same = std::ranges::find(shown_, line, &Task::TLineID);
    if (same != shown_.end()) select(static_cast<int>(same - shown_.begin()));
    get<ListView>("TaskListView").setOffset(place);
}

void UITaskController::onClaimed(const Reply& reply) {
    data_.InitData(reply.data);
    EncourageM::createEncourage(reply["EncInfo"]);
    UICommModule::showAwardInfo(rewardsGained(reply.data));
    const int claimed = std::exchange(claimed_, -1);
    dropRow(claimed);
    chooseTab();
    moveUp(claimed);
    // The next task's button stands where the finger still is.
    touches::dropSecondTap();
    if (!shown_.empty() && shown_.front().TState != Task::Finished) touches::letLook(get("GoToBtn"));  // it leads away
    if (const auto levelUp = TeamLvM::levelUpIn(reply["TeamUpInfo"])) {
        TeamLvM::saveData(*levelUp);
        TeamLvM::showTeamLvUp();
    }
}

void UITaskController::chooseTab() {
    const TaskM::Tab tab = data_.chooseTab(TaskM::getOffLine());
    TaskM::setOffLine({});
    showTab(tab);
}

void UITaskController::showTab(TaskM::Tab tab) {
    tab_ = tab;
    shown_ = data_.tasksOn(tab);
    selected_ = -1;
    showTabs();
    get<ListView>("TaskListView").fill(static_cast<int>(shown_.size()), [this](Node& row, int index) {
        showRow(row, index);
    });
    get("taskInfoPlane").setVisible(!shown_.empty());
    if (!shown_.empty()) select(0);
}

void UITaskController::showTabs() {
    bool anyDone = false;
    for (const Sign& sign : kSigns) {
        const bool chosen = sign.tab == tab_, done = data_.canClaim(sign.tab);
        Node& widget = get(sign.widget);
        widget.get<Sprite>("Board").setPicture(res::common(chosen ? "task_tabChosen" : "task_tab"));
        widget.get("Board").setScale(chosen ? 1.07f : 1);
        done ? MarkM::addExclamation(widget, kMark) : MarkM::clearExclamation(widget);
        anyDone = anyDone || done;
    }
    Node& reader = get("Reader");
    reader.stopAction(kHopping);
    if (anyDone) reader.run(sequence({jumpBy(0.7, {}, 16, 2), delay(2.4)}).forever(), kHopping);
}

void UITaskController::showRow(Node& row, int index) {
    const Task& task = shown_[static_cast<std::size_t>(index)];
    const bool done = task.TState == Task::Finished || (task.TState == Task::Claimed && !task.LastNum);
    row.get("TopPanel").setVisible(index == selected_);
    row.get("TopPanel_mask").setVisible(!done);
    row.get<Sprite>("Pin").setPicture(res::common(done ? "task_pinDone" : "task_pinIdle"));

    const TaskTitle title = titleOf(task);
    Label &type = row.get<Label>("taskType"), &name = row.get<Label>("taskNameBack");
    type.setText(title.type);
    type.setColor(title.ownType ? ccs::COLOR_G_BLUE : TaskM::setTaskTypeColor(task.db["TaskKind"].integer()).color);
    name.setText(title.name);
    name.setX(title.type == " " ? kLeft : kLeft + type.size().width + kAfterType);

    Label& state = row.get<Label>("TaskState ");
    state.setText(stateOf(task));
    state.setColor(done || task.TState == Task::Claimed ? ccs::kGain : kOpen);
    onTap(row.get("TaskBtn"), [this, index] { select(index); });
}

void UITaskController::select(int index) {
    auto& list = get<ListView>("TaskListView");
    for (const int row : {selected_, index})
        if (Node* cell = list.cell(row)) cell->get("TopPanel").setVisible(row == index);
    selected_ = index;
    detail_->showTask(shown_[static_cast<std::size_t>(index)]);
}

/// Lets the strip of a claimed task fall off its pin. The list that comes next no longer has it.
void UITaskController::dropRow(int index) {
    Node* row = get<ListView>("TaskListView").cell(index);
    if (!row) return;
    const Vec2 at = row->get("TaskBtn").worldPosition();
    Node& falling = root().attach(row->get("TaskBtn").clone());
    falling.setWorldPosition(at);
    falling.setTouchable(false);
    falling.run(sequence({together({curveBy(0.6, {10, 30}, {30, -60}, {50, -420}), rotateTo(0.6, 28),
                                    sequence({delay(0.3), fadeOut(0.3)})}),
                          removeSelf()}));
}

/// Lets the strips below a claimed one move into its place.
void UITaskController::moveUp(int from) {
    auto& list = get<ListView>("TaskListView");
    for (int index = std::max(from, 0); Node* row = list.cell(index); ++index) {
        Node& strip = row->get("TaskBtn");
        const Vec2 at = strip.position();
        strip.setY(at.y - kStrip);
        strip.run(sequence({delay(0.15), moveTo(kFall - 0.15, at)}));
    }
}

void UITaskController::claimOrGo() {
    if (selected_ < 0) return;
    const Task task = shown_[static_cast<std::size_t>(selected_)];
    if (task.TState == Task::Finished) {
        claimed_ = selected_;
        TaskM::setOffLine(tab_);
        return NetController::sendMsg(msgid_P_RCV_TASK_ENC_REQ, {{"TLineID", task.TLineID}});
    }
    const TaskM::Tab tab = tab_;
    close();
    TaskM::switchScene(task);
    TaskM::setOffLine(tab);
}
