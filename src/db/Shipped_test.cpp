#include "base/Files.h"
#include "base/Text.h"
#include "db/DB.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <map>
#include <set>
#include <sstream>

// Holds the tables that ship against each other: whoever changes one learns here what leans on it.

namespace {

/// Table, column, what its numbers name. '#' stands for any number, 0 for nobody, and a cell may be a list.
constexpr const char* kReferences = R"(
instanceprop Group#_FmtIdx#_MonsterID monster
instanceprop EncourageItem# item
instanceprop StarEncourageItemID item
instanceprop HeroSoulID hero
instanceprop StarEncourageHeroID hero
instanceboxprop BoxID# box
instanceguideprop InstanceID stage
instanceguideprop HeroID speaker
instanceteamprop Group#_FmtIdx#_MonsterID monster
ygodinstanceprop Group#_FmtIdx#_MonsterID monster
ygodinstanceprop EncourageItem# itemOrTalent
ygodinstanceprop MHeroID hero
sheet1 Group#_FmtIdx#_MonsterID monster
bosswarprop Group_FmtIdx#_MonsterID monster
bosswarprop BossID monster
robotprop FmtIdx#_MonsterID monster
robotprop RuneFmtID lineup
monsterprop ModelID hero
monsterprop SkillID# skill
monsterprop CareerID career
heroprop SkillID# skill
heroprop CareerID career
heroprop HelmetList gear
heroprop WeaponList gear
heroprop TrousersList gear
heroprop GloveList gear
heroprop ClothesList gear
heroprop ShoesList gear
heroprop SoulIcon texture
heroprop ProduceFlag source
heropubposprop HeroID hero
heropubposprop UnlockInstanceID stage
fettersprop KindID hero
fettersprop FettersKindID# hero
fettersprop FettersAttrFlag# attribute
skillprop Icon texture
skillprop EffectID way
buffprop SkillID skill
buffprop AttrID attribute
attrprop Effect texture
equipprop Icon# texture
equipprop Stuff#ID goods
equipprop AttrKind# attribute
equipprop InlayGemCfg attribute
equipprop ProduceFlag source
equipcompprop ID gear
equipcompprop Chip#ID goods
goodsprop Icon texture
goodsprop Icon2 texture
goodsprop MainKindID kind
goodsprop ProduceFlag source
gemprop ID goods
gemprop ComposeStuff#ID goods
gemcomposeprop icon texture
boxcompose BoxGoodsID goods
vipprop BoxId box
towerprop EncBoxID box
towerencprop EncBoxID# box
towerencprop Item#Id item
towerencprop ItemProp# item
bossarmoryprop EncBoxID box
shopitemprop ItemID item
storeitemprop ItemID item
runeprop Icon texture
runeprop EffectID way
runeprop NeedRuneID rune
runebattlefmtprop RuneID# rune
taskprop FuncID building
funcguideprop FuncID building
triggerguideprop FuncID building
)";

/// Table, columns, inputs that their readers bind.
const std::tuple<const char*, const char*, Inputs> kFormulas[] = {
    {"equipprop", "LvUpAttrValue1 LvUpAttrValue2 StrengthenCoin", {{"curColor", 1}, {"level", 0}}},
    {"skillprop", "HurtValueCli HurtValue", {{"Attack", 100}, {"Level", 1}}},
    {"skillprop", "UpNeedCoin Power AttrValue Rate", {{"Level", 1}}},
    {"runeprop", "HurtValueCli BuffParam11 Power", {{"Level", 1}}},
    {"runebaseprop", "ResetNeedCoin", {{"RuneExp", 0}}},
    {"towerbaseprop", "ResetGold", {{"ResetNum", 0}, {"FreeResetNum", 0}}},
};

constexpr const char* kWearSlots[] = {"HelmetList", "WeaponList",  "TrousersList",
                                      "GloveList",  "ClothesList", "ShoesList"};

class Shipped : public testing::Test {
protected:
    void SetUp() override { files::setSearchFolders({"."}); }

    static std::set<int> column(const char* table, const char* name) {
        std::set<int> numbers;
        for (const Value& row : DB::getTable(table)) numbers.insert(row[name].integer());
        return numbers;
    }

    /// Gear that somebody wears, and goods that can be opened, drunk or sold. Players get nothing else.
    static std::set<int> whatPlayersCanUse(const std::set<int>& filledBoxes) {
        const std::set<int> boxes = {4, 5, 6, 7, 13};
        constexpr int kPotion = 10;
        std::set<int> useful;
        for (const Value& good : DB::getTable("goodsprop")) {
            const int id = good["ID"].integer(), kind = good["MainKindID"].integer();
            const bool isSold = good["RecoverPrice"].integer() > 0;
            if (boxes.count(kind) ? filledBoxes.count(id) > 0 : kind == kPotion || isSold) useful.insert(id);
        }
        for (const Value& hero : DB::getTable("heroprop"))
            for (const char* slot : kWearSlots)
                for (const Value& gear : ListCell(hero[slot])) useful.insert(gear.integer());
        return useful;
    }

