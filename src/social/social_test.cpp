#include "engine/Button.h"
#include "engine/ListView.h"
#include "engine/Touch.h"
#include "framework/functions.h"
#include "localworld/ArenaLadder.h"
#include "localworld/Entry.h"
#include "localworld/Handlers.h"
#include "localworld/Lineups.h"
#include "localworld/Mail.h"
#include "localworld/NeighbourDeeds.h"
#include "localworld/Offers.h"
#include "localworld/People.h"
#include "menu/MenuM.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "social/ChatM.h"
#include "social/CompenstateM.h"
#include "social/Conversations.h"
#include "social/EmailM.h"
#include "social/FriendM.h"
#include "social/SocialityController.h"
#include "social/SocialityM.h"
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
    /// Somebody else who plays on the same server. He isn't in the game, but `ask` acts for him.
    localworld::Player& somebody(const char* name) {
        localworld::Player& other = localworld::createPlayer(play_.world, ++accounts_, 7, 0);
        other.set("DispName", name);
        other.set("Zone", player_->zone());
        return other;
    }
    int ask(localworld::Player& player, int requestId, const Value& request) {
        const int code =
            localworld::findHandler(requestId)({requestId, request, play_.world}, player)["ErrCode"].integer();
        hand::wait(0.5);
        return code;
    }
    static void enterCircle() {
        SceneM::run("socialityScene");
        ASSERT_TRUE(hand::waitFor([] { return SceneM::isOpen("UISocialityTab"); }));
        hand::wait(2);
    }
    static std::string friends() {
        std::string names;
        for (const Friend& one : FriendM::getFriends()) names += one.dispname + " ";
        return names;
    }
    static std::string talkWith(PlayerId partner) {
        std::string all;
        if (const Friend* talk = FriendM::GetChatListById(partner))
            for (const PrivateMsg& message : talk->chatLog) all += message.content + " ";
        return all;
    }

    Playground play_;
    localworld::Player* player_ = nullptr;
    int accounts_ = 1000;
};

PrivateMsg heard(const char* content, const char* time) {
    return {.content = content, .sendTime = time};
}

}  // namespace

TEST_F(SocialTest, EachNewLineOfTheChatIsTakenOnceInWhateverOrderTheyCome) {
    player_ = &play_.enterAsVeteran(20);
    say(msgid_P_GETCHATLIST_ACK, R"({"ErrCode": 0, "ChatLst": [{"ChatSN": 5, "PlayerID": 7, "Content": "a\nb"}]})");
    say(msgid_P_GETCHATLIST_ACK,
        R"({"ErrCode": 0, "ChatLst": [{"ChatSN": 9}, {"ChatSN": 5}, {"ChatSN": 7}, {"ChatSN": 7}]})");
    std::string serials;
    for (const ChatRecord& record : ChatM::getRecord(ChatM::kWorld)) serials += std::to_string(record.chatSN) + " ";
    EXPECT_EQ(serials, "5 9 7 ");
    EXPECT_EQ(ChatM::getRecord(ChatM::kWorld)[0].content, "a b");
    EXPECT_EQ(ChatM::getRecord(ChatM::kWorld)[0].playerName, "7");
}

