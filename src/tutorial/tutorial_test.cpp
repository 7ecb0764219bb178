#include "db/DB.h"
#include "localworld/Lineups.h"
#include "menu/GameGuideM.h"
#include "menu/TriggerGuideM.h"
#include "tests/BlindPlayer.h"
#include "tests/Playground.h"
#include "tutorial/GuideRun.h"
#include "tutorial/UIGGArrow.h"

#include <gtest/gtest.h>

namespace {

constexpr int kGuides = 25;

/// What the server says of a player who needs this guide only.
Value only(int guide, int state = 0) {
    Value::List all(kGuides, Value(1));
    all[static_cast<std::size_t>(guide - 1)] = state;
    return Value(std::move(all));
}

/// A player who does what he is told, and nothing else: he reads, and touches the middle of every bright place. Where
/// the guide leaves him alone, he plays on.
class Pupil {
public:
    explicit Pupil(localworld::Player& player) : rest_(player) {}

    /// Follows the running guide to its end. Gives the hint that he saw last; 0 when no guide runs.
    int follow() {
        int last = 0;
        const Guide* guide = GuideRun::running();
        for (int patience = 120; guide && GuideRun::running() == guide && patience > 0; --patience) {
            last = guide->Idx - 1;
            act();
            BlindPlayer::rest();
            hand::wait(0.4);
        }
        return last;
    }

private:
    void act() {
        const auto* arrow = getComponent<UIGGArrow>(SceneM::curScene());
        std::string did;
        if (UIGGdialogue::onScene().isOpen()) {
            did = "reads " + hand::read("Text");
            hand::tap(Vec2{480, 100});
        } else if (hand::see("UIGGCreateName")) {
            did = "name";
            hand::tap("OkBtn");
        } else if (arrow && arrow->window()) {
            const Vec2 at = arrow->window()->center();
            did = fmt::format("touches {},{}", at.x, at.y);
            if (GuideRun::running()->shown().ContextType == GuideHint::Hand)
                hand::drag(at, at - Vec2{200, 0}, 0.4);
            else
                hand::tap(at);
        } else if (arrow && hand::see("GuidePointer")) {
            did = "text arrow";
            hand::tap(Vec2{480, 320});
        } else if (GuideRun::running()->shown().waits() &&
                   GuideRun::running()->shown().ContextType == GuideHint::Other) {
            did = "plays " + rest_.play(1);
        }
        const std::string line = fmt::format("{}:{} {} in {} {}", GuideRun::running() ? GuideRun::running()->Step : 0,
                                             GuideRun::running() ? GuideRun::running()->Idx - 1 : 0, did,
                                             SceneM::getCurrCCSUIName(), SceneM::getCurSceneName());
        if (line != log_) fmt::print(stderr, "PROBE {}\n", line);
        log_ = line;
    }

    BlindPlayer rest_;
    std::string log_;
};

}  // namespace

using Prepare = void (*)(localworld::Player& player);

/// A guide, and what makes the player one who needs it.
struct Lesson {
    int guide;
    Prepare prepare = [](localworld::Player&) {};
};

void PrintTo(const Lesson& lesson, std::ostream* out) {
    *out << "guide " << lesson.guide;
}

class EachGuide : public testing::TestWithParam<Lesson> {};

TEST_P(EachGuide, LeadToTheirEnd) {
    Playground play({{"GAME_GUIDE", true}}, "EN");
    const int guide = GetParam().guide;
    const Value& row = DB::getTable("funcguideprop").find("Step", guide);
    const int level = row.isNothing() ? 20 : row["StepLevel"].integer();
    localworld::Player& player = play.enterAs(
        [level](localworld::Player& one) {
            makeVeteran(one, level);
            GetParam().prepare(one);
        },
        {{"Guide", only(guide, row.isNothing() ? 2 : 0)}});
    hand::wait(1);
    const Guide* running = GuideRun::running();
    ASSERT_TRUE(running);
    EXPECT_EQ(running->Step, guide);
    const int hints = static_cast<int>(running->FlagLst.size());
    EXPECT_EQ(Pupil(player).follow(), hints - 1);
}

void takeOffWeapon(localworld::Player& player) {
    player.heroes.at(7).gear.erase(2);
}
void weakenGear(localworld::Player& player) {
    for (auto& [id, hero] : player.heroes)
        for (auto& [slot, piece] : hero.gear) piece.level = 0;
}
void forgetRunes(localworld::Player& player) {
    player.runes.clear();
    for (auto& [formation, lineup] : player.lineups) lineup.runes.clear();
}

/// Gives the witch's souls instead of herself.
void sendWitchAway(localworld::Player& player) {
    player.heroes.erase(37);
    player.souls[37] = 100;
}
void leaveRoomInLineup(localworld::Player& player) {
    auto& heroes = player.lineups[static_cast<int>(localworld::Formation::Normal)].heroes;
    heroes.erase(std::prev(heroes.end()));
}
void addYoungWitch(localworld::Player& player) {
    player.heroes[37].id = 37;
}

INSTANTIATE_TEST_SUITE_P(ByLevel, EachGuide,
                         testing::Values(Lesson{6, takeOffWeapon}, Lesson{7, weakenGear}, Lesson{8}, Lesson{9},
                                         Lesson{10}, Lesson{11}, Lesson{12, forgetRunes}, Lesson{13}, Lesson{14},
                                         Lesson{15}, Lesson{16}, Lesson{17}, Lesson{18}));
INSTANTIATE_TEST_SUITE_P(ByOccasion, EachGuide,
                         testing::Values(Lesson{21}, Lesson{22, sendWitchAway}, Lesson{23, leaveRoomInLineup}, Lesson{24, addYoungWitch}, Lesson{25}));
