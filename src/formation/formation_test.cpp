#include "base/Chance.h"
#include "catalogue/HeroM.h"
#include "engine/CheckBox.h"
#include "engine/Layout.h"
#include "engine/Sprite.h"
#include "engine/Touch.h"
#include "formation/DMEmbattle.h"
#include "formation/DMRune.h"
#include "formation/DMRuneTree.h"
#include "formation/EmbattleM.h"
#include "formation/RuneRequests.h"
#include "formation/TeamBoard.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "localworld/Dots.h"
#include "localworld/Lineups.h"
#include "menu/MenuM.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "player/PlayerM.h"
#include "tests/Playground.h"

#include <gtest/gtest.h>

#include <random>

namespace {

using localworld::Formation;

constexpr EmbType kTypes[] = {EmbType::Normal, EmbType::Tower, EmbType::SoulTree};

class FormationTest : public testing::Test {
protected:
    void enter(int level) {
        player_ = &play_.enterAsVeteran(level);
        play_.servers.first.watch = [this](int id, const Value& request) { asked_.emplace_back(id, request); };
    }
    void open(EmbType type = EmbType::Normal) {
        EmbattleM::setHeroType(screen_, type);
        NotificationCenter::postEvent(Menu{MenuM::eMenu_Emb});
        hand::wait(0.15);
    }
    void drag(int from, int to) {
        const auto middle = [](int place) {
            return hand::see(fmt::format("placeCellPanel{}", place))->worldPosition() + Vec2{0, 40};
        };
        hand::drag(middle(from), middle(to));
        hand::wait(0.5);
    }
    /// The requests of that number since the last question.
    std::vector<Value> asked(int id) {
        std::vector<Value> found;
        for (auto& [asked, request] : std::exchange(asked_, {}))
            if (asked == id) found.push_back(request);
        return found;
    }
    std::map<int, int> places(EmbType type = EmbType::Normal) const {
        return localworld::lineupOf(*player_, static_cast<Formation>(type)).heroes;
    }

    Playground play_;
    localworld::Player* player_ = nullptr;
    Owner screen_;  // from which the line-up is opened
    std::vector<std::pair<int, Value>> asked_;
};

}  // namespace

TEST_F(FormationTest, ADraggedHeroMovesOrSwapsAndOnlyAChangeIsSaved) {
    enter(30);
    const std::map<int, int> before = places();
    open();
    drag(2, 6);  // nobody stands there
    drag(1, 3);
    drag(1, 3);
    drag(4, 4);
    EXPECT_EQ(places(), before);
    hand::tap("UIEmbattle/BackBtn");
    hand::wait(0.5);
    std::map<int, int> after = before;
    after[6] = before.at(2);
    after.erase(2);
    EXPECT_EQ(places(), after);
    EXPECT_EQ(asked(msgid_P_EMBATTLE_REQ).size(), 1u);

    open();
    drag(6, 2);
    drag(2, 6);
    // Another finger taps while the first one carries a hero, who is let go where no place is.
    const Vec2 air{480, 560}, other = hand::see("placeCellPanel3")->worldPosition();
    const Node* hero = hand::see("placeCellPanel1/ContentCellPanel");
    touches::begin(hero->worldPosition());
    touches::move(air);
    touches::begin(other, 1);
    touches::end(other, 1);
    touches::end(air);
    hand::wait(0.5);
    EXPECT_EQ(hero->children().size(), 1u) << "he is back on his place";
    hand::tap("UIEmbattle/BackBtn");
    hand::wait(0.5);
    EXPECT_EQ(asked(msgid_P_EMBATTLE_REQ).size(), 0u);
}

TEST_F(FormationTest, AHeroIsHeldAndDroppedByTheDiscUnderHisFeetToo) {
    enter(30);
    const int hero = places().at(1);
    open();
    const auto disc = [](int place) {  // its near half, in front of which the next hero's head is close
        return hand::see(fmt::format("placeCellPanel{}", place))->worldPosition() - Vec2{0, 12};
    };
    for (int place = 1; place < 6; ++place) {
        hand::drag(disc(place), disc(place + 1));
        hand::wait(0.5);
    }
    hand::tap("UIEmbattle/BackBtn");
    hand::wait(0.5);
    EXPECT_EQ(places().at(6), hero);
}

