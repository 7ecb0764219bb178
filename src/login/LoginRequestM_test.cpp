#include "login/LoginRequestM.h"

#include "base/Log.h"
#include "config/GlobalConfig.h"
#include "engine/Preferences.h"
#include "engine/Touch.h"
#include "framework/NotificationCenter.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "login/AccountMemory.h"
#include "login/LoginCellReq.h"
#include "login/LoginCycle.h"
#include "login/ServerM.h"
#include "messages/MsgID.h"
#include "player/Me.h"
#include "player/PlayerM.h"
#include "store/Native.h"
#include "tests/Playground.h"

#include <gtest/gtest.h>
#include <sys/stat.h>

namespace {

class LogInTest : public testing::Test {
protected:
    void start(std::initializer_list<Value::Entry> wishes = {}) {
        play_ = std::make_unique<Playground>(wishes);
        play_->start();
        ASSERT_TRUE(atLogIn());
    }
    static bool atLogIn() {
        return hand::waitFor(
            [] { return SceneM::getCurSceneName() == "loginScene" && ServerM::CullTouchServer() && isFree(); });
    }
    /// Waits in steps of half a second, which takes less real time than single frames.
    static bool waitLong(double seconds, const std::function<bool()>& condition) {
        for (; seconds > 0 && !condition(); seconds -= 0.5) stage::frame(0.5);
        return condition();
    }
    static bool enter() {
        hand::wait(0.1);  // the store answers
        LoginRequestM::toDealWithGoBtn();
        return inGame();
    }
    static bool inGame() {
        return hand::waitFor([] { return game::LoadComplete && isFree(); });
    }
    static bool isFree() { return !LoginCycle::isOngoing() && touches::enabled(); }
    static void logOut() {
        LoginRequestM::toDealWithGameSetSwitchBtn();
        ASSERT_TRUE(atLogIn());
    }
    static void logIn(const UserAccount& account) {
        LoginRequestM::setCurrentAccount(account);
        LoginRequestM::toDealWithLoginBtn();
    }
    static void signUp(const UserAccount& account) {
        LoginRequestM::setCurrentAccount(account);
        LoginRequestM::toDealWithEnrollBtn();
    }
    template <class E>
    int count() {
        auto counted = std::make_shared<int>(0);
        NotificationCenter::listen<E>(listening_, [counted] { ++*counted; });
        counts_.push_back(counted);
        return static_cast<int>(counts_.size()) - 1;
    }

    std::unique_ptr<Playground> play_;
    std::vector<std::shared_ptr<int>> counts_;
    Owner listening_;
};

}  // namespace

TEST_F(LogInTest, TheStoresCustomerHasAPlayerOnEachServerAndFindsThemAgain) {
    start();
    hand::wait(0.1);
    LoginRequestM::toDealWithGoBtn();
    ASSERT_TRUE(enter());  // the second call changes nothing
    const std::string here = PlayerM::getPlayerId();
    EXPECT_EQ(PlayerM::getCaptainID(), 7);
    EXPECT_EQ(play_->world.players.size(), 1u);

    logOut();
    EXPECT_FALSE(Me::isInit());
    ASSERT_EQ(ServerM::serverList().size(), 1u);
    ServerM::chooseServer(0);
    EXPECT_EQ(LoginRequestM::getServerId(), 2);
    ASSERT_TRUE(enter());
    EXPECT_NE(PlayerM::getPlayerId(), here);

    play_->start();  // the next day
    ASSERT_TRUE(atLogIn());
    EXPECT_EQ(LoginRequestM::getServerId(), 2);
    EXPECT_EQ(ServerM::serverList().at(0).id, 1);  // the player must find back to a server that he used before
    ServerM::chooseServer(0);
    ASSERT_TRUE(enter());
    EXPECT_EQ(PlayerM::getPlayerId(), here);
}

