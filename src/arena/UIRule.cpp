#include "arena/UIRule.h"

#include "arena/ArenaM.h"
#include "arena/ArenaPanel.h"
#include "arena/ArenaRules.h"
#include "base/Text.h"
#include "db/DB.h"
#include "engine/Digits.h"
#include "engine/ListView.h"
#include "engine/RichText.h"
#include "engine/Slider.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "uikit/UICommModule.h"

#include <algorithm>

namespace {

constexpr float kText = 16, kLine = 8, kLinesApart = 10, kBelowHeading = 46, kBorder = 16;
constexpr std::size_t kRules = 6;  // at most

/// "Rank 1" or "Rank 4-10". The bounds stand apart by `between`.
std::string ranksOf(const Value& tier, const std::string& between) {
    const std::string first = tier["MinRank"].text(), last = tier["MaxRank"].text();
    return trim(getTips("looknotitle") + (first == last ? first : first + between + last) + getTips("looknoendtitle"));
}

}  // namespace

void UIRule::onEnter() {
    onBack("Button_LookClose", [this] { closePanel(*this); });
    ListView& view = get<ListView>("ScrollView_Look");
    loadToday(view);
    loadTxtRule(view);
    loadRewardList(view);
    view.setSlider(get<Slider>("Slider_Look"));
}

/// Diamonds stand before coins here, because they are what players look for.
void UIRule::loadToday(ListView& view) {
    Node& today = view.addCell(get("Panel_Today").clone());
    today.setVisible(true);
    today.get<Label>("Label_MaxRankTip").setText(punctuated(getTips("yourhisrankmax"), ':'));
    today.get<Digits>("Panel_MaxRankValue").setNumber(ArenaM::getHMaxRank());
    today.get("Panel_MaxRank").setVisible(ArenaM::getHMaxRank() > 0);
    const Value& tier = ArenaM::getItemByRank(ArenaM::getCurRank());
    RichText& sentence = today.get<RichText>("Panel_TxtInfo");
    const std::string start = getTips("keepcurrank");
    sentence.text(tier.isNothing() ? trim(start) : start, ccs::plain(kText, ccs::kInk));
    if (!tier.isNothing())
        sentence.text(bracketed(ranksOf(tier, getTips("keepcurtoother"))), ccs::plain(kText, ccs::kGainInk));
    sentence.text(punctuated("", ',') + punctuated(getTips("verydayrewardis"), ':'), ccs::plain(kText, ccs::kInk));
    std::vector<RewardEntry> rewards = rewardsOf(tier);
    if (rewards.size() > 1) std::swap(rewards[0], rewards[1]);
    UICommModule::putRewards(*this, today.get("Panel_LookReward"), rewards);
}

void UIRule::loadTxtRule(ListView& view) {
    Node& rules = view.addCell(get("Panel_Roler").clone());
    rules.setVisible(true);
    std::vector<RichText*> lines;
    float height = kBelowHeading;
    for (const Value& row : DB::getTable("raceruleprop")) {
        if (lines.size() == kRules) break;
        RichText& line = rules.add<RichText>(rules.size().width - 2 * kBorder, kLine);
        line.text(getDispText(row, "Desc"), ccs::plain(kText, ccs::kInk));
        height += line.size().height + kLinesApart;
        lines.push_back(&line);
    }
    rules.setSize(rules.size().width, height);
    Label& heading = rules.get<Label>("Label_RoleTip");
    heading.setText(punctuated(getTips("arenafightruletext"), ':'));
    heading.setY(height - kBelowHeading / 2);
    float top = height - kBelowHeading;
    for (RichText* line : lines) {
        line->setAnchor(0, 1);
        line->setPosition(kBorder, top);
        top -= line->size().height + kLinesApart;
    }
}

void UIRule::loadRewardList(ListView& view) {
    Node& heading = view.addCell(get("Panel_RewardEveryDay").clone());
    heading.setVisible(true);
    heading.get<Label>("Label_RewardEveryTip").setText(punctuated(getTips("verydayrewardrule"), ':'));
    for (const Value& tier : DB::getTable("racerankenc")) {
        Node& row = view.addCell();
        row.get<Label>("Label_LookReward").setText(ranksOf(tier, "-"));
        UICommModule::putRewards(*this, row.get("Rewards"), rewardsOf(tier));
    }
}
