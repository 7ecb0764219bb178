#pragma once

#include "framework/Behavior.h"

/// Asks the player how hard his next foes at the Soul Tree shall be. The harder they are, the more often their rewards
/// count. His choice goes out as YGodRefresh.
class UIYGodModeController : public Behavior {
public:
    static constexpr UIScreen kScreen{"UIYGodMode", "res/asset/yGodScene/uiYGodMode.json"};
    void onEnter() override;

private:
    void fillMode(int difficulty, bool hardest);
};
