#include "engine/Tour.h"
#include "formation/DMEmbattle.h"
#include "formation/EmbattleM.h"
#include "framework/NotificationCenter.h"
#include "localworld/Lineups.h"
#include "menu/GameM.h"
#include "menu/MenuM.h"
#include "messages/MsgID.h"
#include "tests/Playground.h"

namespace {

/// Lets a finger carry somebody from one place to another, and shows it at the beginning, on the way and at the end.
void dragInThreeMoments(Walk& walk, const char* from, const char* to) {
    const Vec2 body{0, 50}, start = hand::see(from)->worldPosition() + body,
                            end = hand::see(to)->worldPosition() + body;
    const auto along = [&](float share) { return start + (end - start) * share; };
    touches::begin(start);
    for (int i = 1; i <= 3; ++i) {
        touches::move(along(0.1f * static_cast<float>(i)));
        hand::wait(0.05);
    }
    walk.picture("drag-begins");
    for (int i = 4; i <= 10; ++i) {
        touches::move(along(0.1f * static_cast<float>(i)));
        hand::wait(0.05);
    }
    walk.picture("drag-over-the-place");
    touches::end(end);
    hand::wait(0.1);
    walk.picture("drag-lands");
    hand::wait(0.5);
}

void open(const char* menuId) {
    NotificationCenter::postEvent(Menu{menuId});
    hand::wait(1);
}

}  // namespace

WALK(formation) {
    Playground play({}, language);
    play.enter();
    hand::wait(1);
    open(MenuM::eMenu_Emb);
    picture("beginner");
    hand::tap("EmRunePanel/Slot2");
    hand::wait(0.3);
    picture("beginner-runes");
    hand::tap("SeleBtn");
    hand::wait(0.5);
    picture("beginner-pool");

    play.world.players.clear();
    localworld::Player& player = play.enterAsVeteran(30);
    hand::wait(1);
    player.tell(msgid_P_GS_TIP_NTF, {{"ErrCode", 0}, {"TypeVec", GameM::Embattle}, {"ShowFlag", 0}});
    open(MenuM::eMenu_Emb);
    picture("five");
    touches::begin(hand::see("SkillsListView")->toWorld({60, 80}));
    hand::wait(0.3);
    picture("skill");
    touches::end(hand::see("SkillsListView")->toWorld({60, 80}));
    dragInThreeMoments(*this, "placeCellPanel2", "placeCellPanel6");
    picture("dragged");
    hand::tap("EmRunePanel/Slot1");
    hand::wait(0.3);
    picture("runes");

    hand::tap("SeleBtn");
    hand::wait(0.5);
    picture("pool");
    hand::tap("ConfigPanel/Place5");
    hand::tap("AttackBtn");
    hand::wait(0.5);
    picture("pool-damage");
    hand::tap("UIEmbSelection/BackBtn");
    hand::wait(1);

    hand::tap("RunEconfigBtn");
    hand::wait(0.5);
    picture("loadout");
    hand::tap("runeBar/Slot1");
    hand::tap("DefenseBtn");
    hand::wait(0.5);
    picture("loadout-defence");
    hand::tap("runeBar/Slot1");
    hand::tap("runeBar/Slot1");
    hand::tap("UIRune/BackBtn");
    hand::wait(1);
    picture("runes-empty");
    hand::tap("UIEmbattle/BackBtn");
    hand::wait(0.5);

    // Whoever fell in the tower can't join any more.
    Owner tower;
    EmbattleM::setHeroType(tower, EmbType::Tower);
    open(MenuM::eMenu_Emb);
    Value fallen = localworld::placedHero(player, player.heroes.begin()->second, localworld::Formation::Tower);
    fallen.set("IsDeath", 1);
    DMEmbattle::InitTowerData({{"MycNum", 1}, {"MycInfo", Value::list({fallen})}});
    hand::tap("SeleBtn");
    hand::wait(0.5);
    picture("pool-fallen");
    hand::tap("UIEmbSelection/BackBtn");
    hand::wait(0.5);
    hand::tap("UIEmbattle/BackBtn");
    hand::wait(0.5);

    player.runes.clear();
    open(MenuM::eMenu_Rune);
    for (const char* tab : {"flameBtn", "lightningBtn", "holyBtn", "darkBtn"}) {
        hand::tap(tab);
        hand::wait(0.3);
        picture(fmt::format("tree-begins-{}", tab));
    }
    hand::tap("flameBtn");
    hand::tap("runeUpLvBtn");
    hand::wait(0.3);
    picture("level-up");
    hand::tap("confirmBtn");
    hand::wait(0.35);
    picture("levelled-up");
    hand::wait(0.5);
    picture("levelled-up-second-light");
    hand::tap("UIRuneTree/BackBtn");

    play.world.players.clear();
    play.enterAsVeteran(60);
    hand::wait(1);
    open(MenuM::eMenu_Rune);
    for (const char* tab : {"flameBtn", "lightningBtn", "holyBtn", "darkBtn"}) {
        hand::tap(tab);
        hand::wait(0.3);
        hand::drag({800, 370}, {120, 370});
        hand::wait(1);
        hand::tap("runeScrollView/CellPanel#7");
        hand::wait(0.3);
        picture(fmt::format("tree-ends-{}", tab));
    }
    hand::tap("runeBtnReset");
    hand::wait(0.3);
    picture("reset");
    hand::tap("confirmBtn");
    hand::wait(0.5);
    picture("after-reset");
}
