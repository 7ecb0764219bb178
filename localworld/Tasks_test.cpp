#include "localworld/Tasks.h"

#include "base/Clock.h"
#include "db/DB.h"
#include "localworld/Handlers.h"
#include "localworld/Heroes.h"
#include "localworld/Mail.h"
#include "localworld/Neighbours.h"
#include "localworld/Recharge.h"
#include "localworld/Strongholds.h"
#include "messages/Constants.h"

#include <gtest/gtest.h>

#include <set>

using namespace localworld;

namespace {

Value claim(World& world, Player& player, int line) {
    const Value wish{{"TLineID", line}};
    return findHandler(msgid_P_RCV_TASK_ENC_REQ)({msgid_P_RCV_TASK_ENC_REQ, wish, world}, player);
}

const Value& taskOfKind(int kind, int event) {
    return DB::getTable("taskprop").find([&](const Value& row) {
        return row["TaskKind"].integer() == kind && row["TaskType"].integer() == event && row["Idx"].integer() == 1;
    });
}

}  // namespace

TEST(Tasks, OneIsPaidOnceWhenItsGoalIsReached) {
    World world;
    Player& player = world.addPlayer(1);
    player.set("Level", 50);
    for (const int kind : {G_DEF::SECONDARY_LINE, G_DEF::DAILY_LINE}) {
        SCOPED_TRACE(kind);
        const Value& task = taskOfKind(kind, G_DEF::ETT_SkillUp);
        const int line = task["LineID"].integer(), goal = task["FinishConditionParam1"].integer();
        ASSERT_GT(line, 0);
        const int doneBefore = player["Did5"].integer();
        if (doneBefore < goal) {
            EXPECT_EQ(claim(world, player, line)["ErrCode"].integer(), errcode::task_not_complete);
        }
        did(player, G_DEF::ETT_SkillUp, goal);
        EXPECT_EQ(taskState(player, task), TaskState::Finished);
        const Value paid = claim(world, player, line);
        EXPECT_EQ(paid["ErrCode"].integer(), 0);
        EXPECT_GT(paid["EncInfo"].size(), 0u);
        EXPECT_EQ(taskState(player, task), TaskState::Claimed);
        EXPECT_NE(claim(world, player, line)["ErrCode"].integer(), 0);
    }
    EXPECT_EQ(claim(world, player, 12345)["ErrCode"].integer(), errcode::task_not_exist);
}

TEST(Tasks, OneLeadsToTheTavernAsLongAsAHeroLacksAStar) {
    World world;
    Player& player = world.addPlayer(1);
    player.set("Level", 60);
    const auto leads = [&player] {
        const Value tasks = tasksOf(player);
        return std::ranges::any_of(tasks.items(), [](const Value& told) {
            const Value& row = DB::getTable("taskprop").find([&](const Value& one) {
                return one["LineID"] == told["TLineID"] && one["Idx"] == told["TIdx"];
            });
            return row["ModuleForward"].text() == "Bar";
        });
    };
    for (const Value& row : DB::getTable("heropubposprop")) {
        const int id = row["HeroID"].integer();
        player.heroes[id].id = id;
    }
    for (auto& [id, hero] : player.heroes) {
        EXPECT_TRUE(leads()) << "before hero " << id;
        hero.star = kMostStars;
        for (const Value& task : tasksOf(player).items())
            while (claim(world, player, task["TLineID"].integer())["ErrCode"].integer() == 0) {
            }
    }
    EXPECT_FALSE(leads());
}

TEST(Tasks, AMonthCardPaysEachDayAndTellsHowLongItRuns) {
    constexpr int kCard = 50, kDay = 86400;
    World world;
    Player& player = world.addPlayer(1);
    player.set("Level", 1);
    const auto expect = [&](TaskState state, const Value& days) {
        const Value tasks = tasksOf(player);
        const auto task =
            std::ranges::find_if(tasks.items(), [](const Value& told) { return told["TLineID"].integer() == kCard; });
        ASSERT_NE(task, tasks.items().end());
        EXPECT_EQ((*task)["TState"].integer(), static_cast<int>(state));
        EXPECT_EQ((*task)["LastNum"], days);
    };
    timing::turn(0);
    expect(TaskState::Accepted, 0);
    credit(player, *findProduct("BuyMonthCard"));
    for (const int days : {30, 1}) {
        SCOPED_TRACE(days);
        timing::turn((30 - days) * kDay);
        expect(TaskState::Finished, days);
        EXPECT_EQ(claim(world, player, kCard)["ErrCode"].integer(), 0);
        expect(TaskState::Claimed, days);
        EXPECT_NE(claim(world, player, kCard)["ErrCode"].integer(), 0);
    }
    timing::turn(2 * kDay);
    expect(TaskState::Accepted, Value());
    timing::follow();
}

