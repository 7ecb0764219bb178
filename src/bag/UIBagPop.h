#pragma once

#include "framework/Behavior.h"

/// Sells things of one kind: the player chooses how many.
class UIBagPop : public Behavior {
public:
    static constexpr UIScreen kScreen{"UIBagPop", "res/asset/common/atlas/bag/uiBagPop.json", {.touch = true}};

    explicit UIBagPop(int id) : id_(id) {}
    void onEnter() override;

private:
    void choose(int count);

    int id_;
    int held_ = 0, count_ = 0;
};
