#pragma once

#include "arena/ArenaRecords.h"
#include "framework/Behavior.h"

/// The slate on which the player's last fights are told. Each can be watched again.
class ArenaFightLog : public Behavior {
public:
    void onEnter() override;

private:
    void loadFightLog();
};
