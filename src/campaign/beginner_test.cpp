#include "campaign/JourneyM.h"
#include "db/DB.h"
#include "engine/Core.h"
#include "heroes/DMRole.h"
#include "localworld/Handlers.h"
#include "localworld/Heroes.h"
#include "localworld/Lineups.h"
#include "localworld/Strongholds.h"
#include "menu/MenuM.h"
#include "player/PlayerM.h"
#include "tests/Playground.h"

#include <gtest/gtest.h>

namespace {

constexpr Vec2 kAnywhere{480, 320};
constexpr int kHeroes[] = {2, 3, 7};  // those whom the first draws bring, and the first hero
constexpr int kFirstHero = 7, kSwordSlot = 2;
constexpr int kPurse = 24001, kPotion = 20001, kStrongholdTasks = 1;
constexpr std::size_t kPlaces = 5;
constexpr int kMostFights = 8;  // for one victory

/// Somebody who plays the campaign by taps alone, and spends what he wins.
class BeginnerTest : public testing::Test {
protected:
    /// He has won so many strongholds, and used nothing of what they gave.
    void enter(int won) {
        player_ = &play_.enterAs([this, won](localworld::Player& player) {
            for (const int hero : kHeroes)
                if (!findHero(player, hero)) recruit(player, hero);
            for (int idx = 1; idx <= won; ++idx)
                localworld::win(player, DB::getTable("instanceprop").find("Idx", idx), 3);
            player.set("Level", 1 + won);
            player.bag[kPurse] = player.bag[kPotion] = won;
            const Value task{{"TLineID", kStrongholdTasks}};
            for (int paid = 1; paid < won; ++paid)
                localworld::findHandler(msgid_P_RCV_TASK_ENC_REQ)({msgid_P_RCV_TASK_ENC_REQ, task, play_.world},
                                                                  player);
        });
        rest(1);
        goToMap();
    }

    /// Everything is new to him, and he stands in the city.
    void enter() {
        player_ = &play_.enter();
        rest(1);
    }

    /// Lets shows pass in large steps, until something can be tapped.
    static void rest(double seconds = 0.5) {
        for (; seconds > 0; seconds -= 0.1) stage::frame(0.1);
        hand::waitFor([] {
            return !core::working() && touches::enabled() && !SceneM::isNetLayerOpen() && !SceneM::isChanging();
        });
    }
    static void tap(const std::string& widget, double seconds = 0.5) {
        EXPECT_TRUE(hand::tap(widget)) << widget;
        rest(seconds);
    }
    static void goToMap() {
        if (!hand::see("UIStrongholdMap")) hand::tap(hand::see("Trip")->worldPosition());
        ASSERT_TRUE(hand::waitFor([] { return hand::see("UIStrongholdMap"); }));
        rest(1);
    }
    static void openFromMenu(const char* menuId) {
        tap("ImageView_Menu");
        tap(menuId, 1.5);
    }
    static void readNews() {
        while (SceneM::isOpen("UITeamLvUp") || hand::see("SystemOpen")) {
            hand::tap(kAnywhere);
            rest(1);
        }
    }

    /// Draws once at the altar, from the city.
    static void drawHero(const char* chest) {
        hand::tap(hand::see("DrawHero")->worldPosition());
        rest(1);
        tap(chest, 2);
        tap("DrawShow/Card1");
        for (int i = 0; i < 100 && !hand::shows("ReturnBtn"); ++i) {
            if (touches::enabled() && (hand::shows("Hero") || hand::shows("DrawShow/Image_DetailBg")))
                hand::tap(Vec2{480, 20});
            rest();
        }
        tap("ReturnBtn", 1);
        tap("TopBar/BackBtn", 1);
    }

    // What he does with his rewards

