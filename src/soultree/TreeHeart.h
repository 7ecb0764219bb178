#pragma once

#include "engine/Progress.h"
#include "framework/Behavior.h"

/// The heart of the Soul Tree. It tells how many times the rewards count, and feeds them with its light. While it isn't
/// known who waits under the tree, it sleeps.
class TreeHeart : public Behavior {
public:
    void onAwake() override;

    void sleep();
    void show(int multiple);
    /// Beats without a number, while the server sends other foes.
    void beat();
    /// Lets the numbers run until they stop at the new one. Takes no touches meanwhile.
    void spin(int multiple);

private:
    void wake();
    void stop(int multiple);
    Progress& sap(int reward) const;
    void feed(float percent);
    void calmDown();
    void celebrate();

    Handle spinning_, covered_;
};
