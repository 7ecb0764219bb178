#include "base/Chance.h"
#include "db/DB.h"
#include "engine/Touch.h"
#include "framework/Audio.h"
#include "localworld/Heroes.h"
#include "localworld/Lineups.h"
#include "localworld/Playground.h"
#include "menu/GameM.h"
#include "menu/MenuM.h"
#include "player/PlayerM.h"
#include "smithy/UISmithyController.h"
#include "uikit/InfoPanels.h"

#include <gtest/gtest.h>

namespace {

constexpr int kLevel = 45, kHero = 7;
constexpr int kGems = 12, kMaterials = 14;             // kinds of goods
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
    static void settle() {
        for (int i = 0; i < 300; ++i) {
            stage::frame(0.2);
            if (i > 1 && touches::enabled() && !SceneM::isNetLayerOpen()) return;
        }
        ADD_FAILURE() << "touches never came back";
    }
    static void tap(std::string_view name) {
        EXPECT_TRUE(hand::tap(name)) << name;
        settle();
    }
    /// Taps where the widget is, whatever lies there.
    static void poke(const std::string& name) {
        const Node& node = *hand::see(name);
        hand::tap(node.toWorld({node.size().width / 2, node.size().height / 2}));
    }

    Playground play;
    localworld::Player* player = nullptr;
    UISmithyController* screen = nullptr;
};

/// Everything that the smithy shows of a player, from the client's side and from the server's.
Value known(UISmithyController& screen) {
    Value::Entries pieces, goods;
    for (const SmithyHero& hero : screen.data().heroes())
        for (const HeroEquip& piece : hero.equips)
            pieces.emplace_back(std::to_string(piece.idx),
                                Value::list({piece.level, piece.gems[0], piece.gems[1], piece.gems[2], piece.gems[3]}));
    for (const Value& row : DB::getTable("goodsprop"))
        if (const int held = screen.data().held(row["ID"].integer())) goods.emplace_back(row["ID"].text(), held);
    return {{"pieces", Value::object(pieces)},
            {"goods", Value::object(goods)},
            {"coins", PlayerM::getCoin()},
            {"power", PlayerM::getCurPower()}};
}

Value real(const localworld::Player& player) {
    Value::Entries pieces, goods;
    for (const auto& [id, hero] : player.heroes)
        for (const auto& [slot, piece] : hero.gear) {
            Value about = Value::list({piece.level});
            for (int hole = 1; hole <= 4; ++hole) about.push(localworld::countOf(piece.gems, hole));
            pieces.emplace_back(std::to_string(piece.number), about);
        }
    for (const auto& [id, count] : player.bag) {
        const int kind = DB::getTable("goodsprop")[id]["MainKindID"].integer();
        EXPECT_GT(count, 0) << id;
        if (kind == kGems || kind == kMaterials) goods.emplace_back(std::to_string(id), count);
    }
    EXPECT_GE(player["Coin"].number(), 0);
    return {{"pieces", Value::object(pieces)},
            {"goods", Value::object(goods)},
            {"coins", player["Coin"]},
            {"power", powerOf(player)}};
}

}  // namespace

TEST_F(Smithy, AgreesWithTheServerWhateverThePlayerTaps) {
    enter([](localworld::Player& newcomer) { newcomer.set("Coin", 300000); });
    open();
    std::vector<std::string> widgets{"IntensifyBtn",     "InlayBtn",   "FuseBtn",       "HeroListLeftBtn",
                                     "HeroListRightBtn", "CGCloseBtn", "Btn_ProCancel", "Btn_Close"};
    const auto add = [&widgets](const std::string& name, int first, int last, int often = 1) {
        for (int number = first; number <= last; ++number)
            for (int i = 0; i < often; ++i) widgets.push_back(fmt::format("{}{}", name, number));
    };
    add("SvHeroPanel#", 1, 6);
    add("SmBagSlot", 1, 6, 2);
    add("SmInlResBack", 1, 4, 4);
    add("ScrollView_Gem/GemCell#", 1, 5, 4);
    add("SmFuseTypeBtn#", 1, 4);
    add("SV_ItemBar1/GemCell#", 1, 4, 2);
    add("Img_Item", 0, 5);
    for (const char* deed : {"BtnIntensify", "ConfirmBtn", "UnloadBtn", "FuseConfirmBtn", "Btn_ProConfirm"})
        widgets.insert(widgets.end(), 12, deed);

    std::map<std::string, int> changes;
    std::string before = real(*player).json();
    for (int action = 0; action < 1000; ++action) {
        std::string widget;
        do widget = widgets[static_cast<std::size_t>(chance::between(0, int(widgets.size()) - 1))];
        while (!hand::shows(widget));
        poke(widget);
        settle();
        SceneM::destroyCCSUI("UIPopupWin");  // he has no patience for purchases
        const std::string now = real(*player).json();
        if (std::exchange(before, now) != now) ++changes[widget];
        ASSERT_EQ(known(*screen).json(), now) << "after action " << action << ": " << widget;
    }
    for (const char* deed : {"BtnIntensify", "ConfirmBtn", "UnloadBtn", "Btn_ProConfirm"})
        EXPECT_GT(changes[deed], 0) << deed;
}

TEST_F(Smithy, FusesAsManyGemsAsThePlayerPutsIn) {
    struct Case {
        int held, more;  // gems, and taps on an empty place
        const char* chance;
        bool asks, fuses;
    };
    for (const Case& now :
         {Case{0, 0, "0%", false, false}, Case{2, 1, "0%", false, false}, Case{3, 1, "60%", true, false},
          Case{4, 1, "80%", true, false}, Case{7, 2, "100%", false, true}}) {
        SCOPED_TRACE(now.held);
        play.world.players.clear();
        enter([&now](localworld::Player& newcomer) {
            newcomer.bag.erase(kChippedAttack);
            if (now.held > 0) newcomer.bag[kChippedAttack] = now.held;
        });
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
    const auto back = GameM::popScene();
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