TEST_F(FormationTest, LockedRuneButtonsSayWhenTheyOpen) {
    enter(10);
    open();
    hand::tap("RunEconfigBtn/LockBtn");
    hand::wait(0.2);
    EXPECT_TRUE(hand::reads(getTips("when_arrive_level_will_open", {18})));
    EXPECT_TRUE(asked(msgid_P_OPRUNEEDIT_REQ).empty());
}

TEST_F(FormationTest, EachLineupIsSavedAndGetsRunesApartFromTheOthers) {
    enter(30);
    const localworld::Lineup normal = localworld::lineupOf(*player_, Formation::Normal);
    for (const EmbType type : {EmbType::Tower, EmbType::SoulTree}) {
        open(type);
        hand::tap("SeleBtn");
        hand::wait(0.5);
        hand::tap("ConfigPanel/Place5");  // whoever stands on the first place
        hand::tap("UIEmbSelection/BackBtn");
        hand::wait(0.5);
        EXPECT_FALSE(hand::see("UIEmbSelection"));
        hand::tap("RunEconfigBtn");
        hand::wait(0.5);
        hand::tap("runeBar/Slot1");
        hand::tap("UIRune/BackBtn");
        hand::wait(0.5);
        EXPECT_FALSE(hand::see("UIRune"));

        // The rune tree leads to the normal line-up's runes, which don't show here.
        hand::tap("RuneTreeBtn");
        hand::wait(0.5);
        hand::tap("runeConfigBtn");
        hand::wait(0.5);
        hand::tap("UIRune/BackBtn");
        hand::wait(0.5);
        EXPECT_EQ(DMEmbattle::calculatePower(), localworld::powerOf(*player_, static_cast<Formation>(type)));
        hand::tap("UIEmbattle/BackBtn");
        hand::wait(0.5);
        const localworld::Lineup saved = localworld::lineupOf(*player_, static_cast<Formation>(type));
        EXPECT_EQ(saved.heroes.size(), normal.heroes.size() - 1);
        ASSERT_EQ(saved.runes.size(), normal.runes.size() - 1);
        EXPECT_EQ(saved.runes.at(1), normal.runes.at(2));
    }
    EXPECT_EQ(localworld::lineupOf(*player_, Formation::Normal), normal);
}

TEST_F(FormationTest, OnlyTheTowerCanBeLeftEmpty) {
    enter(30);
    for (const EmbType type : kTypes) {
        open(type);
        hand::tap("SeleBtn");
        hand::wait(0.5);
        for (int i = 0; i < 5; ++i) hand::tap("ConfigPanel/Place5");
        asked_.clear();
        hand::tap("UIEmbSelection/BackBtn");
        hand::wait(0.5);
        const bool mayBeEmpty = type == EmbType::Tower;
        EXPECT_EQ(hand::see("UIEmbSelection") == nullptr, mayBeEmpty);
        if (mayBeEmpty) {
            const std::vector<Value> saves = asked(msgid_P_FMT_HERO_TOWER_REQ);
            ASSERT_EQ(saves.size(), 1u);
            EXPECT_EQ(saves.front()["HFmtIf"], Value("[]"));
        }
        SceneM::returnMainCCSUI();
        hand::wait(0.1);
    }
}

TEST_F(FormationTest, TheHeroesComeAlsoWhenTheFirstAnswerGotLost) {
    enter(30);
    for (const EmbType type : kTypes) {
        SCOPED_TRACE(static_cast<int>(type));
        EXPECT_TRUE(play_.loseAnswerTo([&] { open(type); }));
        hand::tap("SeleBtn");
        hand::wait(0.5);
        EXPECT_TRUE(hand::see("UIEmbSelection"));
        SceneM::returnMainCCSUI();
        hand::wait(0.1);
    }
}

