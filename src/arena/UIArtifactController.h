#pragma once

#include "framework/Behavior.h"

/// Shows who holds the artifact, and how long it is still protected. The player can fight him for it. Nothing in the
/// game opens it today.
class UIArtifactController : public Behavior {
public:
    static constexpr UIScreen kScreen{"UIArtifact", "res/asset/arenaScene/atlas/uiArtifact.json", {.touch = true}};
    void onEnter() override;

private:
    void showTime();
    void Snatch();
};
