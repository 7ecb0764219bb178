/*
 * Plays effects of cae on the fixture's scene, lets a set time pass, and compares what can then be
 * seen or counted: visibility, scale, speed, label texts, positions and calls of a callback. Each
 * expectation holds for the moment reached by the waits before it, so the order and lengths of the
 * waits are part of the test. The tests with a table of cases use one scene for all rows.
 */
#include "effects/EffectsTest.h"
#include "effects/MagicCircle.h"
#include "effects/Players.h"
#include "framework/ResM.h"

TEST_F(EffectsTest, AnEffectWaitsPlaysAndTellsItsEndOnce) {
    int ended = 0;
    // After 0.9 s the figure is still hidden and after 1.1 s it is seen, so 24 frames of delay
    // make about one second. The figure can be used at once, and a speed set before its start must
    // outlast the start.
    Skeleton& lock = cae::Unlock_Broken({.node = scene(), .delayframes = 24, .func = [&] { ++ended; }});
    lock.setSpeed(0.5f);
    pass(0.9);
    EXPECT_FALSE(lock.visible());
    pass(0.2);
    EXPECT_TRUE(lock.visible());
    EXPECT_EQ(lock.speed(), 0.5f) << "the caller's speed holds";
    pass(3);
    EXPECT_EQ(ended, 1);

    // The delay of 4 frames is about 0.17 s, and the place is removed before any time passes.
    Node& place = scene().add<Node>();
    cae::EquipMount({.node = place, .delayframes = 4, .func = [&] { ++ended; }});
    place.remove();
    pass(2);
    EXPECT_EQ(ended, 1) << "who went before the start, isn't told the end";
}

TEST_F(EffectsTest, AnEffectTakesOnlyItsOwnFields) {
    int ended = 0;
    // The numbers differ so that the result tells which fields were read: {3, 2} comes from scaleX
    // and scale, {2, 2} from scale alone, {1, 1} from neither. A speed of 0.4 likewise shows that
    // the 4 was not taken.
    const cae::Effect all{.node = scene(), .scale = 2, .scaleX = 3, .speed = 4, .func = [&] { ++ended; }};
    struct Case {
        Skeleton& (*play)(const cae::Effect&);
        Vec2 scale;
        float speed;
        int ends;
    };
    const Case cases[] = {{cae::EquipMount, {1, 1}, 4, 1},
                          {cae::GemSynthetic_SlotLight_Squad, {3, 2}, 0.4f, 1},
                          {cae::GemSynthetic_SlotLight_Squad2Dot, {2, 2}, 4, 1},
                          {cae::Unlock_StrongBroken, {1, 1}, 0.4f, 0},
                          {cae::BattleWin, {1, 1}, 0.4f, 0},
                          {cae::Rage, {2, 2}, 0.4f, 0}};
    for (const Case& each : cases) {
        ended = 0;
        const Skeleton& figure = each.play(all);
        pass(4);
        EXPECT_EQ(figure.scale(), each.scale) << figure.movement();
        EXPECT_EQ(figure.speed(), each.speed) << figure.movement();
        EXPECT_EQ(ended, each.ends) << figure.movement();
    }
    const Skeleton& usual = cae::EquipMount({.node = scene()});
    frame();
    frame();
    EXPECT_EQ(usual.speed(), 3);
}

/// A movement that isn't painted writes an error line.
TEST_F(EffectsTest, EveryQualityAndStarIsPainted) {
    for (int grade = 1; grade <= 5; ++grade) {
        scene().attach(newMagicCircle("magiccircle", grade, grade));
        scene().attach(newMagicCircle("magicdoor", grade, grade));
        cae::ShengxingStars({.node = scene()}, grade);
        for (const char* light : {"gear_signs", "quality_light"})
            cae::PlayJsonAnim(light, fmt::format("show_{}", grade), {.node = scene()});
    }
    passFrames(80);
}

TEST_F(EffectsTest, NumbersCountToTheirEnd) {
    struct Case {
        double from, to, seconds;
        const char *half, *end;
    };
    // After 0.55 s a straight count from 50 to 20 would stand at 33.5. The expected 35 is the
    // value at 0.5 s, so the label changes in steps. From 0 to 7 that step is 3.5 and shows 3, so
    // fractions are cut off.
    for (const Case& each : std::initializer_list<Case>{{120, 120, 1, "120", "120"},
                                                        {0, 7, 1, "3", "7"},
                                                        {50, 20, 1, "35", "20"},
                                                        {1, 2000000, 0, "2000000", "2000000"}}) {
        auto& label = scene().add<Label>();
        cae::LabelNumScroll(label, each.from, each.to, each.seconds);
        // Even a count of 0 seconds first shows its beginning: 1 stands until time passes, then
        // 2000000.
        EXPECT_EQ(label.text(), Value(each.from).text());
        pass(0.55);
        EXPECT_EQ(label.text(), each.half) << each.from << " to " << each.to;
        pass(0.6);
        EXPECT_EQ(label.text(), each.end);
    }
    auto& label = scene().add<Label>();
    cae::LabelNumScroll(label, 0, 1000, 5);
    cae::LabelNumScroll(label, 3, 4, 1);
    pass(2);
    EXPECT_EQ(label.text(), "4") << "a new count ends the one before";
}

