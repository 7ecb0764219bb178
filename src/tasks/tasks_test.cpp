#include "localworld/Tasks.h"

#include "db/DB.h"
#include "engine/Label.h"
#include "engine/ListView.h"
#include "framework/functions.h"
#include "localworld/Handlers.h"
#include "menu/GameM.h"
#include "menu/MenuM.h"
#include "menu/TaskM.h"
#include "messages/Constants.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "settlement/tests/Fought.h"
#include "tasks/UITaskController.h"
#include "tests/BlindPlayer.h"
#include "tests/Playground.h"

#include <gtest/gtest.h>

namespace {

enum State { Locked, Open, Done, Paid };
constexpr int kStages = 1, kSmithy = 24, kWalk = 41, kForge = 42, kShare = 49, kCard = 50;  // lines

Value record(int line, int idx, int state, const Value& condition = Value::object({})) {
    return {{"TLineID", line}, {"TIdx", idx}, {"TState", state}, {"TCond", condition}};
}

class TasksTest : public testing::Test {
protected:
    explicit TasksTest(int level = 20) : player_(play_.enterAsVeteran(level)) { TaskM::setOffLine({}); }

    void push(int id, Value news) {
        player_.tell(id, news.set("ErrCode", 0));
        NetController::sendMsg(msgid_P_LOAD_REQ, Value::object({}), false);
        hand::wait(0.1);
    }
    /// The server tells of tasks that lead to guides.
    void tellGuides(std::initializer_list<Value> records) {
        push(msgid_P_TASK_GUIDE_NTF, {{"TaskInfo", Value::list(records)}});
    }

    static void open() {
        MenuM::clickMenu(MenuM::eMenu_Task);
        hand::wait(0.4);
    }
    /// Opens the window with these tasks.
    void open(const Value::List& tasks) {
        SceneM::close<UITaskController>();
        play_.world.answers[msgid_P_OPTASK_REQ] = {{"ErrCode", 0}, {"TaskInfo", Value(tasks)}};
        open();
    }
    static std::vector<std::string> titles() {
        std::vector<std::string> all;
        auto& list = dynamic_cast<ListView&>(*hand::see("TaskListView"));
        list.finishFilling();
        for (int i = 0; i < list.count(); ++i) all.push_back(list.cell(i)->get<Label>("taskNameBack").text());
        return all;
    }
    static std::string nameOf(int line, int idx) {
        const std::string name = getDispText(TaskM::getDB(line, idx), "Name");
        return name.substr(name.find('$') + 1);
    }

    Playground play_;
    localworld::Player& player_;
};

Value guide(int line, int type, int step = 0, int coins = 0) {
    Value task{{"TLineID", line}, {"TIdx", 1}, {"TType", type}, {"Step", step}};
    if (coins > 0) task.set("EncInfo", Value::list({{{"ID", 1}, {"Param1", 1}, {"CurValue", coins}}}));
    return task;
}
constexpr int kOpen = 0, kCompleted = 1;

}  // namespace

TEST_F(TasksTest, AFinishedTaskMakesItsGuideDueAndPaysOnlyWhenItWasOpen) {
    const auto due = [] {
        const auto [enable, step] = TaskM::judgeFuncGudie();
        return std::pair(enable, step);
    };
    const int before = PlayerM::getCoin();
    tellGuides({guide(103, kCompleted, 31, 777)});  // was never open
    EXPECT_EQ(PlayerM::getCoin(), before);
    EXPECT_EQ(due().second, 0);

    tellGuides({guide(101, kOpen), guide(102, kOpen), guide(101, kOpen)});
    EXPECT_EQ(due(), std::pair(true, 0));
    tellGuides({guide(101, kCompleted, 22, 888), guide(102, kCompleted, 24)});
    EXPECT_EQ(PlayerM::getCoin(), 888);
    EXPECT_EQ(due(), std::pair(true, 22));
    TaskM::clearGuide(99);
    TaskM::clearGuide(22);
    EXPECT_EQ(TaskM::judgeStepGudieStep(), 24);
    TaskM::clearGuide(24);
    EXPECT_EQ(TaskM::judgeStepGudieStep(), 0);
}

