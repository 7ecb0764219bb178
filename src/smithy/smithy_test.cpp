#include "catalogue/EquipM.h"
#include "catalogue/ItemM.h"
#include "db/DB.h"
#include "engine/Button.h"
#include "engine/ListView.h"
#include "engine/Touch.h"
#include "framework/Audio.h"
#include "localworld/Heroes.h"
#include "localworld/Lineups.h"
#include "menu/GameM.h"
#include "menu/MenuM.h"
#include "messages/Constants.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "smithy/UISmithyController.h"
#include "tests/BlindPlayer.h"
#include "tests/Playground.h"
#include "uikit/InfoPanels.h"

#include <gtest/gtest.h>

namespace {

constexpr int kLevel = 45, kHero = 7;
constexpr int kChippedAttack = 21612, kAttackRow = 3;  // in the list of kinds

class Smithy : public ::testing::Test {
protected:
    void enter(const std::function<void(localworld::Player&)>& prepare = {}) {
        player = &play.enterAs([&](localworld::Player& newcomer) {
            makeVeteran(newcomer, kLevel);
            if (prepare) prepare(newcomer);
        });
    }
    void open(const Value& state = {}) {
        screen = SceneM::open<UISmithyController>(state);
        settle();
    }
    /// Lets time pass in large steps until the server has answered and every show is over.
    static void settle() { EXPECT_TRUE(BlindPlayer::rest()) << "touches never came back"; }
    static void tap(std::string_view name) {
        EXPECT_TRUE(hand::tap(name)) << name;
        settle();
    }

    Playground play;
    localworld::Player* player = nullptr;
    UISmithyController* screen = nullptr;
};

/// Says where the smithy and the server disagree, or nothing.
std::string fault(UISmithyController& screen, const localworld::Player& player) {
    for (const SmithyHero& hero : screen.data().heroes())
        for (const HeroEquip& piece : hero.equips) {
            const localworld::Piece& real = player.heroes.at(hero.id).gear.at(EquipM::getEquipDressPos(piece.id));
            bool same = piece.level == real.level;
            for (int hole = 1; hole <= G_DEF::MAX_INLAY_NUM; ++hole)
                same &= piece.gems[static_cast<std::size_t>(hole - 1)] == localworld::countOf(real.gems, hole);
            if (!same) return fmt::format("piece {} of hero {} is another one", piece.id, hero.id);
        }
    for (const Value& row : DB::getTable("goodsprop")) {
        const int id = row["ID"].integer(), kind = row["MainKindID"].integer();
        if (kind != GoodsKindM::Gem && kind != GoodsKindM::StrengthenMaterial) continue;
        const int held = screen.data().held(id), real = localworld::countOf(player.bag, id);
        if (held != real) return fmt::format("there are {} of {}, and the smithy knows of {}", real, id, held);
    }
    return {};
}

}  // namespace

TEST_F(Smithy, APlayerWhoDoesNotReadNeverSeesOtherNumbersThanTheServers) {
    enter([](localworld::Player& newcomer) {
        newcomer.set("Coin", 300000);
        for (const Value& row : DB::getTable("goodsprop"))
            if (row["MainKindID"].integer() == GoodsKindM::Gem) newcomer.bag[row["ID"].integer()] = 20;
    });
    std::map<int, int> asked;
    play.servers.first.watch = [&asked](int requestId, const Value&) { ++asked[requestId]; };
    BlindPlayer blind(*player);
    blind.visits({MenuM::eMenu_Smi,
                  UISmithyController::kScreen.name,
                  [this] {
                      const Node& open = *hand::see(UISmithyController::kScreen.name);
                      return fault(*getComponent<UISmithyController>(open), *player);
                  },
                  {"SmBagSlot1", "SmBagSlot2", "BtnIntensify", "SmInlResBack1", "GemCell", "ConfirmBtn", "UnloadBtn",
                   "SmFuseTypeBtn", "FuseConfirmBtn", "Btn_ProConfirm"}});
    const auto hasAsked = [&asked](int request) { return asked[request] > 0; };
    EXPECT_EQ(blind.playUntil(hasAsked, {msgid_P_INTENSIFY_REQ, msgid_P_INLAY_REQ, msgid_P_RECAST_REQ}, 120), "");
}