    static std::map<std::string, std::set<int>> everythingThereIs() {
        std::map<std::string, std::set<int>> all = {
            {"monster", column("monsterprop", "ID")},    {"hero", column("heroprop", "ID")},
            {"skill", column("skillprop", "ID")},        {"gear", column("equipprop", "ID")},
            {"goods", column("goodsprop", "ID")},        {"kind", column("goodskindprop", "MainKindID")},
            {"box", column("boxcompose", "BoxGoodsID")}, {"texture", column("textureidprop", "ID")},
            {"attribute", column("attrprop", "AttrID")}, {"way", column("skilleffectprop", "ID")},
            {"rune", column("runeprop", "ID")},          {"lineup", column("runebattlefmtprop", "Idx")},
            {"source", column("produceprop", "ID")},     {"building", column("buildopenprop", "BuildID")},
            {"stage", column("instanceprop", "Idx")},    {"career", {1, 2, 3}},
        };
        all["item"] = whatPlayersCanUse(all["box"]);
        all["itemOrTalent"] = all["item"];
        all["itemOrTalent"].insert(21);
        all["speaker"] = all["hero"];
        all["speaker"].merge(std::set(all["monster"]));
        return all;
    }

    static std::string withoutNumbers(const std::string& name) {
        std::string plain;
        for (const char c : name) {
            if (c < '0' || c > '9')
                plain += c;
            else if (plain.empty() || plain.back() != '#')
                plain += '#';
        }
        return plain;
    }

    static std::string cell(const Table& table, const Value& row, const std::string& name) {
        return table.name() + " " + (row.has("ID") ? row["ID"] : row["Idx"]).text() + " " + name + " \"" +
               row[name].text() + "\"";
    }
};

}  // namespace

TEST_F(Shipped, EveryTableLoads) {
    int count = 0;
    for (const auto& file : std::filesystem::directory_iterator("res/db")) {
        EXPECT_NO_THROW(DB::getTable(file.path().filename())) << file.path();
        ++count;
    }
    EXPECT_EQ(count, 132);
}

TEST_F(Shipped, WhatACellNamesExists) {
    auto known = everythingThereIs();
    std::istringstream rules(kReferences);
    for (std::string name, column, what; rules >> name >> column >> what;) {
        const Table& table = DB::getTable(name);
        bool found = false;
        for (const Value& row : table) {
            for (const auto& [key, value] : row.entries()) {
                if (key != column && withoutNumbers(key) != column) continue;
                found = true;
                for (const Value& id : ListCell(value))
                    EXPECT_TRUE(id.integer() == 0 || known.at(what).count(id.integer()))
                        << cell(table, row, key) << " names no " << what;
            }
        }
        EXPECT_TRUE(found) << name << " has no column " << column;
    }
}

TEST_F(Shipped, RewardsCanBeGiven) {
    auto known = everythingThereIs();
    auto check = [&](const Table& table, const Value& row, const std::string& column, int kind, int id) {
        const char* what = kind == 4 ? "item" : kind == 17 || kind == 18 ? "hero" : nullptr;
        EXPECT_TRUE(!what || known.at(what).count(id))
            << cell(table, row, column) << " gives " << id << ", which is no " << what << " of any use";
    };
    for (const auto& file : std::filesystem::directory_iterator("res/db")) {
        const Table& table = DB::getTable(file.path().filename());
        for (const Value& row : table)
            for (const auto& [key, value] : row.entries())
                if (row.has(key + "Param2")) check(table, row, key, value.integer(), row[key + "Param2"].integer());
    }
    for (const Value& row : DB::getTable("boxcompose"))
        check(DB::getTable("boxcompose"), row, "EncResID", row["EncResID"].integer(), row["SubGoodsID"].integer());
    for (const Value& row : DB::getTable("packagedetailprop"))
        check(DB::getTable("packagedetailprop"), row, "BusinessID", row["HeroType"].integer() == 1 ? 18 : 4,
              row["BusinessID"].integer());
    for (const char* shop : {"raceshopprop", "bossshopprop"})
        for (const Value& row : DB::getTable(shop))
            check(DB::getTable(shop), row, "GoodId", row["MainType"].integer() == 1 ? 4 : 17, row["GoodId"].integer());
    for (const Value& row : DB::getTable("heropubqueryprop"))
        check(DB::getTable("heropubqueryprop"), row, "ID", row["HeroType"].integer() == 0 ? 4 : 17,
              row["ID"].integer());
}

TEST_F(Shipped, FormulasWorkOut) {
    for (const auto& [name, columns, inputs] : kFormulas)
        for (const Value& row : DB::getTable(name))
            for (const std::string& column : split(columns, " "))
                EXPECT_FALSE(DB::results(row, column, inputs).empty()) << cell(DB::getTable(name), row, column);
}

