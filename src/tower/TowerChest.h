#pragma once

#include "framework/Behavior.h"

#include <functional>

/// Opens the chest of a floor before the player's eyes, and shows what was in it.
class TowerChest : public Behavior {
public:
    /// The function is called when the player has seen everything.
    explicit TowerChest(std::function<void()> over) : over_(std::move(over)) {}
    void onEnter() override;

private:
    void playBoxAnimation(const Value& reply);
    void showOpenBox();
    void openBoxOver();

    const std::function<void()> over_;
    Value content_;
    Ref<Node> light_;
};
