#include "activity/DMActInvitation.h"
#include "activity/InvitationPanels.h"
#include "activity/tests/Centre.h"
#include "engine/Device.h"
#include "localworld/Invitations.h"
#include "localworld/Neighbours.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "player/PlayerM.h"
#include "uikit/MarkM.h"

#include <gtest/gtest.h>

namespace {

constexpr std::size_t kBeginners = 900;  // whoever stands so low hasn't reached what the tasks ask of guests

class Invitation : public testing::Test {
protected:
    void bring(int guests) {
        Value ids = Value::list();
        for (int i = 0; i < guests; ++i)
            ids.push(localworld::neighbours(play.world)[kBeginners + static_cast<std::size_t>(i)].id);
        player.set("Invited", ids);
    }
    static bool barShows() { return hand::shows("UIActivitySystem/BackBtn"); }
    static int panels() {
        return SceneM::isOpen<actInCode>() + SceneM::isOpen<actFriendCode>() + SceneM::isOpen<actInvited>();
    }

    Playground play;
    localworld::Player& player = play.enterAsVeteran(40);
};

Value task(int line, int idx, int state) {
    return {{"TLineID", line}, {"TIdx", idx}, {"TState", state}, {"TCond", {{"Num", 1}}}};
}

}  // namespace

TEST_F(Invitation, ClaimableTasksStandFirstAndClaimedOnesAreLeftOut) {
    enum { Accepted = 1, Finished, Claimed };
    const Value::List told{task(73, 2, Finished), task(71, 1, Accepted), task(72, 1, Finished),  task(73, 1, Finished),
                           task(72, 2, Claimed),  task(72, 3, 0),        task(9999, 1, Finished)};
    play.world.answers[msgid_P_OPINVITATIONTASK_REQ] = {{"ErrCode", 0}, {"TaskNum", 99}, {"TaskInfo", Value(told)}};
    centre::open("Invitation");
    std::vector<std::pair<int, int>> shown;
    for (const Task& one : DMActInvitation::getTasks()) shown.emplace_back(one.TLineID, one.TIdx);
    EXPECT_EQ(shown, (std::vector<std::pair<int, int>>{{72, 1}, {73, 1}, {73, 2}, {71, 1}}));

    play.world.answers[msgid_P_OPINVITATIONTASK_REQ] = {{"ErrCode", errcode::server_busy}};
    DMActInvitation::requestTasks();
    hand::wait(0.3);
    EXPECT_EQ(DMActInvitation::getTasks().size(), 4u);

    play.world.answers[msgid_P_OPINVITATIONTASK_REQ] = {{"ErrCode", 0}, {"TaskNum", 0}};
    DMActInvitation::requestTasks();
    hand::wait(0.3);
    EXPECT_TRUE(hand::shows("AllDone"));
}

TEST_F(Invitation, ATaskIsPaidOnceAndARefusalLeavesIt) {
    bring(1);
    centre::open("Invitation");
    const Node& flag = *hand::see("FlagInvitation");
    EXPECT_TRUE(MarkM::hasShowExclamation(flag));
    const int before = PlayerM::getGold();

    play.world.answers[msgid_P_RCV_TASK_ENC_REQ] = {{"ErrCode", errcode::server_busy}};
    hand::tap("Button_geted");
    hand::wait(0.5);
    EXPECT_FALSE(hand::shows("Reward_Panel"));
    play.world.answers.clear();

    ASSERT_TRUE(hand::tap("Button_geted"));
    hand::wait(0.5);
    EXPECT_TRUE(hand::shows("Reward_Panel"));
    centre::closeReward();
    EXPECT_EQ(PlayerM::getGold(), before + 100);
    EXPECT_EQ(player["Gold"].integer(), before + 100);
    EXPECT_FALSE(hand::shows("Button_geted"));  // the next task asks for a second guest
    EXPECT_FALSE(MarkM::hasShowExclamation(flag));
}

TEST_F(Invitation, TheOwnCodeIsCopiedAndAnothersAccepted) {
    centre::open("Invitation");
    hand::tap("Button_invitation");
    hand::wait(0.5);
    EXPECT_FALSE(barShows());
    hand::tap("Button_copy");
    EXPECT_EQ(device::clipboard(), localworld::invitationCode(player.id));
    EXPECT_TRUE(barShows());

    const localworld::Neighbour& inviter = localworld::neighbours(play.world).front();
    hand::tap("Button_incode");
    EXPECT_FALSE(hand::see("Button_OK")->enabled());
    hand::type("InCode", localworld::invitationCode(inviter.id));
    hand::tap("Button_OK");
    hand::wait(1);
    EXPECT_TRUE(hand::reads(inviter.name));
}

TEST_F(Invitation, ATapBesideAPanelClosesItButNotOneOnItsRibbon) {
    centre::open("Invitation");
    for (const auto& [button, ribbon] :
         {std::pair{"Button_incode", "Label_InCodeTitle"}, {"Button_invitation", "Label_copyTitle"}}) {
        hand::tap(button);
        hand::wait(0.5);
        const Vec2 title = hand::see(ribbon)->worldPosition();
        for (const float up : {0.0f, 20.0f}) hand::tap(title + Vec2{0, up});
        EXPECT_EQ(panels(), 1) << button;
        hand::tap(title + Vec2{0, 60});
        EXPECT_EQ(panels(), 0) << button;
    }
}

/// He may have left the game for a moment to copy the code.
TEST_F(Invitation, ACodeThatIsBeingTypedOutlastsTheConnection) {
    centre::open("Invitation");
    hand::tap("Button_incode");
    hand::type("InCode", "ABC");
    play.servers.first.cutAll();
    hand::wait(4);
    ASSERT_TRUE(hand::waitFor([] { return touches::enabled() && !SceneM::isNetLayerOpen(); }));
    EXPECT_EQ(hand::read("InCode"), "ABC");
    EXPECT_FALSE(barShows());
    hand::tap("Button_Cancel");
    EXPECT_EQ(panels(), 0);
    EXPECT_TRUE(barShows());
}

TEST_F(Invitation, OnePanelAtATimeAndTheBarComesBack) {
    bring(3);
    centre::open("Invitation");
    for (const auto center : {Playground::Center::CantBeReached, Playground::Center::SaysNonsense}) {
        play.center = center;
        hand::tap("Button_invitationed");
        hand::wait(1);
        EXPECT_EQ(panels(), 0);
        EXPECT_TRUE(barShows());
    }
    play.center = Playground::Center::Answers;
    hand::tap("Button_incode");
    NotificationCenter::postEvent(OpenInvitaionedList{});  // a late answer
    EXPECT_EQ(panels(), 1);
    hand::tap("Button_Cancel");
    hand::tap("Button_invitationed");
    hand::wait(1);
    EXPECT_EQ(hand::read("Panel_item#1/Label_heroname"), localworld::neighbours(play.world)[kBeginners].name);
    EXPECT_EQ(DMActInvitation::getInvited().size(), 3u);
    hand::tap("Button_Close");
    hand::tap("FlagLevelUp");
    hand::wait(1);
    NotificationCenter::postEvent(OpenInvitaionedList{});
    EXPECT_EQ(panels(), 0);
    centre::open("Invitation");
    hand::tap("Button_incode");
    EXPECT_EQ(panels(), 1);
    SceneM::close<ActivityMainController>();
    EXPECT_EQ(panels(), 0);
}
