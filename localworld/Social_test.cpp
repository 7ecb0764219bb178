#include "base/Clock.h"
#include "db/DB.h"
#include "localworld/Handlers.h"
#include "localworld/Letters.h"
#include "localworld/Mail.h"
#include "localworld/People.h"
#include "localworld/Rewards.h"

#include <gtest/gtest.h>

#include <set>

using namespace localworld;

namespace {

/// Three players of one server.
class SocialWorldTest : public testing::Test {
protected:
    SocialWorldTest() {
        timing::turn(0);
        for (Player* player : {&mira_, &otto_, &ben_}) {
            player->set("DispName", "P" + std::to_string(player->id));
            player->set("Level", 30);
        }
    }
    ~SocialWorldTest() override { timing::follow(); }

    Value reply(Player& player, int requestId, const Value& request) {
        const Request asked{requestId, request, world_};
        Value answer = findHandler(requestId)(asked, player);
        goOnAfter(asked, player);
        return answer;
    }
    int ask(Player& player, int requestId, const Value& request) {
        return reply(player, requestId, request)["ErrCode"].integer();
    }
    int about(Player& player, int requestId, const Player& other) {
        return ask(player, requestId, {{"PlayerID", other.id}, {"ProcOpt", 1}});
    }

    World world_;
    Player &mira_ = world_.addPlayer(1), &otto_ = world_.addPlayer(2), &ben_ = world_.addPlayer(3);
};

}  // namespace

TEST_F(SocialWorldTest, TheChatTakesOnlyWhatMayBeSaid) {
    const struct {
        int level;
        std::string content;
        int code;
    } cases[] = {{17, "Hello", errcode::say_level_not_enough},
                 {18, "", errcode::say_null},
                 {18, std::string(5000, 'a'), errcode::say_too_long},
                 {18, "I am the " + DB::getTable("wordfilter")[1]["words"].text(), errcode::sensitive_words_err},
                 {18, "Hello", 0},
                 {18, "Hello again", errcode::say_too_fast}};
    for (const auto& [level, content, code] : cases) {
        mira_.set("Level", level);
        EXPECT_EQ(ask(mira_, msgid_P_CHAT_REQ, {{"Content", content}}), code) << level << content.substr(0, 20);
    }
    timing::turn(11);
    EXPECT_EQ(ask(mira_, msgid_P_CHAT_REQ, {{"Content", "Hello again"}}), 0);
}

TEST_F(SocialWorldTest, OnlyThoseChatWhoseLevelLetsThem) {
    std::set<std::string> speakers;
    for (int minute = 0; minute < 30; ++minute) {
        timing::turn(60);
        for (const Value& line : reply(mira_, msgid_P_GETCHATLIST_REQ, {{"CurrMaxSN", 0}})["ChatLst"].items()) {
            speakers.insert(line["DispName"].text());
            EXPECT_GE(line["Level"].integer(), 18) << line["DispName"].text();
        }
    }
    EXPECT_GT(speakers.size(), 100u);
}

TEST_F(SocialWorldTest, FriendsGiveEachOtherStaminaOnceADay) {
    EXPECT_EQ(about(mira_, msgid_P_PRESENTPHY_REQ, otto_), errcode::friend_not_exist);
    EXPECT_EQ(about(mira_, msgid_P_SEND_FRIEND_APPLY_REQ, otto_), 0);
    EXPECT_EQ(about(mira_, msgid_P_PRESENTPHY_REQ, otto_), 0);
    EXPECT_EQ(about(mira_, msgid_P_PRESENTPHY_REQ, otto_), errcode::friend_phy_have_send);
    ASSERT_EQ(otto_["MailLst"].size(), 1u);
    EXPECT_EQ(otto_["MailLst"][0]["MailType"].integer(), 1);

    const int before = otto_.stamina();
    const Value letter{{"Idx", otto_["MailLst"][0]["Idx"]}};
    EXPECT_EQ(ask(otto_, msgid_P_GETMAILFILE_REQ, letter), 0);
    EXPECT_EQ(ask(otto_, msgid_P_GETMAILFILE_REQ, letter), errcode::mail_not_exist);
    EXPECT_EQ(otto_.stamina(), before + DB::getTable("commonprop")[1]["PresentPhyOnceNum"].integer());
    timing::turn(86400);
    EXPECT_EQ(about(mira_, msgid_P_PRESENTPHY_REQ, otto_), 0);
}

TEST_F(SocialWorldTest, WhoDeletesAFriendLeavesTheOthersListsToo) {
    about(mira_, msgid_P_SEND_FRIEND_APPLY_REQ, otto_);
    about(mira_, msgid_P_SEND_FRIEND_APPLY_REQ, ben_);
    EXPECT_EQ(about(otto_, msgid_P_PROC_FRIEND_APPLY_REQ, mira_), 0);
    for (Player* other : {&otto_, &ben_}) {
        EXPECT_EQ(about(mira_, msgid_P_DEL_FRIEND_REQ, *other), 0);
        EXPECT_EQ(relationTo(*other, mira_.id), Relation::Stranger);
        EXPECT_EQ(relationTo(mira_, other->id), Relation::Stranger);
    }
    EXPECT_EQ(about(mira_, msgid_P_DEL_FRIEND_REQ, otto_), errcode::friend_not_exist);
}

TEST_F(SocialWorldTest, NothingWaitsToBeReadFromSomebodyWhoHasParted) {
    const auto senders = [this] {
        return reply(otto_, msgid_P_GET_OFLMSG_LST_REQ, {{"Ext", 0}})["PlayerNum"].integer();
    };
    const auto write = [this] {
        return ask(mira_, msgid_P_SEND_PRIV_MSG_REQ, {{"PlayerID", otto_.id}, {"Content", "Hi"}});
    };
    about(mira_, msgid_P_SEND_FRIEND_APPLY_REQ, otto_);
    EXPECT_EQ(write(), 0);
    EXPECT_EQ(senders(), 1);
    ask(otto_, msgid_P_PROC_FRIEND_APPLY_REQ, {{"PlayerID", mira_.id}, {"ProcOpt", 2}});
    EXPECT_EQ(write(), errcode::friend_not_exist);
    EXPECT_EQ(senders(), 0);
}

TEST_F(SocialWorldTest, MaintenanceIsMadeUpForOnceADay) {
    apologizeForMaintenance(world_);
    apologizeForMaintenance(world_);
    EXPECT_EQ(mira_["MailLst"].size(), 1u);
    EXPECT_EQ(mira_["MailLst"][0]["FileFlag"].integer(), 1);
    timing::turn(86400);
    apologizeForMaintenance(world_);
    EXPECT_EQ(mira_["MailLst"].size(), 2u);
}
