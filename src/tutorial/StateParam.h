#pragma once

#include "engine/Geometry.h"

#include <functional>
#include <optional>

class Node;

/// Where a hint points, and how much of the screen around it stays bright.
struct StateParam {
    using Target = std::function<Node*()>;

    Target target = {};     // finds the control on the screen; nothing while it can't be found
    Target target2 = {};    // where a drag ends
    bool building = false;  // the city itself hears the touches on its buildings
    /// The middle of a bright place in which nothing can be touched.
    std::optional<Vec2> ArrowPos = {};
    /// Size of the bright place, in parts of the mask's picture. Without it the place is as large as the control.
    std::optional<Vec2> Scale = {};
    /// Size of the place that lets touches through, if it is another one.
    std::optional<Vec2> TouchSize = {};
    float targetDistance = 45;      // of the arrow
    int HeroID = 0;                 // whose card the screen has to bring into view
    bool ClearUp = false;           // the city is shown without any window when the guide ends
    bool showBtns = false;          // the player may close the line, or go to the feature
    bool afterCelebration = false;  // the line waits until the player has seen what he has brought about
};
