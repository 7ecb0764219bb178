#pragma once

#include "framework/Behavior.h"

#include <functional>
#include <string>

/// Asks a new player for the name of his team, until the server has accepted one.
class UIGGCreateName : public Behavior {
public:
    explicit UIGGCreateName(std::function<void()> done) : done_(std::move(done)) {}
    void onAwake() override;
    void onExit() override;

private:
    /// Asks again for a name whose answer never came. The server may have taken it, and then any other one would cost
    /// diamonds. Gives false when there is no such name.
    bool askOnceMore();
    void confirm();
    void accepted(const Reply& reply);

    const std::function<void()> done_;
    Ref<Node> panel_;
    std::string suggested_;  // the name that the server has thought of last
};
