#pragma once

#include "recruit/DrawShow.h"

/// Plays a single draw. The player picks one of ten cards and gets what the server has drawn; the others show what they
/// would have been.
class SingleDraw : public DrawShow {
public:
    explicit SingleDraw(const DrawChest& chest) : DrawShow(chest, false) {}
    void onEnter() override;

private:
    void dealt() override;
    void pick(int place);
    /// Holds the gift up, over its description.
    void showThing();
    void putThingBack();
    void showDrawnHero();
    void turnOthers();
    void end();
    bool isLit() const;

    SingleDrawItem drawn_;
    std::vector<RewardEntry> gifts_;  // by place
    int picked_ = 0;
};
