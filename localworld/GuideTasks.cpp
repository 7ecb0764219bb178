#include "localworld/GuideTasks.h"

#include "db/DB.h"
#include "localworld/Guides.h"
#include "localworld/Handlers.h"
#include "localworld/Prizes.h"
#include "localworld/Progress.h"
#include "localworld/Tasks.h"

#include <set>

namespace localworld {

namespace {

enum class Told { Open, Completed };  // the field `TType`
constexpr int kGuideIsNeedless = 2;   // in the column `FuncID`: the player did by himself what the guide would show

/// The open task of each line, whether it is done or not.
std::vector<Value> openTasks(const Player& player) {
    std::set<int> lines;
    for (const Value& row : DB::getTable("taskprop"))
        if (row["GuideFlag"].integer() != 0) lines.insert(row["LineID"].integer());
    std::vector<Value> open;
    for (const int line : lines) {
        const Value& task = nextTask(player, line);
        if (!task.isNothing() && taskState(player, task) != TaskState::NotAccepted) open.push_back(task);
    }
    return open;
}

std::vector<Value> doneTasks(const Player& player) {
    std::vector<Value> done = openTasks(player);
    std::erase_if(done, [&](const Value& task) { return taskState(player, task) != TaskState::Finished; });
    return done;
}

Value recordOf(const Value& task, Told told) {
    return {{"TLineID", task["LineID"]}, {"TIdx", task["Idx"]}, {"TType", told}, {"Step", task["Step"]}};
}

void tell(Player& player, const Value& records) {
    if (!records.empty()) player.tell(msgid_P_TASK_GUIDE_NTF, {{"ErrCode", 0}, {"TaskInfo", records}});
}

void addOpenTasks(Value& records, const Player& player) {
    for (const Value& task : openTasks(player)) records.push(recordOf(task, Told::Open));
}

/// Pays for what is done. A reward can finish the next task, so it looks again after each round.
AFTERWARDS(payGuideTasks) {
    Value records = Value::list();
    for (std::vector<Value> done = doneTasks(player); !done.empty(); done = doneTasks(player)) {
        for (const Value& task : done) {
            const Progress before(player);
            markPaid(player, task);
            const Granted granted = grant(player, prizesIn(task));
            if (task["FuncID"].integer() != kGuideIsNeedless) triggerGuide(player, task["Step"].integer());
            records.push(recordOf(task, Told::Open));  // the client pays only for tasks that it knows to be open
            records.push(recordOf(task, Told::Completed)
                             .set("EncInfo", granted.things())
                             .set("TeamUpInfo", before.teamUpInfo()));
        }
    }
    if (!records.empty()) addOpenTasks(records, player);
    tell(player, records);
}

}  // namespace

void tellGuideTasks(Player& player) {
    Value records = Value::list();
    addOpenTasks(records, player);
    tell(player, records);
}

void passGuideTasks(Player& player) {
    for (std::vector<Value> done = doneTasks(player); !done.empty(); done = doneTasks(player))
        for (const Value& task : done) markPaid(player, task);
}

}  // namespace localworld