TEST_F(LogInTest, OwnAccountsAreSafeAndDontMix) {
    const auto log = std::make_shared<std::string>();
    logs::watch([log](logs::Level, const std::string& line) { *log += line + "\n"; });
    std::map<std::string, Value> asked;
    start({{"OPEN_LOCAL_lOGIN", true}});
    play_->watch = [&asked](const std::string& endpoint, const Value& param) { asked[endpoint] = param; };
    const int refused = count<RegistrationFailed>();

    signUp({"liora", "first-secret"});
    ASSERT_TRUE(inGame());
    const int liora = LoginRequestM::getCountId();
    const std::string signOnId = LoginRequestM::getSid();
    logOut();

    logIn({"liora", "wrong"});
    ASSERT_TRUE(hand::waitFor([&] { return *counts_[std::size_t(refused)] == 1; }));
    EXPECT_TRUE(hand::reads(getTips("user_error")));
    EXPECT_EQ(LoginRequestM::getAccount(1).Password, "first-secret");

    signUp({"bram", "second-secret"});
    ASSERT_TRUE(inGame());
    EXPECT_EQ(asked["checkSelServer.action"]["accountId"].integer(), -1) << "bram must not send liora's number";
    const int bram = LoginRequestM::getCountId();
    EXPECT_NE(bram, liora);
    logOut();
    EXPECT_EQ(asked["serverList.action"]["accountId"].integer(), bram);
    LoginRequestM::saveAccount(LoginRequestM::getAccount(2));
    LoginRequestM::toDealWithGoBtn();
    ASSERT_TRUE(inGame());
    EXPECT_EQ(asked["checkSelServer.action"]["accountId"].integer(), liora);
    EXPECT_EQ(LoginRequestM::getCountId(), liora);

    const std::string folder = files::writableFolder(), kept = files::read(folder + "preferences.json").value_or("");
    struct stat key {};
    ASSERT_EQ(::stat((folder + "key").c_str(), &key), 0);
    EXPECT_EQ(key.st_mode & 0077, 0u);
    for (const std::string& secret : {std::string("first-secret"), std::string("second-secret"), signOnId,
                                      config::APP_KEY, config::ANALYTICS_KEY}) {
        EXPECT_EQ(log->find(secret), std::string::npos);
        EXPECT_EQ(kept.find(secret), std::string::npos);
    }
    logs::watch({});
}

TEST_F(LogInTest, RemembersThreeAccountsAndTheirLatestPasswords) {
    start({{"OPEN_LOCAL_lOGIN", true}});
    const auto known = [] {
        std::string all;
        for (int entry = 1; entry <= 3; ++entry) {
            const UserAccount account = AccountMemory::get(entry);
            all += account.UserName + account.Password + " ";
        }
        return all;
    };
    const auto fill = [](std::initializer_list<UserAccount> accounts) {
        for (int entry = 1; entry <= 3; ++entry) AccountMemory::forget(AccountMemory::get(1).UserName);
        for (const UserAccount& account : accounts) AccountMemory::save(account);
    };
    const struct {
        const char* save;
        const char* forget;
        std::string left;
    } cases[] = {{"a", "", "a9 b2 c3 "}, {"b", "", "b9 a1 c3 "}, {"c", "", "c9 a1 b2 "}, {"d", "", "d9 a1 b2 "},
                 {"", "b", "a1 c3  "},   {"", "c", "a1 b2  "},   {"", "x", "a1 b2 c3 "}};
    for (const auto& one : cases) {
        fill({{"c", "3"}, {"b", "2"}, {"a", "1"}});
        if (*one.save) AccountMemory::save({one.save, "9"});
        if (*one.forget) AccountMemory::forget(one.forget);
        EXPECT_EQ(known(), one.left) << one.save << one.forget;
    }

    preferences::set("PASSWORD2", "left in the clear");
    preferences::flush();
    EXPECT_EQ(AccountMemory::get(2).Password, "left in the clear");
    for (const char* file : {"preferences.json", "preferences.json.last"})
        EXPECT_EQ(files::read(files::writableFolder() + file).value_or("").find("left in the clear"),
                  std::string::npos);
    EXPECT_EQ(AccountMemory::get(2).Password, "left in the clear");
    files::remove(files::writableFolder() + "key");  // without the key no password can be read
    EXPECT_EQ(AccountMemory::get(2).Password, "");
}

