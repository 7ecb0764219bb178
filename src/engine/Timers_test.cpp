#include "engine/Timers.h"

#include "engine/OnStage.h"

class Timers : public OnStage {};

TEST_F(Timers, CountTheirIntervals) {
    struct Case {
        double interval, frame;
        int frames, calls;
        double told;  // seconds, all calls together
    } cases[] = {
        {1, 0.25, 20, 5, 5},   {0.5, 1 / 60.0, 60, 2, 1}, {0.001, 0.25, 8, 8, 2},  // at most once a frame
        {1, 10.25, 4, 4, 41},                                                      // a long frame isn't forgotten
        {0, 0.25, 3, 3, 0.75},
    };
    for (auto& one : cases) {
        Owner owner;
        int calls = 0;
        double told = 0;
        timers::every(owner, one.interval, [&] { ++calls; });
        timers::every(owner, one.interval, [&](double passed) { told += passed; });
        for (int i = 0; i < one.frames; ++i) frame(one.frame);
        EXPECT_EQ(calls, one.calls) << one.interval << " s in frames of " << one.frame;
        EXPECT_NEAR(told, one.told, 1e-3) << one.interval << " s in frames of " << one.frame;
    }
}

TEST_F(Timers, NoDelayIsTheNextFrame) {
    Owner owner;
    std::string heard;
    timers::after(owner, 0, [&] {
        heard += "a";
        timers::after(owner, 0, [&] { heard += "b"; });
    });
    EXPECT_EQ(heard, "");
    frame();
    EXPECT_EQ(heard, "a");
    frame();
    EXPECT_EQ(heard, "ab");
    frame();
    EXPECT_EQ(heard, "ab");
    // Also when a tap or an answer starts it early in a frame.
    stage::later([&] {
        timers::after(owner, 0, [&] { heard += "c"; });
        scene().run(sequence({delay(0), call([&] { heard += "d"; })}));
    });
    frame();
    EXPECT_EQ(heard, "ab");
    frame();
    EXPECT_EQ(heard, "abcd");
}

TEST_F(Timers, MayEndEachOther) {
    auto gone = std::make_unique<Owner>();
    Owner owner;
    std::string heard;
    Handle last;
    timers::everyFrame(owner, [&](double) {
        heard += "a";
        gone.reset();
        last.end();
    });
    timers::everyFrame(*gone, [&](double) { heard += "gone"; });
    last = timers::everyFrame(owner, [&](double) { heard += "ended"; });
    const Handle once = timers::after(owner, 0, [&] { heard += "b"; });
    EXPECT_TRUE(once.running());
    frame();
    EXPECT_FALSE(once.running());
    frame();
    EXPECT_EQ(heard, "aba");
}

TEST_F(Timers, MayStartOthersAsTheyAreForgotten) {
    struct Parting {
        Owner& owner;
        int& heard;
        ~Parting() {
            timers::after(owner, 0, [&all = heard] { ++all; });
        }
    };
    Owner owner;
    int heard = 0;
    for (int i = 0; i < 40; ++i)
        timers::after(owner, 0, [parting = std::make_shared<Parting>(Parting{owner, heard})] {});
    frame();
    frame();
    EXPECT_GE(heard, 40);
}

TEST_F(Timers, BendWithTheTimeScaleAndStandStillWithTheStage) {
    Owner owner;
    double passed = 0;
    timers::everyFrame(owner, [&](double seconds) { passed += seconds; });
    timers::setTimeScale(2.5);
    frame(1);
    EXPECT_NEAR(passed, 2.5, 1e-9);
    EXPECT_NEAR(stage::frameTime(), 2.5, 1e-9);
    stage::pause();
    frame(1);
    stage::resume();
    frame(1);
    EXPECT_NEAR(passed, 5, 1e-9);
}

TEST_F(Timers, OneThatFailsDoesNotStopTheOthers) {
    Owner owner;
    std::string reported;
    stage::onError([&](const std::string& message) { reported += message; });
    int calls = 0;
    timers::every(owner, 0, [] { throw 1; });
    timers::every(owner, 0, [&] {
        ++calls;
        if (calls == 1) throw std::runtime_error("first time");
    });
    frame();
    frame();
    EXPECT_EQ(calls, 2);
    EXPECT_EQ(newErrors(), 3);
    EXPECT_NE(reported.find("first time"), std::string::npos);
}

TEST_F(Timers, WorkElsewhereComesBackToTheMainThread) {
    auto waiting = std::make_unique<Owner>(), gone = std::make_unique<Owner>();
    std::atomic<int> worked = 0;
    std::string heard;
    stage::inBackground([&] { ++worked; }, *waiting, [&] { heard += "done"; });
    stage::inBackground([&] { ++worked; }, *gone, [&] { heard += "for nobody"; });
    stage::inBackground([&] { ++worked, throw std::runtime_error("no room"); }, *waiting,
                        [&] { heard += "after all"; });
    gone.reset();
    for (int i = 0; i < 1000 && (worked < 3 || heard.empty() || newErrors() == 0); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        frame();
    }
    EXPECT_EQ(heard, "done");
}

TEST_F(Timers, WorkElsewhereRestsWhileTheStageIsClosed) {
    constexpr int kAll = 8;
    Owner owner;
    std::atomic<int> begun = 0, ended = 0;
    int heard = 0;
    auto work = [&] {
        ++begun;
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        ++ended;
    };
    for (int i = 0; i < kAll; ++i) stage::inBackground(work, owner, [&] { ++heard; });
    stage::close();
    const int before = begun;
    EXPECT_EQ(ended, before) << "what a program destroys at its end is still in use";
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    EXPECT_EQ(begun, before);
    stage::open({.hidden = true});
    for (int i = 0; i < 1000 && heard < kAll; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        frame();
    }
    EXPECT_EQ(heard, kAll);
}
