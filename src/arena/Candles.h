#pragma once

#include "framework/Behavior.h"

#include <random>
#include <vector>

/// A sea of candles before the shrines, and two slimes that have come to pray. The flames flicker in turn.
class Candles : public Behavior {
public:
    void onEnter() override;
    /// Lights one more candle.
    void lightOne();

private:
    float between(float low, float high);
    /// Puts up a candle, and gives its flame.
    Node& stand(Vec2 foot, float width, float height);

    std::minstd_rand dice_{5};
    int count_ = 0;
    std::vector<Ref<Node>> unlit_;
};
