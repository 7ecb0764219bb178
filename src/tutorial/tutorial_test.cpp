#include "db/DB.h"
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

/// A player who does what he is told, and nothing else: he reads, and touches the middle of every bright place. Where the
/// guide leaves him alone, he plays on.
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
        } else if (GuideRun::running()->shown().waits() && GuideRun::running()->shown().ContextType == GuideHint::Other) {
            did = "plays " + rest_.play(1);
        }
        const std::string line = fmt::format("{}:{} {} in {} {}", GuideRun::running() ? GuideRun::running()->Step : 0, GuideRun::running() ? GuideRun::running()->Idx - 1 : 0, did, SceneM::getCurrCCSUIName(), SceneM::getCurSceneName());
        if (line != log_) fmt::print(stderr, "PROBE {}\n", line);
        log_ = line;
    }

    BlindPlayer rest_;
    std::string log_;
};

}  // namespace

class EachGuide : public testing::TestWithParam<int> {};

TEST_P(EachGuide, LeadToTheirEnd) {
    Playground play({{"GAME_GUIDE", true}}, "EN");
    const int guide = GetParam();
    const Value& row = DB::getTable("funcguideprop").find("Step", guide);
    const int level = row.isNothing() ? 20 : row["StepLevel"].integer();
    localworld::Player& player = play.enterAsVeteran(level, {{"Guide", only(guide, row.isNothing() ? 2 : 0)}});
    hand::wait(1);
    const Guide* running = GuideRun::running();
    ASSERT_TRUE(running);
    EXPECT_EQ(running->Step, guide);
    const int hints = static_cast<int>(running->FlagLst.size());
    EXPECT_EQ(Pupil(player).follow(), hints - 1);
}

INSTANTIATE_TEST_SUITE_P(ByLevel, EachGuide, testing::Range(6, 19));
INSTANTIATE_TEST_SUITE_P(ByOccasion, EachGuide, testing::Range(21, 26));
