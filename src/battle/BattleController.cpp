#include "battle/BattleController.h"

#include "battle/BattleM.h"
#include "battle/BattlePace.h"

namespace {

constexpr int kAfterFight = 3;  // the number of what people say after a won fight

}  // namespace

void BattleController::onEnter() {
    listen<ReplayBattle>([this] { begin(); });
    listen<PassBattle>([this] { pass(); });
    begin();
}

/// A fight that another scene has interrupted is shown from its beginning.
void BattleController::onStart() {
    if (!showing_ && !over_) begin();
}

void BattleController::begin() {
    BattleUI* hud = getComponent<BattleUI>(root());
    if (!hud || BattleM::record().waves.empty()) return;
    over_ = false;
    hud->setVisible(true);
    showing_ = nullptr;  // clears the field before the next one fills it
    BattlePace::follow();
    auto dialogue = [](int wave, std::function<void()> then) {
        BattleM::above().createInstanceDialog(BattleM::getBattleID(), wave == 0, wave == 0 ? kAfterFight : wave,
                                              std::move(then));
    };
    showing_ = std::make_unique<Showing>(BattleM::record(), Showing::Place{root(), field_, *hud}, dialogue,
                                         [this](bool win) { end(win); });
    showing_->begin();
}

void BattleController::onUpdate(double seconds) {
    if (showing_ && !over_) showing_->update(seconds);
    field_.update();
}

void BattleController::pass() {
    if (over_ || !showing_) return;
    over_ = true;
    const BattleRecord& record = BattleM::record();
    showing_ = nullptr;  // clears the field
    showing_ = std::make_unique<Showing>(record, Showing::Place{root(), field_, *getComponent<BattleUI>(root())},
                                         nullptr, nullptr);
    showing_->showEnd(record.lifeAtEnd);
    end(!record.waves.back().lost);
}

void BattleController::end(bool win) {
    over_ = true;
    showing_->recede();
    NotificationCenter::postEvent(BattleShown{win});
}

void BattleController::onExit() {
    showing_ = nullptr;
}
