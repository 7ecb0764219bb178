#include "effects/CADrawHero.h"
#include "effects/CAHeroAdv.h"
#include "effects/CAHeroStar.h"
#include "effects/CATeamLvUp.h"
#include "effects/EffectsTest.h"

namespace {

constexpr std::array<Rise, 5> kRises{{{1200, 1350}, {312, 368}, {338, 402}, {946, 1088}, {214, 231}}};

}  // namespace

TEST_F(EffectsTest, AHeroIsCelebratedUntilATap) {
    int closed = 0, under = 0;
    auto& button = scene().add<Node>();
    button.setSize(960, 640);
    button.setAnchor(0, 0);
    button.onTap(button, [&] { ++under; });
    auto& screen = scene().add<Node>();
    screen.setSize(960, 640);
    screen.setAnchor(0, 0);
    auto done = [&] {
        EXPECT_TRUE(screen.children().empty()) << "the celebration is gone before its caller goes on";
        ++closed;
    };
    const std::function<void()> celebrations[] = {
        [&] { CAHeroAdv::Create(screen, {.rolename = "ash_wolf", .items = {902}, .props = kRises, .func = done}); },
        [&] { CAHeroStar::Create(screen, {.rolename = "ash_wolf", .props = kRises, .level = 3, .func = done}); }};
    for (const auto& begin : celebrations) {
        closed = 0;
        begin();
        passFrames(148);
        tap({480, 300});
        passFrames(12);
        EXPECT_FALSE(screen.children().empty()) << "a tap that comes too early does nothing";
        tap({480, 300});
        tap({480, 300});
        passFrames(5);
        EXPECT_EQ(closed, 0);
        EXPECT_EQ(under, 0) << "a second tap doesn't reach what lies under the fading celebration";
        passFrames(10);
        tap({480, 300});
        EXPECT_EQ(closed, 1);
        under = 0;
    }
}

TEST_F(EffectsTest, ATeamsNewLevelTellsWhatOpens) {
    std::optional<int> building;
    int closed = 0;
    auto done = [&](std::optional<int> opened) {
        building = opened;
        ++closed;
    };
    const CATeamLvUp::Rises calm{{{10, 11}, {54, 84}, {88, 90}, {10, 11}, {140, 140}}};

    EXPECT_FALSE(SceneM::open<CATeamLvUp>(calm, 1, 0, done)) << "nobody celebrates the first level";
    EXPECT_FALSE(SceneM::isOpen<CATeamLvUp>());
    EXPECT_TRUE(touches::enabled());

    SceneM::open<CATeamLvUp>(calm, 11, 10, done);
    passFrames(40);
    EXPECT_FALSE(touches::enabled());
    passFrames(12);
    EXPECT_TRUE(touches::enabled());
    tap({100, 100});
    tap({100, 100});
    EXPECT_EQ(closed, 0) << "it is still fading";
    passFrames(12);
    EXPECT_FALSE(SceneM::isOpen<CATeamLvUp>());
    EXPECT_EQ(closed, 1);
    EXPECT_EQ(building, 3) << "the arena opens at 11";

    SceneM::open<CATeamLvUp>(calm, 11, 10, done);
    SceneM::close<CATeamLvUp>();
    frame();
    EXPECT_TRUE(touches::enabled()) << "touches come back when the screen goes early";
}

TEST_F(EffectsTest, AWholeHeroStandsForFourSeconds) {
    const std::size_t before = scene().children().size();
    CADrawHero::showHero({.id = 1, .uiwidget = scene(), .star = 3});
    pass(3.9);
    tap({480, 300});
    frame();
    EXPECT_EQ(scene().children().size(), before + 1);
    pass(0.2);
    tap({480, 300});
    EXPECT_EQ(scene().children().size(), before);
}
