#include "db/DB.h"
#include "localworld/FightField.h"

namespace localworld {

namespace {

constexpr int kElements = 4;

int& at(std::array<int, kElements>& counts, int number) {
    return counts.at(static_cast<std::size_t>(number - 1));
}

int needOf(const Ability& rune, int element) {
    return rune.row[fmt::format("NeedColor{}", element)].integer();
}

bool canStrike(Side& side, int slot, const Ability& rune) {
    bool isReady = at(side.charges, slot) >= rune.coolDown && isOfUse(rune, side);
    for (int element = 1; element <= kElements; ++element)
        isReady = isReady && at(side.elements, element) >= needOf(rune, element);
    return isReady;
}

/// A rune that reaches more than one foe reaches all, and one that helps friends helps all.
Ability::Target targetOf(const Ability& rune) {
    Ability::Target target = rune.target;
    if (!target.foes || target.count > 1) target.count = 6;
    return target;
}

}  // namespace

void beginRound(Side& side) {
    for (auto& [slot, known] : side.runes) {
        int& charge = at(side.charges, slot);
        charge = std::min(charge + 1, runeOf(known.id).coolDown);
    }
    for (int element = 1; element <= kElements; ++element)
        at(side.elements, element) += std::exchange(at(side.dropped, element), 0);
}

std::optional<Step> strikeWithRune(Field& field, bool isOwn) {
    Side& side = field.side(isOwn);
    for (auto& [slot, known] : side.runes) {
        const Ability& rune = runeOf(known.id);
        if (!canStrike(side, slot, rune)) continue;
        Step step(Step::Rune, isOwn, slot);
        step.useSkill(rune.id);
        at(side.charges, slot) = 0;
        for (int element = 1; element <= kElements; ++element) {
            const int need = needOf(rune, element);
            if (need == 0) continue;
            at(side.elements, element) -= need;
            step.spendElements(element, need);
        }
        for (Combatant* target : targetsOf(field, targetOf(rune), isOwn, nullptr)) {
            if (rune.hurts) {
                const int loss =
                    damage(rune.number("HurtValue", known.level), *target, rune.defence, rune.magic, field.round);
                land(*target, loss, rune.magic, {}, step);
            }
            affect(field, nullptr, *target, rune, known.level, 0, step);
        }
        riseAgain(field, step);
        return step;
    }
    return {};
}

void dropElements(Field& field, bool isOwn, const Ability* skill, Step& step) {
    Side& side = field.side(isOwn);
    if (side.runes.empty()) return;  // nobody would use them
    if (skill) {
        const int element = skill->row["DropRuneEle"].integer(), count = skill->row["DropRuneNum"].integer();
        if (element == 0 || !field.dice.happens(skill->row["DropRuneEleRate"].number())) return;
        at(side.dropped, element) += count;
        step.addElements(element, count);
        return;
    }
    // One throw decides which element a plain blow brings, or none.
    int thrown = field.dice.below(100);
    for (const Value& row : DB::getTable("runeeledropprop")) {
        thrown -= row["Rate"].integer();
        if (thrown >= 0) continue;
        const int element = row["RuneEle"].integer(), least = row["NumMin"].integer(1);
        const int count = least + field.dice.below(std::max(1, row["NumMax"].integer() - least + 1));
        at(side.dropped, element) += count;
        step.addElements(element, count);
        return;
    }
}

}  // namespace localworld
