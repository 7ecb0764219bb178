#pragma once

#include "engine/Particles.h"

#include <memory>
#include <optional>
#include <string_view>
#include <vector>

/// Makes the game's particles by their names, and leads them along a way.
namespace ParticleEffects {

/// Makes the particles of a file. They last as long as the file says, unless there is a duration; -1 never ends.
std::unique_ptr<Particles> Create(std::string_view name = "default", std::optional<double> duration = {});

/// Lets particles run round the widget's edge for ever, down its left side first.
void RoundingWidget(Node& widget, double secondsPerRound, std::string_view name, std::optional<double> duration = {});
/// Lets particles run along the points at an even pace, and end at the last one. The points are counted from the
/// widget's lower left corner.
void AlongPath(Node& widget, const std::vector<Vec2>& points, double seconds, std::string_view name);

struct Part {
    Particles& system;
    std::vector<Action> steps;
};
/// Starts all parts at once.
void Sync(const std::vector<Part>& parts);
/// Starts each part when the ones before it have lasted their time.
void Sequence(const std::vector<Part>& parts);

}  // namespace ParticleEffects