TEST_F(LogInTest, WhateverGoesSilentThePlayerGetsHisScreenBack) {
    start();
    const auto isTold = [](const char* key) {
        return waitLong(40, [key] { return isFree() && hand::reads(getTips(key)); });
    };
    play_->center = Playground::Center::SaysNothing;
    LoginRequestM::toDealWithRequest();
    EXPECT_TRUE(isTold("operation_time_out"));
    play_->center = Playground::Center::CantBeReached;
    LoginRequestM::toDealWithRequest();
    EXPECT_TRUE(isTold("link_fail_retry"));

    play_->center = Playground::Center::Answers;
    hand::tap("SystemDlg/OkBtn");  // the list is asked for again
    ASSERT_TRUE(hand::waitFor([] { return LoginCycle::isOngoing(); }));
    ASSERT_TRUE(atLogIn());

    play_->servers.first.faults.drop = true;
    LoginRequestM::toDealWithGoBtn();
    const auto asks = [] { return hand::see("SystemDlg")->shown(); };
    EXPECT_TRUE(waitLong(40, [asks] { return isFree() && asks(); }));
    hand::tap("SystemDlg/CancelBtn");
    EXPECT_FALSE(waitLong(40, asks)) << "that server is no matter any more";

    LoginCycle::cyclePlay({[] {}});  // a step that nobody answers
    EXPECT_FALSE(waitLong(29, isFree));
    EXPECT_TRUE(isTold("operation_time_out"));
    EXPECT_FALSE(play_->store->left);
    hand::tap("SystemDlg/CancelBtn");
    EXPECT_TRUE(play_->store->left);
}

TEST_F(LogInTest, EachRequestReportsToItsOwnCallbacks) {
    start();
    Owner owner;
    std::string heard;
    const auto note = [&heard](std::string what) {
        return LoginCellReq::Callbacks{[&heard, what](const Value&) { heard += what + "+"; }, [] {}, [] {},
                                       [&heard, what](const Value&) { heard += what + "-"; }};
    };
    LoginCellReq::request(Value::object({}), config::SERVER_URL, "list", owner, note("list"));
    LoginCellReq::request(Value::object({}), config::VERSION_URL, "version", owner, note("version"));
    hand::wait(0.1);
    EXPECT_EQ(heard, "list+version-");  // the second request has no signature
    EXPECT_TRUE(hand::reads(getTips("signature_verification_not_pass")));
}

TEST_F(LogInTest, OnlyTheCurrentVersionGetsOn) {
    start();
    std::string events;
    NotificationCenter::listen<ShowNoticPanel>(listening_, [&] { events += "notice "; });
    NotificationCenter::listen<ShowUpdatePlane>(listening_, [&] { events += "update "; });
    NotificationCenter::listen<ProcessingEndCallback>(listening_, [&] { events += "end"; });
    const auto go = [&] {
        events.clear();
        LoginRequestM::toDealWithRequest();
        hand::waitFor(isFree);
        return events;
    };
    EXPECT_EQ(go(), "end");
    play_->servers.center.maintenance = "Back at noon.";
    EXPECT_EQ(go(), "notice ");
    play_->servers.center.maintenance.clear();
    play_->servers.center.update = {"1.0.0.318", "", "https://example.org/game", true};
    EXPECT_EQ(go(), "update end");
}

TEST_F(LogInTest, TheFormOpensAfterALogOutButNotOverALogIn) {
    start({{"OPEN_LOCAL_lOGIN", true}});
    signUp({"liora", "secret"});
    ASSERT_TRUE(inGame());
    const int forms = count<RegisterShow>();
    logOut();
    EXPECT_EQ(*counts_[std::size_t(forms)], 1);

    LoginRequestM::toDealWithGoBtn();
    ASSERT_TRUE(inGame());
    play_->servers.center.maintenance = "Back at noon.";  // the start after the log-out is refused
    logOut();
    play_->servers.center.maintenance.clear();
    LoginRequestM::toDealWithGoBtn();
    ASSERT_TRUE(inGame());
    EXPECT_EQ(*counts_[std::size_t(forms)], 1);
}

