#pragma once

#include "effects/Rise.h"
#include "framework/Behavior.h"
#include "menu/NewFeatures.h"

#include <array>
#include <functional>
#include <optional>
#include <vector>

/// Celebrates a new level of the team: what has risen, and all that has opened. A tap ends it. It closes itself at once
/// when the level is 1 or less.
class CATeamLvUp : public Behavior {
public:
    static constexpr UIScreen kScreen{
        "UITeamLvUp", "res/asset/common/atlas/TeamLvUp/TeamLvUp.json", {.touch = true, .priority = -129, .z = 505}};
    /// The level, the stamina, its limit, the limit of the heroes' levels, and the talent points.
    using Rises = std::array<Rise, 5>;
    /// Gets the first building or feature that has opened, if one has.
    using Closed = std::function<void(std::optional<int> buildingID)>;

    /// The player has been told before what opens up to the level `told`.
    CATeamLvUp(const Rises& props, int level, int told, Closed func = {})
        : props_(props), level_(level), opened_(newFeatures(told, level)), func_(std::move(func)) {}
    void onEnter() override;

    /// Reads its pictures in the background, when it is known that a new level will be celebrated.
    static void readAhead(Owner& owner);

private:
    void start();
    void showRows();
    void showNews();
    void tellOpened();
    void showOpened();
    /// Lets a part of the news fade in, and fade out with the others.
    void appear(Node& shown);
    void stop();

    Rises props_;
    int level_;
    const std::vector<NewFeature> opened_;
    Closed func_;
    Ref<Node> middle_;
    std::vector<Ref<Node>> fading_, rows_;
};
