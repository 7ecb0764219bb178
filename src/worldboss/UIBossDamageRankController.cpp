/*
 * Shows the ranking by damage, with the player's own row apart from the list. Both are filled once
 * from `BossSceneM::data()` on entering; nothing here listens for a newer ranking, so the data has
 * to be there before the screen opens.
 */
#include "worldboss/UIBossDamageRankController.h"

#include "engine/Label.h"
#include "engine/ListView.h"
#include "engine/Slider.h"
#include "framework/functions.h"
#include "player/PlayerM.h"
#include "uikit/FriendDialog.h"
#include "worldboss/BossPanels.h"
#include "worldboss/BossSceneM.h"

namespace {

// For the first three places, in their order. Its length also decides how many rows are coloured
// and bold.
constexpr Color kInks[] = {{0xc2, 0x1f, 0x2c, 255}, {0x8a, 0x1f, 0xb8, 255}, {0x1c, 0x4f, 0xb0, 255}};
constexpr Color kOwnInk = kInks[2];
constexpr float kBold = 0.6f;

}  // namespace

void UIBossDamageRankController::onEnter() {
    onBack("Button_Close", [this] { close(); });
    showMyself();
    ListView& list = get<ListView>("ListView_List");
    const std::vector<BossRankEntry>& ranking = BossSceneM::data().playerDamageRankingList;
    // The lambda holds its own copy of the ranking, so rows and taps keep matching even if a later
    // reply replaces the list. Index 0 is place 1: the order of the list is the rank.
    list.fill(static_cast<int>(ranking.size()), [this, ranking](Node& row, int index) {
        const auto place = static_cast<std::size_t>(index) + 1;
        const BossRankEntry& entry = ranking[place - 1];
        showMedal(row.get<Sprite>("Image_RankingNum"), row.get<Label>("Label_RankingNum"), place);
        row.get<Label>("Label_Damage").setText(punctuated(getTips("hurt"), ':'));
        row.get<Label>("Label_DamageValue").setText(entry.damageValue);
        row.get<Label>("Label_Name").setText(entry.playerName);
        for (const char* part : {"Label_Name", "Label_DamageValue"}) {
            if (place > std::size(kInks)) break;
            row.get<Label>(part).setColor(kInks[place - 1]);
            row.get<Label>(part).setBold(kBold);
        }
        onTap(
            row,
            [this, id = entry.playerID] {
                // A tap on the player's own entry does nothing.
                if (id != PlayerM::getPlayerId()) UICommModule::offerFriendship(*this, id);
            },
            "");
    });
    list.setSlider(get<Slider>("Slider_Node"));
}

void UIBossDamageRankController::showMyself() {
    const BossWarData& war = BossSceneM::data();
    Node& row = get("Image_Cell_Myself");
    row.get<Label>("Label_MyRank").setText(getTips("myranknow"));
    const int rank = war.playerDamageRanking;
    row.get<Label>("Label_RankingNum").setText(rank > 0 ? std::to_string(rank) : "-");
    row.get<Label>("Label_Name").setText(PlayerM::getName());
    row.get<Label>("Label_Damage").setText(punctuated(getTips("hurt"), ':'));
    for (const char* part : {"Label_Name", "Label_DamageValue"}) row.get<Label>(part).setColor(kOwnInk);
    // While the boss can be beaten this is the damage of the running war, otherwise the damage
    // that belongs to the ranking.
    row.get<Label>("Label_DamageValue")
        .setText(BossSceneM::CanBeatBoss() ? war.playerCurrDamage : war.playerRankDamage);
}
