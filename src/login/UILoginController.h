#pragma once

#include "framework/Behavior.h"

/// The log-in panel, in the kind that the build wants: the store's start button, our own accounts, or guests and
/// Facebook. It shows the chosen server and leaves every wish to the log-in manager.
class UILoginController : public Behavior {
public:
    void onAwake() override;
    void onEnter() override;

private:
    void wireButtons();
    void wireSettings();
    void openServers();
    void showServer();
    void showAccount();
    void showNotice(const Value& reply);

    Ref<Node> panel_;
    bool knowsServers_ = false;  // told since the scene opened
};
