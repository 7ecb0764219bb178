#include "worldboss/UIBossDamageRankController.h"

#include "engine/ListView.h"
#include "engine/Slider.h"
#include "framework/ResM.h"
#include "framework/functions.h"
#include "player/PlayerM.h"
#include "uikit/FriendDialog.h"
#include "worldboss/BossSceneM.h"

namespace {

constexpr const char* kMedals[] = {"comm_1st", "comm_2nd", "comm_3th"};
constexpr Color kMedalInks[] = {{0xc2, 0x1f, 0x2c, 255}, {0x8a, 0x1f, 0xb8, 255}, {0x1c, 0x4f, 0xb0, 255}};
constexpr float kBold = 0.6f;

/// Shows a medal for the first three places, and the place for all others.
void showPlace(Node& row, std::size_t place) {
    const bool medal = place <= std::size(kMedals);
    row.get("Image_RankingNum").setVisible(medal);
    row.get("Label_RankingNum").setVisible(!medal);
    if (medal) row.get<Sprite>("Image_RankingNum").setPicture(res::common(kMedals[place - 1]));
    row.get<Label>("Label_RankingNum").setText(static_cast<double>(place));
}

}  // namespace

void UIBossDamageRankController::onEnter() {
    onBack("Button_Close", [this] { close(); });
    showMyself();
    ListView& list = get<ListView>("ListView_List");
    const std::vector<BossRankEntry>& ranking = BossSceneM::data().playerDamageRankingList;
    list.fill(static_cast<int>(ranking.size()), [this, ranking](Node& row, int index) {
        const auto place = static_cast<std::size_t>(index) + 1;
        const BossRankEntry& entry = ranking[place - 1];
        showPlace(row, place);
        row.get<Label>("Label_Damage").setText(punctuated(getTips("hurt"), ':'));
        row.get<Label>("Label_DamageValue").setText(entry.damageValue);
        row.get<Label>("Label_Name").setText(entry.playerName);
        for (const char* part : {"Label_Name", "Label_DamageValue"}) {
            if (place > std::size(kMedals)) break;
            row.get<Label>(part).setColor(kMedalInks[place - 1]);
            row.get<Label>(part).setBold(kBold);
        }
        onTap(
            row,
            [this, id = entry.playerID] {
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
    row.get<Label>("Label_RankingNum").setText(war.playerDamageRanking);
    row.get<Label>("Label_Name").setText(PlayerM::getName());
    row.get<Label>("Label_Damage").setText(punctuated(getTips("hurt"), ':'));
    row.get<Label>("Label_DamageValue").setText(BossSceneM::CanBeatBoss() ? war.playerCurrDamage : war.playerRankDamage);
}
