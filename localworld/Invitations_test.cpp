#include "localworld/Invitations.h"

#include "localworld/Entry.h"
#include "localworld/Handlers.h"
#include "localworld/Neighbours.h"
#include "localworld/Tasks.h"
#include "localworld/Vip.h"

#include <gtest/gtest.h>

using namespace localworld;

namespace {

class Invitations : public testing::Test {
protected:
    Value ask(Player& who, int request, const Value& wish = Value::object({})) {
        return findHandler(request)({request, wish, world}, who);
    }
    int enter(Player& who, const std::string& code) {
        return ask(who, msgid_P_INPUTINVITATIONCODE_REQ, {{"InvitationCode", code}})["ErrCode"].integer();
    }
    Player& newPlayer() { return createPlayer(world, ++accounts, 7, 6); }

    World world;
    int accounts = 0;
    Player &elder = newPlayer(), &player = newPlayer(), &younger = newPlayer();
};

}  // namespace

TEST_F(Invitations, EverybodyNamesOneWhoWasHereBefore) {
    EXPECT_EQ(enter(player, "nobody"), errcode::Activity_Activation_code_Err);
    EXPECT_EQ(enter(player, ""), errcode::Activity_Activation_code_Err);
    EXPECT_EQ(enter(player, invitationCode(player.id)), errcode::Activity_Activation_self_Err);
    EXPECT_EQ(enter(player, invitationCode(younger.id)), errcode::Activity_Activation_Time_Err);
    EXPECT_EQ(enter(player, " " + invitationCode(elder.id)), 0);
    EXPECT_EQ(enter(player, invitationCode(elder.id)), errcode::Activity_beActivationed);
    EXPECT_EQ(enter(elder, invitationCode(neighbours(world).front().id)), 0);

    ASSERT_EQ(invitedBy(world, elder).size(), 1u);
    EXPECT_EQ(invitedBy(world, elder)[0].name, player["DispName"].text());
    EXPECT_TRUE(invitedBy(world, player).empty());
}

TEST_F(Invitations, TasksFollowWhatTheNewcomersReach) {
    const auto states = [&] {
        std::vector<int> all;
        for (const Value& task : ask(elder, msgid_P_OPINVITATIONTASK_REQ)["TaskInfo"].items())
            all.push_back(task["TState"].integer());
        return all;
    };
    enum { Accepted = 1, Finished };
    EXPECT_EQ(states(), (std::vector<int>{Accepted, Accepted, Accepted}));
    enter(player, invitationCode(elder.id));
    EXPECT_EQ(states(), (std::vector<int>{Finished, Accepted, Accepted}));
    player.set("Level", 50);
    countPayment(player, 1000);
    EXPECT_EQ(states(), (std::vector<int>{Finished, Finished, Finished}));

    for (const Value& task : ask(elder, msgid_P_OPINVITATIONTASK_REQ)["TaskInfo"].items())
        EXPECT_EQ(ask(elder, msgid_P_RCV_TASK_ENC_REQ, {{"TLineID", task["TLineID"]}})["ErrCode"].integer(), 0);
    EXPECT_EQ(states(), (std::vector<int>{Accepted, Accepted, Accepted}));  // now for a second newcomer
}
