#include "login/LoginRequestM.h"

#include "framework/NotificationCenter.h"
#include "framework/SceneM.h"
#include "localworld/Playground.h"
#include "login/LoginCycle.h"
#include "login/ServerM.h"
#include "player/PlayerM.h"
#include "startup/Me.h"

#include <gtest/gtest.h>

namespace {

/// The scenes without their screens.
class BareLoginScene : public Behavior {
public:
    void onAwake() override {
        std::exchange(game::ReadLoginData, true) ? LoginRequestM::initData() : LoginRequestM::init();
        game::LoadComplete = false;
        NotificationCenter::postEvent(loginEvent::startRequest);
    }
};
class BareMainScene : public Behavior {
public:
    void onEnter() override { game::LoadComplete = true; }
    void onExit() override { game::LoadComplete = false; }
};

class LogInTest : public testing::Test {
protected:
    void start(std::initializer_list<Value::Entry> wishes = {}) {
        play_ = std::make_unique<Playground>(wishes);
        SceneM::setSceneParams("loginScene", [] { return std::make_unique<BareLoginScene>(); });
        SceneM::setSceneParams("mainScene", [] { return std::make_unique<BareMainScene>(); });
        play_->start();
        ASSERT_TRUE(atLogIn());
    }
    static bool atLogIn() {
        return hand::waitFor([] { return ServerM::CullTouchServer() && !LoginCycle::isOngoing(); });
    }
    static bool inGame() {
        return hand::waitFor([] { return game::LoadComplete && !LoginCycle::isOngoing(); });
    }

    std::unique_ptr<Playground> play_;
};

}  // namespace

TEST_F(LogInTest, ThroughTheStoreIntoTheGameAndBack) {
    start();
    hand::wait(0.1);
    LoginRequestM::toDealWithGoBtn();
    ASSERT_TRUE(inGame());
    const std::string player = PlayerM::getPlayerId();
    EXPECT_FALSE(player.empty());
}