TEST_F(LogInTest, NobodyElseGetsInTheWayOfALogIn) {
    start({{"OPEN_LOCAL_lOGIN", true}});
    signUp({"liora", "secret"});
    for (const char* notice : {"LoginLink", "bindAccount"})
        native::notify(notice, Value::object({{"userId", "9"}, {"userName", "bram"}, {"token", "t"}}));
    ASSERT_TRUE(inGame());
    EXPECT_EQ(LoginRequestM::getUserName(), "liora");
}

TEST_F(LogInTest, GuestsComeBackAndMayBecomeSomebody) {
    start({{"CHANNEL_ID", 1001}});
    LoginRequestM::toGuestLogin();
    ASSERT_TRUE(inGame());
    const std::string player = PlayerM::getPlayerId();

    play_->start();
    ASSERT_TRUE(atLogIn());
    LoginRequestM::toGuestLogin();
    ASSERT_TRUE(inGame());
    EXPECT_EQ(PlayerM::getPlayerId(), player);

    logOut();
    LoginRequestM::toFackBook();
    hand::wait(0.5);
    hand::tap("SystemDlg/OkBtn");  // yes, bind the guest
    ASSERT_TRUE(hand::waitFor([] { return hand::reads(getTips("绑定成功")); }));
    hand::tap("SystemDlg/OkBtn");
    ASSERT_TRUE(inGame());
    EXPECT_EQ(PlayerM::getPlayerId(), player);

    play_->start();
    ASSERT_TRUE(atLogIn());
    hand::wait(0.1);
    LoginRequestM::toFackBook();  // no question comes, because no guest is left
    ASSERT_TRUE(inGame());
    EXPECT_EQ(PlayerM::getPlayerId(), player);

    logOut();
    LoginRequestM::toGuestLogin();
    EXPECT_TRUE(hand::reads(getTips("存在已绑定的游客帐号，是否用新的游客登录？")));
    hand::tap("SystemDlg/CancelBtn");
    ASSERT_TRUE(inGame());
    EXPECT_EQ(PlayerM::getPlayerId(), player);
}

TEST_F(LogInTest, AStoreThatDoesntLogInLeadsNowhere) {
    for (const char* ending : {"cancel", "failure"}) {
        start({{"STORE_LOGIN", ending}});
        LoginRequestM::toDealWithGoBtn();
        hand::wait(1);
        EXPECT_TRUE(isFree());
        EXPECT_EQ(SceneM::getCurSceneName(), "loginScene");
        EXPECT_EQ(LoginRequestM::getCountId(), -1);
        play_.reset();
    }
}

TEST_F(LogInTest, ALogInInsideTheMainSceneStaysThere) {
    start();
    ASSERT_TRUE(enter());
    std::vector<int> asked;
    play_->servers.first.watch = [&asked](int id, const Value&) { asked.push_back(id); };
    const int scenes = count<LeavingScene>();
    LoginRequestM::toBreakLineReconnection();
    ASSERT_TRUE(inGame());
    hand::wait(0.1);
    EXPECT_EQ(*counts_[std::size_t(scenes)], 0);
    EXPECT_TRUE(Me::isInit());
    EXPECT_EQ(asked.back(), msgid_P_LOAD_REQ);

    const auto leadsOut = [] {
        LoginRequestM::toBreakLineReconnection();
        if (!hand::waitFor([] { return isFree() && hand::reads(getTips("operation_timed_out")); })) return false;
        hand::tap("SystemDlg/OkBtn");
        return atLogIn();
    };
    play_->center = Playground::Center::SaysNonsense;
    EXPECT_TRUE(leadsOut());
    play_->center = Playground::Center::Answers;
    LoginRequestM::toDealWithRequest();
    ASSERT_TRUE(atLogIn() && enter());
    config::APP_KEY = "worn out";
    EXPECT_TRUE(leadsOut());
}
