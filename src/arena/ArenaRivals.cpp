#include "arena/ArenaRivals.h"

#include "arena/ArenaChallenge.h"
#include "arena/ArenaM.h"
#include "arena/ArenaPurchase.h"
#include "dialogs/UISystemTips.h"
#include "engine/Button.h"
#include "engine/Digits.h"
#include "formation/EmbattleM.h"
#include "framework/ResM.h"
#include "menu/GameGuideM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "uikit/FriendDialog.h"
#include "uikit/GoldenButton.h"
#include "uikit/Portrait.h"

namespace {

constexpr int kCards = 4;
constexpr double kBeatable = 0.9;  // part of the player's power: nine in ten rivals who have no more lose to him

std::string cardName(int number) {
    return fmt::format("Panel_ChaItem_{}", number);
}

void showFight(Node& card, bool golden) {
    auto& button = card.get<Button>("Button_Fight");
    makeGolden(button, golden);
    const char* caption = golden ? "comm_arenaFilght_gold_cn" : "comm_arenaFilght_cn";
    button.get<Sprite>("Caption").setPicture(res::picture(caption));
}

}  // namespace

void ArenaRivals::onEnter() {
    for (const int message : {msgid_P_OPENRACE_ACK, msgid_P_OPRACEPLAYERRESET_ACK})
        listen(message, [this] { LoadChaList(); });
    listen(msgid_P_BUY_CHLG_ACK, [this] { light(lit_); });
    listen<RefreshArean>([this] { light(lit_); });  // the player's power may have changed
    onTap("Button_refreshCha", [] { NetController::sendMsg(msgid_P_OPRACEPLAYERRESET_REQ); });
}

void ArenaRivals::LoadChaList() {
    const std::vector<ArenaPlayer>& rivals = ArenaM::getFighters();
    for (int number = 1; number <= kCards; ++number) {
        const bool known = number <= static_cast<int>(rivals.size());
        Node& card = get(cardName(number));
        card.setVisible(known && !rivals[static_cast<std::size_t>(number) - 1].team.empty());
        if (card.visible()) fillCard(card, rivals[static_cast<std::size_t>(number) - 1]);
    }
    get("Keeper").setVisible(!get(cardName(kCards)).visible());
    light(lit_);
}

void ArenaRivals::fillCard(Node& card, const ArenaPlayer& rival) {
    Panel& head = card.get<Panel>("Image_HeroHead");
    showPortrait(head, rival.captain);
    card.get<Digits>("Rank").setNumber(rival.rank);
    card.get<Label>("Label_heroLv").setText(rival.level);
    card.get<Label>("Label_HeroName").setText(rival.name);
    card.get<Label>("Power").setText(rival.power);
    onTap(head, [this, id = rival.id] {
        if (id != PlayerM::getPlayerId()) UICommModule::offerFriendship(*this, id);
    });
    onTap(card.get("Button_Fight"), [this, rank = rival.rank] { fight(rank); });
}

/// Rivals stand in the order of their ranks, the highest at the end. When all are stronger, the first is the best
/// choice.
void ArenaRivals::light(bool one) {
    lit_ = one;
    const std::vector<ArenaPlayer>& rivals = ArenaM::getFighters();
    Node* chosen = nullptr;
    for (int number = 1; number <= std::min<int>(kCards, rivals.size()); ++number) {
        Node& card = get(cardName(number));
        if (!card.visible()) continue;
        showFight(card, false);
        const int power = rivals[static_cast<std::size_t>(number) - 1].power;
        if (!chosen || power <= ArenaM::getMyPower() * kBeatable) chosen = &card;
    }
    if (chosen && one && ArenaM::getChaAmount() > 0) showFight(*chosen, true);
}

void ArenaRivals::fight(int rank) {
    if (ArenaM::getCD() > 0) return UISystemTips::SystemTips("cooltimenofight");
    if (ArenaM::getChaAmount() == 0) return offerAttempts(*this);
    const ArenaPlayer* rival = ArenaM::getPlayerInfoByRank(rank);
    if (!rival) return;
    ArenaM::setRanckClick(rank);
    GameGuideM::stepUpdate("Rival");
    NetController::sendMsg(msgid_P_OPRACE_CHALLENGEBUTTON_REQ, challengeOf(*rival));
}
