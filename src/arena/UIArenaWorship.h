#pragma once

#include "framework/Behavior.h"

class Candles;

/// Three shrines, at which the player worships the best three of the arena. He pays, and gets skill points.
class UIArenaWorship : public Behavior {
public:
    static constexpr UIScreen kScreen{
        "uiWorship", "res/asset/arenaScene/atlas/uiArenaWorship.json", {.touch = true, .priority = -1, .z = 998}};
    void onEnter() override;

private:
    void showShrines();
    /// Shows a shrine with its price, or in its place that the player has worshipped there, or the VIP level that he
    /// needs.
    void showShrine(int place);
    void showPrice(Node& shrine, int place);
    void showWorshipped(Node& shrine, bool worshipped);
    void onWorshipped(const Value& reply);

    Ref<Candles> candles_;
};
