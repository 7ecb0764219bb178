#include "base/Files.h"
#include "base/Log.h"
#include "base/Text.h"
#include "catalogue/BuffM.h"
#include "catalogue/EquipM.h"
#include "catalogue/HeroM.h"
#include "catalogue/ItemM.h"
#include "catalogue/RuneM.h"
#include "catalogue/SkillM.h"
#include "config/GlobalConfig.h"
#include "db/DB.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "localworld/Heroes.h"
#include "localworld/Veteran.h"
#include "localworld/World.h"

#include <gtest/gtest.h>

namespace {

/// Without a stage and a connection: the catalogue needs tables only.
class Catalogue : public testing::Test {
protected:
    Catalogue() {
        files::setSearchFolders({".", "build/painted"});
        config::LANGUAGE = "EN";
    }
    ~Catalogue() override { config::LANGUAGE = "CN"; }

    localworld::World world_;
    localworld::Player& player_ = world_.addPlayer(1);
};

std::string inLanguages(const std::function<std::string()>& text) {
    std::string all;
    for (const char* language : {"EN", "CN", "TW"}) {
        config::LANGUAGE = language;
        all += (all.empty() ? "" : " ") + text();
    }
    config::LANGUAGE = "EN";
    return all;
}

}  // namespace

TEST_F(Catalogue, AgreesWithTheServerOnWhatGearAndLevelsAreWorth) {
    makeVeteran(player_, 45);
    localworld::Hero& swordsman = player_.heroes.at(7);
    swordsman.gear.at(2).gems[1] = ItemM::getGemListByType(AttribM::Pdefense).back()["ID"].integer();

    int worn = 0;
    for (const auto& [id, hero] : player_.heroes) {
        const HeroRecord record = HeroRecord::read(heroRecord(player_, hero));
        AttribM::Amounts sum;
        for (const HeroEquip& piece : record.equips) {
            for (const auto& [attribute, amount] : EquipM::getEquipTotalAttr(piece)) sum[attribute] += amount;
            EXPECT_EQ(HeroM::getMatchingHeroEquipID(id, record.color, EquipM::getEquipDressPos(piece.id)), piece.id);
            ++worn;
        }
        for (int attribute = AttribM::HP; attribute <= AttribM::Speed; ++attribute)
            EXPECT_EQ(record.equipsAttr[attribute], sum[attribute]) << HeroM::getDispName(id) << " " << attribute;
    }
    EXPECT_GT(worn, 20);

    swordsman.star = 1;
    const HeroRecord before = HeroRecord::read(heroRecord(player_, swordsman));
    swordsman.level += 1;
    const HeroRecord after = HeroRecord::read(heroRecord(player_, swordsman));
    for (const int attribute : {AttribM::HP, AttribM::Attack, AttribM::Pdefense, AttribM::Mdefense, AttribM::Speed}) {
        const int growth = HeroM::getBasicGrowthValue(7, attribute, before.color);
        EXPECT_GT(growth, 0);
        EXPECT_EQ(after.basicAttr[attribute] - before.basicAttr[attribute], growth) << attribute;
    }
}

TEST_F(Catalogue, RepliesWithWrongCountsAreReadAsFarAsTheyGo) {
    const std::pair<const char*, std::size_t> cases[] = {
        {R"({"EquipNum": 9, "EquipIf": [{"ID": 901}, {"ID": 902}]})", 2},
        {R"({"EquipNum": 1, "EquipIf": [{"ID": 901}, {"ID": 902}]})", 1},
        {R"({"EquipNum": -3, "EquipIf": [{"ID": 901}]})", 0},
        {R"({"EquipNum": 2, "EquipIf": "none"})", 0},
        {R"({"EquipIf": [{"ID": 901, "InlayGen": [1]}]})", 1},
    };
    for (const auto& [reply, pieces] : cases)
        EXPECT_EQ(HeroRecord::read(*Value::parse(reply)).equips.size(), pieces) << reply;
}

TEST_F(Catalogue, FindsTheIdOfAHeroUnderAnyOfItsNames) {
    const std::pair<const char*, int> cases[] = {
        {R"({"ID": 7, "KindID": 3})", 3}, {R"({"HeroID": 5, "ID": 7})", 7}, {R"({"id": 6, "HeroID": 5})", 5}};
    for (const auto& [reply, id] : cases) EXPECT_EQ(HeroRecord::read(*Value::parse(reply)).id, id) << reply;
}

