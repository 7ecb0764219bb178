#include "dialogs/UISystemTips.h"

#include "engine/Hand.h"
#include "engine/OnStage.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/TestFiles.h"

TEST_F(OnStage, ATipOfTheLastMomentIsWholeInTheNextScene) {
    TestFiles files;
    res::load();
    hand::begin();
    SceneM::createGlobalNode();
    UISystemTips::init();
    SceneM::setSceneParams("next", [] { return std::make_unique<Behavior>(); });
    UISystemTips::addTips("Saved");
    SceneM::run("next");
    ASSERT_TRUE(hand::waitFor([] { return stage::current()->name() == "next"; }));
    Node& tips = *hand::see("panelTipsBox");
    EXPECT_GE(tips.children()[0]->box().y, 0);

    for (int tip = 0; tip < 500; ++tip) UISystemTips::addTips("Not enough coins");
    EXPECT_LE(tips.children().size(), 4u) << "what can't be seen only costs time";
    SceneM::removeSceneParams("next");
}
