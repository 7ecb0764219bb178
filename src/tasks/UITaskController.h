#pragma once

#include "framework/Behavior.h"
#include "tasks/DMTask.h"

class UITaskDetail;

/// Shows the player's tasks on two tabs, and on a sheet beside them all about the chosen one.
class UITaskController : public Behavior {
public:
    static constexpr UIScreen kScreen{"UITask", "res/asset/common/json/Task.json", {.touch = true}};

    void onEnter() override;
    void onStart() override;
    void onExit() override;

    TaskM::Tab tab() const { return tab_; }

private:
    void hearServer();
    void onList(const Reply& reply);
    void onClaimed(const Reply& reply);
    void chooseTab();
    void showTab(TaskM::Tab tab);
    void showTabs();
    void showRow(Node& row, int index);
    void select(int index);
    void dropRow(int index);
    void moveUp(int from);
    void claimOrGo();

    DMTask data_;
    TaskM::Tab tab_ = TaskM::MainTab;
    std::vector<Task> shown_;
    int selected_ = -1;  // a place in `shown_`
    int claimed_ = -1;   // the row whose reward was asked for
    UITaskDetail* detail_ = nullptr;
};
