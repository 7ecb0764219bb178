#pragma once

#include "framework/Behavior.h"

/// The log-in panel. `config::getLoginModel` decides which of its three kinds is shown: the store's start button, our
/// own accounts, or guests and Facebook.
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
    bool knowsServers_ = false;  // a list of servers has come since the scene opened
};
