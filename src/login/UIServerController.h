#pragma once

#include "framework/Behavior.h"

struct ServerEntry;

/// The window in which the player chooses a game server. The one of the last log-in stands on top.
class UIServerController : public Behavior {
public:
    void onAwake() override;

private:
    void showServerList();
    void upDatePlane();
    void showBanner();
    void showServer(Node& cell, const ServerEntry& server);
    /// Marks the server that the next log-in goes to.
    void markCurrent();
    void chosen();

    Ref<Node> banner_;
};
