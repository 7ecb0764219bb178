#include "tutorial/tests/Follow.h"

#include "engine/Hand.h"
#include "framework/SceneM.h"
#include "tutorial/GuideRun.h"
#include "tutorial/UIGGArrow.h"

bool followTo(int hint) {
    constexpr Vec2 kAnywhere{480, 100};
    for (int patience = 60; patience > 0 && GuideRun::running() && GuideRun::running()->Idx <= hint; --patience) {
        const auto* arrow = getComponent<UIGGArrow>(SceneM::curScene());
        hand::tap(arrow && arrow->window() ? arrow->window()->center() : kAnywhere);
        hand::wait(1);
    }
    return GuideRun::running() && GuideRun::running()->Idx == hint + 1;
}