// A line-up counts as saved when the server says so, not when it was sent.
TEST_F(FormationTest, ASaveThatALostConnectionSwallowsIsNoSave) {
    enter(30);
    for (const EmbType type : kTypes) {
        const std::map<int, int> before = places(type);
        const int save = requestsOf(type).save;
        open(type);
        hand::tap("SeleBtn");
        hand::wait(0.5);
        hand::tap("ConfigPanel/Place5");
        asked_.clear();
        bool claimed = false;
        Owner ears;
        NotificationCenter::listen<EmbSelPlane>(ears, [&] { claimed = true; });
        NotificationCenter::listen<RefreshAreanData>(ears, [&] { claimed = true; });
        NotificationCenter::listen<ReLoadFight>(ears, [&] { claimed = true; });
        play_.servers.first.faults.cut = true;  // in the middle of the reply
        hand::tap("UIEmbSelection/BackBtn");
        hand::wait(3);
        EXPECT_FALSE(claimed);
        EXPECT_TRUE(hand::see("UIEmbSelection"));
        EXPECT_EQ(PlayerM::getCurPower(), localworld::powerOf(*player_)) << "the reply was lost, not the change";
        EXPECT_EQ(asked(save).size(), 1u) << "nothing is sent again unasked";

        hand::tap("UIEmbSelection/BackBtn");
        hand::wait(0.5);
        EXPECT_EQ(asked(save).size(), 1u);
        EXPECT_TRUE(claimed);
        EXPECT_FALSE(hand::see("UIEmbSelection"));
        EXPECT_EQ(places(type).size(), before.size() - 1);
        hand::tap("UIEmbattle/BackBtn");
        hand::wait(0.5);
        EXPECT_EQ(asked(save).size(), 0u);
    }
}

// The formation closes before the answer comes, so only a tip can tell that there was none.
TEST_F(FormationTest, APlayerWhoLeavesHearsThatALostConnectionKeptHisLineupFromBeingSaved) {
    enter(30);
    const std::string told = getTips("current_emb_fail");
    open();
    drag(2, 6);
    play_.servers.first.faults.cut = true;  // in the middle of the reply
    hand::tap("UIEmbattle/BackBtn");
    EXPECT_TRUE(hand::waitFor([&] { return hand::reads(told); }, 5));
    hand::wait(5);
    EXPECT_FALSE(hand::reads(told));
    play_.servers.first.cutAll();
    hand::wait(3);
    EXPECT_FALSE(hand::reads(told)) << "it is told once";
}

TEST_F(FormationTest, ARefusedLineupLetsThePlayerLeaveThePoolAndIsSentAgainByTheFormation) {
    enter(30);
    open();
    hand::tap("SeleBtn");
    hand::wait(0.5);
    const int lost = places().begin()->second;
    hand::tap("ConfigPanel/Place5");
    const localworld::Hero other =
        player_->heroes.extract(places().rbegin()->second).mapped();  // the server forgets one
    asked_.clear();
    hand::tap("UIEmbSelection/BackBtn");
    hand::wait(0.5);
    EXPECT_TRUE(hand::see("UIEmbSelection"));
    hand::tap("UIEmbSelection/BackBtn");
    hand::wait(0.5);
    EXPECT_FALSE(hand::see("UIEmbSelection"));
    EXPECT_EQ(asked(msgid_P_EMBATTLE_REQ).size(), 1u);
    player_->heroes[other.id] = other;
    hand::tap("UIEmbattle/BackBtn");
    hand::wait(0.5);
    EXPECT_EQ(asked(msgid_P_EMBATTLE_REQ).size(), 1u);
    for (auto& [place, hero] : places()) EXPECT_NE(hero, lost);
}

