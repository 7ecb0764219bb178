#include "engine/Touch.h"
#include "formation/EmbattleM.h"
#include "framework/SceneM.h"
#include "menu/MenuM.h"
#include "tests/BlindPlayer.h"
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

TEST(MainHomeScene, ItsScreensGoOnAfterAnotherSceneWasPopped) {
    Playground play;
    play.enterAsVeteran(60);
    for (const char* menu :
         {MenuM::eMenu_Bag, MenuM::eMenu_Emb, MenuM::eMenu_Soc, MenuM::eMenu_Role, MenuM::eMenu_Pub, MenuM::eMenu_Shop,
          MenuM::eMenu_Smi, MenuM::eMenu_YGod, MenuM::eMenu_Arena, MenuM::eMenu_Battle, MenuM::eMenu_Tower,
          MenuM::eMenu_Task, MenuM::eMenu_THead, MenuM::eMenu_GSet, MenuM::eMenu_DHero, MenuM::eMenu_Rune,
          MenuM::eMenu_ArenaShop, MenuM::eMenu_Gcharge, MenuM::eMenu_Ccharge}) {
        const auto state = [] {
            BlindPlayer::rest();
            return std::tuple(SceneM::getCurrCCSUIName(), NotificationCenter::board().listenerCount(),
                              static_cast<int>(EmbattleM::getHeroType()), touches::enabled());
        };
        ASSERT_TRUE(MenuM::clickMenu(menu)) << menu;
        const auto before = state();
        SceneM::pushScene(std::make_unique<Scene>());
        hand::wait(0.1);
        SceneM::popScene();
        EXPECT_EQ(state(), before) << menu;
        SceneM::returnMainCCSUI();
        hand::wait(0.5);
    }
}
