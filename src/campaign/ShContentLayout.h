#pragma once

#include "framework/Behavior.h"

/// Tells what a stronghold costs, who waits there, and what can be won.
class ShContentLayout : public Behavior {
public:
    void onEnter() override;

    /// How many sweeps the button for several stands for.
    int uselChalNum() const { return uselChalNum_; }

private:
    void showProgress();
    void changesShow(int attempts);
    void monsterShow();
    void propShow();
    void first3Star();

    int uselChalNum_ = 0;
};