TEST_F(TasksTest, NewsOfALevelWaitUntilTheFightIsOver) {
    const Value level{{"BUpgradeLevel", 20}, {"AUpgradeLevel", 21}};
    TaskM::setDelay(true);
    tellGuides({guide(101, kOpen).set("TeamUpInfo", level)});
    hand::wait(1);
    EXPECT_FALSE(SceneM::isOpen("UITeamLvUp"));
    tellGuides({guide(102, kOpen).set("TeamUpInfo", level)});  // the first one has ended the hold
    EXPECT_TRUE(hand::waitFor([] { return SceneM::isOpen("UITeamLvUp"); }, 3));
}

TEST_F(TasksTest, TheWindowOpensOnTheTabWhereSomethingWaits) {
    const Value main = record(kStages, 5, Open), branch = record(kSmithy, 1, Done), daily = record(kWalk, 1, Open),
                paid = record(kForge, 1, Done), unknown = record(999, 1, Done);
    struct Case {
        Value::List tasks;
        std::optional<TaskM::Tab> remembered;
        TaskM::Tab tab;
    };
    const Case cases[] = {{{main, daily}, {}, TaskM::MainTab},    {{paid, branch}, {}, TaskM::DailyTab},
                          {{branch, paid}, {}, TaskM::MainTab},   {{branch, paid}, TaskM::DailyTab, TaskM::DailyTab},
                          {{daily}, {}, TaskM::DailyTab},         {{daily}, TaskM::MainTab, TaskM::DailyTab},
                          {{unknown, daily}, {}, TaskM::DailyTab}};
    for (const Case& one : cases) {
        SCOPED_TRACE(&one - cases);
        TaskM::setOffLine(one.remembered);
        open(one.tasks);
        EXPECT_EQ(getComponent<UITaskController>(*hand::see("UITask"))->tab(), one.tab);
        EXPECT_FALSE(TaskM::getOffLine());
    }
    EXPECT_FALSE(hand::shows("PagingBtn1"));
    open(Value::List{});
    EXPECT_FALSE(hand::shows("GoToBtn"));
}

TEST_F(TasksTest, TheSheetTellsHowFarATaskIsAndWhatCanBeDone) {
    struct Case {
        Value task;
        const char *progress, *button;  // the button's caption, or nothing
        bool works = true;
    };
    const Case cases[] = {{record(kWalk, 1, Open, {{"Num", 3}}), "3/10", "str_task_go"},
                          {record(kWalk, 1, Done, {{"Num", 14}}), "10/10", "str_task_claim"},
                          {record(kStages, 5, Open), "0/1", "str_task_go"},
                          {record(kStages, 5, Done), "1/1", "str_task_claim"},
                          {record(21, 1, Open, {{"Level", 7}}), "7/10", "str_task_go"},
                          {record(kWalk, 1, Locked), "0/10", nullptr},
                          {record(kWalk, 1, Paid), "0/10", nullptr},
                          {record(kCard, 1, Open), "0/1", "str_task_renew", false},
                          {record(kCard, 1, Open).set("LastNum", 0), "0/1", "str_task_claim", false}};
    for (const Case& one : cases) {
        SCOPED_TRACE(&one - cases);
        open(Value::List{one.task});
        EXPECT_EQ(hand::read("DemandLabel"), one.progress);
        EXPECT_EQ(hand::shows("GoToBtn"), one.button != nullptr);
        if (!one.button) continue;
        EXPECT_EQ(hand::read("GoToBtn"), getTips(one.button));
        EXPECT_EQ(hand::see("GoToBtn")->enabled(), one.works);
    }
}

