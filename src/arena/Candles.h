#pragma once

#include "framework/Behavior.h"

#include <vector>

/// A sea of candles before the shrines. Their flames flicker in turn.
class Candles : public Behavior {
public:
    void onEnter() override;
    /// Lights one more candle.
    void lightOne();

private:
    Node& stand(Vec2 foot, float width, float height, int wax);

    std::vector<Ref<Node>> unlit_;
};
