#pragma once

#include "framework/Behavior.h"
#include "player/RewardEntry.h"

#include <vector>

/// The things that a fight has given, as cards in a row. They are hidden and lie face down until the result turns them
/// over. A tap on a card tells what it is, also before that.
class RewardCards : public Behavior {
public:
    /// The first card stands half of `apart` from the left edge of the component's node.
    RewardCards(std::vector<RewardEntry> rewards, float apart) : rewards_(std::move(rewards)), apart_(apart) {}
    void onAwake() override;

    const std::vector<Ref<Node>>& cards() const { return cards_; }
    /// Turns all cards at once.
    void turn(double seconds);
    /// Shows how many there are of each. The numbers count up together, or with `atOnce` are there.
    void showCounts(bool atOnce);

private:
    void setCounts(int most);

    std::vector<RewardEntry> rewards_;
    float apart_;
    std::vector<Ref<Node>> cards_;
    int counted_ = 0;
    Handle counting_;
};
