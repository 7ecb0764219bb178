#include "heroes/DMRole.h"

#include "catalogue/EquipM.h"
#include "catalogue/HeroM.h"
#include "catalogue/Rows.h"
#include "framework/NotificationCenter.h"
#include "framework/functions.h"
#include "messages/Constants.h"
#include "player/PlayerM.h"

#include <algorithm>
#include <tuple>

using namespace DMRole;

namespace {

struct State {
    std::vector<OwnHero> heroes;
    std::vector<WaitingHero> waiting;
    std::vector<ItemStack> equipment, goods, chips;
    int chosen = 0;
};
State state;

/// Who fights stands first, then who is stronger.
void sortHeroList() {
    const auto rank = [](const OwnHero& hero) {
        return std::make_tuple(hero.fomtIdx != 0, hero.level, hero.color, hero.power, hero.id);
    };
    std::ranges::sort(state.heroes, std::greater{}, rank);
}

/// His skills by slot. What the server doesn't list, he has at the first level.
std::vector<SkillRecord> skillsOf(int heroId, const Value& learned) {
    std::vector<SkillRecord> skills;
    for (const int id : HeroM::getHeroSkillList(heroId)) {
        SkillRecord& skill = skills.emplace_back(SkillRecord{.id = id});
        for (const Value& entry : learned.items()) {
            if (entry["ID"].integer() != id) continue;
            skill = SkillRecord::read(entry);
            break;
        }
    }
    return skills;
}

int numberOf(const std::vector<ItemStack>& stacks, int id) {
    const auto found = std::ranges::find(stacks, id, &ItemStack::id);
    return found == stacks.end() ? 0 : found->num;
}

void setNumber(std::vector<ItemStack>& stacks, int id, int count) {
    const auto found = std::ranges::find(stacks, id, &ItemStack::id);
    if (found == stacks.end()) {
        if (count > 0) stacks.push_back({.id = id, .num = count});
    } else if (count > 0) {
        found->num = count;
    } else {
        stacks.erase(found);
    }
}

}  // namespace

void DMRole::InitData(const Value& reply) {
    state = {};
    for (const Value& entry : entriesOf(reply, "HeroLst", "HeroNum")) state.heroes.push_back({HeroRecord::read(entry)});
    for (const Value& entry : entriesOf(reply, "HeroSoulLst", "HeroSoulNum")) {
        const HeroRecord hero = HeroRecord::read(entry);
        state.waiting.push_back({hero, hero.soulNum >= HeroM::getRecuritHeroNeedSoul(hero.id), entry});
    }
    state.equipment = readList<ItemStack>(reply, "EqpLst", "EqpNum");
    state.goods = readList<ItemStack>(reply, "GdsLst", "GdsNum");
    state.chips = readList<ItemStack>(reply, "ChipLst", "ChipNum");
    sortHeroList();
    std::stable_partition(state.waiting.begin(), state.waiting.end(),
                          [](const WaitingHero& hero) { return hero.bFull; });
}

void DMRole::InitSkill(const Value& reply) {
    for (OwnHero& hero : state.heroes) {
        Value learned = Value::list();
        for (const Value& entry : entriesOf(reply, "HeroLst", "HeroNum"))
            if (entry["KindID"].integer() == hero.id)
                for (const Value& skill : entry["SkillIf"].items()) learned.push(skill);
        hero.vSkills = skillsOf(hero.id, learned);
    }
}

const std::vector<OwnHero>& DMRole::heroes() {
    return state.heroes;
}
const std::vector<WaitingHero>& DMRole::waiting() {
    return state.waiting;
}

OwnHero* DMRole::getHero(int place) {
    const auto index = static_cast<std::size_t>(place - 1);
    return place >= 1 && index < state.heroes.size() ? &state.heroes[index] : nullptr;
}

int DMRole::getOwnHeroIdx(int heroId) {
    const auto found = std::ranges::find(state.heroes, heroId, &OwnHero::id);
    return found == state.heroes.end() ? 0 : static_cast<int>(found - state.heroes.begin()) + 1;
}

OwnHero* DMRole::getOwnHero(int heroId) {
    return getHero(getOwnHeroIdx(heroId));
}

const WaitingHero* DMRole::getWaitingHero(int heroId) {
    const auto found = std::ranges::find(state.waiting, heroId, &WaitingHero::id);
    return found == state.waiting.end() ? nullptr : &*found;
}

void DMRole::choose(int place) {
    if (place == state.chosen || !getHero(place)) return;
    state.chosen = place;
    NotificationCenter::postEvent(HeroShown{.another = true});
}

int DMRole::chosenPlace() {
    return state.chosen;
}

OwnHero& DMRole::chosen() {
    static OwnHero nobody;
    if (OwnHero* hero = getHero(state.chosen)) return *hero;
    return nobody = {};
}

