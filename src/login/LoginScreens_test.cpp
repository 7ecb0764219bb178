#include "engine/Core.h"
#include "engine/EditBox.h"
#include "engine/Png.h"
#include "login/LoginCycle.h"
#include "login/LoginRequestM.h"
#include "player/Me.h"
#include "tests/Playground.h"

#include <gtest/gtest.h>

namespace {

bool isShown(std::string_view name) {
    const Node* node = hand::see(name);
    return node && node->shown();
}

/// Uses the log-in's screens by taps alone.
class LoginScreensTest : public testing::Test {
protected:
    void start(std::initializer_list<Value::Entry> wishes = {}) {
        play_ = std::make_unique<Playground>(wishes, "EN");
        play_->start();
        ASSERT_TRUE(hand::waitFor([] { return isShown("UILogin"); }));
    }
    void startKnowingServers(std::initializer_list<Value::Entry> wishes = {}) {
        start(wishes);
        ASSERT_TRUE(settled());
    }
    static bool settled() {
        return hand::waitFor([] { return !LoginCycle::isOngoing(); });
    }
    static bool says(std::string_view text) {
        return hand::waitFor([&] { return isShown("SystemDlg") && hand::read("SystemDlg/Text") == text; });
    }
    static void signUp(std::string_view name, std::string_view password, std::string_view again) {
        hand::tap("loginRegisteredBtn");
        hand::type("regRegisterBgPlane/AccountBox", name);
        hand::type("regRegisterBgPlane/PasswordBox", password);
        hand::type("regRegisterBgPlane/PasswordAgainBox", again);
        hand::tap("regRegisterBgPlane/registerConfirmBtn");
    }

    /// The mean brightness of the picture on screen, from 0 to 255.
    static double brightness() {
        const Png screen = core::screen();
        double sum = 0;
        for (std::size_t i = 0; i < screen.pixels.size(); ++i) sum += i % 4 == 3 ? 0 : screen.pixels[i];
        return sum / static_cast<double>(screen.pixels.size() / 4 * 3);
    }

    std::unique_ptr<Playground> play_;
};

}  // namespace

TEST_F(LoginScreensTest, EachBuildShowsItsOwnPanel) {
    struct Case {
        Value::Entry wish;
        const char *shows, *hides;
    };
    const Case cases[] = {{{"CHANNEL_ID", 6}, "loginLoginBtn", "loginSwitchBtn"},
                          {{"OPEN_LOCAL_lOGIN", true}, "loginRegisteredBtn", "GuestLoginBtn"},
                          {{"CHANNEL_ID", 1001}, "FacebookLogin", "loginLoginBtn"}};
    for (const Case& one : cases) {
        play_.reset();
        startKnowingServers({one.wish});
        EXPECT_TRUE(isShown(one.shows)) << one.shows;
        EXPECT_FALSE(isShown(one.hides)) << one.hides;
        EXPECT_EQ(hand::read("loginZoneName"), "S1 Dawnfield");
        EXPECT_EQ(hand::read("loginZoneState"), "(Normal)");
    }
}

TEST_F(LoginScreensTest, TheStoresStartWaitsForAServerAndLeadsIntoTheGameAndBack) {
    play_ = std::make_unique<Playground>();
    Value servers = std::exchange(play_->world.servers, Value::list());
    play_->start();
    ASSERT_TRUE(hand::waitFor([] { return isShown("UILogin"); }) && settled());
    EXPECT_FALSE(hand::see("loginLoginBtn")->enabled());

    play_->world.servers = servers;
    hand::tap("loginZone");  // asks for the list again
    ASSERT_TRUE(settled());
    hand::wait(0.1);
    hand::tap("loginLoginBtn");
    ASSERT_TRUE(Playground::inGame());
    play_->center = Playground::Center::SaysNonsense;
    hand::tap("ImageView_Bg");
    hand::tap("Button_cancel");
    ASSERT_TRUE(hand::waitFor([] { return isShown("loginLoginBtn"); }) && settled());
    EXPECT_FALSE(Me::isInit());
    EXPECT_FALSE(hand::see("loginLoginBtn")->enabled());
    play_->center = Playground::Center::Answers;
    hand::tap("loginZone");
    ASSERT_TRUE(settled());
    EXPECT_TRUE(hand::see("loginLoginBtn")->enabled());
}

TEST_F(LoginScreensTest, TheFirstTapAfterMaintenanceLeadsIntoTheGame) {
    play_ = std::make_unique<Playground>();
    play_->servers.center.maintenance = R"([{"t": "Back at noon."}])";
    play_->start();
    ASSERT_TRUE(hand::waitFor([] { return hand::reads("Back at noon."); }));
    play_->servers.center.maintenance.clear();
    hand::tap("UINotice/NotGoBack");
    hand::wait(5);
    EXPECT_FALSE(game::LoadComplete) << "the store's answer alone starts nothing";
    hand::tap("loginLoginBtn");
    EXPECT_TRUE(Playground::inGame());
}