TEST_F(Smithy, FusesAsManyGemsAsThePlayerPutsIn) {
    struct Case {
        int held, more;  // gems, and taps on an empty place
        const char* chance;
        bool asks, fuses;
    };
    enter();
    for (const Case& now :
         {Case{0, 0, "0%", false, false}, Case{2, 1, "0%", false, false}, Case{3, 1, "60%", true, false},
          Case{4, 1, "80%", true, false}, Case{7, 2, "100%", false, true}}) {
        SCOPED_TRACE(now.held);
        player->bag.erase(kChippedAttack);
        if (now.held > 0) player->bag[kChippedAttack] = now.held;
        SceneM::close<UISmithyController>();
        open({{"planeIdx", UISmithyController::Fuse}});
        tap(fmt::format("SmFuseTypeBtn#{}", kAttackRow));
        tap("SV_ItemBar1/GemCell#1");
        for (int i = 0; i < now.more; ++i) tap("Img_Item5");
        EXPECT_EQ(hand::read("Label_ProValue"), now.chance);
        tap("FuseConfirmBtn");
        EXPECT_EQ(hand::shows("Img_Probability"), now.asks);
        EXPECT_EQ(localworld::countOf(player->bag, kChippedAttack), now.fuses ? now.held - 5 : now.held);
    }
}

TEST_F(Smithy, ANewKindOfGemBeginsWithAnEmptyBoard) {
    enter();
    open({{"planeIdx", UISmithyController::Fuse}});
    tap("SmFuseTypeBtn#1");
    tap("SV_ItemBar1/GemCell#1");
    EXPECT_EQ(hand::read("Label_ProValue"), "100%");
    tap("SmFuseTypeBtn#2");
    tap("InlayBtn");
    tap("FuseBtn");
    EXPECT_EQ(hand::read("Label_ProValue"), "0%");
    tap("FuseConfirmBtn");
    EXPECT_FALSE(hand::shows("Img_Probability"));
}

TEST_F(Smithy, OpensWithTheWantedPieceAndComesBackToItFromTheCampaign) {
    enter();
    const localworld::Piece& piece = findHero(*player, kHero)->gear.at(5);
    Value wanted{{"planeIdx", UISmithyController::Inlay}, {"heroID", kHero}, {"equipIdx", piece.id}}, left;
    MenuM::setOpener(MenuM::eMenu_Battle, [&left](const Value& params) {
        left = params;
        return true;
    });
    MenuM::clickMenu(MenuM::eMenu_Smi, wanted);
    settle();
    EXPECT_TRUE(hand::shows("SmInlayBar"));
    EXPECT_TRUE(hand::shows("SmBagSlot5/Chosen"));
    NotificationCenter::postEvent(OnJumpToInstance{.nType = 12});
    EXPECT_FALSE(SceneM::isOpen<UISmithyController>());
    EXPECT_EQ(left["nType"].integer(), 12);
    const auto back = GameM::popScene(MenuM::eMenu_Battle);
    ASSERT_TRUE(back);
    EXPECT_EQ(back->key, MenuM::eMenu_Smi);
    EXPECT_EQ(back->value["heroID"].integer(), kHero);
    EXPECT_EQ(back->value["equipIdx"].integer(), piece.id);
    EXPECT_EQ(back->value["planeIdx"].integer(), UISmithyController::Inlay);
    MenuM::setOpener(MenuM::eMenu_Battle, {});
}

