#pragma once

#include "framework/Behavior.h"

#include <functional>

/// The window that tells what VIP gives: a page for each level, with its privileges and the gift that the player can
/// claim once he has reached it. It opens when the server has told which gifts there are.
class VipPages : public Behavior {
public:
    /// `level` tells the player's VIP level, on whose page the window opens.
    explicit VipPages(std::function<int()> level) : level_(std::move(level)) {}
    void onAwake() override;

private:
    void createPriPanel(const Value& gifts);
    void fillPage(Node& page, const Value& row);
    void showGift(Node& button, const Value& gift);
    void showArrows();

    const std::function<int()> level_;
    Ref<Node> claimed_;      // the button on which the player has tapped last
    bool renewing_ = false;  // the open window has asked for its gifts once more
};
