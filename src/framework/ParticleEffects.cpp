#include "framework/ParticleEffects.h"

namespace {

constexpr double kForEver = 99999999;

/// Moves from point to point at an even pace.
std::vector<Action> way(const std::vector<Vec2>& points, double seconds) {
    double length = 0;
    for (std::size_t i = 1; i < points.size(); ++i) length += (points[i] - points[i - 1]).length();
    std::vector<Action> steps;
    for (std::size_t i = 1; i < points.size(); ++i)
        steps.push_back(moveTo(seconds * (points[i] - points[i - 1]).length() / std::max(length, 1e-3), points[i]));
    return steps;
}

Particles* addTo(Node& widget, std::unique_ptr<Particles> made, Vec2 start) {
    if (!made->loaded()) return nullptr;
    made->setPosition(start);
    return &widget.attach(std::move(made));
}

}  // namespace

std::unique_ptr<Particles> ParticleEffects::Create(std::string_view name, std::optional<double> duration) {
    auto made = std::make_unique<Particles>(fmt::format("res/asset/particles/{}.plist", name));
    if (duration) made->setDuration(*duration);
    return made;
}

void ParticleEffects::RoundingWidget(Node& widget, double secondsPerRound, std::string_view name,
                                     std::optional<double> duration) {
    auto [width, height] = widget.size();
    std::vector<Vec2> corners{{0, height}, {0, 0}, {width, 0}, {width, height}, {0, height}};
    if (Particles* made = addTo(widget, Create(name, duration), corners[0]))
        made->run(sequence(way(corners, secondsPerRound)).forever());
}

void ParticleEffects::AlongPath(Node& widget, const std::vector<Vec2>& points, double seconds, std::string_view name) {
    if (points.size() < 2) return;
    Particles* made = addTo(widget, Create(name), points[0]);
    if (!made) return;
    std::vector<Action> steps = way(points, seconds);
    steps.push_back(call([made] { made->stop(); }));
    made->run(sequence(steps));
}

void ParticleEffects::Sync(const std::vector<Part>& parts) {
    for (const Part& part : parts) part.system.run(sequence(part.steps));
}

void ParticleEffects::Sequence(const std::vector<Part>& parts) {
    double wait = 0;
    for (const Part& part : parts) {
        part.system.run(sequence({delay(wait), sequence(part.steps)}));
        wait += part.system.duration() < 0 ? kForEver : part.system.duration();
    }
}
