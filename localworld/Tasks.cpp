// What the player is asked to do, and what he gets for it.

#include "localworld/Tasks.h"

#include "db/DB.h"
#include "localworld/Daily.h"
#include "localworld/Dots.h"
#include "localworld/Handlers.h"
#include "localworld/Heroes.h"
#include "localworld/Lineups.h"
#include "localworld/MonthCard.h"
#include "localworld/Prizes.h"
#include "localworld/Progress.h"
#include "localworld/Recharge.h"
#include "localworld/Strength.h"
#include "localworld/Strongholds.h"
#include "localworld/Tower.h"
#include "messages/Constants.h"

#include <algorithm>
#include <set>
#include <string>

namespace localworld {

namespace {

const std::string kDone = "TaskLines";  // the player's entry: the last task of each line that he was paid for
constexpr int kElite = 2, kEpic = 3;    // types of strongholds
constexpr int kFinishedPieces = 45;     // the pieces of one hero, which no event counts
constexpr int kMonthCard = 54;          // whether his month card runs, which no event counts either
constexpr int kShare = 49;

std::string entryOf(int event) {
    return "Did" + std::to_string(event);
}

int victories(const Player& player, int type) {
    int won = 0;
    for (const Value& stronghold : DB::getTable("instanceprop"))
        if (stronghold["InstanceType"].integer() == type && starsAt(player, stronghold) > 0) ++won;
    return won;
}

/// How many pieces the hero wears that can't become any stronger.
int finishedPieces(const Player& player, int hero) {
    const auto found = player.heroes.find(hero);
    if (found == player.heroes.end()) return 0;
    const auto& gear = found->second.gear;
    return static_cast<int>(std::ranges::count_if(gear, [](const auto& worn) {
        const Value& piece = DB::getTable("equipprop")[worn.second.id];
        return worn.second.level >= piece["StrengthenCeiling"].integer();
    }));
}

int mostStars(const Player& player) {
    int most = 0;
    for (const auto& [id, hero] : player.heroes) most = std::max(most, hero.star);
    return most;
}
int heroesWith(const Player& player, int stars) {
    return static_cast<int>(
        std::ranges::count_if(player.heroes, [stars](const auto& owned) { return owned.second.star >= stars; }));
}

bool isDaily(const Value& task) {
    return task["TaskKind"].integer() == G_DEF::DAILY_LINE;
}

/// How far the player has come with a task, in the measure of its goal.
int reached(const Player& player, const Value& task) {
    const int event = task["TaskType"].integer(), about = task["FinishConditionParam2"].integer();
    switch (event) {
        case G_DEF::ETT_Instance:
            return starsAt(player, DB::getTable("instanceprop").find("Idx", about)) > 0 ? 1 : 0;
        case G_DEF::ETT_Formation:
            return placeOf(player, about, Formation::Normal) > 0 ? 1 : 0;
        case G_DEF::ETT_Recruit:
            return player.heroes.contains(about) ? 1 : 0;
        case G_DEF::ETT_PHero:
            return static_cast<int>(player.heroes.size());
        case G_DEF::ETT_PHeroStar:  // asks for a number of stars, or for how many heroes have that number
            return about > 0 ? heroesWith(player, about) : mostStars(player);
        case G_DEF::ETT_TeamLevel:
            return player["Level"].integer();
        case G_DEF::ETT_EliteInstance:
            return victories(player, kElite);
        case G_DEF::ETT_EpicInstance:
            return victories(player, kEpic);
        case G_DEF::ETT_ClimbTower:
            return highestFloor(player);
        case kMonthCard:
            return monthCardDays(player) > 0 ? 1 : 0;
        case kFinishedPieces:
            return finishedPieces(player, about);
        default:
            return isDaily(task) ? Daily{entryOf(event) + "Today"}.count(player) : player[entryOf(event)].integer();
    }
}

int goalOf(const Value& task) {
    return std::max(task["FinishConditionParam1"].integer(), 1);
}

/// The `Idx` of the last task of a line that the player was paid for, or 0. Daily lines begin anew each day.
int paid(const Player& player, int line, bool daily) {
    return daily ? Daily{kDone + std::to_string(line)}.count(player) : player[kDone][std::to_string(line)].integer();
}

/// Whether the task that must come first is done.
bool isDue(const Player& player, const Value& task) {
    const int parent = task["NeedParentLineID"].integer();
    return parent == 0 || parent == task["LineID"].integer() ||
           paid(player, parent, false) >= task["NeedParentIdx"].integer();
}
bool isSeen(const Player& player, const Value& task) {
    return isDue(player, task) && player["Level"].integer() >= task["ShowLevel"].integer() &&
           task["GuideFlag"].integer() == 0 && task["TaskKind"].integer() != G_DEF::ACTIVITY_LINE;
}

/// The days that a month card has left, as its page counts them: nothing when it has run out, so that the client offers
/// to renew it.
Value daysLeft(const Player& player, const Value& task) {
    const bool isOver = monthCardDays(player) == 0 && monthCards(player) > 0;
    return task["TaskType"].integer() == kMonthCard && !isOver ? Value(monthCardDaysToCome(player)) : Value();
}

/// One task of a line is open, the first that he wasn't paid for. That of a month card stays, to tell how long the card
/// still runs.
bool isOpen(const Player& player, const Value& task) {
    return task["Idx"].integer() > paid(player, task["LineID"].integer(), isDaily(task)) ||
           task["TaskType"].integer() == kMonthCard;
}

}  // namespace

void did(Player& player, int event, int times) {
    player.add(entryOf(event), times);
    Daily{entryOf(event) + "Today"}.add(player, times);
}

void markPaid(Player& player, const Value& task) {
    const int line = task["LineID"].integer(), idx = task["Idx"].integer();
    if (isDaily(task)) return Daily{kDone + std::to_string(line)}.add(player, idx - paid(player, line, true));
    player.set(kDone, Value(player[kDone]).set(std::to_string(line), idx));
}

/// A line may begin with any `Idx`: that of the strongholds begins with 2.
const Value& nextTask(const Player& player, int line) {
    return DB::getTable("taskprop").find([&](const Value& row) {
        return row["LineID"].integer() == line && row["Idx"].integer() > paid(player, line, isDaily(row));
    });
}

TaskState taskState(const Player& player, const Value& task) {
    if (paid(player, task["LineID"].integer(), isDaily(task)) >= task["Idx"].integer()) return TaskState::Claimed;
    if (!isDue(player, task) || player["Level"].integer() < task["AcceptLevel"].integer())
        return TaskState::NotAccepted;
    return reached(player, task) >= goalOf(task) ? TaskState::Finished : TaskState::Accepted;
}

Value taskRecord(const Player& player, const Value& task) {
    const char* measure = task["TaskType"].integer() == G_DEF::ETT_TeamLevel ? "Level" : "Num";
    return {{"TLineID", task["LineID"]},
            {"TIdx", task["Idx"]},
            {"TState", static_cast<int>(taskState(player, task))},
            {"TCond", {{measure, std::min(reached(player, task), goalOf(task))}}},
            {"LastNum", daysLeft(player, task)}};
}

Value tasksOf(const Player& player) {
    Value tasks = Value::list();
    std::set<int> lines;
    for (const Value& task : DB::getTable("taskprop")) {
        if (!isOpen(player, task) || !lines.insert(task["LineID"].integer()).second || !isSeen(player, task)) continue;
        tasks.push(taskRecord(player, task));
    }
    return tasks;
}

DOT(Dot::Tasks, canClaimTask) {
    const Value tasks = tasksOf(player);
    return std::ranges::any_of(tasks.items(), [](const Value& task) {
        return task["TState"].integer() == static_cast<int>(TaskState::Finished);
    });
}

/// No message tells of a share, so the task counts as done when the player comes back from it and asks again.
void countShare(Player& player) {
    constexpr Daily kAsked{"TasksAsked"};
    if (kAsked.count(player) == 1) did(player, kShare);
    kAsked.add(player);
}

ANSWER(msgid_P_OPTASK_REQ) {
    countShare(player);
    return {{"TaskInfo", tasksOf(player)}};
}

ANSWER(msgid_P_RCV_TASK_ENC_REQ) {
    const int line = request["TLineID"].integer();
    const Value& task = nextTask(player, line);
    if (task.isNothing()) return refusal(errcode::task_not_exist);
    if (taskState(player, task) != TaskState::Finished) return refusal(errcode::task_not_complete);
    const Progress before(player);
    markPaid(player, task);
    const Granted granted = grant(player, prizesIn(task));
    return {{"EncInfo", granted.things()},
            {"HeroPopInfo", granted.HeroPopInfo},
            {"CurPower", powerOf(player, Formation::Normal)},
            {"TeamUpInfo", before.teamUpInfo()},
            {"TaskInfo", tasksOf(player)}};
}

}  // namespace localworld
