#include "battle/Timing.h"

#include "battle/Ultimates.h"
#include "db/DB.h"
#include "framework/ObjectFactory.h"
#include "framework/Screen.h"

#include <algorithm>
#include <map>
#include <set>

namespace {

enum class Element { Fire, Holy, Lightning, Dark };
constexpr const char* kElementNames[] = {"fire", "holy", "lightning", "dark"};

struct Kin {
    Element element;
    std::vector<std::string> figures;
};
// Of whose blows one sees fire, and so on
const std::vector<Kin> kKin{
    {Element::Fire,
     {"ox_smith", "kettle_nana", "ember_squire", "pepper_cook", "pumpkin_knight", "cactus_ranger", "coal_miner",
      "panda_brewer", "sand_prince", "ribbon_dancer", "sack_imp", "ember_tyrant", "berry_slime", "ash_wolf",
      "spear_imp", "maple_treant", "magma_giant", "sand_bandit", "boar_raider", "ember_colossus",
      "rune_fire"}},
    {Element::Holy,
     {"gate_warden", "moth_archer", "reed_walker", "lily_toad", "turtle_sage", "bee_keeper", "frost_dancer",
      "lamplighter", "snow_hind", "snow_bear", "cap_witch", "sun_herald", "hoard_slime", "crown_treant",
      "sprout_slime", "frost_wolf", "glacier_giant", "frost_tyrant", "rune_sacred"}},
    {Element::Lightning,
     {"nest_scholar", "gull_lancer", "harbour_giant", "storm_drummer", "kite_runner", "clock_maker", "coral_maiden",
      "storm_hawk", "star_gazer", "cairn_giant", "storm_slime", "deck_imp", "marsh_ghost", "tide_captain",
      "rune_lightning"}},
    {Element::Dark,
     {"masked_fox", "bristle_boar", "dusk_wolf", "rose_hexer", "bone_piper", "ink_painter", "owl_judge",
      "raven_doctor", "bell_jester", "thorn_wolf", "wick_ghost", "imp_shaman", "hollow_treant", "grave_ghost",
      "shade_knight", "bone_archer", "fen_witch", "thorn_queen", "night_tyrant",
      "rune_dark"}}};
const std::set<std::string> kArchers{"moth_archer", "cactus_ranger", "bone_archer"};

// Movements of the spirits that help their own side; with the others they strike.
const std::set<std::string> kGifts{"red_sk1", "blue_sk1", "yellow_sk1", "purple_sk1"};
// In this movement nobody is struck. Its own file tells how long the close-up stays.
constexpr const char* kGuard = "impregnable";
constexpr double kImpactGathers = 3.0 / 24;  // an impact is largest in its fourth frame

/// What somebody does besides striking.
struct Special {
    const char* figure;
    FrameEventEntry entry;
};
const std::vector<Special>& specials() {
    static const std::vector<Special> all{
        // The dancer steps aside of a blow, and stays there until it is over.
        {"ribbon_dancer", {.action = "leap", .frameNum = 20, .frameEvent = "h_LeapAside", .sound = false, .pause = true}},
        {"kite_runner",
         {.action = "leap", .frameNum = 20, .frameEvent = "h_LeapRush", .moveHead = FrameEventEntry::Rush{.2, .25}}},
        {"masked_fox", {.action = "leap", .frameNum = 12, .frameEvent = "h_LeapVanish", .sound = false, .hide = .35}},
        {"frost_dancer",
         {.action = "leap", .frameNum = 12, .frameEvent = "h_LeapThere", .sound = false,
          .change_pos = static_cast<int>(Group::OpponentsFront)}},
        {"frost_dancer",
         {.action = "leap", .frameNum = 49, .frameEvent = "h_LeapBack", .sound = false, .change_pos = -1}},
        {"storm_hawk",
         {.action = "leap", .frameNum = 12, .frameEvent = "h_LeapCatch", .sound = false,
          .change = CarryOff{.held = {"hit_lightning", "surround"}, .castTime = .3, .delayTime = 1,
                             .pos = {Screen.cx, Screen.cy}, .scale = 2}}},
        {"sand_prince",
         {.action = "leap", .frameNum = 14, .frameEvent = "h_LeapMirage", .sound = false,
          .newRole = MirrorImage{.figure = {"sand_prince", "attack"}, .effectFrame = 16, .moveTime = .45}}},
    };
    return all;
}

Element elementOf(const std::string& figure) {
    for (const Kin& kin : kKin)
        if (std::find(kin.figures.begin(), kin.figures.end(), figure) != kin.figures.end()) return kin.element;
    return Element::Holy;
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

/// The blow of a movement, as the figure's element and weapon make it.
Strike strikeOf(const std::string& figure, const std::string& movement, bool last) {
    const std::string element = kElementNames[static_cast<int>(elementOf(figure))];
    Strike strike{.last = last};
    const bool gift = kGifts.count(movement) > 0, wide = movement == "cast2";
    if (movement != "attack" || shoots(figure)) {
        strike.hit = Impact{.look = {"hit_" + element, gift ? "surround" : "hit"}, .onlyHurt = !gift};
        strike.delay = kImpactGathers;
    }
    const bool arrow = kArchers.count(figure) > 0;
    if ((movement == "attack" && shoots(figure)) || movement == "cast1")
        strike.bullet = Missile{.look = {arrow ? "shot_arrow" : "shot_" + element, "fly"}, .pos1 = {70, 62}, .onlyHurt = true};
    if (wide && arrow)
        strike.bullet = Missile{.look = {"shot_arrow", "fly"}, .ttime = .16, .pos1 = {70, 62}, .dis = true, .onlyHurt = true};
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
            figure.events.push_back({.action = movement,
                                     .frameNum = blows[i].placed,
                                     .frameEvent = blows[i].name,
                                     .attack = strikeOf(name, movement, last),
                                     .effect = last ? std::optional<Look>(Look{}) : std::nullopt});
        }
        // The field is light again when the blow falls, so that everybody sees whom it strikes.
        if (!blows.empty() && movement != kGuard) figure.closeUpEnds[movement] = blows.front().placed;
    }
    if (own) {
        figure.events.insert(figure.events.end(), own->beats.begin(), own->beats.end());
        figure.lights.insert(figure.lights.end(), own->lights.begin(), own->lights.end());
    }
    for (const Special& special : specials()) {
        if (name != special.figure) continue;
        figure.events.push_back(special.entry);
        // Who steps aside strikes nobody, and so has no light of a blow.
        if (special.entry.pause)
            std::erase_if(figure.lights, [&](const auto& light) { return light.action == special.entry.action; });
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
        found = known.emplace(effect + "/" + movement,
                              ObjectFactory::newArmature(effect, ObjectFactory::Folder::Common)->duration(movement)).first;
    return found->second;
}
