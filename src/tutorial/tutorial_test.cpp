#include "menu/GameGuideM.h"
#include "menu/TriggerGuideM.h"
#include "tests/BlindPlayer.h"
#include "tests/Playground.h"
#include "tutorial/GuideRun.h"
#include "tutorial/UIGGArrow.h"

#include <gtest/gtest.h>

namespace {

std::string where() {
    const Guide* guide = GuideRun::running();
    return guide ? fmt::format("{}:{}", guide->Step, guide->Idx - 1) : "none";
}

}  // namespace

TEST(Tutorial, Probe) {
    Playground play({{"GAME_GUIDE", true}}, "EN");
    BlindPlayer blind(play.enter());
    std::string last;
    for (int i = 0; i < 300; ++i) {
        hand::wait(0.5);
        const std::string now = where();
        std::string did = "-";
        auto* arrow = getComponent<UIGGArrow>(SceneM::curScene());
        if (hand::see("UIGGCreateName")) {
            hand::tap("OkBtn");
            did = "name";
        } else if (UIGGdialogue::onScene().isOpen()) {
            did = "talk " + hand::read("Text");
            hand::tap(Vec2{480, 100});
        } else if (arrow && arrow->window()) {
            const Vec2 at = arrow->window()->center();
            did = fmt::format("tap {},{}", at.x, at.y);
            if (GuideRun::running()->shown().ContextType == GuideHint::Hand)
                hand::drag(at, at - Vec2{200, 0}, 0.5);
            else
                hand::tap(at);
        } else {
            if (const std::string wrong = blind.play(1); !wrong.empty()) fmt::print(stderr, "PROBE FAULT {}\n", wrong);
            did = "plays";
        }
        const std::string line = now + " " + did + " in " + SceneM::getCurrCCSUIName() + " " + SceneM::getCurSceneName();
        if (line != last) fmt::print(stderr, "PROBE {} {}\n", i, line);
        last = line;
    }
}
