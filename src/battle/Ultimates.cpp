#include "battle/Ultimates.h"

#include "base/Files.h"
#include "framework/Screen.h"

#include <cstring>
#include <map>

namespace {

constexpr const char* kWithUltimate = "_ultimate";  // ends the name of a figure's file with all movements

// The file has the names of the structures that it fills. What it leaves out stays as the structure has it.

template <class T>
void take(T& to, const Value& from) {
    if (from.isNothing()) return;
    if constexpr (std::is_same_v<T, std::string>)
        to = from.text();
    else if constexpr (std::is_same_v<T, bool>)
        to = from.truth();
    else if constexpr (std::is_same_v<T, Vec2>)
        to = {static_cast<float>(from[0].number()), static_cast<float>(from[1].number())};
    else if constexpr (std::is_floating_point_v<T>)
        to = static_cast<T>(from.number());
    else
        to = static_cast<T>(from.integer());
}

template <class T>
void take(std::optional<T>& to, const Value& from) {
    if (!from.isNothing()) take(to.emplace(), from);
}

Look lookOf(const Value& from) {
    return {from["animation"].text(), from["mov"].text()};
}

/// A number from 11 on names a group of fighters.
Group groupOf(const Value& place) {
    return place.integer() > 10 ? static_cast<Group>(place.integer()) : Group::None;
}

Missile missileOf(const Value& from) {
    Missile made{.look = lookOf(from), .sptype = groupOf(from["sptype"]), .epgroup = groupOf(from["eptype"])};
    if (made.epgroup == Group::None) take(made.eptype, from["eptype"]);
    take(made.ttime, from["ttime"]);
    take(made.btime, from["btime"]);
    take(made.mtype, from["mtype"]);
    take(made.pos1, from["pos1"]);
    take(made.pos2, from["pos2"]);
    take(made.anpos, from["anpos"]);
    take(made.zOrder, from["zOrder"]);
    take(made.dis, from["dis"]);
    return made;
}

Strike strikeOf(const Value& from) {
    Strike made{.last = from["last"].truth()};
    if (from.has("bullet")) made.bullet = missileOf(from["bullet"]);
    if (const Value& hit = from["hit"]; !hit.isNothing()) {
        made.hit = Impact{.look = lookOf(hit)};
        take(made.hit->pos, hit["pos"]);
        take(made.hit->zorder, hit["zorder"]);
        take(made.hit->instant, hit["instant"]);
    }
    take(made.delay, from["delay"]);
    if (const Value& buff = from["buff"]; !buff.isNothing())
        made.buff = BuffLook{.look = {buff["name"].text(), buff["mov"].text()}};
    return made;
}

CarryOff carryOf(const Value& from) {
    CarryOff made{.held = lookOf(from), .cast = lookOf(from["cast"])};
    take(made.castTime, from["castTime"]);
    take(made.delayTime, from["delayTime"]);
    take(made.pos, from["pos"]);
    made.pos += Vec2{Screen.cx, Screen.cy};
    take(made.scale, from["scale"]);
    return made;
}

std::vector<TossPose> tossOf(const Value& from) {
    std::vector<TossPose> made;
    for (const Value& pose : from.items()) {
        TossPose one;
        take(one.time, pose["time"]);
        take(one.at, pose["at"]);
        take(one.scale, pose["scale"]);
        take(one.turn, pose["turn"]);
        const std::string ease = pose["ease"].text();
        one.ease = ease == "in"     ? Ease::RateIn
                   : ease == "out"  ? Ease::RateOut
                   : ease == "both" ? Ease::RateInOut
                                    : Ease::Line;
        made.push_back(one);
    }
    return made;
}

FrameEventEntry beatOf(const std::string& movement, const Value& from) {
    FrameEventEntry made{.action = movement, .frameEvent = "h_Ultimate"};
    take(made.frameNum, from["frameNum"]);
    take(made.sound, from["sound"]);
    take(made.heard, from["heard"]);
    if (from.has("attack")) made.attack = strikeOf(from["attack"]);
    if (from.has("effect")) made.effect = lookOf(from["effect"]);
    if (const Value& rush = from["moveHead"]; !rush.isNothing())
        made.moveHead = FrameEventEntry::Rush{rush["toTime"].number(), rush["backTime"].number()};
    take(made.hide, from["hide"]);
    take(made.change_pos, from["change_pos"]);
    if (from.has("change")) made.change = carryOf(from["change"]);
    if (const Value& copy = from["newRole"]; !copy.isNothing()) {
        made.newRole = MirrorImage{.figure = lookOf(copy)};
        take(made.newRole->effectFrame, copy["effect"]["frameNum"]);
        take(made.newRole->moveTime, copy["moveTime"]);
    }
    if (const Value& shake = from["shake"]; !shake.isNothing())
        made.shake = FrameEventEntry::Shake{static_cast<float>(shake["points"].number()), shake["seconds"].number()};
    made.toss = tossOf(from["toss"]);
    return made;
}

EffectEventEntry lightOf(const std::string& movement, const Value& from) {
    EffectEventEntry made{.action = movement,
                          .frameEvent = "e_Ultimate",
                          .effectName = from["effectName"].text(),
                          .animName = from["animName"].text(),
                          .group = groupOf(from["ptype"])};
    if (made.group == Group::None) take(made.ptype, from["ptype"]);
    take(made.all, from["all"]);
    take(made.frameNum, from["frameNum"]);
    take(made.pos, from["pos"]);
    take(made.pnum, from["pnum"]);
    take(made.time, from["time"]);
    take(made.zorder, from["zorder"]);
    return made;
}

std::optional<Ultimate> read(const std::string& figure) {
    const std::string path = fmt::format("res/asset/ultimates/{}.json", figure);
    const std::optional<Value> file = files::exists(path) ? files::readObject(path) : std::nullopt;
    if (!file) return {};
    Ultimate made{.movement = (*file)["movement"].text(), .still = (*file)["still"].integer()};
    const Value& shown = (*file)["shown"];
    take(made.shown.bShow, shown["bShow"]);
    take(made.shown.skillType, shown["skillType"]);
    take(made.shown.closer, shown["closer"]);
    take(made.shown.startFrame, shown["startFrame"]);
    take(made.shown.endFrame, shown["endFrame"]);
    take(made.shown.frameNum, shown["frameNum"]);
    for (const Value& beat : (*file)["events"].items()) {
        made.beats.push_back(beatOf(made.movement, beat));
        made.beats.back().frameEvent += std::to_string(made.beats.size());
    }
    for (const Value& light : (*file)["lights"].items()) {
        made.lights.push_back(lightOf(made.movement, light));
        made.lights.back().frameEvent += std::to_string(made.lights.size());
    }
    return made;
}

}  // namespace

