#pragma once

#include "soultree/TreeHeart.h"

/// The foes who wait for the player under the Soul Tree, and what they guard: their heads hang from its crown, boards
/// tell how strong they are and what they are good at, and the rewards lie among its roots.
class TreeFoes : public Behavior {
public:
    void onAwake() override;

    /// Shows what the player's manager knows, at once. Without foes, question marks stand everywhere.
    void show();
    /// Shows new foes one thing after the other. Nothing can be touched until all is known.
    void reveal();
    /// Waits for the server to send other foes. `show` ends that.
    void wait();

private:
    void forget();
    void showHead(int number);
    void countPower(double seconds);
    void nameKind();
    void openKind();
    void showRewards();
    void turnRewards();

    Ref<TreeHeart> heart_;
    Handle revealing_, covered_;
};
