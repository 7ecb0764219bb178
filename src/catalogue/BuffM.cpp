#include "catalogue/BuffM.h"

#include "base/Log.h"
#include "db/DB.h"

#include <set>

namespace {

struct Look {
    int buff = 0, skill = 0, attribute = 0;  // 0 stands for any skill or attribute
    std::vector<BuffM::Effect> effects;
};

std::vector<BuffM::Effect> readEffects(const Value& row) {
    const ListCell names(row["Name"]), movements(row["Effect"]), loops(row["Loop"]), places(row["Pos"]),
        orders(row["ZOrder"]);
    std::vector<BuffM::Effect> effects;
    for (int i = 0; i < movements.size(); ++i)
        effects.push_back({.name = names.afterCount(i).text(),
                           .effect = movements.afterCount(i).text(),
                           .loop = BuffM::Effect::Loop(loops.afterCount(i).integer()),
                           .pos = places.afterCount(i).integer(),
                           .zOrder = orders.afterCount(i).integer()});
    return effects;
}

const std::vector<Look>& looks() {
    static const std::vector<Look> all = [] {
        std::vector<Look> read;
        for (const Value& row : DB::getTable("buffprop"))
            read.push_back(
                {row["BuffID"].integer(), row["SkillID"].integer(), row["AttrID"].integer(), readEffects(row)});
        return read;
    }();
    return all;
}

/// Buffs that change an attribute by a percentage look like those that change it by an amount.
int lookOf(int buffId) {
    return buffId == 2 || buffId == 4 ? buffId - 1 : buffId;
}

}  // namespace

const std::vector<BuffM::Effect>& BuffM::getDB(int buffId, int skillId, int attributeId) {
    const Look* best = nullptr;
    int bestFit = 0;
    for (const Look& look : looks()) {
        if (look.buff != lookOf(buffId)) continue;
        const bool sameSkill = look.skill == skillId, sameAttribute = look.attribute == attributeId;
        const int fit = sameSkill && sameAttribute ? 3
                        : look.skill != 0          ? 0
                        : sameAttribute            ? 2
                        : look.attribute == 0      ? 1
                                                   : 0;
        if (fit > bestFit) {
            best = &look;
            bestFit = fit;
        }
    }
    if (best) return best->effects;
    echoError("buff {} of skill {} on attribute {} has no looks", buffId, skillId, attributeId);
    static const std::vector<Effect> kNone;
    return kNone;
}

std::vector<std::string> BuffM::getEffNameByID(int buffId) {
    std::set<std::string> figures;
    for (const Look& look : looks())
        if (look.buff == lookOf(buffId))
            for (const Effect& effect : look.effects) figures.insert(effect.name);
    return {figures.begin(), figures.end()};
}