TEST_F(FormationTest, AFallenHeroKeepsHisPlaceButDoesntFight) {
    enter(30);
    open(EmbType::Tower);
    const int fallen = places(EmbType::Tower).begin()->second;  // on place 1
    Value record = localworld::placedHero(*player_, player_->heroes.at(fallen), Formation::Tower);
    record.set("IsDeath", 1);
    DMEmbattle::InitTowerData({{"MycNum", 1}, {"MycInfo", Value::list({record})}});
    EXPECT_EQ(DMEmbattle::countPlaceWithShow().size(), 4u);
    EXPECT_FALSE(DMEmbattle::exchangeSpace(2, 1));
    DMEmbattle::takeOutWithPlace(DMEmbattle::getHeroByPos(3)->id);
    const auto& heroes = DMEmbattle::getHeroData();
    const auto idle = std::ranges::find(heroes, 0, &EmbHeroRecord::fomtIdx);
    EXPECT_TRUE(DMEmbattle::addHeroWithPlace(idle->id));
    EXPECT_EQ(idle->fomtIdx, 3);
    const auto next = std::ranges::find(heroes, 0, &EmbHeroRecord::fomtIdx);
    EXPECT_FALSE(DMEmbattle::addHeroWithPlace(next->id)) << "only the last place is free";
    EXPECT_EQ(next->fomtIdx, 0);
}

TEST_F(FormationTest, ThePowerShownIsTheServers) {
    enter(60);
    std::mt19937 dice(7);
    std::vector<int> heroes, runes;
    for (auto& [id, hero] : player_->heroes) heroes.push_back(id);
    for (auto& [id, level] : player_->runes) runes.push_back(id);
    for (int round = 0; round < 50; ++round) {
        const EmbType type = kTypes[round % 3];
        std::ranges::shuffle(heroes, dice);
        std::ranges::shuffle(runes, dice);
        localworld::Lineup& lineup = localworld::editLineup(*player_, static_cast<Formation>(type));
        lineup = {};
        for (int i = 0; i <= round % 5; ++i) lineup.heroes[i + 1] = heroes[static_cast<std::size_t>(i)];
        for (int i = 0; i < round % 4 + 1; ++i) lineup.runes[i + 1] = runes[static_cast<std::size_t>(i)];
        open(type);
        const int power = localworld::powerOf(*player_, static_cast<Formation>(type));
        EXPECT_TRUE(hand::read("EmAttackLabel").ends_with(fmt::format(" {}", power)))
            << hand::read("EmAttackLabel") << " and " << power;
        hand::tap("UIEmbattle/BackBtn");
        hand::wait(0.1);
    }
}

TEST_F(FormationTest, OnlySkillsThatAHeroHasLearntShowALevel) {
    enter(1);
    open();
    EXPECT_EQ(hand::read("EmSkillPlane#1/EmSkillLevLabel"), "LV: 1");
    EXPECT_EQ(hand::read("EmSkillPlane#2/EmSkillLevLabel"), "LV: 0");
}

TEST_F(FormationTest, RunesFillTheOpenSlotsWithoutGaps) {
    enter(23);  // two slots are open
    open();
    hand::tap("RunEconfigBtn");
    hand::wait(0.5);
    const std::map<int, int> before = localworld::lineupOf(*player_, Formation::Normal).runes;
    int third = 0;
    for (auto& [rune, level] : player_->runes)
        if (rune != before.at(1) && rune != before.at(2)) third = rune;
    const std::string cell = fmt::format("runeScrollView/Rune{}", third);
    hand::tap(cell);  // there is no room
    EXPECT_FALSE(hand::shows(cell + "/Chosen"));
    hand::tap("runeBar/Slot1");
    hand::tap(cell);
    EXPECT_TRUE(hand::shows(cell + "/Chosen"));
    hand::tap("UIRune/BackBtn");
    hand::wait(0.5);
    EXPECT_EQ(localworld::lineupOf(*player_, Formation::Normal).runes,
              (std::map<int, int>{{1, before.at(2)}, {2, third}}));

    // The server forgets a rune: it refuses the choice, and the player can leave without it.
    hand::tap("RunEconfigBtn");
    hand::wait(0.5);
    const int level = std::exchange(player_->runes[third], 0);
    hand::tap("runeBar/Slot1");
    hand::tap("UIRune/BackBtn");
    hand::wait(0.5);
    EXPECT_TRUE(hand::see("UIRune"));
    asked_.clear();
    hand::tap("UIRune/BackBtn");
    hand::wait(0.5);
    EXPECT_FALSE(hand::see("UIRune"));
    EXPECT_EQ(asked(msgid_P_OPRUNELODING_REQ).size(), 0u);
    player_->runes[third] = level;

    hand::tap("RunEconfigBtn");
    hand::wait(0.5);
    hand::tap("runeBar/Slot1");
    hand::tap("UIRune/BackBtn");
    hand::wait(0.5);
    EXPECT_EQ(localworld::lineupOf(*player_, Formation::Normal).runes.size(), 1u);
    EXPECT_EQ(PlayerM::getCurPower(), localworld::powerOf(*player_)) << "the city shows it";
}

