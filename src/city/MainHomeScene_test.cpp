#include "framework/SceneM.h"
#include "tests/Playground.h"

#include <gtest/gtest.h>

TEST(MainHomeScene, IsThereAgainAfterAnotherSceneWasPopped) {
    Playground play;
    play.enter();
    SceneM::pushScene(std::make_unique<Scene>());
    EXPECT_FALSE(game::LoadComplete);
    SceneM::popScene();
    EXPECT_TRUE(game::LoadComplete);
}
