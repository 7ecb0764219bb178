#include "menu/TaskM.h"

#include "config/GlobalConfig.h"
#include "db/DB.h"
#include "dialogs/UISystemTips.h"
#include "framework/NotificationCenter.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "menu/GameGuideM.h"
#include "menu/GameM.h"
#include "menu/MenuM.h"
#include "menu/TriggerGuideM.h"
#include "messages/Constants.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/EncourageM.h"
#include "player/PlayerM.h"
#include "store/Native.h"
#include "uikit/PopWinM.h"
#include "uikit/TeamLvM.h"

#include <algorithm>
#include <vector>

namespace {

constexpr int kShare = 49;           // the type of the tasks that are done by sharing
constexpr int kGuideIsNeedless = 2;  // in the column `FuncID`: the player did by himself what the guide would show

/// A task that leads to a guide, as the server tells it.
struct GuideTask {
    enum Type { Open, Completed };

    int line, idx, type, step;

    bool is(const GuideTask& other) const { return line == other.line && idx == other.idx; }
};

struct State {
    std::vector<GuideTask> funcGuideTask;      // told, and not yet completed
    std::vector<GuideTask> completeGuideTask;  // completed ones whose guides are still due, the next one first
    bool bDelay = false, bInTask = false, bNeedTaskTip = false;
};
State state;
Owner started;
std::optional<TaskM::Tab> m_nLine;  // outlives the log-in

void tellLevelUp(const Value& teamUpInfo) {
    const auto levelUp = TeamLvM::levelUpIn(teamUpInfo);
    if (!levelUp) return;
    TeamLvM::saveData(*levelUp);
    if (!std::exchange(state.bDelay, false)) TeamLvM::showTeamLvUp();
}

void makeGuideDue(const GuideTask& task) {
    if (task.step == 0 || task.type != GuideTask::Completed) return;
    if (TaskM::getDB(task.line, task.idx)["FuncID"].integer() == kGuideIsNeedless)
        TriggerGuideM::setOperationEnd(task.step);
    else
        state.completeGuideTask.push_back(task);
}

void takeGuideTask(const Value& record) {
    const GuideTask task{record["TLineID"].integer(), record["TIdx"].integer(), record["TType"].integer(),
                         record["Step"].integer()};
    auto& open = state.funcGuideTask;
    const auto known = std::ranges::find_if(open, [&](const GuideTask& one) { return one.is(task); });
    if (known == open.end()) {
        open.push_back(task);
    } else if (task.type != GuideTask::Open) {
        open.erase(known);
        makeGuideDue(task);
        EncourageM::createEncourage(record["EncInfo"]);
    }
    tellLevelUp(record["TeamUpInfo"]);  // last, because what opens depends on the level that the rewards have brought
}

void onGuideTasks(const Reply& news) {
    for (const Value& record : news["TaskInfo"].items()) takeGuideTask(record);
    if (!GameGuideM::funcDisable())
        NotificationCenter::postEvent(FuncGuideTask{.bfuncOpen = TaskM::judgeFuncGudie(false).enable});
}

void onTip(const Reply& news) {
    TaskM::setTaskTip(news["bNeedTaskTip"].integer() == 1);
}

const NetController::Handlers kHandlers{
    {msgid_P_TASK_CHANGE_NTF, NetController::ignored, NetController::ignored},  // lists are asked for when they open
    {msgid_P_TASK_TIP_ACK, onTip, [](const Reply& news) { PopWinM::JudgeMoney(news.errCode()); }},
    {msgid_P_TASK_GUIDE_NTF, onGuideTasks}};

}  // namespace

Task Task::read(const Value& record) {
    const int stored = record["TState"].integer();
    Task task{.TLineID = record["TLineID"].integer(),
              .TIdx = record["TIdx"].integer(),
              .TState = stored >= NotAccepted && stored <= Claimed ? State(stored) : NotAccepted};
    const Value& condition = record["TCond"];
    task.countsLevels = !condition.has("Num");
    const Value& reached = condition[task.countsLevels ? "Level" : "Num"];
    if (!reached.isNothing()) task.reached = reached.integer();
    if (record.has("LastNum")) task.LastNum = record["LastNum"].integer();
    task.db = TaskM::getDB(task.TLineID, task.TIdx);
    return task;
}

void TaskM::init() {
    state = {};
    NetController::registerMsg(started, kHandlers);
    NotificationCenter::listen<TipWithoutText>(started, [] { setDelay(false); });
    NotificationCenter::listen<OnTipNtfTask>(started, [](const OnTipNtfTask& news) {
        setTaskTip(news.show);
        if (getOpenTask()) NetController::askAgain();  // its list is out of date now
    });
}

void TaskM::cleanup() {
    started.endAll();
}

const Value& TaskM::getDB(int line, int idx) {
    return DB::getTable("taskprop").find([&](const Value& row) {
        return row["LineID"].integer() == line && row["Idx"].integer() == idx;
    });
}

void TaskM::switchScene(const Task& task) {
    const std::string where = task.db["ModuleForward"].text();
    switch (task.db["TaskType"].integer()) {
        case G_DEF::ETT_Instance:
        case G_DEF::ETT_Onhook:
            MenuM::gotoMenu(MenuM::eMenu_Battle, {},
                            {{"nType", task.db["FinishConditionParam2"].integer()}, {"bLogo", true}});
            return;
        case G_DEF::ETT_EliteInstance:
        case G_DEF::ETT_EpicInstance:
            MenuM::gotoMenu(MenuM::eMenu_Battle, {}, {{"nType", where}});
            return;
        case kShare:
            return native::side().shareLink(getTips("send_phy_facebook"));
        default:
            NotificationCenter::postEvent(Menu{where});
    }
}

void TaskM::setDelay(bool delay) {
    state.bDelay = delay;
}

TaskM::FuncGuide TaskM::judgeFuncGudie(bool isFunc) {
    const bool open =
        std::ranges::any_of(state.funcGuideTask, [](const GuideTask& task) { return task.type == GuideTask::Open; });
    const int step = isFunc ? judgeStepGudieStep() : 0;
    return {open || step != 0, step};
}

int TaskM::judgeStepGudieStep() {
    return state.completeGuideTask.empty() ? 0 : state.completeGuideTask.front().step;
}

void TaskM::clearGuide(int serial) {
    auto& due = state.completeGuideTask;
    const auto found = std::ranges::find(due, serial, &GuideTask::step);
    if (found != due.end()) due.erase(found);
}

bool TaskM::getTaskTip() {
    return state.bNeedTaskTip;
}
void TaskM::setTaskTip(bool shown) {
    state.bNeedTaskTip = shown;
    NotificationCenter::postEvent(UpdateTaskTip{});
}

bool TaskM::getOpenTask() {
    return state.bInTask;
}
void TaskM::setOpenTask(bool open) {
    state.bInTask = open;
}

std::optional<TaskM::Tab> TaskM::getOffLine() {
    return m_nLine;
}
void TaskM::setOffLine(std::optional<Tab> tab) {
    m_nLine = tab;
}

TaskM::TypeLabel TaskM::setTaskTypeColor(int kind) {
    if (kind != G_DEF::DAILY_LINE) return {ccs::COLOR_G_YELLOW, " "};
    const std::string daily = getTips("str_daily");
    return {ccs::COLOR_G_YELLOW, config::LANGUAGE == "EN" ? "[" + daily + "]" : "【" + daily + "】"};
}
