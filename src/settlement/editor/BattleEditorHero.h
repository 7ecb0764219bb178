#pragma once

#include "engine/Skeleton.h"
#include "settlement/editor/BattleEditorSetting.h"

/// A figure of the viewer has attacked, and stands where it was before.
struct BattleEidtorAttackFinished {};

/// Lets a figure of the viewer attack, or be struck. It keeps the choices that stand in the figure's settings when it
/// is added, and the place where the figure stands then.
class BattleEditorHero : public Behavior {
public:
    void onAwake() override;
    void attack(const std::vector<Ref<Skeleton>>& targets);
    /// Shows that a blow has hurt it. It falls after the last one.
    void defend(bool last);

private:
    void runTo(const Skeleton& target);
    void runHome();
    void turnAbout();
    void finish();

    BattleEditorSetting::Choice choice_;
    Vec2 home_;  // in the world
};
