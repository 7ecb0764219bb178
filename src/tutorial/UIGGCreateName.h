#pragma once

#include "framework/Behavior.h"

#include <functional>
#include <optional>
#include <string>

/// Asks a new player for the name of his team, until the server has accepted one.
class UIGGCreateName : public Behavior {
public:
    explicit UIGGCreateName(std::function<void()> done) : done_(std::move(done)) {}
    void onAwake() override;
    void onExit() override;

private:
    void confirm();
    void send(const std::string& name);
    void askOnceMore();
    void accepted(const Reply& reply);

    const std::function<void()> done_;
    std::optional<std::string> asked_;  // the name that the server hasn't refused yet
    Ref<Node> panel_;
};