TEST_F(TasksTest, AClaimPaysOnceAndMakesRoomForTheNextTask) {
    localworld::did(player_, G_DEF::ETT_InstanceDay, 10);
    localworld::did(player_, G_DEF::ETT_SkillUp);
    open();
    hand::tap("PagingBtn3");
    hand::wait(0.2);
    const std::vector<std::string> before = titles();
    ASSERT_EQ(before[0], nameOf(kWalk, 1));
    EXPECT_EQ(before[1], nameOf(44, 1));  // done, so it stands before tasks that come earlier in the table
    const int coins = PlayerM::getCoin();
    const Vec2 button = hand::see("GoToBtn")->worldPosition();
    for (int i = 0; i < 2; ++i) hand::tap(button);  // the second tap is too fast to be meant for the next task
    hand::wait(0.35);
    EXPECT_EQ(PlayerM::getCoin(), coins + 5000);
    EXPECT_EQ(PlayerM::getCoin(), player_["Coin"].integer());
    EXPECT_EQ(titles(), std::vector(before.begin() + 1, before.end()));
    hand::tap(button);
    hand::wait(0.35);
    EXPECT_EQ(titles(), std::vector(before.begin() + 2, before.end())) << "he means the next one now";
    for (int i = 0; i < 3; ++i) {
        hand::tap(button);
        hand::wait(0.35);
    }
    EXPECT_TRUE(hand::see("UITask")) << "after the last claim, who taps on isn't led away";
}

TEST_F(TasksTest, AClaimNamesEverythingThatItPays) {
    localworld::did(player_, G_DEF::ETT_RaceDay, 3);
    localworld::did(player_, G_DEF::ETT_YgodDay, 3);
    for (const auto& [line, tip] : {std::pair{43, "获得奖励：技能点 × 30，荣誉 × 50"}, {45, "获得奖励：天赋点 × 20"}}) {
        open(Value::List{record(line, 1, Done)});
        hand::tap("GoToBtn");
        hand::wait(0.5);
        EXPECT_TRUE(hand::reads(tip)) << tip;
    }
}

TEST_F(TasksTest, AClaimWhoseAnswerGotLostIsPaidOnce) {
    localworld::did(player_, G_DEF::ETT_InstanceDay, 10);
    open();
    hand::tap("PagingBtn3");
    hand::wait(0.2);
    const int coins = PlayerM::getCoin();
    ASSERT_TRUE(play_.loseAnswerTo("GoToBtn"));
    EXPECT_EQ(PlayerM::getCoin(), coins + 5000);
    EXPECT_EQ(player_["Coin"].integer(), coins + 5000);
    hand::tap("PagingBtn3");
    hand::wait(0.2);
    EXPECT_NE(titles()[0], nameOf(kWalk, 1));
}

TEST_F(TasksTest, CoinsBoughtOverTheListFinishTheirTaskAtOnce) {
    open();
    hand::tap("PagingBtn3");
    ASSERT_TRUE(TaskM::getTaskTip()) << "another task waits already, so the server has no news of the dot";
    ASSERT_NE(titles()[0], nameOf(47, 1));
    hand::tap("CoinAdd");
    hand::wait(0.5);
    hand::tap("UIPopupWin/GoToBtn");
    hand::wait(0.5);
    EXPECT_EQ(titles()[0], nameOf(47, 1));
}

TEST_F(TasksTest, ARefusedClaimChangesNothing) {
    open(Value::List{record(kWalk, 1, Done)});
    play_.world.answers[msgid_P_RCV_TASK_ENC_REQ] = {{"ErrCode", errcode::task_not_complete},
                                                     {"TaskInfo", Value::list()}};
    hand::tap("GoToBtn");
    hand::wait(0.5);
    EXPECT_EQ(titles().size(), 1u);
    EXPECT_TRUE(hand::shows("GoToBtn"));
}

TEST_F(TasksTest, ATaskLeadsToItsPlaceAndTheCampaignLeadsBack) {
    open({record(kStages, 5, Open), record(kWalk, 1, Open)});
    hand::tap("GoToBtn");
    ASSERT_TRUE(hand::waitFor([] { return SceneM::isOpen("UIStrongholdMap"); }));
    hand::wait(1);
    EXPECT_FALSE(SceneM::isOpen<UITaskController>());
    EXPECT_EQ(GameM::getSceneStackNum(), 1);
    hand::tap("BackBtn");
    hand::wait(0.5);
    EXPECT_TRUE(SceneM::isOpen<UITaskController>());

    open(Value::List{record(kForge, 1, Open)});
    hand::tap("GoToBtn");
    hand::wait(1);
    EXPECT_TRUE(SceneM::isOpen("uiSmithy"));
    EXPECT_EQ(GameM::getSceneStackNum(), 0);
}