TEST_F(EffectsTest, ABubbleStaysAsLongAsItTakesToReadIt) {
    // A Ref turns false when its node is gone, so it can be asked after the bubble has vanished.
    // The short text must last between 3.2 and 3.7 s, the 45 letters between 3.7 and 5.2 s.
    const Ref<Node> brief = cae::BubbleTalk(scene(), "Mo!!", {100, 100});
    const Ref<Node> lengthy = cae::BubbleTalk(scene(), std::string(45, 'm'), {100, 300});
    pass(3.2);
    EXPECT_TRUE(brief);
    pass(0.5);
    EXPECT_FALSE(brief);
    EXPECT_TRUE(lengthy);
    pass(1.5);
    EXPECT_FALSE(lengthy);
}

TEST_F(EffectsTest, PointersSwingTowardTheirTarget) {
    struct Case {
        cae::Side side;
        Vec2 near, far;
    };
    // The far point lies 40 beyond the near one, away from the target: for Above, 300 + 45 is 345,
    // and 385 follows. The pointer is near after half a second and far after a whole one.
    for (const Case& each : {Case{cae::Side::Above, {400, 345}, {400, 385}},
                             {cae::Side::Below, {400, 255}, {400, 215}},
                             {cae::Side::Left, {380, 305}, {340, 305}},
                             {cae::Side::Right, {485, 305}, {525, 305}}}) {
        const Node& pointer =
            cae::CreateArrow({.node = scene(), .pos = {400, 300}, .offset = 45, .direction = each.side});
        pass(0.5);
        EXPECT_LT((pointer.position() - each.near).length(), 2);
        pass(0.5);
        EXPECT_LT((pointer.position() - each.far).length(), 2);
        const Node& told = cae::CreateArrow(
            {.node = scene(), .pos = {400, 300}, .offset = 45, .direction = each.side, .strText = "Here"});
        pass(0.7);
        EXPECT_EQ(told.position(), each.near) << "with a text it stands still";
    }
}

TEST_F(EffectsTest, AMaskDecidesWhichTouchesComeThrough) {
    int under = 0, told = 0;
    Node& screen = scene().add<Node>();
    screen.setSize(960, 640);
    screen.setAnchor(0, 0);
    screen.onTap(screen, [&] { ++under; });
    const std::string picture = res::common("comm_heroBack");  // 146 x 136
    const std::function<void()> tell = [&] { ++told; };
    struct Case {
        const char* what;
        std::string img;
        std::optional<Vec2> size, touchSize;
        bool isTouch;
        std::function<void()> func;
        int under, told;  // after taps on the middle, near it, and far away
    };
    // The taps lie 0, 120 and about 439 from the middle. The picture reaches 73 to each side, so
    // one tap passes its hole; a touchSize of 2 makes that 146, and two pass. With a func the taps
    // are told, and none reaches the screen below.
    const Case cases[] = {{"a hole as large as its picture", picture, {}, {}, true, {}, 1, 0},
                          {"a larger hole", picture, {}, Vec2{2, 2}, true, {}, 2, 0},
                          {"a smaller hole", picture, Vec2{5, 5}, {}, true, {}, 1, 0},
                          {"every touch is told", picture, {}, {}, true, tell, 0, 3},
                          {"no hole", "", {}, {}, true, {}, 0, 0},
                          {"only a picture", picture, {}, {}, false, {}, 3, 0}};
    for (const Case& each : cases) {
        under = told = 0;
        Node& place = scene().add<Node>();
        cae::CreateZoneMask({.node = place,
                             .img = each.img,
                             .pos = {480, 320},
                             .size = each.size,
                             .touchSize = each.touchSize,
                             .isTouch = each.isTouch,
                             .func = each.func});
        frame();
        for (const Vec2 at : {Vec2{480, 320}, Vec2{600, 320}, Vec2{100, 100}}) tap(at);
        EXPECT_EQ(under, each.under) << each.what;
        EXPECT_EQ(told, each.told) << each.what;
        // The mask was made on this place and has to go with it.
        place.remove();
        tap({100, 100});
        EXPECT_EQ(under, each.under + 1) << "without the mask everything can be touched";
    }
}
