#pragma once

#include "framework/Behavior.h"

#include <functional>
#include <string>

/// Asks a new player for the name of his team, until the server has accepted one. When no answer came to a name, also
/// after the panel had gone, it asks the server for that one again.
class UIGGCreateName : public Behavior {
public:
    explicit UIGGCreateName(std::function<void()> done) : done_(std::move(done)) {}
    void onAwake() override;
    void onExit() override;

private:
    void confirm();
    void accepted(const Reply& reply);

    const std::function<void()> done_;
    Ref<Node> panel_;
};