TEST_F(TasksTest, AFightOnTheWayLeadsBackToTheTabItWasChosenOn) {
    open({record(kWalk, 1, Done), record(kStages, 5, Open)});  // by itself the window would show the daily tasks
    hand::tap("PagingBtn1");
    hand::tap("GoToBtn");
    ASSERT_TRUE(hand::waitFor([] { return SceneM::isOpen("UIStrongholdMap"); }));
    Fought{.battleId = 12}.show(player_);
    NotificationCenter::postEvent(ExitCallBack{});
    ASSERT_TRUE(hand::waitFor([] { return !SceneM::isChanging() && hand::shows("UIStrongholdMap/BackBtn"); }));
    hand::wait(1);
    hand::tap("UIStrongholdMap/BackBtn");
    ASSERT_TRUE(hand::waitFor([] { return SceneM::isOpen<UITaskController>(); }));
    hand::wait(0.5);
    EXPECT_EQ(getComponent<UITaskController>(*hand::see("UITask"))->tab(), TaskM::MainTab);
}

TEST_F(TasksTest, APlayerWhoDoesNotReadIsPaidWhatTheServerPays) {
    for (const int event : {G_DEF::ETT_InstanceDay, G_DEF::ETT_BuyCoinDay, G_DEF::ETT_SkillUp})
        localworld::did(player_, event, 10);
    int claimed = 0;
    play_.servers.first.watch = [&claimed](int requestId, const Value&) {
        claimed += requestId == msgid_P_RCV_TASK_ENC_REQ;
    };
    BlindPlayer blind(player_);
    blind.visits({MenuM::eMenu_Task, UITaskController::kScreen.name, {}, {"GoToBtn", "TaskBtn", "PagingBtn3"}});
    EXPECT_EQ(blind.playUntil([&claimed] { return claimed > 2 ? "" : "claim three rewards"; }, 150), "");
}

TEST_F(TasksTest, TheDotFollowsWhatCanBeClaimedAndReloadsAnOpenWindow) {
    const auto dot = [] { return TaskM::getTaskTip(); };
    localworld::markPaid(player_, TaskM::getDB(kShare, 1));  // opening the window twice would finish it
    while (true) {                                           // a veteran has much to claim
        const Value tasks = localworld::tasksOf(player_);
        const auto done =
            std::ranges::find_if(tasks.items(), [](const Value& task) { return task["TState"].integer() == Done; });
        if (done == tasks.items().end()) break;
        localworld::markPaid(player_, TaskM::getDB((*done)["TLineID"].integer(), (*done)["TIdx"].integer()));
    }
    push(msgid_P_TASK_CHANGE_NTF, Value::object({}));
    EXPECT_FALSE(dot());
    open();
    EXPECT_TRUE(TaskM::getOpenTask());
    const Ref<Node> window(*SceneM::getCCSUI("UITask"));
    localworld::did(player_, G_DEF::ETT_BuyCoinDay);
    push(msgid_P_TASK_CHANGE_NTF, Value::object({}));
    hand::wait(0.5);
    EXPECT_TRUE(dot());
    EXPECT_TRUE(window) << "the player was taken out of it";
    hand::tap("PagingBtn3");
    EXPECT_EQ(titles()[0], nameOf(47, 1));
    hand::tap("GoToBtn");
    hand::wait(0.5);
    hand::wait(31);  // the server has looked at its dots, and leaves the window as it is
    EXPECT_EQ(hand::read("TaskType"), TaskM::setTaskTypeColor(G_DEF::DAILY_LINE).text);
    hand::tap("BackBtn");
    hand::wait(0.5);
    EXPECT_FALSE(dot());
    EXPECT_FALSE(TaskM::getOpenTask());
}