TEST_F(Smithy, AShowThatIsCutShortGivesTouchesAndMusicBack) {
    enter();
    const float volume = Audio::getMusicVolume();
    open({{"planeIdx", UISmithyController::Fuse}});
    tap("SmFuseTypeBtn#1");
    tap("SV_ItemBar1/GemCell#1");
    hand::tap("FuseConfirmBtn");
    ASSERT_TRUE(hand::waitFor([] { return !touches::enabled(); }, 2));
    hand::wait(2);
    EXPECT_LT(Audio::getMusicVolume(), volume);
    SceneM::close<UISmithyController>();
    hand::wait(0.1);
    EXPECT_TRUE(touches::enabled());
    EXPECT_EQ(Audio::getMusicVolume(), volume);
}

TEST_F(Smithy, TheArrowsLeaveNoHeroOutAndAreGreyAtTheirEnds) {
    enter();
    open();
    const auto leads = [](const char* arrow) { return dynamic_cast<const Button&>(*hand::see(arrow)).bright(); };
    const auto& list = dynamic_cast<const ListView&>(*hand::see("HeroListSv"));
    EXPECT_FALSE(leads("HeroListLeftBtn"));
    tap("SvHeroPanel#3");
    tap("HeroListRightBtn");
    EXPECT_EQ(list.offset().x, list.size().width) << "whoever is chosen, the next heroes come";
    for (int pages = 0; leads("HeroListRightBtn") && pages < 20; ++pages) tap("HeroListRightBtn");
    EXPECT_EQ(list.offset().x, list.largestOffset().x);
    EXPECT_TRUE(leads("HeroListLeftBtn"));
}

TEST_F(Smithy, AStrengthenedPieceHasItsNewLevelOnTheTabOfGemsToo) {
    enter();
    open();
    tap("SmBagSlot2");
    const std::string before = hand::read("SmBagSlot2/level");
    tap("BtnIntensify");
    tap("InlayBtn");
    EXPECT_NE(hand::read("SmBagSlot2/level"), before);
    EXPECT_EQ(hand::read("SmInlEquipBack/level"), hand::read("SmBagSlot2/level"));
}

TEST_F(Smithy, ShowsWhatTheServerDidWhenItsAnswerWasLost) {
    enter();
    open();
    tap("SmBagSlot2");
    const double coins = (*player)["Coin"].number();
    play.servers.first.faults.cut = true;
    hand::tap("BtnIntensify");
    EXPECT_TRUE(hand::waitFor([&] { return (*player)["Coin"].number() < coins && fault(*screen, *player).empty(); }));
    settle();

    // A window stays with what the player has picked, until that is done.
    tap("InlayBtn");
    tap("SmBagSlot2");
    tap("SmInlResBack1");
    tap("ScrollView_Gem/GemCell#1");
    const std::string price = hand::read("Label_Num");
    EXPECT_NE(price, "$$");
    NetController::askAgain();
    settle();
    EXPECT_TRUE(hand::shows("ConfirmBtn"));
    EXPECT_EQ(hand::read("Label_Num"), price);
    ASSERT_TRUE(play.loseAnswerTo("ConfirmBtn"));
    EXPECT_FALSE(hand::shows("ConfirmBtn"));
    EXPECT_FALSE(hand::shows("SmInlResBack1/Add"));
}

TEST_F(Smithy, StaysOpenUntilTheAnswerWhenAnotherFingerIsOnTheWayBack) {
    enter();
    open();
    tap("SmBagSlot2");
    const Vec2 back = hand::see("TopBar/BackBtn")->worldCenter(), strengthen = hand::see("BtnIntensify")->worldCenter();
    const int before = PlayerM::getCoin();
    play.servers.first.faults.delay = 0.5;
    touches::begin(back, 1);
    touches::begin(strengthen, 0);
    touches::end(back, 1);
    touches::end(strengthen, 0);
    hand::wait(1);
    EXPECT_TRUE(SceneM::isOpen<UISmithyController>());
    EXPECT_LT(PlayerM::getCoin(), before);
    EXPECT_EQ(PlayerM::getCoin(), (*player)["Coin"].integer());
}
