#pragma once

#include "framework/Behavior.h"
#include "player/RewardEntry.h"
#include "recruit/DrawChest.h"

#include <map>
#include <optional>
#include <vector>

/// Tells the player what a draw has brought whose answer got lost with the connection. It compares what he owns now
/// with what he owned before the draw. When that leaves a doubt, a tip says that he has paid and that the prizes are
/// his.
class LostDraw : public Behavior {
public:
    void onEnter() override;
    /// Call this when the server is asked for a draw.
    void asked(const DrawChest& chest, int price);

private:
    /// How many the player owns, by the kind of a reward and its id.
    using Belongings = std::map<std::pair<int, int>, int>;
    struct Draw {
        const DrawChest& chest;
        int price, money;  // what the draw costs, and what the player had before it
        std::optional<Belongings> owned;
        bool lost = false;  // the connection broke before the answer came
    };

    static Belongings read(const Value& heroes);
    /// Gives what the draw has brought, or nothing when there is a doubt.
    static std::vector<RewardEntry> prizesOf(const Draw& draw, const Belongings& now);

    void count();
    void tell(const Draw& draw);
    void show(const std::vector<RewardEntry>& prizes);

    std::optional<Belongings> owned_;  // nothing until the server has told it after the last draw
    std::optional<Draw> draw_;
    Handle counting_;
};
