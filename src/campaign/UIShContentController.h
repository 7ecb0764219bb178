#pragma once

#include "campaign/Strongholds.h"
#include "framework/Behavior.h"

/// A stronghold, before its fight: the player fights, sweeps, buys attempts, or goes back to the map. `ShContentLayout`
/// on the same screen tells what waits for him.
class UIShContentController : public Behavior {
public:
    static constexpr UIScreen kScreen{
        "UIShContent", "res/asset/common/atlas/StrongholdContent/StrongholdContent.json", {.touch = true}};
    void onAwake() override;

private:
    /// Says whether the stronghold can be played so many times now. If not, the player learns why, or can buy what he
    /// lacks.
    bool judgmentAvailable(int times);
    void offerAttempts();
    void sweep(int times);
};
