#include "tutorial/tests/Follow.h"

#include "engine/Hand.h"
#include "framework/SceneM.h"
#include "tutorial/GuideRun.h"
#include "tutorial/UIGGArrow.h"

bool followTo(std::string_view hint) {
    constexpr Vec2 kAnywhere{480, 100};
    const auto isThere = [hint] { return GuideRun::running() && GuideRun::running()->shown().Name == hint; };
    for (int patience = 60; patience > 0 && GuideRun::running() && !isThere(); --patience) {
        const auto* arrow = getComponent<UIGGArrow>(SceneM::curScene());
        hand::tap(arrow && arrow->window() ? arrow->window()->center() : kAnywhere);
        hand::wait(1);
    }
    return isThere();
}
