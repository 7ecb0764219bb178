#pragma once

#include "framework/Behavior.h"

/// Shows over the portal how long the player still has to wait for his revival. It is a component of the field.
class BossRevival : public Behavior {
public:
    void onAwake() override;
    void onEnter() override;
    void onUpdate(double seconds) override;

private:
    Ref<Node> panel_;
};
