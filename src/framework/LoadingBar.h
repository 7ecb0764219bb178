#pragma once

#include "engine/Progress.h"

/// The golden bar of the loading and the update screen, with the percentage in painted digits on its middle.
class LoadingBar : public Sprite {
public:
    LoadingBar();

    void setPercent(int percent);
    /// Gives the point of the bar's upper edge up to which it is filled.
    Vec2 reached() const;

private:
    Progress* filling_;
    Sprite* digits_[3];  // hundreds, tens, units
};
