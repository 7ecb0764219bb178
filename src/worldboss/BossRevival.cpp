#include "worldboss/BossRevival.h"

#include "engine/Label.h"
#include "engine/Layout.h"
#include "engine/Progress.h"
#include "framework/functions.h"
#include "messages/MsgID.h"
#include "worldboss/BossCrowd.h"
#include "worldboss/BossSceneM.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr Vec2 kPlace{752.5f, 342.5f};
constexpr int kBeforeAll = 999;

}  // namespace

void BossRevival::onAwake() {
    std::unique_ptr<Node> panel = layout::read("res/asset/bossScene/uiBossRevival.json");
    if (!panel) return;
    panel_ = root().attach(std::move(panel));
    panel_->setAnchor(0.5f, 0.5f);
    panel_->setPosition(kPlace);
    panel_->setZ(bossFieldZ(kPlace.y, kBeforeAll));
    panel_->get<Label>("Label_Caption").setText(captioned(getTips("resurrection"), ""));
    panel_->setVisible(false);
}

void BossRevival::onEnter() {
    listen(msgid_P_OPBSMAP_ACK, [] {
        const BossWarData& war = BossSceneM::data();
        if (war.bossTotalHP > 0 && war.bossCurrHP > 0 && war.playerRebornCDLimit > 0) BossSceneM::StartTick();
    });
    listen(msgid_P_OPINSTANTLYRESURGENCE_ACK, [this] { panel_->setVisible(false); });
}

void BossRevival::onUpdate(double) {
    const BossWarData& war = BossSceneM::data();
    panel_->setVisible(war.playerRebornCDTickStarted && war.playerRebornCDTick > 0);
    if (!panel_->visible()) return;
    panel_->get<Label>("Label_Time").setText(formatTime_M_S(std::ceil(war.playerRebornCDTick)));
    const double whole = std::max(BossSceneM::GetMaxCDTime(), 1);
    panel_->get<Progress>("ProgressBar")
        .setPercent(static_cast<float>(std::min(100 * war.playerRebornCDTick / whole, 100.0)));
}
