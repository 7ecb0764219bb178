#include "localworld/Abilities.h"

#include "db/DB.h"
#include "localworld/FightField.h"

#include <algorithm>
#include <stdexcept>

namespace localworld {

namespace {

constexpr int kMagicStyle = 1, kNoStyle = 99;

/// The attribute with which a buff is told. Without 11 on burning and poison, a player wouldn't see the loss of life.
int attributeOf(const Value& row) {
    switch (row["BuffID1"].integer()) {
        case Buff::Poison:
        case Buff::Burning:
            return Attributes::kFirst;
        case Buff::Raise:
        case Buff::RaisePercent:
        case Buff::Lower:
        case Buff::LowerPercent:
        case Buff::Taunt:
            return row["BuffParam12"].integer();
        default:
            return 0;
    }
}

const Ability& find(const char* table, int id) {
    static std::map<std::pair<std::string_view, int>, Ability> known;
    const auto found = known.find({table, id});
    if (found != known.end()) return found->second;
    const Value& row = DB::getTable(table).find("ID", id);
    if (row.isNothing()) throw std::runtime_error(fmt::format("{} has no row {}", table, id));
    return known.emplace(std::pair(table, id), Ability(row)).first->second;
}

}  // namespace

Ability::Ability(const Value& cells) : row(cells), id(cells["ID"].integer()) {
    const int style = row["SAttackStyle"].integer();
    hurts = style != kNoStyle && row["HurtValue"].text() != "0";
    magic = style == kMagicStyle;
    defence = row["DefenceValueIdx"].integer(magic ? MagicDefence : Armour);
    isUltimate = row["SkillBigFlag"].truth();
    event = static_cast<Event>(row["PassivityTriggerEvent1"].integer());
    isActive = event == Event::None && row["AttrID"].integer() == 0;
    effect = row["SkillEffectID"].integer();
    buff = {row["BuffID1"].integer(), attributeOf(row), row["BuffAffectNum1"].integer()};
    const int code = row["Target"].integer();
    target = {code / 100 == 1, code / 10 % 10, code % 10};
    coolDown = row["CDRoundNum"].integer();
    blows = std::max(row["AttackCount"].integer(), 1);
    // A rune that neither strikes nor changes anybody heals.
    if (row.has("Sequence") && !hurts && buff.kind == 0) {
        effect = Heal;
        effectColumn = "HurtValue";
    }
    heals = !target.foes && (effect == Heal || effect == Cleanse || buff.attribute == Life);
}

double Ability::number(const char* column, int level, double attack) const {
    return DB::result(row, column, {{"Level", level}, {"Attack", attack}});
}

const Ability& skillOf(int id) {
    return find("skillprop", id);
}

const Ability& runeOf(int id) {
    return find("runeprop", id);
}

}  // namespace localworld
