#include "catalogue/HeroM.h"

#include "base/Text.h"
#include "catalogue/AttribM.h"
#include "catalogue/Rows.h"
#include "config/GlobalConfig.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "messages/CliPrompt.h"
#include "messages/Constants.h"

namespace {

constexpr int kLastHeroId = 10000;  // monsters have the ids above
constexpr int kFirstModelId = 100;  // from here on heroes only lend their looks to monsters

const Table& heroes() {
    static const Table& table = DB::getTable("heroprop");
    return table;
}

/// The row that tells the looks and sounds of an id.
const Value& model(int id) {
    return HeroM::getDB(HeroM::getModelID(id));
}

/// Empty cells of texts and sounds hold "0".
std::string textUnlessZero(std::string text) {
    return text == "0" ? "" : text;
}

/// Experience from the first level to the beginning of a level.
int experienceAt(int level) {
    static const Table& levels = DB::getTable("heroupgradeprop");
    return levels[std::clamp(level, 1, levels.count())]["HeroExp"].integer();
}

}  // namespace

bool HeroM::isHero(int id) {
    return id <= kLastHeroId;
}

const std::vector<int>& HeroM::heroIDList() {
    static const std::vector<int> ids = [] {
        std::vector<int> own;
        for (const Value& row : heroes())
            if (const int id = row["ID"].integer(); id < kFirstModelId) own.push_back(id);
        return own;
    }();
    return ids;
}

const Value& HeroM::getDB(int heroId) {
    return rowAt(heroes(), heroId);
}

const Value& HeroM::getMonsterDB(int monsterId) {
    static const Table& monsters = DB::getTable("monsterprop");
    return rowAt(monsters, monsterId);
}
bool HeroM::isBoss(const Value& monster) {
    constexpr int kBoss = 2;
    return monster["Type"].integer() == kBoss;
}

const Value& HeroM::getDBByID(int id) {
    return isHero(id) ? getDB(id) : getMonsterDB(id);
}
int HeroM::getModelID(int id) {
    return isHero(id) ? id : getMonsterDB(id)["ModelID"].integer();
}

std::string HeroM::getDispName(int id, int step) {
    const Value& row = getDBByID(id);
    // A hero's `Name_EN` is the key of his pictures, which a monster doesn't have.
    std::string name = config::LANGUAGE == "EN" && isHero(id) ? row["Title_EN"].text() : getDispText(row, "Name");
    if (const int bonus = getLevelParam(step).bonus) name += "+" + std::to_string(bonus);
    return name;
}

std::string HeroM::getDispDsc(int id) {
    const std::string own = textUnlessZero(getDispText(getDBByID(id), "Dsc"));
    return own.empty() ? getDispText(model(id), "Dsc") : own;
}

HeroM::Soul HeroM::getHeroSoulDB(int heroId) {
    const Value& row = getDB(heroId);
    const auto text = [&row](const std::string& column) {  // the Chinese columns have no language in their names
        const std::string chinese = row[column].text();
        return row[column + "_" + config::LANGUAGE].text(config::LANGUAGE == "TW" ? CliPrompt::traditional(chinese)
                                                                                  : chinese);
    };
    return {text("SoulName"), text("SoulDsc")};
}

std::string HeroM::getEnName(int id) {
    return model(id)["Name_EN"].text();
}
std::string HeroM::getAnimationName(int id) {
    return getEnName(id);
}
std::string HeroM::getIconPath(int id) {
    return ResM::getTexturePath(getEnName(id));
}
std::string HeroM::getIcon2Path(int id) {
    return ResM::getTexturePath(getEnName(id) + "2");
}
std::string HeroM::getHeroSoulIcon(int heroId) {
    const Value& icon = getDB(heroId)["SoulIcon"];
    return icon.isNothing() ? "" : ResM::getTexturePath(ResM::getPname(icon));
}

std::string HeroM::getAttackSound(int id) {
    return model(id)["Attacksound"].text();
}
std::string HeroM::getDieSound(int id) {
    return model(id)["DieSound"].text();
}
std::string HeroM::getHeroStartUpSoundDB(int heroId) {
    const std::string own = textUnlessZero(getDB(heroId)["RecuitSound"].text());
    if (own.empty()) return "SFX_029";
    return res::has("sounds", own) ? own : "";
}

int HeroM::getCareerID(int id) {
    return getDBByID(id)["CareerID"].integer();
}

std::string HeroM::getCareerIDIcon(int id) {
    const int career = getCareerID(id);
    return career == eHType_Ack ? "comm_attack" : career == eHType_Ass ? "comm_assist" : "comm_tank";
}

HeroM::Quality HeroM::getLevelParam(int step) {
    if (step <= 0) return {};
    Quality quality{.grade = 1, .bonus = step - 1};
    while (quality.bonus >= quality.grade) quality.bonus -= quality.grade++;
    return quality;
}

Color HeroM::getLevelColor(int step) {
    const int grade = getLevelParam(step).grade;
    return grade >= 1 && grade <= 5 ? ccs::qualityColor(grade) : ccs::COLOR_BLACK;
}

int HeroM::getHeroNextLvExp(int level) {
    return experienceAt(level + 1) - experienceAt(level);
}
int HeroM::getHeroMaxLvNeedExp(int level, int highest) {
    return std::max(0, experienceAt(highest) - experienceAt(level));
}

const Value& HeroM::getPubPosProp(int heroId) {
    static const RowsByColumn places("heropubposprop", "HeroID");
    return places[heroId];
}
int HeroM::getHeroNextStarSoul(int heroId, int star) {
    return getPubPosProp(heroId)["IntimateExp" + std::to_string(std::clamp(star + 1, 1, HeroM::kMostStars))].integer();
}
int HeroM::getRecuritHeroNeedSoul(int heroId) {
    return getPubPosProp(heroId)["NeedFriendsPoin"].integer();
}

int HeroM::getBasicGrowthValue(int heroId, int attributeId, int step) {
    const char* column = attributeId == AttribM::HP         ? "HPUp"
                         : attributeId == AttribM::Attack   ? "AttackUp"
                         : attributeId == AttribM::Pdefense ? "PDefenseUp"
                         : attributeId == AttribM::Mdefense ? "MDefenseUp"
                         : attributeId == AttribM::Speed    ? "SpeedUp"
                                                            : nullptr;
    if (column) return ListCell(getDB(heroId)[column]).atStep(step).integer();
    echoError("attribute {} doesn't grow with a hero's level", attributeId);
    return 0;
}

std::vector<int> HeroM::getHeroSkillList(int id) {
    const Value& row = getDBByID(id);
    std::vector<int> skills;
    for (const char* slot : {"SkillID1", "SkillID2", "SkillID3", "SkillID4", "SkillID5", "SkillID6"})
        if (const int skill = row[slot].integer()) skills.push_back(skill);
    return skills;
}

int HeroM::getMatchingHeroEquipID(int heroId, int step, int slot) {
    constexpr const char* kLists[G_DEF::MAX_HERO_EQUIP_NUM] = {"HelmetList", "WeaponList",  "TrousersList",
                                                               "GloveList",  "ClothesList", "ShoesList"};
    if (slot < 1 || slot > G_DEF::MAX_HERO_EQUIP_NUM) return 0;
    return ListCell(getDB(heroId)[kLists[slot - 1]]).atStep(step).integer();
}