    void openPurse() {
        openFromMenu(MenuM::eMenu_Bag);
        const std::string purse = fmt::format("Item{}", kPurse);
        for (int i = 0; i < 20 && !hand::shows(purse); ++i) {
            hand::drag({640, 200}, {640, 420});
            rest();
        }
        tap(purse);
        tap("Button_Use1", 2);
        tap("Panel_Box");
        tap("UIBagTab/BackBtn");
    }
    /// Puts as many of his heroes in as there are places.
    void fillLineup() {
        openFromMenu(MenuM::eMenu_Emb);
        tap("SeleBtn");
        std::size_t free = kPlaces - team().size();
        for (const auto& [hero, known] : player_->heroes) {
            const std::string cell = fmt::format("EmbSelBar/Hero{}", hero);
            if (free == 0 || hand::shows(cell + "/Chosen")) continue;
            tap(cell);
            --free;
        }
        tap("UIEmbSelection/BackBtn");
        tap("UIEmbattle/BackBtn");
    }
    /// Buys the same again until it is refused or isn't offered any more.
    static void tapWhileItCosts(const std::string& button, double seconds) {
        for (int coins = 0; coins != PlayerM::getCoin() && hand::shows(button);) {
            coins = PlayerM::getCoin();
            tap(button, seconds);
        }
        if (hand::see("UIPopupWin")) tap("CancelBtn", 1);  // his coins are spent
    }
    /// Gives a hero potions and new gear, and strengthens it as far as his materials reach.
    static void raise(int hero) {
        openFromMenu(MenuM::eMenu_Role);
        tap(fmt::format("SV_HeroList/Hero{}", hero), 1);
        tap("Btn_AddLevel");
        for (int i = 0; i < 5; ++i) tap("Potion1/Btn_Add", 0);
        tap("Btn_UpConfirm", 1);
        tap("Btn_UpCanel", 1);
        for (int slot = 1; slot <= 6; ++slot) {
            if (DMRole::checkEquipSlotState(DMRole::chosen(), slot).state != UICommModule::InBag) continue;
            tap(fmt::format("EquipSlot{}", slot));
            tap("uiEquipInfoPanel/Btn_Go", 1);
            tap(fmt::format("EquipSlot{}", slot));
            tap("uiEquipInfoPanel/Btn_Go", 2);  // leads to the smithy
            tapWhileItCosts("BtnIntensify", 2);
            tap("uiSmithy/BackBtn", 2);
            tap("uiEquipInfoPanel/Btn_Close", 1);  // the window from which he left
        }
        if (hand::shows("Btn_Skill")) {
            tap("Btn_Skill", 1);
            for (int skill = 1; skill <= 4; ++skill) tapWhileItCosts(fmt::format("Skill{}/Btn_SkillUp", skill), 1);
        }
        tap("Btn_Back", 1);
        tap("TopBar/BackBtn", 1);
        goToMap();
    }

    std::vector<int> team() const {
        std::vector<int> heroes;
        for (const auto& [place, hero] : lineupOf(*player_, localworld::Formation::Normal).heroes)
            heroes.push_back(hero);
        return heroes;
    }

    // How he fights

    /// Goes to the stronghold in the light until he has won there.
    static void winNext() {
        for (int fights = 1; !fight(); ++fights) ASSERT_LT(fights, kMostFights);
    }
    static std::string shining() {
        for (int chapter = JourneyM::getUnlockChapterNum(); chapter >= 1; --chapter)
            for (int place = 1; place <= 10; ++place)
                if (std::string cell = fmt::format("Chapter{}/PreShowCell{}", chapter, place);
                    hand::see(cell) && hand::shows(cell + "/IconLight"))
                    return cell;
        return "nothing";
    }
    /// Skips the fight for the stronghold in the light, and stands before its result.
    static bool seeResult() {
        tap(shining() + "/ShBtn");
        tap("GoToBtn2", 0);
        EXPECT_TRUE(hand::waitFor([] { return hand::see("PassBtn") && hand::shows("PassBtn"); }, 20));
        tap("PassBtn", 0);
        EXPECT_TRUE(hand::waitFor([] { return hand::see("VictoryBtn1") || hand::see("ChallengeBtn"); }, 30));
        return hand::see("VictoryBtn1");
    }
    static void leaveResult() {
        readNews();
        EXPECT_TRUE(hand::waitFor([] { return hand::shows("BackBtn"); }));
        tap("BackBtn");
        EXPECT_TRUE(hand::waitFor([] { return hand::see("UIStrongholdMap"); }, 30));
        rest(1);
        readNews();
    }
    static bool fight() {
        const bool won = seeResult();
        if (won) tap("VictoryBtn1", 3);
        leaveResult();
        return won;
    }
    static void openChests(int chapter) {
        for (int chest = 1; chest <= 3; ++chest) {
            if (!hand::shows(fmt::format("Chapter{}/Glow{}", chapter, chest))) continue;
            tap(fmt::format("Chapter{}/MapBox{}", chapter, chest));
            tap("btnReceive", 1);
            EXPECT_FALSE(hand::see("uiShPSRController"));
        }
    }