TEST_F(Shipped, ListsReachTheLastStep) {
    const std::string lists =
        "HP Attack Hit Dodge Crit DeCrit Block Break PDefense MDefense Speed HPUp AttackUp PDefenseUp MDefenseUp "
        "SpeedUp "
        "HelmetList WeaponList TrousersList GloveList ClothesList ShoesList";
    const Table& heroes = DB::getTable("heroprop");
    for (const Value& hero : heroes)
        for (const std::string& list : split(lists, " "))
            EXPECT_GE(ListCell(hero[list]).size(), hero["MaxColor"].integer()) << cell(heroes, hero, list);
    const Table& runes = DB::getTable("runeprop");
    for (const Value& rune : runes)
        for (const char* list : {"NeedLevel", "UpNeedRuneP"})
            EXPECT_GE(ListCell(rune[list]).size(), rune["RuneLevelLimit"].integer()) << cell(runes, rune, list);
    for (const Value& row : DB::getTable("fettersprop"))
        for (const char* list : {"FettersValue1", "FettersValue2", "FettersValue3"})
            EXPECT_EQ(ListCell(row[list]).size(), 5);
}

/// Heroes count from 1 without a gap, and so do the stages of each kind: their readers stop at the first gap.
TEST_F(Shipped, CountsHaveNoGaps) {
    constexpr int kFirstFoe = 501;
    int heroes = 0;
    for (const int id : column("heroprop", "ID"))
        if (id < kFirstFoe) EXPECT_EQ(id, ++heroes);
    EXPECT_GT(heroes, 0);
    const std::set<int> stages = column("instanceprop", "Idx");
    for (int kind = 0; kind < 3; ++kind)
        for (int stage = 1; stage <= 100; ++stage) EXPECT_TRUE(stages.count(kind * 10000 + stage));
    for (const Value& stage : DB::getTable("instanceprop"))
        EXPECT_TRUE(stage["Idx"].integer() % 10 != 0 || stage["Stop"].integer() == 0) << stage["Idx"].integer();
}

TEST_F(Shipped, JourneyAndTasksGiveAllThatHeroesWear) {
    std::set<int> found;
    for (const Value& stage : DB::getTable("instanceprop"))
        for (int n = 1; n <= 10; ++n) {
            const int item = stage["EncourageItem" + std::to_string(n)].integer();
            found.insert(item > 50000 ? item - 50000 : item);
        }
    for (const Value& task : DB::getTable("taskprop"))
        for (int n = 1; n <= 6; ++n) found.insert(task["EncResID" + std::to_string(n) + "Param2"].integer());
    const Table& heroes = DB::getTable("heroprop");
    for (const Value& hero : heroes)
        for (const char* slot : kWearSlots)
            for (const Value& gear : ListCell(hero[slot]))
                EXPECT_TRUE(gear.integer() == 0 || found.count(gear.integer()))
                    << cell(heroes, hero, slot) << ": " << gear.text();
}

TEST_F(Shipped, BothLanguagesSayTheSame) {
    // English cells of these are keys or stay blank; a Chinese text in brackets is a note for ourselves.
    const std::set<std::string> untold = {"buildopenprop Name_EN", "buildopenprop Desc_EN", "instanceteamprop Name_EN"};
    auto placeholders = [](const std::string& text) { return split(replaced(text, "%d", "%s"), "%s").size(); };
    auto hasWideLetters = [](const std::string& text) {  // curly quotes and the ellipsis are wide in the game's font
        for (std::size_t at = 0; at < text.size();)
            if (const char32_t c = nextCharacter(text, at); (c >= 0x2018 && c <= 0x2026) || c >= 0x3000) return true;
        return false;
    };
    for (const auto& file : std::filesystem::directory_iterator("res/db")) {
        const Table& table = DB::getTable(file.path().filename());
        for (const Value& row : table) {
            for (const auto& [key, value] : row.entries()) {
                if (key.size() < 3 || key.compare(key.size() - 3, 3, "_EN") != 0) continue;
                std::string plain = key.substr(0, key.size() - 3), english = value.text();
                std::string chinese = row[row.has(plain + "_CN") ? plain + "_CN" : plain].text();
                EXPECT_FALSE(hasWideLetters(english)) << cell(table, row, key);
                EXPECT_LE(placeholders(english), placeholders(chinese)) << cell(table, row, key);
                const bool isTold = !trim(chinese).empty() && chinese[0] != '(' && chinese.rfind("（", 0) != 0;
                EXPECT_TRUE(!isTold || !trim(english).empty() || untold.count(table.name() + " " + key))
                    << cell(table, row, key);
            }
        }
    }
}

/// The smithy tells "Gained: " and what follows the 21st byte of a gem's description, in every language.
TEST_F(Shipped, GemDescriptionsCanBeCut) {
    int gems = 0;
    for (const Value& row : DB::getTable("goodsprop")) {
        if (row["MainKindID"].integer() != 12) continue;
        EXPECT_EQ(row["Dsc_CN"].text().find("镶嵌在装备上，"), 0u) << row["ID"].text();
        EXPECT_EQ(row["Dsc_EN"].text().find("Set it into gear for "), 0u) << row["ID"].text();
        ++gems;
    }
    EXPECT_GT(gems, 0);
}