TEST_F(SocialTest, TheBarBesideTheChatMovesItsLines) {
    player_ = &play_.enterAsVeteran(20);
    hand::tap("Button_Chat");
    hand::wait(1);
    const auto& lines = dynamic_cast<const ListView&>(*hand::see("ListView_Content"));
    ASSERT_GT(lines.largestOffset().y, 0);
    const Vec2 end = hand::see("Slider_1")->worldPosition() - Vec2{0, 200};
    hand::tap(end);
    hand::wait(1);
    EXPECT_GT(lines.offset().y, lines.largestOffset().y / 2);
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

TEST(Conversations, MessagesThatTheFileHasLostStandBeforeThoseThatItKept) {
    const Friend partner{.playerID = 7};
    std::vector<PrivateMsg> all;
    Conversations talks;
    for (int i = 0; i < 60; ++i) {
        all.push_back(heard("hello", std::to_string(i).c_str()));
        talks.add(partner, all.back());
    }
    Conversations later;
    ASSERT_TRUE(later.read(talks.write()));
    later.holdAll(partner, all);
    later.merge(7);
    EXPECT_EQ(later.find(7)->chatLog, all);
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
    localworld::sendMail(*player_,
                         {.title = "Prize", .content = "", .from = "", .rewards = {{localworld::Kind::Coin, 30}}});
    hand::tap("Mail");
    hand::wait(1);
    hand::tap("Panel_Item#1");
    hand::wait(1);
    hand::tap("Button_Get");
    hand::wait(1);
    EXPECT_EQ(PlayerM::getCoin(), 80);
    ASSERT_EQ(EmailM::getMails(EmailM::System).size(), 1u);  // the game's welcome
    EXPECT_NE(EmailM::getMails(EmailM::System)[0].MailTitle, "Prize");
    EXPECT_EQ((*player_)["MailLst"].size(), 1u);
}

TEST_F(SocialTest, LettersThatComeWhileTheMailboxIsOpenAppearInItAndCostNoTap) {
    player_ = &play_.enter();
    hand::tap("Mail");
    hand::wait(1);
    hand::tap("Panel_Item#1");
    hand::wait(1);
    for (const char* title : {"first", "second", "third"}) {  // the mark on the button only tells of the first one
        localworld::sendMail(*player_,
                             {.title = title, .content = "", .from = "", .rewards = {{localworld::Kind::Coin, 1}}});
        hand::wait(1);
    }
    play_.servers.first.faults.delay = 0.3;
    for (const auto& [title, later] : {std::pair{"first", 2.0}, {"third", 0.4}}) {
        hand::tap("Panel_Item#1");
        hand::wait(1);
        EXPECT_EQ(hand::read("Label_Title"), title);
        hand::tap("Button_Get");
        hand::wait(later);
    }
    EXPECT_TRUE(hand::hold("Panel_Item#1", 0.6)) << "the list comes anew under his finger";
    hand::wait(1.5);
    EXPECT_EQ(hand::read("Label_Title"), "second");
}

TEST_F(SocialTest, WhoReadsOneLetterAfterAnotherKeepsHisPlaceAndHasReadThem) {
    player_ = &play_.enter();
    for (int i = 1; i <= 12; ++i)
        localworld::sendMail(*player_, {.title = std::to_string(i), .content = "", .from = ""});
    hand::tap("Mail");
    hand::wait(1);
    auto& list = static_cast<ListView&>(*hand::see("ScrollView_Content"));
    list.setOffset(list.largestOffset());
    for (const char* row : {"Panel_Item#12", "Panel_Item#11"}) {
        hand::tap(row);
        hand::wait(0.5);
        EXPECT_EQ(hand::read("Label_Title"), hand::read(std::string(row) + "/Label_EmailTitle"));
    }
    EXPECT_EQ(list.offset().y, list.largestOffset().y);
    EXPECT_FALSE(hand::see("Panel_Item#12/Unread")->visible());
    EXPECT_TRUE(hand::see("Panel_Item#10/Unread")->visible());
}

TEST_F(SocialTest, TwoPlayersBefriendTalkAndPart) {
    player_ = &play_.enterAsVeteran(20);
    localworld::Player& otto = somebody("Otto");
    MenuM::clickMenu(MenuM::eMenu_Soc);
    hand::wait(1);
    EXPECT_EQ(ask(otto, msgid_P_SEND_FRIEND_APPLY_REQ, {{"PlayerID", player_->id}}), 0);
    ASSERT_TRUE(FriendM::getApplyersByID(otto.id));
    FriendM::procFriendApply(otto.id);
    hand::wait(0.5);
    EXPECT_EQ(friends(), "Otto ");
    EXPECT_FALSE(FriendM::getApplyersByID(otto.id));

    EXPECT_EQ(ask(otto, msgid_P_SEND_PRIV_MSG_REQ, {{"PlayerID", player_->id}, {"Content", "Soup?"}}), 0);
    FriendM::sendPrivMsg(otto.id, "Yes!");
    hand::wait(0.5);
    EXPECT_EQ(talkWith(otto.id), "Soup? Yes! ");
    EXPECT_EQ(otto["Whispers"][0]["PrivMsg"]["Content"].text(), "Yes!");

    EXPECT_EQ(ask(otto, msgid_P_DEL_FRIEND_REQ, {{"PlayerID", player_->id}}), 0);
    EXPECT_EQ(friends(), "");
}

TEST_F(SocialTest, ATapOnAFriendCountsAlsoWhenAnotherWritesMeanwhile) {
    player_ = &play_.enterAsVeteran(20);
    std::vector<PlayerId> all;
    for (int i = 0; i < 12; ++i) {
        all.push_back(somebody(fmt::format("P{:02}", i).c_str()).id);
        localworld::addTo(*player_, "Friends", static_cast<int>(all.back()));
    }
    MenuM::clickMenu(MenuM::eMenu_Soc);
    hand::wait(1);
    ListView& list = static_cast<ListView&>(*hand::see("friendlist_scroll"));
    list.setOffset(list.largestOffset());
    const Vec2 at = hand::see("Entry#12")->worldPosition();
    touches::begin(at);
    hand::wait();
    localworld::whisper(play_.world, *player_, static_cast<int>(all[0]), "Soup?");
    hand::wait(0.2);
    touches::end(at);
    hand::wait(0.5);
    EXPECT_TRUE(hand::shows("Panel_chat"));
    EXPECT_TRUE(hand::shows("Entry#12/imageSelect"));
    EXPECT_EQ(list.offset().y, list.largestOffset().y);
    EXPECT_TRUE(FriendM::getFriendByID(all[0])->isShowGreen);
}

TEST_F(SocialTest, AFriendGetsStaminaOnceADay) {
    player_ = &play_.enterAsVeteran(20);
    localworld::addTo(*player_, "Friends", somebody("Otto").id);
    MenuM::clickMenu(MenuM::eMenu_Soc);
    hand::wait(1);
    const Vec2 give = hand::see("Entry#1/sendSreBtn")->worldCenter();
    for (int taps = 0; taps < 2; ++taps) {
        hand::tap(give);
        hand::wait(1);
        EXPECT_EQ(FriendM::GetSendLimit(), 1);
        EXPECT_FALSE(hand::shows("Panel_chat")) << "the button leads into a talk";
    }
}

TEST_F(SocialTest, WithWhomThePlayerTalksKeepsHisPlaceInTheList) {
    player_ = &play_.enterAsVeteran(20);
    std::vector<int> all;
    for (const char* name : {"Ada", "Ben", "Cleo"}) {
        all.push_back(somebody(name).id);
        localworld::addTo(*player_, "Friends", all.back());
    }
    const auto writes = [&](int who) {
        localworld::whisper(play_.world, *player_, all[static_cast<std::size_t>(who)], "Soup?");
        hand::wait(0.5);
    };
    const auto list = [] {
        std::string names;
        for (int i = 1; i <= 3; ++i) names += hand::read(fmt::format("Entry#{}/heroName_label", i)) + " ";
        return names;
    };
    writes(2);
    MenuM::clickMenu(MenuM::eMenu_Soc);
    hand::wait(1);
    EXPECT_EQ(list(), "Cleo Ada Ben ") << "first those whose messages wait";
    hand::tap("Entry#1");
    hand::wait(0.5);
    for (const int who : {2, 1}) {
        writes(who);
        EXPECT_EQ(list(), who == 2 ? "Cleo Ada Ben " : "Cleo Ben Ada ");
    }
    EXPECT_TRUE(hand::shows("Entry#1/imageSelect"));
    hand::tap("chatClose_btn");
    hand::wait(0.5);
    EXPECT_EQ(list(), "Ben Ada Cleo ");
}

TEST_F(SocialTest, AMessageThatCameWhileTheConnectionWasLostIsThereAfterwards) {
    player_ = &play_.enterAsVeteran(20);
    localworld::Player& otto = somebody("Otto");
    localworld::addTo(*player_, "Friends", otto.id);
    localworld::ArenaLadder ladder(play_.world, player_->zone());
    ladder.join(otto.id);
    MenuM::clickMenu(MenuM::eMenu_Soc);
    hand::wait(1);
    EXPECT_EQ(hand::read("Entry#1/fight_laber"), captioned(getTips("fighting_value"), localworld::powerOf(otto)));
    EXPECT_EQ(hand::read("Entry#1/rank_label"), captioned(getTips("str_ranking"), ladder.rankOf(otto.id)));
    play_.servers.first.cutAll();
    localworld::whisper(play_.world, *player_, otto.id, "Soup?");
    ASSERT_TRUE(hand::waitFor([&] { return player_->isPresent(); }, 60));
    hand::wait(2);
    hand::tap("Entry#1");
    hand::wait(1);
    EXPECT_EQ(talkWith(otto.id), "Soup? ");
}

TEST_F(SocialTest, WhatANewFriendWroteBeforeTheListsKnewHimIsThere) {
    player_ = &play_.enterAsVeteran(20);
    localworld::Player& otto = somebody("Otto");
    MenuM::clickMenu(MenuM::eMenu_Soc);
    hand::wait(1);
    hand::tap("BackBtn");
    hand::wait(1);
    EXPECT_EQ(ask(*player_, msgid_P_SEND_FRIEND_APPLY_REQ, {{"PlayerID", otto.id}}), 0);  // as the chat does
    localworld::whisper(play_.world, *player_, otto.id, "Soup?");
    hand::wait(0.5);
    MenuM::clickMenu(MenuM::eMenu_Soc);
    hand::wait(1);
    hand::tap("Entry#1");
    hand::wait(0.5);
    EXPECT_EQ(talkWith(otto.id), "Soup? ");
    EXPECT_TRUE((*player_)["Whispers"].empty());
}

TEST_F(SocialTest, OfSeveralApplicantsAcceptedAtOnceEachGetsHisOwnReply) {
    player_ = &play_.enterAsVeteran(20);
    const char* const names[] = {"Ada", "Ben", "Cleo"};
    std::vector<PlayerId> applicants;
    for (const char* name : names) {
        localworld::Player& other = somebody(name);
        ask(other, msgid_P_SEND_FRIEND_APPLY_REQ, {{"PlayerID", player_->id}});
        applicants.push_back(other.id);
    }
    localworld::removeFrom(*player_, "Applicants", static_cast<int>(applicants[1]));  // so the server refuses Ben
    for (const PlayerId applicant : applicants) FriendM::procFriendApply(applicant);
    FriendM::procFriendApply(applicants[0]);
    hand::wait(1);
    EXPECT_EQ(friends(), "Ada Cleo ");
}

TEST_F(SocialTest, AHistoryThatWasCutInTheMiddleIsSetAside) {
    player_ = &play_.enter();
    localworld::Player& otto = somebody("Otto");
    ask(otto, msgid_P_SEND_FRIEND_APPLY_REQ, {{"PlayerID", player_->id}});
    localworld::whisper(play_.world, *player_, otto.id, "Soup?");
    hand::wait(2);
    const std::string path = files::writableFolder() + PlayerM::getPlayerId() + ".chat";
    const std::string whole = files::read(path).value_or("");
    ASSERT_NE(whole.find("Soup?"), std::string::npos);

    FriendM::cleanup();
    FriendM::init();
    EXPECT_EQ(talkWith(otto.id), "Soup? ");

    FriendM::cleanup();
    const std::string half = whole.substr(0, whole.size() / 2);
    files::writePrivate(path, half);
    FriendM::init();
    EXPECT_FALSE(FriendM::GetChatListById(otto.id));
    EXPECT_EQ(files::read(path + ".broken"), half);
    EXPECT_FALSE(files::read(path));
}

TEST_F(SocialTest, ARefusedLineStaysInTheBox) {
    player_ = &play_.enterAsVeteran(20);
    hand::tap("Button_Chat");
    hand::wait(1);
    play_.world.answers[msgid_P_CHAT_REQ] = {{"ErrCode", errcode::sensitive_words_err}};
    hand::type("Edit", "Soup!");
    hand::tap("Button_Send");
    hand::wait(0.5);
    EXPECT_EQ(hand::read("Edit"), "Soup!");
    EXPECT_TRUE(hand::reads(getTips("content_have_sensitive_words")));
}

TEST_F(SocialTest, OfTwoCompensationsOnlyTheClaimedOneGoes) {
    using localworld::Kind;
    player_ = &play_.enter({{"Coin", 50}});
    localworld::offer(*player_, {"Mira", "A", "first", {{Kind::Coin, 30}, {Kind::Item, 1, 20001}}});
    localworld::offer(*player_, {"Otto", "B", "second", {{Kind::Coin, 100}}});
    hand::wait(0.5);
    EXPECT_EQ(CompenstateM::getDesc(), "A：first   B：second   ");
    const auto claim = [] {
        hand::tap("Offer");
        hand::wait(0.5);
        hand::tap("Button_get");
        hand::wait(0.5);
        return PlayerM::getCoin();
    };
    EXPECT_EQ(claim(), 80);
    EXPECT_EQ(CompenstateM::getDesc(), "B：second   ");
    play_.world.answers[msgid_P_GET_MAKEUP_ENC_REQ] = {{"ErrCode", errcode::bag_full}};
    EXPECT_EQ(claim(), 80);
    EXPECT_EQ(CompenstateM::getOffers().size(), 1u);
    EXPECT_TRUE(hand::reads(getTips(errcode::bag_full)));
    play_.world.answers.erase(msgid_P_GET_MAKEUP_ENC_REQ);
    hand::tap("Offer");
    hand::wait(0.5);
    ASSERT_TRUE(play_.loseAnswerTo("Button_get"));
    EXPECT_EQ(PlayerM::getCoin(), 180);
    EXPECT_FALSE(hand::see("Offer")->visible()) << "it offers what the player has got";
}

TEST_F(SocialTest, WhatIsSaidWhileTheAnswerGetsLostIsThereOnce) {
    player_ = &play_.enterAsVeteran(20);
    localworld::Player& otto = somebody("Otto");
    localworld::addTo(*player_, "Friends", otto.id);
    localworld::addTo(otto, "Friends", player_->id);
    hand::tap("Button_Chat");
    hand::wait(1);
    EXPECT_FALSE(static_cast<Button&>(*hand::see("Button_Send")).bright()) << "there is nothing to send";
    hand::type("Edit", "Soup?");
    ASSERT_TRUE(play_.loseAnswerTo("Button_Send"));
    const auto& lines = ChatM::getRecord(ChatM::kWorld);
    EXPECT_EQ(std::ranges::count(lines, "Soup?", &ChatRecord::content), 1);
    EXPECT_EQ(hand::read("Edit"), "");
    hand::tap("Button_Close");
    hand::wait(1);

    MenuM::clickMenu(MenuM::eMenu_Soc);
    hand::wait(1);
    hand::tap("Entry#1");
    hand::wait(1);
    hand::type("TalkBox", "Soup!");
    ASSERT_TRUE(play_.loseAnswerTo("chat_sentBtn"));
    EXPECT_EQ(talkWith(otto.id), "Soup! ");
    EXPECT_EQ(otto["Whispers"].size(), 1u);
    EXPECT_EQ(hand::read("TalkBox"), "");
    EXPECT_FALSE(static_cast<Button&>(*hand::see("chat_sentBtn")).bright());
    hand::type("TalkBox", "Soup!");  // the same words again are a second message
    hand::tap("chat_sentBtn");
    hand::wait(0.5);
    EXPECT_EQ(talkWith(otto.id), "Soup! Soup! ");
    EXPECT_EQ(otto["Whispers"].size(), 2u);

    play_.servers.first.faults.drop = true;
    FriendM::sendPrivMsg(otto.id, "More!");
    hand::wait(0.5);
    play_.servers.first.faults.drop = false;
    FriendM::cleanup();  // the server doesn't take him back, so he logs in anew
    FriendM::init();
    hand::wait(0.5);
    EXPECT_EQ(talkWith(otto.id), "Soup! Soup! More! ");
    EXPECT_EQ(otto["Whispers"].size(), 3u);
}

TEST_F(SocialTest, WhomThePlayerHasFoundStaysWhileHeMakesRoomForHim) {
    player_ = &play_.enterAsVeteran(20);
    localworld::addTo(*player_, "Friends", somebody("Otto").id);
    localworld::addTo(*player_, "Applicants", somebody("Ada").id);
    MenuM::clickMenu(MenuM::eMenu_Soc);
    hand::wait(1);
    hand::tap("Panel_left/btn_search");
    hand::wait(1);
    ASSERT_TRUE(hand::shows("Panel_search"));
    hand::type("NameBox", "Ada");
    hand::tap("Panel_search/btn_search");
    hand::wait(0.5);
    EXPECT_TRUE(hand::shows("Plus"));
    hand::tap("btn_stranger");
    hand::wait(0.5);
    const auto answerYes = [] {
        hand::tap("Entry#1/delFriendBtn");
        hand::wait(0.5);
        hand::tap("FriendDialog/OkBtn");
        hand::wait(0.5);
    };
    answerYes();
    EXPECT_EQ(friends(), "Otto Ada ");
    EXPECT_FALSE(hand::shows("Plus"));
    hand::tap("btn_friend");
    hand::wait(0.5);
    answerYes();
    answerYes();
    EXPECT_EQ(friends(), "");
    EXPECT_TRUE(hand::shows("Panel_search"));
    EXPECT_TRUE(hand::shows("Plus")) << "she can become a friend again";
}

TEST_F(SocialTest, TheWholeCircleIsKnownWhileItRunsAndFriendsHearTheirMessagesAfterwards) {
    player_ = &play_.enterAsVeteran(20);
    localworld::Player &ada = somebody("Ada"), &ben = somebody("Ben"), &cleo = somebody("Cleo");
    localworld::addTo(*player_, "Friends", ada.id);
    localworld::addTo(*player_, "Applicants", ben.id);
    localworld::addTo(*player_, "Blacklist", cleo.id);
    const auto request = [](int id, const Value& fields) {
        NetController::sendMsg(id, fields);
        hand::wait(0.5);
    };
    SocialityM::init();
    request(msgid_P_OPEN_SOC_TAB_REQ, {{"Ext", 0}});
    EXPECT_TRUE(SocialityM::getSocPlayerByPID(FriendM::Befriended, ada.id));
    EXPECT_TRUE(SocialityM::getSocPlayerByPID(FriendM::Applicant, ben.id));
    EXPECT_TRUE(SocialityM::getSocPlayerByPID(FriendM::Blacklisted, cleo.id));
    SocialityM::removeSocPlayerByPID(FriendM::Blacklisted, ada.id);
    EXPECT_EQ(SocialityM::getFriends().size(), 1u);

    request(msgid_P_SEARCH_PLAYER_REQ, {{"DispName", "Cleo"}, {"PageSize", 10}, {"PageNo", 1}});
    EXPECT_EQ(SocialityM::getSearchResult().pageIdx, 1);
    ASSERT_EQ(SocialityM::getSearchResult().playerList.size(), 1u);
    request(msgid_P_GET_PLAYER_INFO_REQ, {{"PlayerID", ada.id}});
    EXPECT_EQ(SocialityM::getCurPlayerInfo()["DispName"].text(), "Ada");
    EXPECT_GT(SocialityM::getCurPlayerInfo()["BTAttr2"]["HP"].number(), 0);

    localworld::whisper(play_.world, *player_, ada.id, "Soup?");
    hand::wait(0.5);
    ASSERT_TRUE(SocialityM::GetChatListById(ada.id));
    SocialityM::cleanup();
    request(msgid_P_OPEN_SOC_TAB_REQ, {{"Ext", 0}});
    request(msgid_P_GET_OFLMSG_LST_REQ, {{"Ext", 0}});
    FriendM::readMessages(ada.id);
    EXPECT_EQ(talkWith(ada.id), "Soup? ");
}

TEST_F(SocialTest, AFigureThatIsDroppedIntoAHoleStandsOtherwiseToThePlayer) {
    using localworld::Relation;
    player_ = &play_.enterAsVeteran(20);
    localworld::Player &ada = somebody("Ada"), &ben = somebody("Ben"), &cleo = somebody("Cleo"), &dan = somebody("Dan");
    for (const int friendId : {ada.id, ben.id}) localworld::addTo(*player_, "Friends", friendId);
    for (const int applicant : {cleo.id, dan.id}) localworld::addTo(*player_, "Applicants", applicant);
    enterCircle();
    const auto drop = [&](int id, const char* hole, const char* answer = nullptr) {
        hand::drag(hand::see(std::to_string(id))->worldPosition(), hand::see(hole)->worldPosition(), 0.5);
        hand::wait(0.3);
        if (answer) hand::tap(answer);
        hand::wait(1);
        return localworld::relationTo(*player_, id);
    };
    EXPECT_EQ(drop(ada.id, "ImageView_Stranger", "Button_Cancel"), Relation::Friend);
    EXPECT_EQ(drop(ada.id, "ImageView_Stranger", "Button_Confirm"), Relation::Stranger);
    EXPECT_EQ(drop(ben.id, "ImageView_Blacklist", "Button_Confirm"), Relation::Blacklisted);
    hand::tap("Button_GoLeft");
    hand::wait(1);
    EXPECT_EQ(drop(ben.id, "ImageView_Stranger"), Relation::Stranger);
    EXPECT_FALSE(hand::see(std::to_string(ben.id)));

    for (int page = 0; page < 2; ++page) {
        hand::tap("Button_GoRight");
        hand::wait(1);
    }
    EXPECT_EQ(drop(cleo.id, "ImageView_Blacklist"), Relation::Friend);
    EXPECT_EQ(drop(dan.id, "ImageView_Stranger"), Relation::Stranger);
    EXPECT_FALSE(hand::see(std::to_string(dan.id)));
    hand::tap("Button_GoLeft");
    hand::wait(1);
    EXPECT_TRUE(hand::shows(std::to_string(cleo.id)));
}

TEST_F(SocialTest, ASearchInTheCircleFetchesItsPagesOneAfterAnother) {
    player_ = &play_.enterAsVeteran(20);
    for (int i = 1; i <= 23; ++i) somebody(fmt::format("Zz{:02}", i).c_str());
    enterCircle();
    std::string pages;
    play_.servers.first.watch = [&pages](int id, const Value& request) {
        if (id == msgid_P_SEARCH_PLAYER_REQ) pages += request["PageNo"].text() + " ";
    };
    hand::tap("ImageView_Search");
    hand::type("NameBox", "zz");
    hand::tap("Panel_Center_Search/Button_Search");
    auto& found = static_cast<ListView&>(*hand::see("ListView_SearchResult"));
    for (const int many : {20, 23, 23}) {
        hand::wait(1);
        EXPECT_EQ(found.count(), many);
        found.setOffset({});
        found.setOffset(found.largestOffset());
    }
    EXPECT_EQ(pages, "1 2 3 ");
}
