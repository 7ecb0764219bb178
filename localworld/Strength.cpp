#include "localworld/Strength.h"

#include "db/DB.h"

namespace localworld {

namespace {

// By attribute id, from 11 on: as the hero table names its columns, and as messages name them.
constexpr const char* kColumns[] = {"HP",    "Attack", "Hit",      "Dodge",    "Crit", "DeCrit",
                                    "Block", "Break",  "PDefense", "MDefense", "Speed"};
constexpr const char* kNames[] = {"HP",    "Attack", "Hit",      "Dodge",    "Crit", "DeCrit",
                                  "Block", "Break",  "Pdefense", "Mdefense", "Speed"};
constexpr int kStarPercent = 5;  // what each star after the first adds to a hero's own attributes

int wholePart(double value) {
    return static_cast<int>(std::floor(value));
}

Attributes ownAttributes(const Hero& hero, const Value& row) {
    Attributes own;
    for (int id = Attributes::kFirst; id <= Attributes::kLast; ++id) {
        const std::string column = kColumns[id - Attributes::kFirst];
        const double value = ListCell(row[column]).atStep(hero.color).number() +
                             ListCell(row[column + "Up"]).atStep(hero.color).number() * hero.level;
        own.add(id, wholePart(value * (100 + kStarPercent * std::max(0, hero.star - 1)) / 100));
    }
    return own;
}

void addPiece(Attributes& gear, const Piece& piece) {
    const Value& row = DB::getTable("equipprop")[piece.id];
    const Inputs inputs{{"level", piece.level}, {"curColor", row["EquipColor"].number()}};
    for (const std::string slot : {"1", "2"}) {
        const int kind = row["AttrKind" + slot].integer();
        if (kind == 0) continue;
        const double value = row["AttrValue" + slot].number();
        gear.add(kind, wholePart(value) + wholePart(value * DB::result(row, "LvUpAttrValue" + slot, inputs)));
    }
    for (auto& [hole, gem] : piece.gems) {
        const Value& goods = DB::getTable("goodsprop")[gem];
        gear.add(goods["Param1"].integer(), goods["Param2"].integer());
    }
}

void addSkills(Strength& strength, const Hero& hero, const Value& row) {
    for (int slot = 1; slot <= 6; ++slot) {
        const Value& skill = DB::getTable("skillprop")[row[fmt::format("SkillID{}", slot)].integer()];
        if (skill.isNothing() || skill["OpenNeedColorLevel"].integer() > hero.color) continue;
        const int level = countOf(hero.skills, skill["ID"].integer(), 1);
        strength.skillPower += skillPower(skill, level);
        if (const int kind = skill["AttrID"].integer())
            strength.skills.add(kind, wholePart(DB::result(skill, "AttrValue", {{"Level", level}})));
    }
}

Attributes fetterAttributes(const Hero& hero, const Attributes& own, const std::map<int, int>& stars) {
    Attributes fetters;
    const Value& row = DB::getTable("fettersprop").find("KindID", hero.id);
    for (const std::string slot : {"1", "2", "3"}) {
        const auto partner = stars.find(row["FettersKindID" + slot].integer());
        if (partner == stars.end()) continue;
        const int kind = row["FettersAttrFlag" + slot].integer();
        const double value = ListCell(row["FettersValue" + slot]).atStep(partner->second).number();
        fetters.add(kind, wholePart(row["RateFlag" + slot].integer() == 1 ? value * own[kind] / 100 : value));
    }
    return fetters;
}

}  // namespace

Attributes Attributes::of(const Value& row) {
    Attributes all;
    for (int id = kFirst; id <= kLast; ++id) all.add(id, row[kColumns[id - kFirst]].integer());
    return all;
}

int Attributes::operator[](int id) const {
    return id < kFirst || id > kLast ? 0 : values_[static_cast<std::size_t>(id - kFirst)];
}

void Attributes::add(int id, int amount) {
    if (id >= kFirst && id <= kLast) values_[static_cast<std::size_t>(id - kFirst)] += amount;
}

Value Attributes::block() const {
    Value block = Value::object();
    for (int id = kFirst; id <= kLast; ++id) block.set(kNames[id - kFirst], (*this)[id]);
    return block;
}

Attributes Strength::total() const {
    Attributes all;
    for (int id = Attributes::kFirst; id <= Attributes::kLast; ++id)
        all.add(id, own[id] + gear[id] + skills[id] + fetters[id]);
    return all;
}

int Strength::power() const {
    const Value& weights = DB::getTable("commonprop")[1];
    const Attributes all = total();
    double power = skillPower;
    for (int id = Attributes::kFirst; id <= Attributes::kLast; ++id)
        power += all[id] * weights[std::string("Power") + kNames[id - Attributes::kFirst]].number();
    return wholePart(power);
}

int skillPower(const Value& skill, int level) {
    return wholePart(DB::result(skill, "Power", {{"Level", level}}));
}

Strength strengthOf(const Player& owner, const Hero& hero) {
    std::map<int, int> stars;
    for (auto& [id, other] : owner.heroes) stars[id] = other.star;
    return strengthOf(hero, stars);
}

Strength strengthOf(const Hero& hero, const std::map<int, int>& stars) {
    const Value& row = DB::getTable("heroprop")[hero.id];
    Strength strength;
    strength.own = ownAttributes(hero, row);
    for (auto& [slot, piece] : hero.gear) addPiece(strength.gear, piece);
    addSkills(strength, hero, row);
    strength.fetters = fetterAttributes(hero, strength.own, stars);
    return strength;
}

}  // namespace localworld
