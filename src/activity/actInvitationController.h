#pragma once

#include "framework/Behavior.h"
#include "menu/TaskM.h"

/// The page of the invitations: tasks that pay for newcomers, and the ways to three panels (InvitationPanels.h).
class actInvitationController : public Behavior {
public:
    void onEnter() override;

private:
    template <class Panel>
    void openPanel();
    void loadList();
    void refreshItem(Node& row, const Task& task);
    void claim(const Task& task, Node& row);
    void onClaimed(const Reply& reply);
    void showClaimed();

    int line_ = 0, idx_ = 0;  // the task that was claimed last
    Ref<Node> row_;           // its row
    Handle claiming_, asking_;
};
