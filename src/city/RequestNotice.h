#pragma once

#include "framework/Behavior.h"

#include <functional>

/// Shows the user centre's announcement when the player enters the main city for the first time after a log-in. The
/// function is called once: when he has closed the board, or when there is nothing to show.
class RequestNotice : public Behavior {
public:
    explicit RequestNotice(std::function<void()> func) : func_(std::move(func)) {}
    void onAwake() override;
    void onExit() override;

private:
    void ask();
    void answered();
    void goOn();

    bool asking_ = false;
    std::function<void()> func_;
};