TEST_F(FormationTest, ATreeGrowsWithItsPointsAndGivesThemBack) {
    enter(34);
    player_->runes.clear();
    localworld::editLineup(*player_, Formation::Normal).runes.clear();
    const int points = 1000000;
    NotificationCenter::postEvent(Menu{MenuM::eMenu_Rune});
    hand::wait(0.5);
    const auto& tree = DMRuneTree::getTree(RuneSeries::Fire);
    EXPECT_EQ(DMRuneTree::judgeLvUp(tree, 1), DMRuneTree::Hindrance::RuneBefore);
    while (!tree.runes[2].isOpen) {
        const int before = tree.runes[0].level;
        hand::tap("runeUpLvBtn");
        hand::tap("confirmBtn");
        hand::wait(0.2);
        ASSERT_EQ(tree.runes[0].level, before + 1);
    }
    EXPECT_GE(tree.powerTotalNum, 3500);
    EXPECT_EQ((*player_)["RuneExp"].integer(), points - tree.powerTotalNum);
    EXPECT_TRUE(hand::read("RemainingLabel").ends_with(std::to_string(points - tree.powerTotalNum)));
    EXPECT_EQ(PlayerM::getCurPower(), localworld::powerOf(*player_));

    const int price = 10000 + 100 * tree.powerTotalNum;
    player_->set("Coin", price - 1);
    hand::tap("runeBtnReset");
    hand::tap("confirmBtn");
    hand::wait(0.5);
    EXPECT_TRUE(hand::see("UIPopupWin")) << "he can buy the coins that he lacks";
    EXPECT_GT(tree.powerTotalNum, 0);
    hand::tap("UIPopupWin/CancelBtn");
    player_->set("Coin", price);
    hand::tap("runeBtnReset");
    hand::tap("confirmBtn");
    hand::wait(0.5);
    EXPECT_EQ(PlayerM::getCoin(), 0);
    EXPECT_EQ((*player_)["RuneExp"].integer(), points);
    EXPECT_EQ(tree.powerTotalNum, 0);
    EXPECT_FALSE(tree.runes[1].isOpen);
    EXPECT_TRUE(hand::see("CellPanel/Level") && hand::read("CellPanel/Level") == "LV: 0");

    // The building's dot tells whether any rune can grow now.
    const std::string dot = std::to_string(static_cast<int>(localworld::Dot::Runes));
    EXPECT_TRUE((*player_)["Dots"][dot].truth());
    player_->set("RuneExp", 0);
    NotificationCenter::postEvent(Menu{MenuM::eMenu_Rune});
    hand::wait(0.5);
    EXPECT_FALSE((*player_)["Dots"][dot].truth());
}

TEST_F(FormationTest, ALineupShowsWhatBecomesOfItsRunesInTheTrees) {
    enter(34);
    for (const EmbType type : kTypes) {
        open(type);
        const auto server = [&] { return localworld::powerOf(*player_, static_cast<Formation>(type)); };
        const int rune = DMEmbattle::getRunes().front().id;
        player_->runes[rune] = 1;
        drag(2, 6);  // not saved yet, and stays as it is
        const int moved = DMEmbattle::getHeroByPos(6)->id;
        RuneM::reqLevelUp(rune);
        hand::wait(0.5);
        EXPECT_EQ(DMEmbattle::getRunes().front().level, 2);
        EXPECT_TRUE(hand::read("EmAttackLabel").ends_with(fmt::format(" {}", server())));
        const std::size_t count = DMEmbattle::getRunes().size();
        player_->set("Coin", 100000000);
        RuneM::reqReset(RuneM::getSeries(rune));
        hand::wait(0.5);
        EXPECT_LT(DMEmbattle::getRunes().size(), count);
        EXPECT_TRUE(hand::read("EmAttackLabel").ends_with(fmt::format(" {}", server())));
        EXPECT_EQ(DMEmbattle::getHeroByPos(6)->id, moved);
        SceneM::returnMainCCSUI();
        hand::wait(0.1);
    }
}