TEST(Tasks, EachStrongholdButTheFirstIsPaid) {
    constexpr int kStrongholds = 1;
    World world;
    Player& player = world.addPlayer(1);
    player.set("Level", 50);
    for (int idx = 1; idx <= 3; ++idx) win(player, DB::getTable("instanceprop").find("Idx", idx), 1);
    for (int idx = 2; idx <= 3; ++idx) {
        EXPECT_EQ(tasksOf(player)[0]["TIdx"].integer(), idx);
        EXPECT_EQ(claim(world, player, kStrongholds)["ErrCode"].integer(), 0);
    }
    EXPECT_EQ(claim(world, player, kStrongholds)["ErrCode"].integer(), errcode::task_not_complete);
}

TEST(Tasks, AShareCountsWhenThePlayerComesBackFromIt) {
    World world;
    Player& player = world.addPlayer(1);
    player.set("Level", 10);
    const auto ask = [&] {
        const Value nothing = Value::object({});
        findHandler(msgid_P_OPTASK_REQ)({msgid_P_OPTASK_REQ, nothing, world}, player);
        return taskState(player, taskOfKind(G_DEF::DAILY_LINE, 49));
    };
    EXPECT_EQ(ask(), TaskState::Accepted);
    EXPECT_EQ(ask(), TaskState::Finished);
}

TEST(Tasks, DailyOnesBeginAnewEachMorning) {
    World world;
    Player& player = world.addPlayer(1);
    player.set("Level", 50);
    const Value& task = taskOfKind(G_DEF::DAILY_LINE, G_DEF::ETT_BuyCoinDay);
    timing::turn(0);
    for (int day = 1; day <= 7; ++day) {
        SCOPED_TRACE(day);
        EXPECT_EQ(taskState(player, task), TaskState::Accepted);
        did(player, G_DEF::ETT_BuyCoinDay);
        EXPECT_EQ(claim(world, player, task["LineID"].integer())["ErrCode"].integer(), 0);
        EXPECT_EQ(taskState(player, task), TaskState::Claimed);
        timing::turn(86400);
    }
    timing::follow();
}

TEST(Mail, TheBoxHoldsTheNewestLettersAndLosesNoPrize) {
    World world;
    Player player(1, 1);
    for (int i = 0; i <= G_DEF::MAX_MAIL_NUM; ++i)
        sendMail(player, {.title = std::to_string(i), .content = "", .from = ""});
    sendMail(player,
             {.title = "Prize", .content = "You did well.", .from = "The arena", .rewards = {{Kind::Coin, 500}}});
    const auto box = [&player]() -> const Value& { return player["MailLst"]; };
    ASSERT_EQ(static_cast<int>(box().size()), G_DEF::MAX_MAIL_NUM);
    EXPECT_EQ(box()[0]["MailTitle"].text(), "Prize");
    EXPECT_EQ(box()[0]["EncResID1Param1"].integer(), 500);
    EXPECT_EQ(box()[0]["FileFlag"].integer(), 1);
    EXPECT_EQ(box()[box().size() - 1]["MailTitle"].text(), "2");

    // Letters without a prize make room. When there are none left, the new ones wait until he has taken a prize.
    const auto send = [&](int number) {
        sendMail(player, {.title = std::to_string(number), .content = "", .from = "", .rewards = {{Kind::Coin, 1}}});
    };
    for (int number = 2; number <= G_DEF::MAX_MAIL_NUM + 2; ++number) send(number);
    EXPECT_EQ(static_cast<int>(box().size()), G_DEF::MAX_MAIL_NUM);
    EXPECT_EQ(box()[box().size() - 1]["MailTitle"].text(), "Prize");
    EXPECT_EQ(box()[0]["MailTitle"].text(), std::to_string(G_DEF::MAX_MAIL_NUM));
    for (const int next : {1, 2}) {
        const Value oldest{{"Idx", box()[box().size() - 1]["Idx"]}};
        findHandler(msgid_P_GETMAILFILE_REQ)({msgid_P_GETMAILFILE_REQ, oldest, world}, player);
        EXPECT_EQ(box()[0]["MailTitle"].text(), std::to_string(G_DEF::MAX_MAIL_NUM + next));
    }
    EXPECT_EQ(static_cast<int>(box().size()), G_DEF::MAX_MAIL_NUM);
}

TEST(Neighbours, ThereAreAThousandDifferentPeople) {
    for (const char* language : {"CN", "EN"}) {
        World world;
        world.language = language;
        std::set<std::string> names;
        int before = 1 << 30;
        for (const Neighbour& one : neighbours(world)) {
            EXPECT_FALSE(one.name.empty());
            EXPECT_TRUE(names.insert(one.name).second) << one.name;
            EXPECT_GT(one.captain, 0);
            EXPECT_GT(one.power, 0);
            EXPECT_LE(one.power, before * 1.1) << "rank " << one.rank;
            before = std::min(before, one.power);
            std::set<int> heroes;
            for (const Fighter& fighter : one.team().fighters)
                EXPECT_TRUE(heroes.insert(modelOf(fighter.kind)).second) << "rank " << one.rank << " has one twice";
        }
        EXPECT_EQ(names.size(), 1000u);
        EXPECT_EQ(findNeighbour(world, neighbours(world)[7].id)->team().player, neighbours(world)[7].id);
    }
}