TEST_F(Catalogue, CallsHeroesAndMonstersByTheirNames) {
    const int boss = 11101;  // a monster with a name of its own
    EXPECT_EQ(inLanguages([] { return HeroM::getDispName(7, 3); }), "Ember Squire+1 火苗侍从+1 火苗侍從+1");
    EXPECT_EQ(inLanguages([] { return HeroM::getDispName(boss); }), "Sprout Slime 嫩芽史莱姆 嫩芽史萊姆");
    EXPECT_EQ(inLanguages([] { return ItemM::getChinaName(7, true); }),
              "Ember Squire Soul 火苗侍从的魂魄 火苗侍從的魂魄");
    EXPECT_EQ(HeroM::getEnName(boss), "sprout_slime");
    for (const Value& monster : DB::getTable("monsterprop")) {
        const int id = monster["ID"].integer();
        ASSERT_TRUE(res::has("animations", HeroM::getAnimationName(id)) && HeroM::getDispDsc(id).size() > 1) << id;
    }
}

TEST_F(Catalogue, QualityStepsGrowByOneWithEachGrade) {
    const struct {
        int step, grade, bonus;
        Color color;
    } cases[] = {{0, 0, 0, ccs::COLOR_BLACK},     {1, 1, 0, ccs::COLOR_G_WHITE},   {2, 2, 0, ccs::COLOR_G_GREEN},
                 {3, 2, 1, ccs::COLOR_G_GREEN},   {6, 3, 2, ccs::COLOR_G_BLUE},    {7, 4, 0, ccs::COLOR_G_PURPLE},
                 {10, 4, 3, ccs::COLOR_G_PURPLE}, {15, 5, 4, ccs::COLOR_G_ORANGE}, {16, 6, 0, ccs::COLOR_BLACK}};
    for (const auto& one : cases) {
        const HeroM::Quality quality = HeroM::getLevelParam(one.step);
        EXPECT_EQ(quality.grade, one.grade) << one.step;
        EXPECT_EQ(quality.bonus, one.bonus) << one.step;
        EXPECT_EQ(HeroM::getLevelColor(one.step), one.color) << one.step;
    }
}

TEST_F(Catalogue, ExperienceAndSoulsEndAtTheTop) {
    int all = 0;
    for (int level = 1; level <= 60; ++level) all += HeroM::getHeroNextLvExp(level);
    EXPECT_EQ(all, HeroM::getHeroMaxLvNeedExp(1, 99));
    EXPECT_EQ(HeroM::getHeroMaxLvNeedExp(1, 3), 55);
    EXPECT_EQ(HeroM::getHeroMaxLvNeedExp(5, 3), 0);
    EXPECT_EQ(HeroM::getHeroNextLvExp(60), 0);
    EXPECT_EQ(HeroM::getHeroNextStarSoul(7, 4), 160);
    EXPECT_EQ(HeroM::getHeroNextStarSoul(7, 5), 160);
}

TEST_F(Catalogue, AnIdBelongsToGoodsThenToGearThenToAHero) {
    const struct {
        int id;
        ItemM::Type type;
        const char* name;
    } cases[] = {{20001, ItemM::Thing, "Small Experience Potion"},
                 {902, ItemM::Thing, "Practice Sword"},  // a hero has this id too
                 {7, ItemM::Hero, "Ember Squire"},
                 {20000, ItemM::Nothing, ""}};
    for (const auto& one : cases) {
        EXPECT_EQ(ItemM::getTypeById(one.id), one.type) << one.id;
        EXPECT_EQ(ItemM::getChinaName(one.id), one.name);
    }
    for (const char* table : {"goodsprop", "equipprop"})
        for (const Value& row : DB::getTable(table)) {  // the name has the colour of the frame
            const std::string frame = ResM::getPname(row["Icon2"]), grade = frame.substr(0, frame.find('_'));
            const Color color = grade == "well"         ? ccs::COLOR_G_GREEN
                                : grade == "excellent"  ? ccs::COLOR_G_BLUE
                                : grade == "excellence" ? ccs::COLOR_G_PURPLE
                                : grade == "Legend"     ? ccs::COLOR_G_ORANGE
                                                        : ccs::COLOR_G_WHITE;
            ASSERT_EQ(ItemM::getColorById(row["ID"].integer()), color) << row["ID"].integer();
        }
}

