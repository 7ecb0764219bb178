#include "campaign/ShContentLayout.h"

#include "campaign/JourneyM.h"
#include "catalogue/HeroM.h"
#include "catalogue/ItemM.h"
#include "engine/Button.h"
#include "engine/Digits.h"
#include "engine/ScrollView.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "uikit/PopWinM.h"
#include "uikit/UICommModule.h"

#include <functional>

namespace {

constexpr const char* kIcons[] = {"OrdinaryIcon", "EliteIcon", "EpicIcon"};
constexpr int kMostSweeps = 5, kAllStars = 3;

constexpr float kFoesApart = 150, kFoeSize = 0.88f;
constexpr float kDropX = 55, kDropsApart = 105;
constexpr int kDropsInSight = 6;
constexpr float kPrizesApart = 110, kPrizeSize = 0.74f;

const Value& stronghold() {
    return JourneyM::journey().row(JourneyM::shown());
}

/// Who stands in the last wave: the soldiers first, then the bosses.
std::vector<Value> foes() {
    std::vector<Value> all;
    for (int place = 1; place <= 6; ++place)
        if (const int id = stronghold()[fmt::format("Group3_FmtIdx{}_MonsterID", place)].integer(); id != 0)
            all.push_back(HeroM::getMonsterDB(id));
    std::stable_partition(all.begin(), all.end(), std::not_fn(HeroM::isBoss));
    return all;
}

/// What may fall: the hero's souls first, then things by their quality.
std::vector<RewardEntry> drops() {
    std::vector<RewardEntry> things;
    for (int slot = 1; slot <= 10; ++slot)
        if (const int id = stronghold()[fmt::format("EncourageItem{}", slot)].integer(); id != 0)
            things.push_back({.kind = RewardEntry::Item, .id = id});
    std::ranges::stable_sort(things, std::greater{},
                             [](const RewardEntry& one) { return ItemM::getDBByID(one.id)["NameColor"].integer(); });
    if (const int hero = stronghold()["HeroSoulID"].integer(); hero != 0)
        things.insert(things.begin(), {.kind = RewardEntry::Souls, .id = hero});
    return things;
}

}  // namespace

void ShContentLayout::onEnter() {
    const Value& row = stronghold();
    get<Sprite>("ShcLand").setPicture(res::common(fmt::format("comm_jourMap_1_{}", JourneyM::shown().chapter)));
    get<Sprite>("TypeIcon").setPicture(res::common(kIcons[static_cast<int>(JourneyM::journey().type())]));
    get<Label>("TitleName").setText(getDispText(row, "Name"));
    get<Label>("TextContent").setText(getDispText(row, "Dsc"));
    get<Label>("PhysicalLabel").setText(row["CostPhyStrength"].integer());
    monsterShow();
    propShow();
    first3Star();
    showProgress();
    listen<ShContentDate>([this] { showProgress(); });
}

/// Shows the stars, the attempts, and either the prize for all stars or the sweeps that stand in its place afterwards.
void ShContentLayout::showProgress() {
    const WonStronghold* won = JourneyM::journey().won(JourneyM::shown());
    const int score = won ? won->score : 0;
    for (int star = 1; star <= kAllStars; ++star)
        get(fmt::format("starImg{}", star)).get("starTop").setVisible(star <= score);
    for (const char* button : {"FunctionBtn1", "FunctionBtn2"}) get(button).setVisible(score == kAllStars);
    get("ShcPropsPlane2").setVisible(score < kAllStars);
    changesShow(won ? won->canChalNum : JourneyM::getBaseDB(JourneyM::journey().type())["ChalNum"].integer());
}

void ShContentLayout::changesShow(int attempts) {
    uselChalNum_ = std::min(attempts, kMostSweeps);
    auto& label = get<Label>("TimesLabel");
    label.setText(attempts);
    label.setColor(attempts > 0 ? ccs::COLOR_WHITE : ccs::kLack);
    get<Digits>("SweepCount").setNumber(uselChalNum_);
    const bool soldOut = attempts == 0 && JourneyM::journey().won(JourneyM::shown());
    for (const char* spends : {"FunctionBtn1", "FunctionBtn2", "GoToBtn2"}) get<Button>(spends).setBright(attempts > 0);
    get("FunctionBtn3").setVisible(soldOut);
    get("TypeIcon").setVisible(!soldOut);
}

void ShContentLayout::monsterShow() {
    Node& area = get("ShcMapBack");
    const std::vector<Value> all = foes();
    const float first = (area.size().width - kFoesApart * static_cast<float>(all.size() - 1)) / 2;
    int count = 0;
    for (const Value& foe : all) {
        const HeroLook look{.id = foe["ID"].integer(),
                            .color = foe["Step"].integer(),
                            .star = foe["Star"].integer(),
                            .level = foe["Level"].integer()};
        Node& card = area.attach(UICommModule::createHeroHeadImg(look));
        card.setName(fmt::format("RolePanel{}", ++count));
        card.setScale(kFoeSize);
        card.setPosition(first + kFoesApart * static_cast<float>(count - 1), area.size().height / 2);
        const bool boss = HeroM::isBoss(foe);
        if (boss) {
            auto& ribbon = card.add<Sprite>(res::common("comm_bossRibbon"));
            ribbon.setPosition(card.size().width / 2, card.size().height - 2);
        }
        UICommModule::explainHero(*this, card, look, boss);
    }
}

void ShContentLayout::propShow() {
    auto& strip = get<ScrollView>("PropScrollView");
    int count = 0;
    for (const RewardEntry& drop : drops()) {
        std::unique_ptr<Icon> icon = UICommModule::createImgByParams(drop);
        if (!icon) continue;
        icon->setName(drop.kind == RewardEntry::Souls ? "Soul" : "Item");
        icon->setPosition(kDropX + kDropsApart * static_cast<float>(count++), strip.size().height / 2);
        UICommModule::explainPrice(*this, strip.inner().attach(std::move(icon)), drop);
    }
    if (count <= kDropsInSight) return;
    strip.setDirection(ScrollView::Direction::Horizontal);
    strip.setInnerSize({kDropsApart * static_cast<float>(count), strip.size().height});
}

/// What the first victory with all stars brings.
void ShContentLayout::first3Star() {
    std::vector<RewardEntry> prizes;
    if (const int item = stronghold()["StarEncourageItemID"].integer(); item != 0)
        prizes.push_back({.kind = RewardEntry::Item, .id = item});
    if (const int hero = stronghold()["StarEncourageHeroID"].integer(); hero != 0)
        prizes.push_back({.kind = RewardEntry::ItemOrHero, .id = hero, .chip = false});
    Node& place = get("Rewards");
    float x = place.size().width / 2 - kPrizesApart / 2 * static_cast<float>(prizes.size() - 1);
    for (const RewardEntry& prize : prizes) {
        std::unique_ptr<Icon> icon = UICommModule::createImgByParams(prize);
        if (!icon) continue;
        icon->setScale(kPrizeSize);
        icon->setPosition(x, place.size().height / 2);
        x += kPrizesApart;
        // A hero shows his whole face here, but only his souls are won.
        UICommModule::explainPrice(*this, place.attach(std::move(icon)), {.kind = prize.kind, .id = prize.id});
    }
}
