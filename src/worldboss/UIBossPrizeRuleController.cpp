/*
 * Builds a list of two numbered rules followed by one row for each band of ranks that has a prize.
 * The bands come from the server by way of `BossSceneM::data()`, and `BossSceneM::GetPrize` turns
 * each into a prize. The slider is tied to the list after the rows are in.
 */
#include "worldboss/UIBossPrizeRuleController.h"

#include "engine/Label.h"
#include "engine/ListView.h"
#include "engine/Slider.h"
#include "framework/ResM.h"
#include "framework/functions.h"
#include "player/RewardEntry.h"
#include "uikit/UICommModule.h"
#include "worldboss/BossPanels.h"
#include "worldboss/BossSceneM.h"

namespace {

constexpr int kLongRanks = 500;  // from here on the ranks are written smaller
constexpr float kSmaller = 24;

/// The thing beside the coins: a hero's souls or diamonds. Other kinds have no picture.
std::unique_ptr<Node> pictureOf(const BossPrize& prize) {
    if (prize.itemType == RewardEntry::Souls) return UICommModule::createItemImg(prize.ItemID);
    if (prize.itemType == RewardEntry::Diamonds) return std::make_unique<Sprite>(res::common("comm_gem"));
    return nullptr;
}

}  // namespace

void UIBossPrizeRuleController::onEnter() {
    onBack("Button_Close", [this] { close(); });
    ListView& list = get<ListView>("ListView_List");
    addRule(list, numbered(1, getTips("boss_rule4"), ';'));
    addRule(list, numbered(2, getTips("boss_rule7") + getTips("boss_rule8"), ':'));
    addPrizes();
    list.setSlider(get<Slider>("Slider_Node"));
}

void UIBossPrizeRuleController::addPrizes() {
    const std::vector<BossPrizeRule>& bands = BossSceneM::data().bossPrizeRuleList;
    for (std::size_t i = 0; i < bands.size(); ++i) {
        // The best rank stands for its whole band. A band without a prize gets no row, but it
        // still counts for the medals of those after it.
        const std::optional<BossPrize> prize = BossSceneM::GetPrize(bands[i].MaxRank);
        if (!prize) continue;
        Node& row = get<ListView>("ListView_List").addCell();
        const bool isLast = i + 1 == bands.size();
        Label& ranks = row.get<Label>("Label_Rank");
        showMedal(row.get<Sprite>("Image_Rank"), ranks, i + 1);
        // A band from 11 to 20 reads "11-20"; the last one has words in place of its lower end.
        ranks.setText(
            fmt::format("{}-{}", bands[i].MaxRank, isLast ? getTips("the_laster") : std::to_string(bands[i].MinRank)));
        // A band that begins at 501 is written smaller, one that begins at 500 isn't.
        if (bands[i].MaxRank > kLongRanks) ranks.setFontSize(kSmaller);
        row.get<Label>("Label_DragonSoul").setText(fmt::format("x{}", prize->DragonSoul));
        row.get<Label>("Label_Coin").setText(fmt::format("x{}", prize->Coin));
        row.get<Label>("Label_Item").setText(fmt::format("x{}", prize->ItemNum));
        const bool isThing = prize->itemType == RewardEntry::Souls || prize->itemType == RewardEntry::Diamonds;
        const Node* picture = UICommModule::put(row.get("Image_Item"), pictureOf(*prize));
        // Kinds that have no picture still show their count. It is hidden when souls or diamonds
        // should have one and none could be made.
        row.get("Label_Item").setVisible(!isThing || picture);
    }
}
