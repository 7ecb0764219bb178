#include "settlement/UIVictoryController.h"

#include "battle/BattleM.h"
#include "config/GlobalConfig.h"
#include "engine/Digits.h"
#include "engine/ScrollView.h"
#include "framework/ResM.h"
#include "settlement/HeroCell.h"

namespace {

constexpr float kHeroes = 35, kHeroesApart = 150, kHeroesY = 355;
constexpr float kCardsApart = 110, kCardsApartInArena = 97.5f;
constexpr int kSharingChannel = 1001;

bool isArena() {
    return BattleM::getBattleType() == BattleM::TYPE_ARENA;
}

}  // namespace

void UIVictoryController::onAwake() {
    upDateLvAndGold();
    std::vector<DMVictoryAction::Hero> heroes = showHero();
    RewardCards& cards = showGoods();
    reveal_ = addComponent<DMVictoryAction>(root(), std::move(heroes), cards);
    wireButtons();
}

void UIVictoryController::wireButtons() {
    const bool campaign = BattleM::getBattleType() == BattleM::TYPE_INSTANCE;
    get("VictoryBtn1").setVisible(campaign);
    get("VictoryBtn3").setVisible(campaign);
    // Only the campaign gives stars. Three empty ones would make any other victory look poor.
    for (const char* star : {"SatrBack1", "SatrBack2", "SatrBack3"}) get(star).setVisible(campaign);
    get("Cup").setVisible(!campaign);
    get("shareBtn").setVisible(config::CHANNEL_ID == kSharingChannel);

    onBack("BackBtn", [] { NotificationCenter::postEvent(ExitCallBack{}); });
    onTap("JumpBtn", [this] { reveal_->stopAllAction(); });
    onTap("VictoryBtn1", [this] {
        if (!get("BackBtn").visible()) return reveal_->stopAllAction();
        NotificationCenter::postEvent(NextCallBack{});
    });
    onTap("VictoryBtn3", [] { NotificationCenter::postEvent(RebattleCallBack{}); });
    onTap("VictoryBtn2", [] { NotificationCenter::postEvent(ReplayCallBack{}); });
    onTap("shareBtn", [] {});
}

void UIVictoryController::upDateLvAndGold() {
    const gains::Resources won = gains::resourcesOf(BattleM::reply());
    get<Label>("LabelText").setText(fmt::format("LV{}", won.level));
    showExperience(get<Progress>("TeamLvProgressBar"), gains::Whose::Team, {won.level, won.experience});
    get<Digits>("Rank").setNumber(BattleM::reply()["Rank"].integer());
    if (isArena()) get<Sprite>("rewardText").setPicture(res::picture("comm_rankReward_cn"));
}

std::vector<DMVictoryAction::Hero> UIVictoryController::showHero() {
    std::vector<DMVictoryAction::Hero> heroes;
    Node& model = get("HeroPanel");
    for (const Value& entry : BattleM::reply()["MyInfo"]["ObjInfo"].items()) {
        Node& cell = get("Heroes").attach(model.clone());
        cell.setName(fmt::format("Hero{}", heroes.size() + 1));
        cell.setPosition(kHeroes + kHeroesApart * static_cast<float>(heroes.size() + 1), kHeroesY);
        fillHeroCell(*this, cell, entry);
        heroes.push_back({.cell = cell,
                          .growth = gains::calculateProgress(gains::Whose::Hero,
                                                             {entry["SrcLevel"].integer(), entry["SrcExp"].integer()},
                                                             {entry["Level"].integer(), entry["TargetExp"].integer()}),
                          .fallen = entry["DieFlag"].integer() == 1});
    }
    return heroes;
}

RewardCards& UIVictoryController::showGoods() {
    const std::vector<RewardEntry> items = gains::itemsOf(BattleM::reply()["EncInfo"], true);
    const float apart = isArena() ? kCardsApartInArena : kCardsApart;
    ScrollView& view = get<ScrollView>("AwardScrollView");
    view.setInnerSize({apart * static_cast<float>(items.size()), view.size().height});
    return *addComponent<RewardCards>(view.inner(), items, apart);
}
