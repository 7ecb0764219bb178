/*
 * Offers the paid revival while the player waits. `onUpdate` watches the countdown and closes the
 * screen when the wait is over or the boss can't be beaten any more. The tap just sends the
 * request; the fight is asked for when the server has confirmed the revival.
 */
#include "worldboss/UIBossRebornController.h"

#include "battle/BattleM.h"
#include "engine/RichText.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "worldboss/BossSceneM.h"

namespace {

constexpr Color kPrice{0x1c, 0x4f, 0xb0};
constexpr float kText = 19, kSign = 0.85f;

}  // namespace

void UIBossRebornController::onEnter() {
    onTap("Button_Reborn", [] { NetController::sendMsg(msgid_P_OPINSTANTLYRESURGENCE_REQ); });
    onBack("Button_Cancel", [this] { close(); });
    listen(msgid_P_OPINSTANTLYRESURGENCE_ACK, [this] {
        BattleM::request(msgid_P_OPBSWAR_REQ);
        close();
    });
}

void UIBossRebornController::onUpdate(double) {
    const BossWarData& war = BossSceneM::data();
    if (!war.playerRebornCD.running() || !BossSceneM::CanBeatBoss()) return close();
    const int seconds = war.playerRebornCD.left();
    // The offer is rebuilt when the second changes, not at each update.
    if (seconds == shownSeconds_) return;
    shownSeconds_ = seconds;
    get<Label>("Label_Time").setText(formatTime_M_S(seconds));
    RichText& offer = get<RichText>("Offer");
    // The parts below are appended, so the old sentence has to go first.
    offer.clear();
    offer.text(getTips("yourroleresetafter", {seconds}) + getTips("cost") + " ", ccs::plain(kText, ccs::kInk))
        .picture(res::common("comm_gem"), kSign)
        .text(" " + std::to_string(BossSceneM::GetRebornCost()), ccs::plain(kText, kPrice))
        .text(getTips("bossnowreborn"), ccs::plain(kText, ccs::kInk));
}
