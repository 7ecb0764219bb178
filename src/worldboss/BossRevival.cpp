#include "worldboss/BossRevival.h"

#include "engine/Label.h"
#include "engine/Layout.h"
#include "engine/Progress.h"
#include "framework/Screen.h"
#include "framework/functions.h"
#include "messages/MsgID.h"
#include "worldboss/BossCrowd.h"
#include "worldboss/BossSceneM.h"

#include <algorithm>

namespace {

constexpr Vec2 kPlace{752.5f, 342.5f};
constexpr int kBeforeAll = 999;
constexpr float kFromEdge = 8;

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
    listen(msgid_P_OPINSTANTLYRESURGENCE_ACK, [this] { panel_->setVisible(false); });
}

void BossRevival::onUpdate(double) {
    const Countdown& wait = BossSceneM::data().playerRebornCD;
    panel_->setVisible(wait.running());
    if (!panel_->visible()) return;
    // The lair is wider than the screen, and the panel stays in sight when the player looks elsewhere.
    const float half = panel_->size().width / 2 + kFromEdge;
    panel_->setX(std::clamp(kPlace.x, root().fromWorld({half, 0}).x, root().fromWorld({Screen.width - half, 0}).x));
    panel_->get<Label>("Label_Time").setText(formatTime_M_S(wait.left()));
    const double whole = std::max(BossSceneM::GetMaxCDTime(), 1);
    panel_->get<Progress>("ProgressBar").setPercent(static_cast<float>(std::min(100 * wait.seconds() / whole, 100.0)));
}
