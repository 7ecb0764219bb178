#include "db/DB.h"
#include "engine/Tour.h"
#include "localworld/Lineups.h"
#include "menu/GameGuideM.h"
#include "menu/TriggerGuideM.h"
#include "tests/Playground.h"
#include "tutorial/UIGGSettlement.h"
#include "tutorial/tests/Follow.h"

namespace {

constexpr Vec2 kAnywhere{480, 100};

/// Begins anew as somebody who needs this guide only.
void enterFor(
    Playground& play, int guide, void (*change)(localworld::Player&) = [](localworld::Player&) {}) {
    play.world.players.clear();
    Value::List all(25, Value(1));
    all[static_cast<std::size_t>(guide - 1)] = 0;
    const int level = DB::getTable("funcguideprop").find("Step", guide)["StepLevel"].integer();
    play.enterAs(
        [&](localworld::Player& player) {
            makeVeteran(player, level);
            change(player);
        },
        {{"Guide", Value(all)}});
    hand::wait(1);
}

void weakenGear(localworld::Player& player) {
    for (auto& [id, hero] : player.heroes)
        for (auto& [slot, piece] : hero.gear) piece.level = 0;
}

void closeRunes(localworld::Player& player) {
    player.runes.clear();
}

void leaveRoomInLineup(localworld::Player& player) {
    auto& heroes = player.lineups[static_cast<int>(localworld::Formation::Normal)].heroes;
    while (heroes.size() > 2) heroes.erase(std::prev(heroes.end()));
}

}  // namespace

WALK(tutorial) {
    Playground play({{"GAME_GUIDE", true}}, language);
    play.world.welcome = {};
    play.start();
    Playground::atLogIn();
    hand::tap("loginLoginBtn");
    hand::waitFor([] { return hand::see("UIGGWordByWord") != nullptr; });
    hand::wait(7);
    picture("story-begins");
    hand::wait(30);
    picture("story");
    hand::tap(kAnywhere);
    Playground::inGame();
    hand::wait(2);
    picture("welcome");
    followTo("AskName");
    picture("first-name");
    hand::tap("OkBtn");
    for (int lines = 2; lines > 0; --lines) {
        hand::wait(1);
        hand::tap(kAnywhere);
    }
    hand::wait(1);
    picture("building");

    enterFor(play, GameGuideM::Intensify, weakenGear);
    picture("bright-place");
    followTo("Strengthen");
    picture("arrow");
    followTo("AboutStrength");
    hand::waitFor([] { return hand::shows("Speaker"); }, 10);
    picture("forged");
    followTo("LeaveSmithy");
    followTo("");
    picture("way-on");

    enterFor(play, GameGuideM::Shop);
    followTo("Buy");
    followTo("");
    picture("gems");

    enterFor(play, GameGuideM::Stadium);
    picture("captain");

    enterFor(play, GameGuideM::Soul);
    for (const char* hint : {"OtherFoes", "AboutHeart", "AboutTrait"}) {
        followTo(hint);
        hand::wait(1.5);
        picture("explained");
    }

    enterFor(play, GameGuideM::RuneA, closeRunes);
    followTo("AboutPrice");
    picture("rune-wakes");
    enterFor(play, GameGuideM::RuneB);
    followTo("");
    picture("rune-carried");

    enterFor(play, GameGuideM::Trip);
    followTo("Fight");
    hand::tap("GoToBtn2");
    hand::waitFor([] { return hand::shows("Speaker"); }, 30);
    picture("before-a-fight");

    enterFor(play, GameGuideM::Embattle, leaveRoomInLineup);
    followTo("Formation");
    picture("menu");
    followTo("BenchHero");
    picture("bench");
    followTo("MoveHero");
    picture("drag");
    addComponent<UIGGSettlement>(SceneM::curScene());
    hand::wait(0.5);
    picture("end");
    hand::tap(kAnywhere);

    GameGuideM::stopGuide();
    SceneM::returnMainCCSUI();
    TriggerGuideM::createGuide(TriggerGuideM::tgWearEquip);
    hand::wait(0.5);
    picture("offer");
}
