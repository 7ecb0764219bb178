#include "battle/BattleBuffs.h"

#include "catalogue/AttribM.h"
#include "catalogue/BuffM.h"
#include "framework/ResM.h"

#include <algorithm>
#include <set>

namespace {

constexpr int kTransfer = 16, kFreeze = 21;
constexpr int kRaise = 1, kRaisePercent = 2, kLower = 3, kLowerPercent = 4;
// Life that a skill restores is only shown as a buff when it comes from one of these.
const std::set<int> kLastingHeals{1211, 3215};

constexpr int kAbove = 1, kBefore = 2, kOnBody = 3, kAtFeet = 4, kFirstGroup = 11;
constexpr float kArrowsApart = 30, kArrowsHigher = 20;
constexpr int kArrowsZ = -1;

// Lights that grow out of what their caster does first, so they are seen a little later.
const std::set<std::string> kLateLights{"grow"};
constexpr double kLate = 0.9;

int fold(int buff) {
    return buff == kRaisePercent ? kRaise : buff == kLowerPercent ? kLower : buff;
}
/// Tells one buff from another. A fixed change and one by percent count as the same.
int identifier(const BattleRecord::Buff& buff) {
    return fold(buff.buff) * 1000 + buff.attribute * 100 + buff.skill;
}
bool isSeen(const BattleRecord::Buff& buff) {
    const bool heals = fold(buff.buff) == kRaise && buff.attribute == AttribM::HP;
    return buff.buff != kTransfer && (!heals || kLastingHeals.count(buff.skill) > 0);
}

Vec2 placeOn(const BattleFighter& bearer, int place) {
    const Size size = bearer.skeleton().size();
    switch (place) {
        case kAbove:
            return {0, size.height};
        case kBefore:
            return {size.width * 0.4f, size.height * -0.3f};
        case kOnBody:
        case kAtFeet:
        default:
            return {};  // such effects are made to be laid over a fighter who stands on 0, 0
    }
}

}  // namespace

/// One effect of a look.
struct BuffLight {
    std::string file, movement;
    int loop = 0, place = 0, z = 100;

    bool isArrow() const { return file == "buff_up" || file == "buff_down"; }
};

/// An effect that lasts. It goes with the last buff that uses it.
struct BattleBuffs::Effect {
    ~Effect() {
        light.remove();
        if (BattleFighter* frozen = freezes ? bearer.pointer() : nullptr) frozen->freeze(false);
    }

    std::string file, movement;
    WornLight light;
    Ref<BattleFighter> bearer;  // nobody when it stands under a whole group
    bool own = false;           // the side of that group
    bool freezes = false, isArrow = false;
};

void BattleBuffs::begin(const cue::BuffBegins& begins) {
    const BattleRecord::Buff& buff = begins.buff;
    BattleFighter* bearer = find_(buff.target);
    if (!bearer || !isSeen(buff)) return;
    auto [entry, isNew] = buffs_[buff.target].try_emplace(identifier(buff));
    if (!isNew) return;
    if (begins.look) {
        const Look& look = begins.look->look;
        if (res::has("effects", look.animation))
            show(entry->second, begins, *bearer,
                 {look.animation, look.mov.empty() ? look.animation : look.mov, begins.look->loop, begins.look->ptype});
    } else {
        for (const BuffM::Effect& effect : BuffM::getDB(buff.buff, buff.skill, buff.attribute))
            show(entry->second, begins, *bearer, {effect.name, effect.effect, effect.loop, effect.pos, effect.zOrder});
    }
    spreadArrows(buff.target);
}

std::shared_ptr<BattleBuffs::Effect> BattleBuffs::findEffect(const BuffLight& light, FighterId bearer) const {
    for (const auto& [who, buffs] : buffs_)
        for (const auto& [id, effects] : buffs)
            for (const std::shared_ptr<Effect>& effect : effects) {
                if (effect->file != light.file || effect->movement != light.movement) continue;
                const bool shared = light.place >= kFirstGroup
                                        ? !effect->bearer && effect->own == isOwn(bearer)
                                        : effect->bearer && effect->bearer.pointer()->id() == bearer;
                if (shared) return effect;
            }
    return nullptr;
}

void BattleBuffs::show(Effects& effects, const cue::BuffBegins& begins, BattleFighter& bearer, const BuffLight& light) {
    if (std::shared_ptr<Effect> known = findEffect(light, bearer.id())) {
        effects.push_back(known);
        return;
    }
    const auto way = static_cast<WornLight::Way>(std::clamp(light.loop, 0, 2));
    const bool onGround = light.place >= kFirstGroup;
    // Arrows that stay stand over the bars, which aren't painted as small as the body.
    const bool staysAsArrow = light.isArrow() && way != WornLight::Way::Once;
    Node& wearer = onGround ? ground_ : staysAsArrow ? bearer.node() : bearer.body();
    const WornLight shown(wearer, light.file, light.movement, way, staysAsArrow ? kArrowsZ : light.z);
    if (onGround) {
        shown.setPosition(field_.place(static_cast<Group>(light.place), begins.ownActs));
        if (!begins.ownActs) shown.setScale({-1, 1});
    } else {
        shown.setPosition(placeOn(bearer, light.place) +
                          Vec2{0, light.isArrow() && light.place == kAbove ? kArrowsHigher : 0});
    }
    if (kLateLights.count(light.movement) > 0) {
        shown.setVisible(false);
        bearer.node().run(sequence({delay(kLate), call([shown] {
                                        shown.setVisible(true);
                                        shown.restart();
                                    })}));
    }
    if (way == WornLight::Way::Once) return;
    auto effect = std::make_shared<Effect>();
    effect->file = light.file;
    effect->movement = light.movement;
    effect->light = shown;
    if (!onGround) effect->bearer = bearer;
    effect->own = isOwn(bearer.id());
    effect->isArrow = light.isArrow();
    effect->freezes = begins.buff.buff == kFreeze && !onGround;
    if (effect->freezes) bearer.freeze(true);
    effects.push_back(effect);
}

void BattleBuffs::end(const BattleRecord::Buff& buff) {
    auto bearer = buffs_.find(buff.target);
    if (bearer == buffs_.end() || bearer->second.erase(identifier(buff)) == 0) return;
    spreadArrows(buff.target);
}

void BattleBuffs::endAll(FighterId who) {
    buffs_.erase(who);
}

void BattleBuffs::endAll() {
    buffs_.clear();
}

/// The arrows over a head stand side by side.
void BattleBuffs::spreadArrows(FighterId who) {
    std::vector<std::shared_ptr<Effect>> arrows;
    for (const auto& [id, effects] : buffs_[who])
        for (const std::shared_ptr<Effect>& effect : effects)
            if (effect->isArrow && std::ranges::find(arrows, effect) == arrows.end()) arrows.push_back(effect);
    for (std::size_t i = 0; i < arrows.size(); ++i) {
        const float x = (static_cast<float>(i) - static_cast<float>(arrows.size() - 1) / 2) * kArrowsApart;
        if (const BattleFighter* bearer = arrows[i]->bearer.pointer())
            arrows[i]->light.setPosition({x, bearer->size().height + kArrowsHigher});
    }
    if (BattleFighter* bearer = find_(who)) bearer->setArrows(static_cast<int>(arrows.size()));
}
