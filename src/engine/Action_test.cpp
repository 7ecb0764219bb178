/*
 * Runs actions on nodes of a test scene, lets time go by and compares the nodes with numbers
 * worked out by hand. `pass` brings a motion to a point on its way, while `frame` chooses how much
 * time a single frame covers. The curves are checked at the end as plain functions, without a
 * stage.
 */
#include "engine/Action.h"

#include "base/Clock.h"
#include "engine/OnStage.h"
#include "engine/Progress.h"

namespace {

class Actions : public OnStage {
protected:
    Node& node() { return scene().add<Node>(); }
};

void expectNear(Vec2 a, Vec2 b) {
    EXPECT_NEAR(a.x, b.x, 0.01);
    EXPECT_NEAR(a.y, b.y, 0.01);
}

}  // namespace

TEST_F(Actions, GoTheirWay) {
    struct Case {
        const char* what;
        Action action;
        // Each node starts at (10, 10). The middle of `curveTo` is (start + 3 * control1 + 3 *
        // control2 + end) / 8, so x is (10 + 30 + 150 + 50) / 8 = 30. The eased sequence has done
        // 0.5 * 0.5 = 0.25 of its second by then, which is half of its first move, so x is 10 + 4.
        Vec2 half, end;
    } cases[] = {
        {"moveTo", moveTo(1, {20, 40}), {15, 25}, {20, 40}},
        {"moveBy", moveBy(1, {20, 40}), {20, 30}, {30, 50}},
        {"jumpTo", jumpTo(1, {20, 10}, 8, 1), {15, 18}, {20, 10}},
        {"jumpBy", jumpBy(1, {20, 0}, 8, 2), {20, 10}, {30, 10}},
        {"curveTo", curveTo(1, {10, 50}, {50, 50}, {50, 10}), {30, 40}, {50, 10}},
        {"curveBy", curveBy(1, {0, 40}, {40, 40}, {40, 0}), {30, 40}, {50, 10}},
        {"place", place({3, 4}), {3, 4}, {3, 4}},
        {"twice as fast", moveBy(1, {20, 0}).speed(2), {30, 10}, {30, 10}},
        {"several at once", together({moveBy(1, {20, 0}), moveBy(0.5, {0, 6})}), {20, 16}, {30, 16}},
        {"one after another", sequence({moveBy(0.25, {8, 0}), delay(0.25), moveBy(0.5, {0, 8})}), {18, 10}, {18, 18}},
        {"twice", moveBy(0.5, {8, 0}).repeat(2), {18, 10}, {26, 10}},
        {"a whole sequence eased",
         sequence({moveBy(0.5, {8, 0}), moveBy(0.5, {0, 8})}).ease(Ease::RateIn, 2),
         {14, 10},
         {18, 18}},
    };
    for (auto& one : cases) {
        SCOPED_TRACE(one.what);
        Node& moved = node();
        moved.setPosition(10, 10);
        const ActionRun run = moved.run(one.action);
        pass(0.5);
        expectNear(moved.position(), one.half);
        pass(0.5);
        expectNear(moved.position(), one.end);
        EXPECT_FALSE(run.running());
    }
}

TEST_F(Actions, ChangeLooks) {
    Node& changed = node();
    // From 350 to 20 the shorter way is 30 degrees upward, so halfway is 365. The end must be
    // exactly 20, not 380.
    changed.setRotation(350);
    changed.run(together({rotateTo(1, 20), scaleTo(1, 3, 1), fadeTo(1, 55), tintTo(1, {155, 255, 55, 255})}));
    pass(0.5);
    EXPECT_NEAR(changed.rotation(), 365, 0.01) << "the shorter way round";
    EXPECT_EQ(changed.scale(), (Vec2{2, 1}));
    EXPECT_EQ(changed.opacity(), 155);
    EXPECT_EQ(changed.color(), (Color{205, 255, 155, 255}));
    pass(0.5);
    EXPECT_EQ(changed.rotation(), 20);

    changed.run(sequence({blink(1, 2), hide()}));
    std::string seen;
    for (int i = 0; i < 5; ++i) {
        frame(0.25);
        seen += changed.visible() ? '1' : '0';
    }
    EXPECT_EQ(seen, "10100");

    auto& bar = scene().add<Progress>();
    bar.setPercent(20);
    bar.run(progressTo(1, 100));
    pass(0.5);
    EXPECT_EQ(bar.percent(), 60);
}

TEST_F(Actions, CallInOrderHoweverLongTheFrame) {
    std::string heard;
    auto say = [&](const char* what) { return call([&heard, what] { heard += what; }); };
    // One frame covers far more than the 0.3 seconds of the sequence, so the time that a step
    // leaves over must go on to the next within that frame.
    node().run(sequence({say("a"), delay(0.1), say("b"), together({say("c"), delay(0.2)}), say("d")}));
    frame(10);
    EXPECT_EQ(heard, "abcd");
    heard.clear();
    const ActionRun endless = node().run(say("x").forever());
    frame(10);
    frame(10);
    EXPECT_EQ(heard, "xx") << "what takes no time is done once a frame";
    endless.end();
    node().run(sequence({delay(0.3), say("y")}).forever());
    frame(1);
    EXPECT_EQ(heard, "xxyyy");
    // Making up for all of it would take over three billion rounds.
    frame(1e9);
    EXPECT_LT(heard.size(), 200) << "what was missed in thirty years isn't made up";
}

