#include "campaign/UIThrQuiController.h"

#include "catalogue/HeroM.h"
#include "effects/cae.h"
#include "engine/Digits.h"
#include "engine/ScrollView.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "player/EncourageM.h"
#include "uikit/TeamLvM.h"
#include "uikit/UICommModule.h"

namespace {

constexpr double kStep = 0.5;  // seconds from one sweep to the next

// Inside the list, counted from its lower left corner
constexpr float kHeight = 300, kTitle1 = 268, kLine = 239, kTitle2 = 197, kNoItem = 160;
constexpr float kResourceX = 118, kResourcesApart = 145;
constexpr int kItemsInRow = 5;
constexpr float kItemX = 43, kItemsApart = 60, kItemRows = 80, kItemY = 156, kItemSize = 0.62f, kCountBelow = 38;
constexpr float kHeroX = 53, kHeroY = 60, kHeroesApart = 85, kHeroStars = 14.5f;

const char* pictureOf(int kind) {
    switch (kind) {
        case RewardEntry::Diamonds:
            return "comm_gem";
        case RewardEntry::Stamina:
            return "comm_phy";
        case RewardEntry::Experience:
            return "comm_expSign";
    }
    return "comm_gold";
}

/// Leaves out money and stamina, whose totals the player's record took over when the reply came. What the lists of
/// single sweeps say of them is older, and more may have come since.
Value withoutTotals(Value::List gifts) {
    std::erase_if(gifts, [](const Value& gift) {
        const int kind = gift["ID"].integer();
        return kind == RewardEntry::Coins || kind == RewardEntry::Diamonds || kind == RewardEntry::Stamina;
    });
    return Value(std::move(gifts));
}

}  // namespace

UIThrQuiController::UIThrQuiController(Value reply)
    : reply_(std::move(reply)), sweeps_(reply_["EncOnHookInfo"].items()) {}

void UIThrQuiController::onEnter() {
    onBack("GoBackBtn", [this] { close(); });
    get<Digits>("Round").setNumber(0);
    for (const Value& hero : reply_["MyInfo"]["ObjInfo"].items())
        heroes_.push_back({hero["KindID"].integer(), hero["SrcLevel"].amount(), hero["Level"].amount()});
    if (sweeps_.empty()) return finish();
    every(kStep, [this] {
        if (applied_ < sweeps_.size()) reveal();
    });
}

void UIThrQuiController::onExit() {
    settle();
}

void UIThrQuiController::reveal() {
    const Value& sweep = sweeps_[applied_];
    apply(applied_ + 1);
    for (const Value& entry : sweep["EncInfo"].items()) add(entry);
    arrangeItems();
    showHeroes();
    get<Digits>("Round").setNumber(static_cast<double>(applied_));
    if (applied_ == sweeps_.size()) finish();
}

void UIThrQuiController::finish() {
    settle();
    for (const char* gone : {"Sweeping", "Round", "Whirl"}) get(gone).setVisible(false);
    for (const char* come : {"Swept", "Dazed", "GoBackBtn"}) get(come).setVisible(true);
}

void UIThrQuiController::apply(std::size_t upTo) {
    while (applied_ < upTo) EncourageM::createEncourage(withoutTotals(sweeps_[applied_++]["EncInfo"].items()));
}

void UIThrQuiController::settle() {
    if (std::exchange(settled_, true)) return;
    apply(sweeps_.size());
    const auto levelUp = TeamLvM::levelUpIn(reply_["TeamUpInfo"]);
    if (!levelUp) return;
    TeamLvM::saveData(*levelUp);
    // While the scene changes, the news waits for the next one.
    ::performWithDelay(
        [] {
            if (!SceneM::isChanging()) TeamLvM::showTeamLvUp();
        },
        0);
}

void UIThrQuiController::add(const Value& entry) {
    const Gain gain{.kind = entry["ID"].integer(), .id = entry["Param2"].integer()};
    const bool ofTeam = gain.kind == RewardEntry::Experience && gain.id == 0;
    std::vector<Gain>* list = nullptr;
    if (gain.kind == RewardEntry::Coins || gain.kind == RewardEntry::Diamonds || gain.kind == RewardEntry::Stamina ||
        ofTeam)
        list = &resources_;
    else if (gain.kind == RewardEntry::Item || gain.kind == RewardEntry::ItemOrHero || gain.kind == RewardEntry::Souls)
        list = &items_;
    else if (gain.kind == RewardEntry::Experience)
        list = &experience_;
    else
        return;

    auto known = std::ranges::find_if(
        *list, [&](const Gain& one) { return gain.id != 0 ? one.id == gain.id : one.kind == gain.kind; });
    if (known == list->end()) {
        known = list->insert(known, gain);
        if (list == &resources_) addPicture(*known, list->size() - 1);
        if (list == &items_) addItem(*known);
    }
    known->amount += entry["Param1"].amount();
    if (!known->count) return;
    known->count->setText(fmt::format("× {}", Value(known->amount).text()));
    pulse(*known->count);
}

