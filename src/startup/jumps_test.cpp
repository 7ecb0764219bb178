#include "db/DB.h"
#include "engine/ListView.h"
#include "formation/EmbattleM.h"
#include "localworld/Lineups.h"
#include "menu/MenuM.h"
#include "messages/Constants.h"
#include "messages/MsgID.h"
#include "recharge/UIRechargeController2.h"
#include "tests/Playground.h"

#include <gtest/gtest.h>

namespace {

constexpr int kAbsent = 7;  // a hero who hasn't come to the tavern
constexpr int kHero = 2;    // one whose gear the smithy can strengthen
constexpr int kBareSlot = 3;
const std::string kHeroCell = "SV_HeroList/Hero2", kHeroPage = "Panel_Two", kGear = "uiEquipInfoPanel/";

/// A way from one screen into another.
struct Jump {
    const char *menu, *screen;     // where it begins
    std::vector<std::string> way;  // what is tapped on there; the last one leads away
    const char* target;            // the screen that it leads to
    std::string place = screen;    // what shows where the last tap was made, and after the way back
};

const Jump kJumps[] = {
    {MenuM::eMenu_Role, "UIRole", {"Btn_Pub"}, "UIDrawHero"},
    {MenuM::eMenu_Role, "UIRole", {"Btn_Emb"}, "UIEmbattle"},
    {MenuM::eMenu_Role, "UIRole", {"Btn_Copy"}, "UIStrongholdMap"},
    {MenuM::eMenu_Role, "UIRole", {"SV_HeroList/Hero7", "uiHeroInfoPanel/Btn_Go"}, "UIDrawHero"},
    {MenuM::eMenu_Role, "UIRole", {kHeroCell, "Btn_AddStar", "uiHeroInfoPanel/Btn_Go"}, "UIDrawHero", kHeroPage},
    {MenuM::eMenu_Role, "UIRole", {kHeroCell, "EquipSlot3", kGear + "Btn_Go"}, "UIDrawHero", kHeroPage},
    {MenuM::eMenu_Role, "UIRole", {kHeroCell, "EquipSlot2", kGear + "Btn_Go"}, "uiSmithy", kHeroPage},
    {MenuM::eMenu_Role,
     "UIRole",
     {"SV_HeroList/Hero10", "EquipSlot2", kGear + "Btn_Gain", "Ways"},
     "UIStrongholdMap",
     "uiEquipInfoPanel"},
    {MenuM::eMenu_Role, "UIRole", {kHeroCell, "Btn_Skill", "Btn_AddSkillP", "OkBtn"}, "uiArena", "Panel_SkillBar"},
    {MenuM::eMenu_Smi, "uiSmithy", {"SmBagSlot1", "IntResIcon1/Thing", "Btn_Gain", "Ways"}, "UIStrongholdMap"},
    {MenuM::eMenu_Bag,
     "UIBagTab",
     {"ImageView_material", "Item21001", "Button_EquipDetail", "ScrollView_CopyList"},
     "UIStrongholdMap",
     "Panel_BoxDetail"},
    {MenuM::eMenu_Task, "UITask", {"GoToBtn"}, "UIStrongholdMap"},
    {MenuM::eMenu_Pub, "UIPub", {"Btn_SoulOk"}, "UIDrawHero"},
    {MenuM::eMenu_YGod, "UIYGod", {"Button_Adjust"}, "UIEmbattle"},
    {MenuM::eMenu_Arena, "uiArena", {"Btn_Log"}, "uiArenaShop"},
};

/// Turns what the widget stands on until it can be seen: the heroes' list, or the tavern's guests.
void look(const std::string& widget) {
    const bool tavern = SceneM::isOpen("UIPub");
    for (int turns = 0; turns < 30 && !hand::shows(widget); ++turns) {
        tavern ? hand::drag({100, 300}, {700, 300}) : hand::drag({400, 100}, {400, 400}, 0.5);
        hand::wait(1);
    }
}

/// Taps on a widget. In a list of strongholds it takes the first one that is open.
void tap(const std::string& widget) {
    hand::wait(0.6);
    if (const auto* list = dynamic_cast<const ListView*>(hand::see(widget)))
        for (int row = 0; row < list->count(); ++row) {
            const Node* open = list->cell(row)->find("Go");
            if (open && open->visible()) return hand::tap(open->worldPosition());
        }
    look(widget);
    EXPECT_TRUE(hand::tap(widget)) << widget;
}

bool goBack(const std::string& screen) {
    hand::wait(0.6);
    return hand::tap(screen + "/BackBtn") && hand::waitFor([&] { return !SceneM::isOpen(screen); });
}

/// Opens the friends over the screen, and leaves them again.
void visitFriends() {
    ASSERT_TRUE(MenuM::clickMenu(MenuM::eMenu_Soc));
    hand::wait(0.6);
    ASSERT_TRUE(goBack("UIFriend"));
}

/// Enters the game as a player who can go every way.
void enter(Playground& play) {
    localworld::Player& player = play.enterAsVeteran(42);
    player.heroes.erase(kAbsent);
    player.souls.erase(kAbsent);
    localworld::Hero& hero = player.heroes.at(kHero);
    player.bag.erase(gearFor(hero, kBareSlot));
    hero.gear.erase(kBareSlot);
    const Value& task = DB::getTable("taskprop").find("TaskType", G_DEF::ETT_Instance);
    const Value open{{"TLineID", task["LineID"]}, {"TIdx", task["Idx"]}, {"TState", 1}, {"TCond", Value::object({})}};
    play.world.answers[msgid_P_OPTASK_REQ] = {{"ErrCode", 0}, {"TaskInfo", Value::list({open})}};
}

}  // namespace