TEST_F(Actions, GoOnForeverInsideAnEndlessOne) {
    Node& moved = node();
    // The inner motion never ends, so the outer round never begins again and the delay counts
    // once: half a second of waiting and half a second of moving give 50.
    moved.run(sequence({delay(0.5), moveBy(1, {100, 0}).forever()}).forever());
    pass(1);
    EXPECT_NEAR(moved.position().x, 50, 0.01);
}

TEST_F(Actions, StopWhenTheyAreToldEvenByThemselves) {
    std::string heard;
    Node& actor = node();
    // The last call must stay unheard, because something ends each of these runs before it: a
    // middle step or, for tag 5, `stopAction`.
    auto steps = [&](Action middle) {
        return sequence({delay(0.25), std::move(middle), call([&] { heard += "too late"; })});
    };
    actor.run(steps(call([&] { actor.stopActions(); })));
    node().run(steps(removeSelf()));
    actor.run(steps(call([] { actions::stopAll(); })));
    actor.run(steps(delay(0)), 5);
    actor.run(sequence({delay(0.25), call([&] { heard += "other tag"; })}), 6);
    actor.stopAction(5);
    pass(0.125);
    // Half of the 0.25 seconds of delay is over. The next second would be enough for the rest, so
    // silence shows that the pause holds.
    actor.pauseActions();
    pass(1);
    EXPECT_EQ(heard, "");
    actor.resumeActions();
    pass(1);
    EXPECT_EQ(heard, "") << "stopped by the first one, which runs before";
}

TEST_F(Actions, ChangeTheirPaceWhileTheyRun) {
    Node& moved = node();
    const ActionRun run = moved.run(moveBy(1, {100, 0}));
    pass(0.25);
    run.setSpeed(2);
    pass(0.25);
    EXPECT_NEAR(moved.position().x, 75, 0.01);
}

TEST_F(Actions, BeginAtTheirBeginningAfterASlowFrame) {
    timing::follow();
    Node& moved = node();
    moved.run(moveBy(1, {100, 0}));
    // The motion goes 1 unit in 10 milliseconds. Less than 5 after the first frame means that the
    // 80 milliseconds before it weren't counted in full, and more than 8 after the second that
    // those between the frames were.
    std::this_thread::sleep_for(std::chrono::milliseconds(80));
    stage::frame();
    EXPECT_GT(moved.position().x, 0);
    EXPECT_LT(moved.position().x, 5);
    std::this_thread::sleep_for(std::chrono::milliseconds(80));
    stage::frame();
    EXPECT_GT(moved.position().x, 8) << "then it keeps up with the time";
}

TEST_F(Actions, WaitForTheStage) {
    auto window = std::make_unique<Node>();
    window->run(moveBy(1, {100, 0}));
    pass(0.5);
    const Node& moved = scene().attach(std::move(window));
    pass(0.5);
    EXPECT_NEAR(moved.position().x, 50, 0.01);
}

TEST(Ease, BeginsAtNothingAndEndsAtTheWhole) {
    // `quarter` is the value at 0.25. With the rate 2, RateIn gives 0.25 squared, which is 0.0625,
    // RateOut its square root, 0.5, and RateInOut half of 0.5 squared, 0.125.
    struct Case {
        Ease ease;
        float parameter, quarter;
    } cases[] = {
        {Ease::BackIn, 0, -0.0641f},        {Ease::BackOut, 0, 0.8174f},    {Ease::BounceIn, 0, 0.0273f},
        {Ease::BounceOut, 0, 0.4727f},      {Ease::ElasticOut, 0, 0.9116f}, {Ease::ExponentialIn, 0, 0.0055f},
        {Ease::ExponentialOut, 0, 0.8232f}, {Ease::SineIn, 0, 0.0761f},     {Ease::SineInOut, 0, 0.1464f},
        {Ease::RateIn, 2, 0.0625f},         {Ease::RateOut, 2, 0.5f},       {Ease::RateInOut, 2, 0.125f},
    };
    for (auto& one : cases)
        EXPECT_NEAR(eased(one.ease, 0.25f, one.parameter), one.quarter, 2e-3) << static_cast<int>(one.ease);
    for (int i = 0; i <= static_cast<int>(Ease::RateInOut); ++i) {
        const Ease ease = static_cast<Ease>(i);
        EXPECT_EQ(eased(ease, 0), 0) << i;
        EXPECT_EQ(eased(ease, 1), 1) << i;
        EXPECT_NEAR(eased(ease, 0.999f), 1, 0.02) << i;
        EXPECT_NEAR(eased(ease, 0.001f), 0, 0.02) << i;
    }
}