void UIThrQuiController::addPicture(Gain& gain, std::size_t place) {
    Node& panel = get("TitleLabel1").attach(get("ResourcesPanel").clone());
    panel.setVisible(true);
    panel.setAnchor(0, 0.5f);
    panel.setPosition(kResourceX + kResourcesApart * static_cast<float>(place), 0);
    panel.get<Sprite>("ResImg").setPicture(res::common(pictureOf(gain.kind)));
    gain.panel = panel;
    gain.count = panel.get<Label>("CountLabel");
}

void UIThrQuiController::addItem(Gain& gain) {
    std::unique_ptr<Icon> icon = UICommModule::createItemImg(gain.id);
    if (!icon) return;
    Node& panel = get("TitleLabel2").add<Node>();
    panel.setName(fmt::format("PropPanel{}", items_.size()));
    icon->setScale(kItemSize);
    UICommModule::explain(*this, panel.attach(std::move(icon)), {.kind = gain.kind, .id = gain.id});
    Label& count = panel.add<Label>("", ccs::outlined(15, ccs::COLOR_WHITE, 1.8f));
    count.setPosition(0, -kCountBelow);
    gain.panel = panel;
    gain.count = count;
}

/// Five things stand in a row. The list grows upward with each row, and its last row stays in sight.
void UIThrQuiController::arrangeItems() {
    const int rows = std::max(1, (static_cast<int>(items_.size()) + kItemsInRow - 1) / kItemsInRow);
    const float shift = kItemRows * static_cast<float>(rows - 1);
    auto& list = get<ScrollView>("QuiScrollView");
    get("titleGetItem").setVisible(items_.empty());
    for (std::size_t i = 0; i < items_.size(); ++i) {
        if (!items_[i].panel) continue;
        const auto column = static_cast<float>(i % kItemsInRow), row = static_cast<float>(i / kItemsInRow);
        items_[i].panel->setPosition(kItemX + kItemsApart * column, kItemY - kTitle2 - kItemRows * row);
    }
    if (list.inner().size().height == kHeight + shift) return;
    list.setInnerSize({list.size().width, kHeight + shift});
    for (const auto& [name, y] : {std::pair{"TitleLabel1_0", kTitle1},
                                  {"TitleLabel1", kTitle1},
                                  {"TqLineImg1", kLine},
                                  {"TitleLabel2_0", kTitle2},
                                  {"TitleLabel2", kTitle2},
                                  {"titleGetItem", kNoItem}})
        get(name).setY(y + shift);
    list.scrollToPercent({0, 100}, kStep);
}

void UIThrQuiController::showHeroes() {
    for (std::size_t i = 0; i < heroes_.size(); ++i) {
        Hero& hero = heroes_[i];
        if (!hero.panel) {
            Node& panel = get("TitleLabel3").attach(get("HeroPanel").clone());
            panel.setName(fmt::format("HeroPanel{}", i + 1));
            panel.setVisible(true);
            panel.setPosition(kHeroX + kHeroesApart * static_cast<float>(i), kHeroY);
            Node& frame = panel.get("HeroBack");
            UICommModule::put(frame, UICommModule::createItemImg(hero.id, false));
            const int stars = reply_["MyInfo"]["ObjInfo"][i]["Star"].within(0, HeroM::kMostStars);
            UICommModule::showStars(panel.get("HeroStar"), stars, kHeroStars);
            UICommModule::explainHero(*this, frame, {.id = hero.id, .star = stars, .level = hero.target});
            hero.panel = panel;
        }
        showHero(hero);
    }
}

/// A hero who has gained several levels shows one of them at each sweep.
void UIThrQuiController::showHero(Hero& hero) {
    if (hero.level < hero.target) {
        ++hero.level;
        cae::CreateUpLevel({.node = hero.panel->get("HeroBack"), .speed = 0.1f, .scale = 1.5f, .upLevelScale = 0.5f});
    }
    auto& label = hero.panel->get<Label>("HeroLabel");
    const auto gain = std::ranges::find(experience_, hero.id, &Gain::id);
    if (gain == experience_.end()) return label.setText(getTips("experience_full"));
    const std::string text = "+" + Value(gain->amount).text();
    if (label.text() == text) return;
    label.setText(text);
    pulse(label);
}

void UIThrQuiController::pulse(Node& label) {
    label.run(sequence({scaleTo(0.1, 1.1f), scaleTo(0.3, 1)}));
}
