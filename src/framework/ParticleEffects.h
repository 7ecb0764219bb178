#pragma once

#include "engine/Particles.h"

#include <memory>
#include <optional>
#include <string_view>
#include <vector>

/// Makes the game's particles by their names, and leads them along a way.
namespace ParticleEffects {

/// A duration of -1 never ends; without one the file's own counts.
std::unique_ptr<Particles> Create(std::string_view name = "default", std::optional<double> duration = {});

/// Circles the widget's edge for ever, down its left side first.
void RoundingWidget(Node& widget, double secondsPerRound, std::string_view name, std::optional<double> duration = {});
/// Goes along the points, in the widget's own space, at an even pace, and then emits no more.
void AlongPath(Node& widget, const std::vector<Vec2>& points, double seconds, std::string_view name);

struct Part {
    Particles& system;
    std::vector<Action> steps;
};
/// All at once.
void Sync(const std::vector<Part>& parts);
/// Each begins when those before it have emitted for as long as they do.
void Sequence(const std::vector<Part>& parts);

}  // namespace ParticleEffects
