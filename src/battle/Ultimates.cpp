#include "battle/Ultimates.h"

#include <algorithm>

namespace {

using Type = FeatureEntry::Type;
using Beat = FrameEventEntry;
using Light = EffectEventEntry;

constexpr bool kMore = false, kLast = true;  // whether blows follow
constexpr Group kField = Group::Middle;

/// Makes the rows of an ultimate whose lights stand in one effect.
struct Show {
    std::string effect;

    Look look(const char* movement) const { return {effect, movement}; }
    Light on(int frame, const char* movement, Vec2 pos = {}) const { return light(frame, movement, Group::None, pos); }
    Light behind(int frame, const char* movement) const {
        Light made = light(frame, movement, Group::None, {});
        made.ptype = Light::Ground;
        return made;
    }
    Light onTarget(int frame, const char* movement) const {
        Light made = light(frame, movement, Group::None, {});
        made.ptype = Light::FirstTarget;
        return made;
    }
    Light over(Group group, int frame, const char* movement, std::optional<int> z = {}) const {
        Light made = light(frame, movement, group, {});
        made.zorder = z;
        return made;
    }
    Beat strike(int frame, bool last, const char* hit, std::optional<Missile> missile = {}) const {
        return {.action = "ultimate", .frameNum = frame, .frameEvent = "h_Ultimate",
                .attack = Strike{.last = last, .bullet = std::move(missile), .hit = Impact{.look = look(hit)}}};
    }

private:
    Light light(int frame, const char* movement, Group group, Vec2 pos) const {
        return {.action = "ultimate", .frameNum = frame, .frameEvent = "e_Ultimate", .effectName = movement,
                .animName = effect, .group = group, .pos = pos};
    }
};


/// Something that is only heard.
Beat sound(int frame, const char* key) {
    return {.action = "ultimate", .frameNum = frame, .frameEvent = "h_Ultimate", .heard = key};
}
Beat heard(Beat beat, const char* key) {
    beat.heard = key;
    return beat;
}
/// The wound comes when what is seen has arrived.
Beat late(Beat beat, int frames) {
    beat.attack->delay = Timing::seconds(frames);
    return beat;
}

std::vector<Ultimate> all() {
    std::vector<Ultimate> made;
    {
        // A cart full of dynamite explodes among the foes, and then coal falls on their heads.
        const Show miner{"coal_miner_ultimate"};
        const Missile cart{.look = miner.look("roll"), .ttime = .55, .epgroup = Group::Opponents, .pos1 = {84, 0},
                           .anpos = {.5f, 0}};
        made.push_back({"coal_miner", {.closer = false, .endFrame = 42},
                        {sound(18, "deed_fuse"), heard(miner.strike(37, kMore, "blast", cart), "deed_fuse"),
                         sound(50, "deed_boom"), late(heard(miner.strike(76, kLast, "bonk"), "deed_bonk"), 7)},
                        {miner.on(2, "ready"), miner.over(Group::Opponents, 50, "crater")}});
    }
    {
        // Two blows of a boxing glove come out of a present, and then a head that laughs.
        const Show jester{"bell_jester_ultimate"};
        made.push_back({"bell_jester", {.endFrame = 38},
                        {sound(5, "deed_bonk"), jester.strike(41, kMore, "punch"), jester.strike(59, kMore, "punch"),
                         heard(jester.strike(78, kLast, "finale"), "deed_laugh")},
                        {jester.on(0, "present")}});
    }
    {
        // He turns into sand, copies of him strike twice, and the third cut is felt when he is back.
        const Show prince{"sand_prince_ultimate"};
        const MirrorImage image{.figure = {"sand_prince", "attack"}, .effectFrame = 16, .moveTime = .45};
        const auto rush = [&](int frame) {
            return Beat{.action = "ultimate", .frameNum = frame, .frameEvent = "h_Mirage", .sound = false, .newRole = image};
        };
        made.push_back({"sand_prince", {.closer = false, .endFrame = 30},
                        {sound(10, "deed_sand"),
                         Beat{.action = "ultimate", .frameNum = 28, .frameEvent = "h_Gone", .sound = false, .hide = 46.0 / 24},
                         rush(28), prince.strike(45, kMore, "touch"), rush(44), prince.strike(61, kMore, "touch"),
                         sound(74, "deed_sand"), prince.strike(91, kLast, "undone")},
                        {prince.on(8, "whirl"), prince.on(74, "home"), prince.on(89, "glint")}});
    }
    {
        // A dial as large as the field stops, and with it everybody. Then its hands fly at the foe.
        const Show clock{"clock_maker_ultimate"};
        const auto hand = [&](const char* movement) {
            return Missile{.look = clock.look(movement), .ttime = .25, .sptype = kField, .pos1 = {0, 150}};
        };
        made.push_back({"clock_maker", {.skillType = Type::Freeze, .frameNum = 33},
                        {sound(7, "deed_tick"), sound(19, "deed_tick"), sound(32, "deed_stop"),
                         clock.strike(38, kMore, "pinned", hand("short")), clock.strike(48, kLast, "struck", hand("long"))},
                        {clock.over(kField, 5, "dial", 0), clock.over(kField, 33, "tick")}});
    }
    {
        // Silk flies from her to every friend, and dresses them for the feast.
        const Show dancer{"ribbon_dancer_ultimate"};
        const Missile ribbon{.look = dancer.look("link"), .ttime = 1.7, .mtype = Missile::Linked, .pos1 = {0, 70}};
        Beat dressed = dancer.strike(37, kMore, "dressed", ribbon);
        dressed.attack->hit->instant = true;
        made.push_back({"ribbon_dancer", {.closer = false, .endFrame = 34},
                        {sound(8, "deed_silk"), dressed, heard(dancer.strike(80, kLast, "feast"), "SFX_058")},
                        {dancer.on(4, "spin"), dancer.over(Group::Own, 34, "street", 0)}});
    }
    {
        // A mushroom grows over the whole team, and everybody dances under it.
        const Show witch{"cap_witch_ultimate"};
        made.push_back({"cap_witch", {.closer = false, .endFrame = 12},
                        {sound(11, "deed_grow"),
                         Beat{.action = "ultimate", .frameNum = 31, .frameEvent = "h_Ultimate", .effect = witch.look("party")}},
                        {witch.over(Group::Own, 11, "roof", 0), witch.over(Group::Own, 24, "spores"), witch.on(30, "hop"),
                         witch.on(44, "hop"), witch.on(59, "hop")}});
    }
    {
        // He draws a constellation, whose stars fall on the foes, and the last one on his own hat.
        const Show gazer{"star_gazer_ultimate"};
        const Missile star{.look = gazer.look("fall"), .ttime = .17, .sptype = Group::Opponents, .pos1 = {-60, 330}, .dis = true};
        made.push_back({"star_gazer", {.closer = false, .endFrame = 46},
                        {sound(8, "SFX_038"), sound(24, "SFX_038"), gazer.strike(44, kMore, "crash", star), sound(54, "deed_star"),
                         late(gazer.strike(76, kLast, "crash"), 0), sound(92, "deed_bonk")},
                        {gazer.on(6, "trace"), gazer.over(Group::Opponents, 6, "kettle"), gazer.over(kField, 40, "night", 0),
                         gazer.over(Group::Opponents, 68, "moon"), gazer.on(83, "own")}});
    }
    {
        // He flies out of sight and comes down on the foe as a bolt. The thunder strikes later.
        const Show hawk{"storm_hawk_ultimate"};
        made.push_back({"storm_hawk", {.endFrame = 24},
                        {sound(11, "deed_rise"),
                         Beat{.action = "ultimate", .frameNum = 18, .frameEvent = "h_Gone", .sound = false, .hide = 21.0 / 24},
                         hawk.strike(46, kMore, "dive"), heard(hawk.strike(60, kLast, "thunder"), "SFX_102")},
                        {hawk.on(10, "start"), hawk.onTarget(15, "aim")}});
    }
    {
        // She falls, a kettle boils round her, and she jumps out of it.
        const Show nana{"kettle_nana_ultimate"};
        made.push_back({"kettle_nana", {.bShow = false, .skillType = Type::None},
                        {sound(28, "deed_bonk"), sound(36, "deed_boil"),
                         heard({.action = "ultimate", .frameNum = 74, .frameEvent = "h_Ultimate", .effect = Look{}}, "deed_boom")},
                        {nana.on(26, "soup")}});
    }
    return made;
}

}  // namespace

const Ultimate* ultimateOf(const std::string& figure) {
    static const std::vector<Ultimate> known = all();
    auto found = std::find_if(known.begin(), known.end(), [&](auto& one) { return one.figure == figure; });
    return found == known.end() ? nullptr : &*found;
}
