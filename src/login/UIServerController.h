#pragma once

#include "framework/Behavior.h"

struct ServerEntry;

/// The game servers to choose from. On top stands the one that the account played on last.
class UIServerController : public Behavior {
public:
    void onAwake() override;

private:
    void showServerList();
    void upDatePlane();
    void showBanner();
    void showServer(Node& cell, const ServerEntry& server);
    void chosen();

    Ref<Node> banner_;
};