void DMRole::showAgain(int rollNum) {
    if (getHero(state.chosen)) NotificationCenter::postEvent(HeroShown{.rollNum = rollNum});
    NotificationCenter::postEvent(HeroesChanged{});
}

void DMRole::onUpdateHeroData(OwnHero& hero, const Value& record) {
    HeroRecord news = HeroRecord::read(record);
    if (news.id != hero.id) return echoError("更新英雄信息错误，数据异常。");
    news.equips = std::move(hero.equips);
    news.isHistoryShow = hero.isHistoryShow;
    static_cast<HeroRecord&>(hero) = std::move(news);
}

void DMRole::replaceHero(OwnHero& hero, const Value& record) {
    HeroRecord news = HeroRecord::read(record);
    if (news.id != hero.id) return echoError("更新英雄信息错误，数据异常。");
    static_cast<HeroRecord&>(hero) = std::move(news);
}

void DMRole::addRecruit(const Value& record, const Value& skills) {
    const HeroRecord hero = HeroRecord::read(record);
    if (getOwnHeroIdx(hero.id) != 0) return;
    std::erase_if(state.waiting, [&hero](const WaitingHero& one) { return one.id == hero.id; });
    state.heroes.push_back({hero, skillsOf(hero.id, skills)});
}

int DMRole::findItemFromItemBar(int goodsId) {
    return numberOf(state.goods, goodsId);
}
int DMRole::getEquipNumFormData(int equipId) {
    return numberOf(state.equipment, equipId);
}
int DMRole::getChipNumFormData(int goodsId) {
    return numberOf(state.chips, goodsId);
}

void DMRole::changeItemFromItemBar(int goodsId, int count) {
    if (numberOf(state.goods, goodsId) == 0) return echoError("changeItemFromItemBar Error！");
    setNumber(state.goods, goodsId, count);
}
void DMRole::setEquipNum(int equipId, int count) {
    setNumber(state.equipment, equipId, count);
}
void DMRole::setChipNum(int goodsId, int count) {
    setNumber(state.chips, goodsId, count);
}

Slot DMRole::checkEquipSlotState(const OwnHero& hero, int slot) {
    for (const HeroEquip& piece : hero.equips)
        if (piece.db()["PosKindID"].integer() == slot) return {UICommModule::Worn, piece};

    const int id = HeroM::getMatchingHeroEquipID(hero.id, hero.color, slot);
    if (id == 0) return {};
    const HeroEquip piece{.id = id};
    if (getEquipNumFormData(id) > 0)
        return {piece.db()["DressLevel"].integer() > hero.level ? UICommModule::LevelTooLow : UICommModule::InBag,
                piece};
    const Value& recipe = EquipM::getEquipComposeDB(id);
    if (!recipe.isNothing() && getChipNumFormData(recipe["Chip1ID"].integer()) >= recipe["Chip1Num"].integer())
        return {UICommModule::CanCompose, piece};
    return {UICommModule::Missing, piece};
}

AdvCondition DMRole::CheckHeroAdvCondition(const OwnHero& hero) {
    if (hero.equips.size() < static_cast<std::size_t>(G_DEF::MAX_HERO_EQUIP_NUM)) return {};
    return {true, std::ranges::all_of(hero.equips, [](const HeroEquip& piece) {
                return piece.level == piece.db()["StrengthenCeiling"].integer();
            })};
}

int DMRole::FetterEntry::valueAt(int star) const {
    return star >= 1 && star <= static_cast<int>(FettersValue.size()) ? FettersValue[static_cast<std::size_t>(star - 1)]
                                                                      : 0;
}

FetterEntry DMRole::getHeroHistoryID(int heroId, int number) {
    static const RowsByColumn rows("fettersprop", "KindID");
    const std::vector<Value>& found = rows.all(heroId);
    if (found.empty()) return {};
    const Value& row = found.back();
    const std::string i = std::to_string(number);
    FetterEntry fetter{.FetterName = getDispText(row, "FettersName" + i),
                       .Desc = getDispText(row, "Desc" + i),
                       .FettersKindID = row["FettersKindID" + i].integer(),
                       .FettersAttrFlag = row["FettersAttrFlag" + i].integer(),
                       .isRate = row["RateFlag" + i].integer() == 1};
    for (const Value& value : ListCell(row["FettersValue" + i])) fetter.FettersValue.push_back(value.integer());
    return fetter;
}

int DMRole::getFettersAttr(const OwnHero& hero, int attributeId) {
    int sum = 0;
    for (int number = 1; number <= DMRole::kBonds; ++number) {
        const FetterEntry fetter = getHeroHistoryID(hero.id, number);
        const OwnHero* partner = getOwnHero(fetter.FettersKindID);
        if (!partner || fetter.FettersAttrFlag != attributeId) continue;
        const int value = fetter.valueAt(partner->star);
        sum += fetter.isRate ? value * hero.basicAttr[attributeId] / 100 : value;
    }
    return sum;
}
