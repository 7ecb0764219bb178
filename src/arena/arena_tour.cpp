#include "arena/ArenaM.h"
#include "arena/ArtifactM.h"
#include "arena/UIArenaController.h"
#include "arena/UIArenaWorship.h"
#include "arena/UIArtifactController.h"
#include "base/Clock.h"
#include "engine/ScrollView.h"
#include "engine/Tour.h"
#include "localworld/Arena.h"
#include "localworld/Rewards.h"
#include "menu/MenuM.h"
#include "tests/Playground.h"

using namespace localworld;

namespace {

void settle() {
    hand::waitFor([] { return false; }, 0.8);
}

void openArena() {
    SceneM::close<UIArenaController>();
    MenuM::clickMenu(MenuM::eMenu_Arena);
    settle();
}

/// An entry of the log whose fight can't be watched.
Value logged(int challenger, int result, int before, int after, const char* other, double ago, int gain) {
    return {{"At", timing::calendar() - ago},
            {"EName", other},
            {"BlogIF",
             {{"Idx", 0},
              {"ChallID", challenger},
              {"Result", result},
              {"BefRank", before},
              {"AftRank", after},
              {"SkillNum", gain},
              {"CoinNum", gain * 20},
              {"FeatsNum", gain}}}};
}

void fights(Walk& walk, World& world, Player& player) {
    hand::tap("Panel_ChaItem_1/Button_Fight");
    walk.moment(0.1);
    walk.moment(0.1);
    walk.moment(0.3);
    walk.strip("face-to-face-strip");
    settle();
    walk.picture("face-to-face");
    hand::tap("Button_FightDoubtful");
    settle();
    walk.picture("formation-over-it");
    hand::tap("BackBtn");
    settle();
    hand::tap("Button_Enter");
    hand::waitFor([] { return hand::see("BackBtn") && hand::shows("BackBtn"); }, 300);
    hand::wait(3);  // stars and rewards are still counted
    walk.picture("won");
    hand::tap("BackBtn");
    hand::waitFor([] { return SceneM::isOpen<UIArenaController>(); }, 30);
    settle();
    walk.picture("a-place-gained");
    hand::tap("Replay1");
    hand::waitFor([] { return SceneM::getCurSceneName() == "battleScene"; }, 60);
    hand::wait(5);
    walk.picture("playback");
    hand::waitFor([] { return hand::see("Leave") && hand::shows("Leave"); }, 300);
    hand::wait(1);
    walk.picture("playback-end");
    hand::tap("Leave");
    hand::waitFor([] { return SceneM::isOpen<UIArenaController>(); }, 30);
    settle();
    // Somebody else takes the place of a rival between the look and the challenge.
    hand::tap("Panel_ChaItem_1/Button_Fight");
    settle();
    ArenaLadder ladder(world, player.zone());
    const int rank = player["ArenaRivals"][0]["Rank"].integer();
    ladder.swap(rank, rank - 1);
    hand::tap("Button_Enter");
    settle();
    walk.picture("moved-on");
}

}  // namespace

WALK(arena) {
    Playground play({}, language);
    Player& player = play.enterAsVeteran(42, {{"VipLevel", 5}});
    for (const int held : {0, 1, 2}) {
        ArtifactM::getHolder() = {
            .type = ArtifactM::ObsvType(held), .name = "Brave Teapot", .hero = 7, .protection = Countdown(290)};
        SceneM::open<UIArtifactController>();
        settle();
        picture(fmt::format("artifact-{}", held));
        SceneM::close<UIArtifactController>();
    }
    openArena();
    picture("first-visit");
    hand::tap("Button_refreshCha");
    settle();
    picture("four-rivals");
    hand::tap("Panel_ChaItem_2/Image_HeroHead");
    settle();
    picture("a-friend");
    hand::tap("CancelBtn");
    settle();

    const int me = player.id;
    player.set(
        "ArenaLog",
        Value::list({logged(me, 1, 130, 130, "Sella", 200000, 0), logged(910000, 0, 131, 128, "Marrow", 90000, 0),
                     logged(910000, 1, 131, 131, "Juniper", 11000, 0), logged(910000, 0, 12, 12, "Sorrel", 9000, 0),
                     logged(me, 0, 131, 128, "Bramble", 720, 40), logged(me, 1, 128, 128, "Sella", 20, 25)}));
    player.set(kArenaRest, timing::calendar() + 252);
    kArenaFights.add(player, 3);
    openArena();
    picture("cool-down");
    hand::tap("Panel_ChaItem_1/Button_Fight");
    hand::wait(0.3);
    picture("resting");
    hand::wait(4);
    hand::tap("Button_des");
    settle();
    picture("end-the-rest");
    hand::tap("CancelBtn");
    settle();
    static_cast<ScrollView*>(hand::see("ScrollView_FightLog"))->scrollToPercent({0, 100});
    hand::wait(0.2);
    picture("older-fights");

    kArenaFights.add(player, 2);
    player.set("VipLevel", 0);
    openArena();
    hand::tap("Button_des");
    hand::wait(0.5);
    picture("resting-without-fights");
    hand::wait(4);  // until the tip has gone
    player.set("VipLevel", 5);
    player.set(kArenaRest, 0);
    player.set("ArenaNightRank", 128);
    openArena();
    picture("night-reward");
    hand::tap("Btn_Confirm");
    settle();
    picture("no-attempts");
    hand::tap("Button_buyNum");
    settle();
    picture("purchase");
    hand::tap("OkBtn");
    settle();

    hand::tap("Btn_Rank");
    settle();
    picture("ranking");
    hand::see("Panel_RankSV");
    for (int i = 0; i < 14; ++i) hand::drag({400, 150}, {400, 520}, 0.1);
    settle();
    picture("ranking-end");
    hand::tap("Button_RankClose");
    settle();

    hand::tap("Btn_Worship");
    settle();
    picture("worship-locked");
    SceneM::close<UIArenaWorship>();
    player.set("VipLevel", 12);
    tellTotals(player);
    settle();
    hand::tap("Btn_Worship");
    settle();
    picture("worship");
    hand::tap("Panel_Item_1/Button_Worship");
    hand::wait(0.8);
    picture("worshipped");
    hand::wait(4);
    hand::tap("Button_Close");
    settle();

    hand::tap("Button_Look");
    settle();
    picture("rules");
    for (int i = 0; i < 3; ++i) hand::drag({400, 150}, {400, 520}, 0.1);
    settle();
    picture("rules-rewards");
    hand::tap("Button_LookClose");
    settle();
    fights(*this, play.world, player);
}
