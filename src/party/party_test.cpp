#include "battle/BattleM.h"
#include "localworld/Parties.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "party/TeamM.h"
#include "party/UITeamController.h"
#include "player/PlayerM.h"
#include "tests/Playground.h"

#include <gtest/gtest.h>

#include <map>

namespace {

/// Lets the server send what it has to tell the player.
void hearNews() {
    NetController::sendMsg(msgid_P_LOAD_REQ, Value::object({}), false);
    hand::wait(0.5);
}

void dragTo(const char* tag, const char* place) {
    hand::drag(hand::see(tag)->worldPosition(), hand::see(place)->worldPosition());
    hand::wait(0.3);
}

}  // namespace

TEST(Party, AnInvitedPlayerFindsAPartyOrLeadsOneOfHisOwn) {
    Playground play({}, "EN");
    localworld::Player& player = play.enterAsVeteran(40);
    localworld::inviteToParty(play.world, player, localworld::PartyGoal::Stronghold, 12);
    hearNews();
    EXPECT_TRUE(hand::reads("Liora invites you to a party in stage 2-2. Will you come?"));
    hand::tap("Button_Confirm");
    ASSERT_TRUE(hand::waitFor([] { return SceneM::isOpen<UITeamController>(); }));
    EXPECT_EQ(hand::read("Label_LevelNum"), "Stage 12");
    EXPECT_EQ(hand::read("Label_CurTeamName"), "Soup");
    EXPECT_TRUE(hand::see("Seated3"));

    hand::tap("Button_Quit");
    hand::wait(0.3);
    EXPECT_FALSE(TeamM::haveTeam());
    const TeamM::PlayerId leader = TeamM::getTeamList().back().leaderID;
    for (const int seat : {2, 3}) {  // the first answer may have got lost
        NetController::sendMsg(msgid_P_JOIN_TEAM_REQ, {{"LeaderID", leader}, {"Pos", seat}});
        hand::wait(0.3);
    }
    EXPECT_EQ(TeamM::getTeam(leader)->memberList.size(), 2u) << "he sits there once";
    hand::tap("Button_Quit");
    hand::wait(0.3);
    hand::tap("Button_Create");  // nothing happens without a name
    hand::wait(0.3);
    EXPECT_FALSE(TeamM::haveTeam());
    hand::type("InputPanel", "Kiln and more");
    hand::tap("Button_Create");
    hand::wait(0.3);
    ASSERT_TRUE(TeamM::isLeader());
    EXPECT_EQ(hand::read("Label_CurTeamName"), "Kiln");

    dragTo("Tag1", "ImageView_TeamBg");
    dragTo("Tag2", "ImageView_TeamBg");
    dragTo("Tag3", "ImageView_TeamBg");  // the party is full
    ASSERT_EQ(TeamM::getTeam(TeamM::myId())->memberList.size(), 3u);
    dragTo("Seated2", "ImageView_Pos3");
    EXPECT_EQ(hand::read("Seated3/Label_Name"), "Old Pim");
    EXPECT_EQ(hand::read("Seated2/Label_Name"), "Juniper");
    dragTo("Seated1", "ImageView_HallBg");  // nobody removes himself
    dragTo("Seated2", "ImageView_HallBg");
    EXPECT_TRUE(hand::see("Seated1"));
    EXPECT_FALSE(hand::see("Seated2"));
    hand::tap("Button_Disband");
    hand::wait(0.3);
    EXPECT_FALSE(TeamM::haveTeam());

    hand::tap("Button_Close");
    localworld::inviteToParty(play.world, player, localworld::PartyGoal::Tower);
    hearNews();
    EXPECT_FALSE(hand::reads("invites you"));  // whoever has left the hall isn't asked again
    EXPECT_TRUE(hand::tap("ImageView_Menu"));  // and nothing waits for a reply
}

TEST(Party, ItsLeaderTakesItIntoAFight) {
    Playground play({}, "EN");
    localworld::Player& player = play.enterAsVeteran(40);
    localworld::inviteToParty(play.world, player, localworld::PartyGoal::Stronghold, 12);
    hearNews();
    hand::tap("Button_Confirm");
    ASSERT_TRUE(hand::waitFor([] { return TeamM::haveTeam(); }));
    hand::tap("Button_Quit");
    hand::wait(0.3);
    hand::type("InputPanel", "Kiln");
    hand::tap("Button_Create");
    hand::wait(0.3);
    hand::tap("Button_Battle");
    ASSERT_TRUE(hand::waitFor([] { return hand::see("PassBtn") != nullptr; }, 20));
    EXPECT_EQ(BattleM::getBattleType(), BattleM::TYPE_TEAM_INSTANCE);
    hand::tap("PassBtn");
    ASSERT_TRUE(hand::waitFor([] { return hand::shows("BackBtn"); }, 20));
    hand::tap("BackBtn");
    EXPECT_TRUE(hand::waitFor([] { return hand::see("UIMainMenu") && !SceneM::isChanging(); }, 20));
}

TEST(Party, TheCaptainsOfTheOthersFightBesideThePlayersHeroes) {
    Playground play;
    localworld::Player& player = play.enterAsVeteran(20);
    play.world.isLively = true;  // so that its leader sets out
    localworld::inviteToParty(play.world, player, localworld::PartyGoal::Stronghold, 12);
    hearNews();
    hand::tap("Button_Confirm");
    ASSERT_TRUE(hand::waitFor([] { return hand::see("PassBtn") != nullptr; }, 20));
    std::map<int, int> levels;  // by the heroes' ids
    for (const Value& hero : BattleM::reply()["BattleIf"][0]["MyInfo"]["ObjInfo"].items())
        levels[hero["KindID"].integer()] = hero["Level"].integer();
    EXPECT_EQ(levels.size(), 6u);
    EXPECT_EQ(levels[7], 42);
    EXPECT_EQ(levels[13], 43);
}

/// The server seats him, but he never comes to the hall.
TEST(Party, AFightThatNobodyShowsIsPaidToo) {
    Playground play;
    localworld::Player& player = play.enterAsVeteran(40);
    const int coins = PlayerM::getCoin();
    play.world.isLively = true;  // so that its leader sets out
    localworld::inviteToParty(play.world, player, localworld::PartyGoal::Stronghold, 12);
    hearNews();
    EXPECT_TRUE(play.loseAnswerTo("Button_Confirm"));
    hand::wait(10);
    EXPECT_GT(PlayerM::getCoin(), coins);
    EXPECT_EQ(PlayerM::getCoin(), player["Coin"].integer());
}

TEST(Party, WhoIsRemovedIsToldSo) {
    Playground play({}, "EN");
    localworld::Player& player = play.enterAsVeteran(40);
    localworld::inviteToParty(play.world, player, localworld::PartyGoal::Tower);
    hearNews();
    hand::tap("Button_Confirm");
    ASSERT_TRUE(hand::waitFor([] { return TeamM::haveTeam(); }));
    const Value without{{"TName", "Soup"}, {"LeaderID", TeamM::getLeaderID()}, {"TeamIf", Value::list()}};
    player.tell(msgid_P_TEAM_CHANGE_NTF, {{"CInfo", Value::list({without})}});
    hearNews();
    EXPECT_FALSE(TeamM::haveTeam());
    EXPECT_TRUE(hand::reads("The leader has removed you from the party."));
}
