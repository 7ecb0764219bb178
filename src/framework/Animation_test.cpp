#include "engine/OnStage.h"
#include "framework/ObjectFactory.h"
#include "framework/ResM.h"
#include "framework/TestFiles.h"

TEST_F(OnStage, FiguresTellWhatHappensInTheirMovements) {
    const TestFiles files;
    res::load();
    EXPECT_EQ(scene().attach(ObjectFactory::newEffect("ash_wolf_effect")).scale(), (Vec2{2, 2}));
    Skeleton& wolf = scene().attach(ObjectFactory::newArmature("ash_wolf"));
    Animation& animation = animationOf(wolf);
    EXPECT_FLOAT_EQ(wolf.speed(), 0.4f);

    std::string heard;
    auto wait = [&](const char* key, std::function<void()> then = {}) {
        animation.waitAnimationEvent("attack", AnimationState::complete, key, [&heard, key, then](auto...) {
            heard += key;
            if (then) then();
        });
    };
    wait("a", [&] {
        animation.removeAnimationEvent("attack", AnimationState::complete, "b");
        wait("c");
    });
    wait("b");
    wait("c", [&] { heard += "replaced too late"; });
    auto strike = [&] {
        animation.play("attack", WrapMode::Once);
        pass(wolf.duration("attack") / 0.4 + 0.1);
    };
    strike();
    EXPECT_EQ(heard, "ac");
    strike();
    EXPECT_EQ(heard, "acac") << "a wait stands until it is removed";
    animation.cleanup();
    strike();
    EXPECT_EQ(heard, "acac");
}
