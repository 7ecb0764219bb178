#pragma once

#include "framework/Behavior.h"

struct ServerEntry;

/// The game servers to choose from. On top stands the one that the account played on last.
class UIServerController : public Behavior {
public:
    std::string getName() const override { return "UIServerController"; }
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