    /// What the map and the top bar show is what the server knows.
    void expectServersWorld() {
        localworld::Player& player = *player_;
        EXPECT_EQ(PlayerM::getCoin(), player["Coin"].integer());
        EXPECT_EQ(PlayerM::getGold(), player["Gold"].integer());
        EXPECT_EQ(PlayerM::getPlayLevel(), player["Level"].integer());
        EXPECT_EQ(PlayerM::getExp(), player["Exp"].integer());
        EXPECT_EQ(PlayerM::getCurPhyStrength(), player.stamina());
        EXPECT_EQ(PlayerM::getCurPower(), localworld::powerOf(player));
        for (int chapter = 1; chapter <= JourneyM::getUnlockChapterNum(); ++chapter) {
            int stars = 0;
            for (int place = 1; place <= 10; ++place)
                stars += player["Stars"][std::to_string((chapter - 1) * 10 + place)].integer();
            EXPECT_EQ(hand::read(fmt::format("Chapter{}/StarNum", chapter)), fmt::format("{}/30", stars));
        }
    }

    Playground play_{{}, "EN"};
    localworld::Player* player_ = nullptr;
};

}  // namespace

TEST_F(BeginnerTest, TrainsAfterADefeatAndReachesTheNextLandByTapsAlone) {
    enter(9);
    EXPECT_FALSE(seeResult()) << "his only hero has learnt nothing";
    ASSERT_TRUE(hand::waitFor([] { return hand::shows("FuncBtn2"); }));
    tap("FuncBtn2", 2);
    ASSERT_TRUE(hand::see("SV_HeroList")) << "the defeat leads to the heroes";
    tap("UIRole/BackBtn", 1);
    leaveResult();
    openChests(1);
    openPurse();
    fillLineup();
    for (const int hero : kHeroes) raise(hero);
    EXPECT_EQ(lineupOf(*player_, localworld::Formation::Normal).heroes.size(), std::size(kHeroes));
    EXPECT_GT(player_->heroes.at(kFirstHero).gear.at(kSwordSlot).level, 0);
    expectServersWorld();
    for (int victory = 1; victory <= 2; ++victory) {
        winNext();
        expectServersWorld();
    }
    EXPECT_EQ(JourneyM::getUnlockChapterNum(), 2);
    EXPECT_TRUE(hand::shows("Chapter2"));
}

TEST_F(BeginnerTest, BeginsWithNothingAndGrowsByTapsAlone) {
    constexpr int kVictories = 4, kPause = 3;  // forty take minutes; localworld's Beginner wins them without a screen
    enter();
    for (const char* chest : {"Btn_One1", "Btn_One2"}) drawHero(chest);
    goToMap();
    fillLineup();
    EXPECT_EQ(team().size(), std::size(kHeroes));
    for (int victory = 1; victory <= kVictories && !HasFailure(); ++victory) {
        winNext();
        expectServersWorld();
        if (victory % kPause != 0) continue;
        for (int chapter = 1; chapter <= JourneyM::getUnlockChapterNum(); ++chapter) openChests(chapter);
        const int power = PlayerM::getCurPower();
        for (const int hero : team()) raise(hero);
        EXPECT_GT(PlayerM::getCurPower(), power);
    }
}
