#include "engine/Button.h"
#include "engine/EditBox.h"
#include "engine/Progress.h"
#include "localworld/Playground.h"
#include "login/LoginCycle.h"
#include "login/LoginRequestM.h"
#include "login/ServerM.h"
#include "startup/Me.h"

#include <gtest/gtest.h>

namespace {

bool isShown(std::string_view name) {
    const Node* node = hand::see(name);
    return node && node->shown();
}

/// Plays at the log-in by taps alone.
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
    static bool inGame() {
        return hand::waitFor([] { return game::LoadComplete && !LoginCycle::isOngoing(); });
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
        EXPECT_EQ(hand::read("loginZoneState"), "（Smooth）");
    }
}

TEST_F(LoginScreensTest, TheStoresStartWaitsForAServerAndLeadsIntoTheGame) {
    start();
    play_->center = Playground::Center::SaysNothing;
    EXPECT_TRUE(isShown("loginLoginBtn"));
    play_->center = Playground::Center::Answers;
    ASSERT_TRUE(settled());
    hand::tap("loginLoginBtn");
    ASSERT_TRUE(inGame());
    hand::tap("LogOutBtn");
    ASSERT_TRUE(hand::waitFor([] { return isShown("loginLoginBtn"); }));
    EXPECT_FALSE(Me::isInit());
}
