#pragma once

#include "framework/Behavior.h"

#include <string>
#include <vector>

class Skeleton;

/// What a developer has chosen for a figure of the viewer. It is a component of that figure.
class BattleEditorSetting : public Behavior {
public:
    struct Choice {
        bool isAttacker = true;
        bool multiAttack = false;  // he strikes everybody from where he stands
        Value distance = -1;       // points by which he comes closer than side by side, as typed
        std::string animationName{};
        std::string roleName{};
    };
    explicit BattleEditorSetting(Choice made) : choice(std::move(made)) {}

    Choice choice;
    bool hasConfig = false;  // the developer has confirmed the choice
};

/// Those who stand on the viewer's stage, in the order in which they came.
struct BattleEditorTeams {
    std::vector<Ref<Skeleton>> attackers, defenders;
};