TEST_F(LoginScreensTest, TheFirstTapAfterAnUnreadableVersionCheckLeadsIntoTheGame) {
    play_ = std::make_unique<Playground>();
    play_->watch = [this](const std::string& endpoint, const Value&) {
        using Center = Playground::Center;
        play_->center = endpoint == "checkSelServer.action" ? Center::SaysNonsense : Center::Answers;
    };
    play_->start();
    ASSERT_TRUE(Playground::atLogIn());
    EXPECT_EQ(play_->center, Playground::Center::SaysNonsense);
    play_->watch = {};
    play_->center = Playground::Center::Answers;
    hand::tap("loginLoginBtn");
    EXPECT_TRUE(Playground::inGame());
}

TEST_F(LoginScreensTest, DownloadsThatCantBeReadDontLockThePlayerOut) {
    for (const char* damaged :
         {"res/asset/loginScene/json/Login.json", "res/asset/res.json", "res/asset/common/json/styles.json"}) {
        SCOPED_TRACE(damaged);
        play_ = std::make_unique<Playground>();
        files::write(files::writableFolder() + "res/version_up", "VERSION_UP = \"9.0\"");
        files::write(files::writableFolder() + damaged, R"({"cut": "of)");
        play_->start();
        ASSERT_TRUE(Playground::atLogIn());
        hand::tap("loginLoginBtn");
        EXPECT_TRUE(Playground::inGame());
        play_ = nullptr;
    }
}

TEST_F(LoginScreensTest, TheWayIntoTheGameDimsTheScreenOnceAndBrightensItOnce) {
    startKnowingServers();
    hand::wait(0.1);
    std::vector<double> seen{brightness()};
    hand::tap("loginLoginBtn");
    hand::waitFor([&] {
        seen.push_back(brightness());
        return game::LoadComplete && !LoginCycle::isOngoing();
    });
    for (int frame = 0; frame < 60; ++frame) {
        hand::wait();
        seen.push_back(brightness());
    }
    const auto darkest = std::ranges::min_element(seen);
    constexpr double kMovement = 3;  // by which clouds and figures change the brightness
    for (auto now = seen.begin(), next = now + 1; next != seen.end(); now = next++)
        EXPECT_GT((now < darkest ? *now - *next : *next - *now), -kMovement) << "in frame " << next - seen.begin();
    EXPECT_LT(*darkest, seen.front() - 20);
    EXPECT_GT(seen.back(), *darkest + 20);
}

TEST_F(LoginScreensTest, AnyServerCanBeChosenAndTheLastOneAgain) {
    play_ = std::make_unique<Playground>();
    const Value first = play_->world.servers[0];
    for (int id = 3; id <= 9; ++id)
        play_->world.servers.push(Value(first).set("id", id).set("server_name", "S" + std::to_string(id)));
    play_->start();
    ASSERT_TRUE(hand::waitFor([] { return isShown("LoginMenuPlane"); }) && settled());

    hand::tap("loginZone");
    hand::drag({480, 200}, {480, 380});
    hand::wait(1);
    hand::tap("CellPanel9");
    EXPECT_FALSE(isShown("Server"));
    EXPECT_EQ(hand::read("loginZoneName"), "S9");
    EXPECT_EQ(LoginRequestM::getServerId(), 9);

    hand::tap("loginZone");
    hand::tap("LastServer");
    EXPECT_EQ(LoginRequestM::getServerId(), 1);
    hand::tap("loginZone");
    hand::tap({30, 30});  // beside the window
    EXPECT_FALSE(isShown("Server"));

    play_->world.servers = Value::list({Value(first).set("server_status", 2)});
    LoginRequestM::toDealWithRequest();
    ASSERT_TRUE(settled());
    EXPECT_EQ(hand::read("loginZoneState"), "（爆满）") << "it has filled up since it was chosen";
}

TEST_F(LoginScreensTest, AnAccountIsMadeRememberedAndLogsIn) {
    startKnowingServers({{"OPEN_LOCAL_lOGIN", true}});
    signUp("ember", "hazelnut", "Hazelnut");
    ASSERT_TRUE(says("The two passwords don't match. Please try again."));
    hand::tap("SystemDlg/OkBtn");
    hand::tap("regRegisterBgPlane/registerCancelBtn");
    signUp("ember", "hazelnut", "hazelnut");
    ASSERT_TRUE(Playground::inGame());

    hand::tap("ImageView_Bg");
    hand::tap("Button_cancel");
    ASSERT_TRUE(hand::waitFor([] { return isShown("regLoginBgPlane"); }));
    hand::type("regLoginBgPlane/PasswordBox", "s");
    hand::tap("regLoginBgPlane/registerConfirmBtn");
    ASSERT_TRUE(says("Wrong account or password"));
    hand::tap("SystemDlg/OkBtn");
    EXPECT_EQ(LoginRequestM::getCurrentAccount().Password, "hazelnut");
    hand::tap("regLoginBgPlane/registerCancelBtn");
    hand::tap("loginLoginBtn");
    EXPECT_TRUE(Playground::inGame());

    hand::tap("ImageView_Bg");
    hand::tap("Button_cancel");
    ASSERT_TRUE(hand::waitFor([] { return isShown("regLoginBgPlane"); }));
    hand::tap("regLoginBgPlane/AccountBox");
    for (int box = 0; box < 2; ++box) EditBox::press(EditBox::Key::Return);
    EXPECT_TRUE(Playground::inGame());
}