TEST(Jumps, EachLeadsBackToItsBeginningAndNoOtherScreenDoes) {
    Playground play;
    enter(play);
    for (const Jump& jump : kJumps) {
        SCOPED_TRACE(std::string(jump.screen) + " to " + jump.target + " by " + jump.way.back());
        ASSERT_TRUE(MenuM::clickMenu(jump.menu));
        hand::wait(1);
        visitFriends();  // the way back leads to the screen under them, and not to them
        for (const std::string& widget : jump.way) tap(widget);
        ASSERT_TRUE(hand::waitFor([&] { return SceneM::isOpen(jump.target); }));
        if (hand::see(std::string(jump.target) + "/ImageView_Menu")) visitFriends();
        EXPECT_TRUE(SceneM::isOpen(jump.target));
        EXPECT_FALSE(SceneM::isOpen(jump.screen)) << "the friends weren't reached from there";

        ASSERT_TRUE(goBack(jump.target));
        hand::wait(0.6);
        EXPECT_TRUE(hand::shows(jump.place));
        for (const char* inner : {"uiEquipInfoPanel/Btn_Close", "Btn_Back"})
            if (hand::shows(inner)) tap(inner);
        ASSERT_TRUE(goBack(jump.screen));
        EXPECT_FALSE(SceneM::isOpen(jump.target));
        EXPECT_FALSE(SceneM::isOpen(jump.screen));
    }
}

TEST(Jumps, TheFormationIsThatOfTheScreenInFront) {
    Playground play;
    play.enterAsVeteran(42);
    ASSERT_TRUE(MenuM::clickMenu(MenuM::eMenu_Tower));
    for (const auto& [menu, screen, lineup] : {std::tuple{MenuM::eMenu_Arena, "uiArena", EmbType::Normal},
                                               {MenuM::eMenu_Battle, "UIStrongholdMap", EmbType::Normal},
                                               {MenuM::eMenu_YGod, "UIYGod", EmbType::SoulTree}}) {
        ASSERT_TRUE(MenuM::clickMenu(menu));  // as a task does over the tower
        hand::wait(0.6);
        EXPECT_EQ(EmbattleM::getHeroType(), lineup) << screen;
        ASSERT_TRUE(goBack(screen));
        EXPECT_EQ(EmbattleM::getHeroType(), EmbType::Tower) << screen;
    }
}

TEST(Jumps, AFeatureThatLiesUnderAnotherOneOpensInFrontOfIt) {
    Playground play;
    play.enterAsVeteran(42);
    using Feature = std::pair<const char*, const char*>;
    const Feature arena{MenuM::eMenu_Arena, "uiArena"}, map{MenuM::eMenu_Battle, "UIStrongholdMap"};
    for (const auto& [lower, upper] : {std::pair{arena, map}, {map, arena}}) {
        for (const Feature& feature : {lower, upper, lower}) {
            ASSERT_TRUE(MenuM::clickMenu(feature.first));  // as tasks do over each other
            hand::wait(0.6);
        }
        EXPECT_TRUE(goBack(lower.second)) << lower.second;
        EXPECT_TRUE(goBack(upper.second)) << upper.second;
    }
}

TEST(Jumps, TheMapTakesThePlaceOfAStrongholdUnderOtherScreens) {
    Playground play;
    play.enterAsVeteran(42);
    ASSERT_TRUE(MenuM::clickMenu(MenuM::eMenu_Battle));
    tap("PreShowCell5/ShBtn");
    const std::string before = hand::read("UIShContent/TitleName");
    ASSERT_TRUE(MenuM::clickMenu(MenuM::eMenu_Role));  // as the news of the bonds do after a sweep
    tap("UIRole/Btn_Copy");
    tap("PreShowCell2/ShBtn");
    EXPECT_NE(hand::read("UIShContent/TitleName"), before);
}

TEST(Jumps, APurchaseOpensOverTheScreenThatNeedsIt) {
    Playground play;
    play.enterAsVeteran(60);
    ASSERT_TRUE(MenuM::clickMenu(MenuM::eMenu_Rune));
    hand::wait(1);
    UIRechargeController2::openAnew();
    hand::wait(1);
    EXPECT_TRUE(hand::tap("UIRecharge2/BackBtn"));
}

TEST(Jumps, WhoeverTapsFastOnTheWayBackComesHomeAndNoFurther) {
    Playground play;
    play.enterAsVeteran(60);
    ASSERT_TRUE(MenuM::clickMenu(MenuM::eMenu_Role));
    hand::wait(1);
    ASSERT_TRUE(hand::tap("UIRole/Hero7") && hand::tap("GemAdd"));
    hand::wait(1);
    ASSERT_TRUE(SceneM::isOpen<UIRechargeController2>());
    const Vec2 corner = hand::see("UIRecharge2/BackBtn")->worldPosition();
    for (int screens = 3; screens > 0; --screens) hand::tap(corner);
    EXPECT_FALSE(SceneM::isOpen("UIRole"));
    hand::tap(corner);
    EXPECT_FALSE(SceneM::isOpen("UITeamHead")) << "the player's picture lies there in the city";
}
