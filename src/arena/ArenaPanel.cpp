#include "arena/ArenaPanel.h"

void fadeAway(Behavior& window, std::function<void()> gone) {
    constexpr double kFading = 0.25;
    window.lockTouches();
    window.root().run(fadeOut(kFading));
    window.performWithDelay(std::move(gone), kFading);
}

void closePanel(Behavior& panel) {
    fadeAway(panel, [&panel] { panel.root().remove(); });
}