// After a lost connection the last request for a panel is sent once more.
TEST_F(FormationTest, ASecondReplyNeitherUndoesAChoiceOfRunesNorOpensAClosedTree) {
    enter(34);
    open();
    hand::tap("RunEconfigBtn");
    hand::wait(0.5);
    const std::size_t before = DMRune::getPlayerLst().size();
    hand::tap("runeBar/Slot1");
    play_.servers.first.cutAll();
    hand::wait(3);
    EXPECT_EQ(asked(msgid_P_OPRUNEEDIT_REQ).size(), 2u);
    EXPECT_EQ(DMRune::getPlayerLst().size(), before - 1);
    hand::tap("UIRune/BackBtn");
    hand::wait(0.5);

    hand::tap("RuneTreeBtn");
    hand::wait(0.5);
    hand::tap("UIRuneTree/BackBtn");
    play_.servers.first.cutAll();
    hand::wait(3);
    EXPECT_EQ(asked(msgid_P_OPRUNESEL_REQ).size(), 2u);
    EXPECT_FALSE(hand::see("UIRuneTree"));
}

TEST_F(FormationTest, ABoardShowsATeamAndForgetsTheOneBefore) {
    enter(30);
    Node& board = SceneM::curScene().attach(
        layout::make(Value::object({{"template", "rival team"}}), "res/asset/common/json/styles.json"));
    board.setPosition(480, 320);
    board.setZ(600);
    Behavior& screen = *addComponent<Behavior>(board);
    const auto pictured = [](const char* widget, const std::string& picture) {
        const std::function<bool(const Node&)> holds = [&](const Node& node) {
            const auto* sprite = dynamic_cast<const Sprite*>(&node);
            return (sprite && sprite->pictureName() == picture) ||
                   std::ranges::any_of(node.children(), [&](auto& one) { return holds(*one); });
        };
        return holds(*hand::see(widget));
    };

    const HeroLook squire{.id = 7, .color = 3, .star = 70, .level = 12};
    TeamBoard::show(screen, board,
                    {.name = "100% Ann", .level = 20, .fighters = {{squire, 2, true}, {squire, 9}}, .runes = {8101}});
    EXPECT_EQ(board.get<Label>("Label_Name").text(), "100% Ann");
    EXPECT_EQ(hand::read("Panel_Hero_2/Name"), HeroM::getDispName(7, 3));
    EXPECT_EQ(hand::read("Panel_Hero_2/Level"), "LV12");
    EXPECT_TRUE(hand::shows("Panel_Hero_2/Fallen"));
    EXPECT_TRUE(pictured("Panel_Hero_2/Star5", res::common("comm_stars")));
    for (const int place : {1, 3, 4, 5, 6}) EXPECT_FALSE(hand::shows(fmt::format("Panel_Hero_{}/Hero", place)));
    EXPECT_TRUE(pictured("Rune1", ResM::getRuneIconPath(8101)));
    EXPECT_TRUE(pictured("Rune2", res::common("comm_LockTop"))) << "the second slot opens at level 23";

    // As long as fewer than five fight, the player sees that more heroes may join.
    for (const int fighters : {4, 5}) {
        FightTeam team{.callsOthers = true};
        for (int place = 1; place <= fighters; ++place) team.fighters.push_back({squire, place});
        TeamBoard::show(screen, board, team);
        EXPECT_EQ(pictured("Panel_Hero_6/Empty", res::common("comm_seat_free")), fighters < 5);
    }

    TeamBoard::show(screen, board, {});
    EXPECT_EQ(board.get<Label>("Label_Lv").text(), "");
    for (const char* part : {"Hero", "Fallen"}) EXPECT_FALSE(hand::shows(fmt::format("Panel_Hero_2/{}", part)));
    EXPECT_FALSE(pictured("Rune1", ResM::getRuneIconPath(8101)));
}