std::set<std::string> Ultimate::effects() const {
    std::set<std::string> files;
    for (const EffectEventEntry& light : lights) files.insert(light.animName);
    for (const FrameEventEntry& beat : beats) {
        if (beat.effect) files.insert(beat.effect->animation);
        if (beat.change) files.insert({beat.change->held.animation, beat.change->cast.animation});
        if (!beat.attack) continue;
        if (beat.attack->bullet) files.insert(beat.attack->bullet->look.animation);
        if (beat.attack->hit) files.insert(beat.attack->hit->look.animation);
        if (beat.attack->buff) files.insert(beat.attack->buff->look.animation);
    }
    files.erase("");
    return files;
}

std::set<std::string> Ultimate::sounds() const {
    std::set<std::string> keys;
    for (const FrameEventEntry& beat : beats) keys.insert(beat.heard);
    keys.erase("");
    return keys;
}

const Ultimate* ultimateOf(const std::string& figure) {
    static std::map<std::string, std::optional<Ultimate>> known;
    auto found = known.find(figure);
    if (found == known.end()) found = known.emplace(figure, read(figure)).first;
    return found->second ? &*found->second : nullptr;
}

std::string fightingFigure(const std::string& figure) {
    return ultimateOf(figure) ? figure + kWithUltimate : figure;
}

std::string figureOfFile(const std::string& file) {
    return file.ends_with(kWithUltimate) ? file.substr(0, file.size() - std::strlen(kWithUltimate)) : file;
}
