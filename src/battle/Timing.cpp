#include "battle/Timing.h"

#include "base/Files.h"
#include "battle/Ultimates.h"
#include "db/DB.h"
#include "framework/ObjectFactory.h"

#include <algorithm>
#include <map>
#include <set>

namespace {

// Movements of the spirits that help their own side; with the others they strike.
const std::set<std::string> kGifts{"red_sk1", "blue_sk1", "yellow_sk1", "purple_sk1"};
// In this movement nobody is struck. Its own file tells how long the close-up stays.
constexpr const char* kGuard = "impregnable";
constexpr double kImpactGathers = 3.0 / 24;  // the light of an element is largest in its fourth frame
constexpr Vec2 kHand{70, 62};                // from where things are thrown

// This hero steps aside of a blow with this movement, and holds the pose of this frame until the blow is over.
constexpr const char *kDodger = "ribbon_dancer", *kSideStep = "leap";
constexpr int kAside = 20;

/// What the cast's list says of a figure: its element, and what it fights with.
struct Kin {
    std::string element = "holy", weapon = "none";
};

Kin kinOf(const std::string& figure) {
    static const Value cast = files::readObject("res/asset/animations/cast.json").value_or(Value());
    const Value& known = cast[figure];
    return known.isNothing() ? Kin{} : Kin{known["element"].text(), known["weapon"].text()};
}

bool shoots(const std::string& figure) {
    static const std::set<std::string> shooters = [] {
        std::set<std::string> names;
        for (const Value& row : DB::getTable("heroprop"))
            if (row["AttackType"].integer() == 1) names.insert(row["Name_EN"].text());
        return names;
    }();
    return shooters.count(figure) > 0;
}

struct Figure {
    std::map<std::string, double> lengths;
    std::vector<FrameEventEntry> events;
    std::vector<EffectEventEntry> lights;
    std::map<std::string, int> closeUpEnds;
};

/// An ordinary blow. Who shoots throws something of his own. Other weapons leave a mark on whoever is struck.
Strike blowOf(const std::string& figure, bool last) {
    static const std::map<std::string, Impact> marks{{"hammer", {.look = {"blow", "stars"}, .at = Impact::At::Head}},
                                                     {"dagger", {.look = {"blow", "cross"}}},
                                                     {"spear", {.look = {"blow", "streak"}}},
                                                     {"axe", {.look = {"", "chips"}}}};
    Strike blow{.last = last};
    if (shoots(figure)) {
        const std::string thrown = "blow_" + figure;
        blow.bullet = Missile{.look = {thrown, "fly"}, .pos1 = kHand, .onlyHurt = true};
        blow.hit = Impact{.look = {thrown, "hit"}, .at = Impact::At::Middle};
    } else if (const auto mark = marks.find(kinOf(figure).weapon); mark != marks.end()) {
        blow.hit = mark->second;
    }
    if (blow.hit) blow.hit->onlyWounded = true;
    return blow;
}

/// The blow of a skill, as the figure's element and weapon make it.
Strike strikeOf(const std::string& figure, const std::string& movement, bool last) {
    const Kin kin = kinOf(figure);
    const bool gift = kGifts.count(movement) > 0, arrow = kin.weapon == "bow";
    Strike strike{.last = last,
                  .hit = Impact{.look = {"hit_" + kin.element, gift ? "surround" : "hit"}, .onlyHurt = !gift},
                  .delay = kImpactGathers};
    const Missile shot{.look = {arrow ? "shot_arrow" : "shot_" + kin.element, "fly"}, .pos1 = kHand, .onlyHurt = true};
    if (movement == "cast1" || (movement == "cast2" && arrow)) strike.bullet = shot;
    if (movement == "cast2" && arrow) {
        strike.bullet->ttime = .16;
        strike.bullet->dis = true;
    }
    return strike;
}

Figure readFigure(const std::string& name) {
    Figure figure;
    const Ultimate* own = ultimateOf(name);
    const std::unique_ptr<Skeleton> skeleton = ObjectFactory::newArmature(fightingFigure(name));
    for (const std::string& movement : skeleton->movements()) {
        figure.lengths[movement] = skeleton->duration(movement);
        if (own && own->movement == movement) continue;
        std::vector<Skeleton::FrameEvent> blows;
        for (const Skeleton::FrameEvent& event : skeleton->events(movement)) {
            if (event.name.starts_with("h_")) blows.push_back(event);
            if (event.name.starts_with("fe_")) figure.closeUpEnds[movement] = event.placed;
            if (event.name.starts_with("e_"))
                figure.lights.push_back({.action = movement,
                                         .frameNum = event.placed,
                                         .frameEvent = event.name,
                                         .effectName = movement,
                                         .animName = name + "_effect"});
        }
        if (blows.empty() && movement == "attack")
            blows.push_back({"h_Attack", static_cast<int>(skeleton->duration(movement) * 12), 0});
        for (std::size_t i = 0; i < blows.size(); ++i) {
            const bool last = i + 1 == blows.size();
            FrameEventEntry entry{.action = movement,
                                  .frameNum = blows[i].placed,
                                  .frameEvent = blows[i].name,
                                  .attack = strikeOf(name, movement, last),
                                  .effect = last ? std::optional<Look>(Look{}) : std::nullopt};
            if (movement == "attack") {
                // Foes use their skills with the same movement. Everybody whom these reach shows it.
                entry.spell = entry.attack;
                entry.attack = blowOf(name, last);
                entry.spell->bullet = entry.attack->bullet;
            }
            figure.events.push_back(entry);
        }
        // The field is light again when the blow falls, so that everybody sees whom it strikes.
        if (!blows.empty() && movement != kGuard) figure.closeUpEnds[movement] = blows.front().placed;
    }
    if (own) {
        figure.events.insert(figure.events.end(), own->beats.begin(), own->beats.end());
        figure.lights.insert(figure.lights.end(), own->lights.begin(), own->lights.end());
    }
    if (name == kDodger) {
        figure.events.push_back(
            {.action = kSideStep, .frameNum = kAside, .frameEvent = "h_LeapAside", .sound = false, .pause = true});
        // Who steps aside strikes nobody, and so has no light of a blow.
        std::erase_if(figure.lights, [](const auto& light) { return light.action == kSideStep; });
    }
    return figure;
}

const Figure& figureOf(const std::string& name) {
    static std::map<std::string, Figure> known;
    auto found = known.find(name);
    if (found == known.end()) found = known.emplace(name, readFigure(name)).first;
    return found->second;
}

}  // namespace

const std::vector<FrameEventEntry>& Timing::AnimationEventConfig(const std::string& figure) {
    return figureOf(figure).events;
}

const std::vector<EffectEventEntry>& Timing::EffectConfig(const std::string& figure) {
    return figureOf(figure).lights;
}

FeatureEntry Timing::FeatureConfig(const std::string& figure, const std::string& movement) {
    if (const Ultimate* own = ultimateOf(figure); own && own->movement == movement) return own->shown;
    const Figure& known = figureOf(figure);
    auto end = known.closeUpEnds.find(movement);
    return {.endFrame = end == known.closeUpEnds.end() ? 0 : end->second};
}

double Timing::length(const std::string& figure, const std::string& movement) {
    const auto& lengths = figureOf(figure).lengths;
    auto found = lengths.find(movement);
    return found == lengths.end() ? 0 : found->second;
}

double Timing::effectLength(const std::string& effect, const std::string& movement) {
    static std::map<std::string, double> known;
    auto found = known.find(effect + "/" + movement);
    if (found == known.end())
        found = known
                    .emplace(effect + "/" + movement,
                             ObjectFactory::newArmature(effect, ObjectFactory::Folder::Common)->duration(movement))
                    .first;
    return found->second;
}