TEST_F(LoginScreensTest, EachAccountComesBackToItsOwnServer) {
    startKnowingServers({{"OPEN_LOCAL_lOGIN", true}});
    for (const char* name : {"ember", "linden"}) {
        hand::tap("loginZone");
        hand::tap("CellPanel1");  // where nobody has played yet
        signUp(name, "hazelnut", "hazelnut");
        ASSERT_TRUE(Playground::inGame());
        hand::tap("ImageView_Bg");
        hand::tap("Button_cancel");
        ASSERT_TRUE(hand::waitFor([] { return isShown("regLoginBgPlane"); }));
        hand::tap("regLoginBgPlane/registerCancelBtn");
    }
    const int lindens = LoginRequestM::getServerId();
    hand::tap("loginSwitchBtn");
    hand::tap("AccountLabel2");
    ASSERT_TRUE(settled());
    EXPECT_NE(LoginRequestM::getServerId(), lindens);

    hand::wait(0.5);
    hand::tap("loginZone");
    hand::tap("CellPanel1");
    EXPECT_EQ(LoginRequestM::getServerId(), lindens);
    hand::tap("loginSwitchBtn");
    hand::wait(0.5);
    hand::tap("AccountLabel1");
    ASSERT_TRUE(settled());
    EXPECT_EQ(LoginRequestM::getServerId(), lindens) << "the player chose it for the account that he has tapped again";
}

TEST_F(LoginScreensTest, ThePanelNamesWhoeverWouldLogIn) {
    startKnowingServers({{"OPEN_LOCAL_lOGIN", true}});
    LoginRequestM::saveAccount({"a", "secret"});
    hand::tap("loginSwitchBtn");
    hand::tap("AccountLabel4");
    hand::type("regLoginBgPlane/AccountBox", "b");
    play_->center = Playground::Center::SaysNonsense;
    hand::tap("regLoginBgPlane/registerConfirmBtn");
    ASSERT_TRUE(settled());
    hand::tap("regLoginBgPlane/registerCancelBtn");
    EXPECT_EQ(hand::read("loginSwitchBtn/AccountLabel"), "ab");
    hand::tap("loginSwitchBtn");
    hand::wait(0.5);
    hand::tap("AccountLabel1");
    EXPECT_EQ(hand::read("loginSwitchBtn/AccountLabel"), "a");
}

TEST_F(LoginScreensTest, TheAccountListChangesAndForgetsAccounts) {
    startKnowingServers({{"OPEN_LOCAL_lOGIN", true}});
    hand::tap("loginSwitchBtn");
    EXPECT_TRUE(isShown("regLoginBgPlane")) << "nobody to choose";
    hand::tap("regLoginBgPlane/registerCancelBtn");

    for (const char* name : {"c", "b", "a"}) LoginRequestM::saveAccount({name, "secret"});
    hand::tap("loginSwitchBtn");
    hand::tap("AccountLabel3");
    EXPECT_EQ(hand::read("loginSwitchBtn/AccountLabel"), "c");
    hand::tap("loginSwitchBtn");
    hand::tap("AccountLabel2/BtnTop");
    hand::tap("loginSwitchBtn");
    EXPECT_EQ(hand::read("AccountLabel1/BtnTitle"), "c");
    EXPECT_EQ(hand::read("AccountLabel2/BtnTitle"), "b");
    EXPECT_FALSE(isShown("AccountLabel3"));
    EXPECT_TRUE(isShown("AccountLabel4"));
}

TEST_F(LoginScreensTest, AnUpdateThatFailsCanBeTriedAgainOrLeftUnlessForced) {
    for (bool forced : {false, true}) {
        play_ = nullptr;
        play_ = std::make_unique<Playground>(std::initializer_list<Value::Entry>{}, "EN");
        const std::string folder = files::writableFolder() + "newest";
        play_->servers.center.update = {"9.9.9", folder, {}, forced};
        files::write(folder + "/readme", "this belongs to no update");
        play_->start();
        ASSERT_TRUE(says("We can't find the update right now. Please try again later."));
        hand::tap("SystemDlg/OkBtn");
        EXPECT_EQ(isShown("UpdateBtn_2"), !forced);
        if (!forced) {
            hand::tap("UpdateBtn_2");
            ASSERT_TRUE(settled());
            EXPECT_FALSE(isShown("Update"));
            hand::tap("loginLoginBtn");
            EXPECT_TRUE(Playground::inGame());
            continue;
        }
        files::remove(folder + "/readme");
        files::write(folder + "/res/asset/news.txt", "news");
        hand::tap("UpdateBtn_1");
        ASSERT_TRUE(says("All updated. Open the game again to play."));
        EXPECT_FALSE(play_->store->left);
        hand::tap("SystemDlg/OkBtn");
        EXPECT_TRUE(play_->store->left);
    }
}