TEST_F(Catalogue, WhatNoTableKnowsIsNothingAndLeavesOneLine) {
    const std::pair<const char*, std::function<bool()>> cases[] = {
        {"hero", [] { return HeroM::getDispName(77).empty(); }},
        {"monster", [] { return HeroM::getEnName(99999).empty(); }},
        {"thing", [] { return ItemM::getChinaName(29999).empty(); }},
        {"colour", [] { return ItemM::getColorById(19999) == ccs::COLOR_G_WHITE; }},
        {"strengthening", [] { return EquipM::getEquipStrengMaterialList(19999).empty(); }},
        {"skill", [] { return SkillM::getHurtDsc(99, 1, 1).empty(); }},
        {"rune", [] { return RuneM::getName(99).empty(); }},
        {"buff", [] { return BuffM::getDB(99, 0, 0).empty(); }},
        {"attribute", [] { return AttribM::getAttribDispName(4).empty(); }},
    };
    for (const auto& [what, isNothing] : cases) {
        const int lines = logs::errorCount();
        EXPECT_TRUE(isNothing()) << what;
        EXPECT_EQ(logs::errorCount() - lines, 1) << what;
    }
    const int lines = logs::errorCount();
    EXPECT_TRUE(EquipM::getDB(0).isNothing());  // a record without a piece says 0
    EXPECT_TRUE(EquipM::getEquipComposeDB(901).isNothing());
    EXPECT_EQ(logs::errorCount(), lines);
}

TEST_F(Catalogue, EverySkillAndRuneTellsItsNumbers) {
    const auto isFilled = [](const std::string& text) {
        return !text.empty() && text.find('%' + std::string("s")) == std::string::npos;
    };
    for (const char* language : {"EN", "CN"}) {
        config::LANGUAGE = language;
        for (const Value& row : DB::getTable("skillprop"))
            EXPECT_PRED1(isFilled, SkillM::getHurtDsc(row["ID"].integer(), 100, 7)) << row["ID"].integer();
        for (const Value& row : DB::getTable("runeprop"))
            EXPECT_PRED1(isFilled, RuneM::getunitRuneParam(row["ID"].integer(), 7).hurtValueDsc) << row["ID"].integer();
    }
    EXPECT_EQ(SkillM::getSkillUpNeedCoin(1101, 4), 1250);
}

TEST_F(Catalogue, ABuffLooksAsItsSkillAndAttributeSay) {
    const struct {
        int buff, skill, attribute;
        const char* movements;
    } cases[] = {{1, 3208, AttribM::HP, "e_healhalo"},    // the skill's own
                 {1, 9999, AttribM::HP, "heal"},          // any skill's
                 {2, 9999, AttribM::Hit, "Hit1,Hit2"},    // a percentage looks like an amount
                 {21, 1234, AttribM::Attack, "freeze"}};  // any attribute's
    for (const auto& one : cases) {
        std::string movements;
        for (const BuffM::Effect& effect : BuffM::getDB(one.buff, one.skill, one.attribute))
            movements += (movements.empty() ? "" : ",") + effect.effect;
        EXPECT_EQ(movements, one.movements);
    }
    const auto& raised = BuffM::getDB(1, 0, AttribM::Speed);
    EXPECT_EQ(raised.at(0).name, raised.at(1).name);
    EXPECT_EQ(raised.at(0).loop, BuffM::Effect::Once);
    EXPECT_EQ(raised.at(1).loop, BuffM::Effect::Forever);
}

TEST_F(Catalogue, RunesGrowToTheirLimitAndNeedTheirElements) {
    const RuneM::Growth learnt = RuneM::getunitRuneParam(8101, 0), last = RuneM::getunitRuneParam(8101, 20);
    EXPECT_EQ(learnt.needLevel, 15);
    EXPECT_EQ(learnt.upNeedRuneP, 50);
    EXPECT_EQ(learnt.beforeUpNeedRuneP, 0);
    EXPECT_EQ(learnt.nextHurtValueDsc, RuneM::getunitRuneParam(8101, 1).hurtValueDsc);
    EXPECT_EQ(last.upNeedRuneP, 0);
    EXPECT_EQ(last.beforeUpNeedRuneP, 2000);
    EXPECT_EQ(last.nextHurtValueDsc, "Highest level reached");

    ElementCounts gathered;
    gathered[RuneElementID::Fire] = 2;
    gathered[RuneElementID::Lightning] = gathered[RuneElementID::Dark] = 5;
    EXPECT_FALSE(RuneM::isCanPlay(8101, gathered));
    gathered[RuneElementID::Sacred] = 1;
    EXPECT_TRUE(RuneM::isCanPlay(8101, gathered));

    EXPECT_FALSE(RuneM::JudgeUnlock(1, 17).open);
    EXPECT_EQ(RuneM::JudgeUnlock(1, 17).level, 18);
    EXPECT_TRUE(RuneM::JudgeUnlock(4, 31).open);
    for (const RuneSeries series : {RuneSeries::Fire, RuneSeries::Lightning, RuneSeries::Sacred, RuneSeries::Dark})
        EXPECT_TRUE(res::has("animations", RuneM::getRuneRoleNameEn(series)));
}
