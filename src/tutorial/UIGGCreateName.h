#pragma once

#include "framework/Behavior.h"

#include <functional>

/// Asks a new player for the name of his team, until the server has accepted one.
class UIGGCreateName : public Behavior {
public:
    explicit UIGGCreateName(std::function<void()> done) : done_(std::move(done)) {}
    void onAwake() override;
    void onExit() override;

private:
    void confirm();
    void accepted();

    const std::function<void()> done_;
    Ref<Node> panel_;
};
