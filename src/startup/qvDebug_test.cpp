#include "startup/qvDebug.h"

#include "engine/Touch.h"
#include "tests/Playground.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace {

[[gnu::noinline]] void goWrong() {
    throw std::runtime_error("the kettle is empty");
}

void draw(std::initializer_list<Vec2> points) {
    touches::begin({300, 40});
    for (Vec2 point : points) touches::move(point);
    touches::end({300, 40});
    hand::wait();
}

class qvDebugTest : public testing::Test {
protected:
    void start(int intranet) {
        play_ = std::make_unique<Playground>(std::initializer_list<Value::Entry>{{"INTRANET", intranet}});
        play_->watch = [this](const std::string& endpoint, const Value& param) {
            if (endpoint == "deviceError.action") report_ = param["errorMsg"].text();
        };
        play_->start();
        ASSERT_TRUE(hand::waitFor(touches::enabled));
        stage::guard(goWrong);
        hand::wait();
    }

    std::unique_ptr<Playground> play_;
    std::string report_;
};

}  // namespace

TEST_F(qvDebugTest, PlayersSeeNothingOfAnErrorThatIsReported) {
    start(0);
    EXPECT_TRUE(report_.starts_with("the kettle is empty\n")) << report_;
    EXPECT_FALSE(qvDebug::isOpenDebug());
    qvDebug::changeDebugState(true);
    EXPECT_FALSE(qvDebug::isOpenDebug());
}

TEST_F(qvDebugTest, DevelopersGetAConsoleThatOpensAgainByItsTrack) {
    start(1);
    EXPECT_TRUE(qvDebug::isOpenDebug());
    EXPECT_TRUE(hand::reads("the kettle is empty"));

    const std::string data = files::writableFolder();
    files::write(data + "old.log", "");
    files::write(data + "../outside" + std::to_string(getpid()), "");
    hand::type("ConsoleInput", "rm old.log and more");
    EXPECT_EQ(hand::read("ConsoleInput"), "rm old.log");
    hand::tap("Console/OK");
    EXPECT_FALSE(files::exists(data + "old.log"));
    EXPECT_TRUE(hand::reads(data + "old.log removed"));
    for (const char* noFile : {"typo.log", "", "folder"}) {
        files::write(data + "folder/kept", "");
        qvDebug::executeScript(std::string("rm ") + noFile);
        EXPECT_TRUE(hand::reads(data + noFile + " not removed"));
    }
    EXPECT_TRUE(files::exists(data + "folder/kept"));
    const std::string outside = "../outside" + std::to_string(getpid());
    qvDebug::executeScript("rm " + outside);
    EXPECT_TRUE(std::filesystem::remove(data + outside));

    hand::tap("Console/Close");
    EXPECT_FALSE(qvDebug::isOpenDebug());
    const Vec2 a{80, 560}, b{480, 560}, c{880, 560}, d{480, 320}, e{80, 80}, f{480, 80}, g{880, 80};
    draw({a, c, b, c, d, e, f, g});  // the third point comes before the second
    EXPECT_FALSE(qvDebug::isOpenDebug());
    draw({a, b, a, {300, 300}, c, d, e, f, g});
    EXPECT_TRUE(qvDebug::isOpenDebug());
}
