#pragma once

#include "framework/Behavior.h"

#include <functional>

/// Calls the function when the player has no fights left today. When a new day has brought him fights for nothing, the
/// arena shows them instead.
void whenNoneLeft(Behavior& arena, std::function<void()> function);

/// Sells the player more fights for today, on a panel over the arena. When he can't buy any, it says why.
void offerAttempts(Behavior& arena);

/// Asks whether to buy attempts at that price.
class ArenaPurchase : public Behavior {
public:
    static constexpr const char *kPanel = "Panel_Buy", *kLayout = "res/asset/arenaScene/atlas/uiArenaBuy.json";
    explicit ArenaPurchase(int price) : price_(price) {}
    void onEnter() override;

private:
    const int price_;
};
