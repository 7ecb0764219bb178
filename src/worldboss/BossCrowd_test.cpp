#include "worldboss/BossCrowd.h"

#include "engine/Label.h"
#include "localworld/WorldBoss.h"
#include "menu/MenuM.h"
#include "player/PlayerM.h"
#include "tests/Playground.h"

#include <gtest/gtest.h>

TEST(BossCrowd, InACrowdThePlayerReadsHisOwnNameAndNoneThatTouchesAnotherOrHidesAFace) {
    constexpr int kGuests = 30, kFirstId = 5000, kHero = 7;
    Playground play;
    play.enterAsVeteran(60);
    localworld::BossWar(play.world, 1).begin();
    MenuM::clickMenu(MenuM::eMenu_Boss);
    ASSERT_TRUE(hand::waitFor([] { return hand::see("Merchant"); }, 20));
    BossCrowd& crowd = *getComponent<BossCrowd>(*hand::see("Field"));
    for (int i = 0; i < kGuests; ++i)
        crowd.addPlayer({std::to_string(kFirstId + i), "Somebody " + std::to_string(i), kHero});
    const std::string me = "Player" + PlayerM::getPlayerId();
    ASSERT_TRUE(hand::waitFor(
        [&] { return hand::see(fmt::format("Player{}/Name", kFirstId + kGuests - 1)) && hand::see(me + "/Name"); }));

    const Vec2 face{8, 78};  // seen from somebody's feet
    std::vector<Rect> shown;
    for (const auto& figure : hand::see("Field")->children()) {
        const Label* name = figure->name().starts_with("Player") ? figure->find<Label>("Name") : nullptr;
        EXPECT_TRUE(figure->name() != me || (name && name->shown()));
        if (!name || !name->shown()) continue;
        Rect box = name->box();
        box.x += figure->position().x;
        box.y += figure->position().y;
        for (const Rect& other : shown)
            EXPECT_TRUE(box.x >= other.right() || other.x >= box.right() || box.y >= other.top() ||
                        other.y >= box.top())
                << name->text() << " touches another name";
        shown.push_back(box);
        if (figure->name() == me) continue;
        for (const auto& other : hand::see("Field")->children())
            EXPECT_FALSE(other != figure && other->name().starts_with("Player") &&
                         box.contains(other->position() + face))
                << name->text() << " hides a face";
    }
    EXPECT_GT(shown.size(), 3u);
}
