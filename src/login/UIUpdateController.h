#pragma once

#include "framework/Behavior.h"

class CALoadingBar;

/// The screen that opens when the version check finds an update. It downloads the update, or leads to the page of a new
/// package. After a failure the player can try again, or play without the update unless it is forced.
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
    bool isUpDate_ = false;  // a download is running
};
