#include "localworld/Mail.h"
#include "localworld/People.h"
#include "menu/MenuM.h"
#include "messages/MsgID.h"
#include "player/PlayerM.h"
#include "social/ChatM.h"
#include "social/Conversations.h"
#include "social/EmailM.h"
#include "social/FriendM.h"
#include "tests/Playground.h"

#include <gtest/gtest.h>

namespace {

class SocialTest : public testing::Test {
protected:
    /// Sends a message to the client as if the server had said it.
    void say(int messageId, const char* json) {
        player_->tell(messageId, *Value::parse(json));
        hand::wait(0.1);
    }
    static std::string talkWith(PlayerId partner) {
        std::string all;
        if (const Friend* talk = FriendM::GetChatListById(partner))
            for (const PrivateMsg& message : talk->chatLog) all += message.content + " ";
        return all;
    }

    Playground play_;
    localworld::Player* player_ = nullptr;
};

PrivateMsg heard(const char* content, const char* time) {
    return {.content = content, .sendTime = time};
}

}  // namespace

TEST_F(SocialTest, EachNewLineOfTheChatIsTakenOnceInWhateverOrderTheyCome) {
    player_ = &play_.enterAsVeteran(20);
    say(msgid_P_GETCHATLIST_ACK, R"({"ErrCode": 0, "ChatLst": [{"ChatSN": 5, "PlayerID": 7, "Content": "a\nb"}]})");
    say(msgid_P_GETCHATLIST_ACK, R"({"ErrCode": 0, "ChatLst": [{"ChatSN": 9}, {"ChatSN": 5}, {"ChatSN": 7}, {"ChatSN": 7}]})");
    std::string serials;
    for (const ChatRecord& record : ChatM::getRecord(ChatM::kWorld)) serials += std::to_string(record.chatSN) + " ";
    EXPECT_EQ(serials, "5 9 7 ");
    EXPECT_EQ(ChatM::getRecord(ChatM::kWorld)[0].content, "a b");
    EXPECT_EQ(ChatM::getRecord(ChatM::kWorld)[0].playerName, "7");
}

TEST(Conversations, AMessageThatIsToldAgainStandsThereOnce) {
    const Friend partner{.playerID = 7};
    Conversations talks;
    talks.add(partner, heard("hello", "1"));
    talks.holdAll(partner, {heard("hello", "1"), heard("ok", "2"), heard("ok", "2")});
    EXPECT_TRUE(talks.merge(7));
    EXPECT_EQ(talks.find(7)->chatLog.size(), 3u);

    Conversations later;
    ASSERT_TRUE(later.read(talks.write()));
    later.holdAll(partner, {heard("ok", "2")});
    EXPECT_FALSE(later.merge(7));
    EXPECT_EQ(later.find(7)->chatLog, talks.find(7)->chatLog);
    const std::string file = talks.write();
    EXPECT_FALSE(later.read(file.substr(0, file.size() / 2)));
    EXPECT_EQ(later.find(7)->chatLog.size(), 3u);
}

TEST_F(SocialTest, MessagesWaitForTheListsAndThoseOfStrangersGoThen) {
    player_ = &play_.enter();
    play_.world.answers[msgid_P_OPEN_SOC_TAB_REQ] =
        *Value::parse(R"({"ErrCode": 0, "Friends": {"PlayerLst": [{"PlayerID": 7}, {"PlayerID": 7}, {}]}})");
    say(msgid_P_PRIV_MSG_NTF, R"({"PlayerID": 7, "PrivMsg": {"Content": "friend"}})");
    say(msgid_P_PRIV_MSG_NTF, R"({"PlayerID": 8, "PrivMsg": {"Content": "stranger"}})");
    MenuM::clickMenu(MenuM::eMenu_Soc);
    hand::wait(1);
    ASSERT_EQ(FriendM::getFriends().size(), 1u);
    EXPECT_TRUE(FriendM::getFriends()[0].isShowGreen);
    EXPECT_FALSE(FriendM::GetChatListById(8));
    hand::tap("Entry#1");
    hand::wait(1);
    EXPECT_EQ(talkWith(7), "friend ");
    EXPECT_FALSE(FriendM::getFriends()[0].isShowGreen);
}

TEST_F(SocialTest, ALetterGoesWhenItsContentIsTaken) {
    player_ = &play_.enter({{"Coin", 50}});
    localworld::sendMail(*player_, {.title = "Prize", .content = "", .from = "", .rewards = {{localworld::Kind::Coin, 30}}});
    hand::tap("Mail");
    hand::wait(1);
    hand::tap("Panel_Item#1");
    hand::wait(1);
    hand::tap("Button_Get");
    hand::wait(1);
    EXPECT_EQ(PlayerM::getCoin(), 80);
    EXPECT_TRUE(EmailM::getMails(EmailM::System).empty());
    EXPECT_EQ((*player_)["MailLst"].size(), 0u);
}
