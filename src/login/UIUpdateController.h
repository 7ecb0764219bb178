#pragma once

#include "framework/Behavior.h"

class CALoadingBar;

/// Takes over when the version check finds an update: shows how it downloads, or the way to a new package. A download
/// that failed can be tried again, or left for later unless it is forced.
class UIUpdateController : public Behavior {
public:
    void onAwake() override;
    void onUpdate(double seconds) override;

private:
    void show();
    void startUpdate();
    void showProgress();
    void end(const char* failure);
    void goOn();

    CALoadingBar* bar_ = nullptr;
    bool isUpDate_ = false;  // a download runs
};
