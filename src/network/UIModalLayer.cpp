#include "network/UIModalLayer.h"

#include "base/Clock.h"
#include "dialogs/UISystemTips.h"
#include "engine/Layers.h"
#include "engine/Timers.h"
#include "engine/Touch.h"
#include "framework/SceneM.h"
#include "framework/Screen.h"
#include "framework/functions.h"
#include "network/CQVNetModule.h"
#include "network/NetController.h"
#include "network/WaitingBox.h"

namespace {

constexpr int kPriority = -201;  // touched before the dialog, which therefore can't be tapped while the game waits
constexpr int kLockPriority = -500;
constexpr int kDim = 125;
constexpr int kForced = -1;  // opens and closes the layer for no request in particular
constexpr double kLongestWait = 20, kReconnectPatience = 1;

/// Draws nothing while the communication spinner is there, which looks the same: the screen is dimmed only once.
class Cover : public TouchLayer {
public:
    Cover() : TouchLayer(kPriority, true) {}

protected:
    void visit(Renderer& renderer, const Paint& parent) override {
        if (!SceneM::isNetLayerOpen()) TouchLayer::visit(renderer, parent);
    }
};

struct State {
    Ref<TouchLayer> layer, lock;
    Ref<WaitingBox> box;
    bool open = false;
    int messageId = 0;  // of the request for which the layer was last opened
    Handle watchdog;    // closes a layer that was forgotten
    int dialog = 0;     // the last that this layer opened
    Handle attempt;     // waits whether the player's attempt to reconnect succeeds; ends when the layer closes
    Owner owner;
};

State& state() {
    static State one;
    return one;
}

/// Calls the function after so many seconds of the clock, because a fight changes the speed of timers. The function
/// closes the layer, and that ends the timer.
Handle after(double seconds, std::function<void()> function) {
    return timers::everyFrame(state().owner, [end = timing::now() + seconds, function = std::move(function)](double) {
        if (timing::now() >= end) function();
    });
}

void show(bool open) {
    state().open = open;
    state().layer->setVisible(open);
    state().watchdog.end();
    state().attempt.end();
}

void tryToReconnect() {
    UIModalLayer::ChangeState(true, kForced);
    if (NetController::Reconnect()) return UIModalLayer::ChangeState(false, kForced);
    state().attempt = after(kReconnectPatience, [] {
        UIModalLayer::ChangeState(false, kForced);
        UIModalLayer::ShowReconnectDlg();
    });
}

void disconnected(const Reply&) {
    SceneM::destroyNetLayer();
    UIModalLayer::ChangeState(false, kForced);
    SceneM::giveTouchesBack();
    if (NetController::isKicked() || NetController::above().isLogout()) return;
    if (!NetController::above().canResume()) return NetController::offerAnotherLogin("link_fail_retry");
    NetController::Reconnect();
    UIModalLayer::ShowReconnectDlg();
}

/// The server may have done what it was asked for, so nothing is sent again; the player starts from a safe place.
void startAfresh() {
    timers::setTimeScale(1);
    const NetController::RoomsAbove& above = NetController::above();
    if (SceneM::getCurSceneName() == "loginScene") return above.toRegisterTimeout();
    above.stopGuides();
    above.clearAllScene();
    NetController::RequestNewDataToServer();
    SceneM::run("mainScene");
}

void timedOut(const Reply&) {
    SceneM::destroyNetLayer();
    SceneM::giveTouchesBack();
    if (!NetController::isConnect()) return;
    if (NetController::isWaitReconnect()) {
        NetController::giveUpReconnect();
        return UIModalLayer::ShowReconnectDlg();
    }
    state().dialog = UISystemTips::SystemDlg(punctuated(getTips("net_time_out"), '!'), [](bool) { startAfresh(); });
}

}  // namespace

void UIModalLayer::init() {
    State& all = state();
    all.owner.endAll();
    if (all.layer) all.layer->remove();
    all.layer = SceneM::createGlobalNode().add<Cover>();
    all.layer->setName("UIModalLayer");
    all.layer->add<ColorLayer>(Color{0, 0, 0, 255}, kDim);
    all.box = all.layer->add<WaitingBox>();
    all.box->setPosition(Screen.cx, Screen.cy);
    if (all.lock) all.lock->remove();
    all.lock = SceneM::createGlobalNode().add<TouchLayer>(kLockPriority, true);
    Unlock();
    all.messageId = all.dialog = 0;
    show(false);
    NetController::registerMsg(
        all.owner, {{netProtocol::ESMID_DISCONNECT, disconnected}, {netProtocol::ESMID_SNDTIMEOUT, timedOut}});
}

void UIModalLayer::ChangeState(bool open, int messageId) {
    State& all = state();
    const bool awaited = messageId == all.messageId + 1;
    if (awaited) CloseDlg();  // it may tell of a time-out, and now the reply has come after all
    if (open == all.open) return;
    if (open) {
        touches::cancelOthers();  // a finger that is still down would end on what the layer covers
        all.messageId = messageId;
        all.box->showText();
        show(true);
        all.watchdog = after(kLongestWait, [] {
            ChangeState(false, kForced);
            SceneM::giveTouchesBack();
        });
    } else if (awaited || messageId == netProtocol::ESMID_SNDTIMEOUT || messageId == kForced) {
        show(false);
    }
}

void UIModalLayer::Lock() {
    state().lock->setVisible(true);
}
void UIModalLayer::Unlock() {
    state().lock->setVisible(false);
}

void UIModalLayer::CloseDlg() {
    UISystemTips::closeDlg(state().dialog);
}

void UIModalLayer::ShowReconnectDlg() {
    state().dialog = UISystemTips::SystemDlg(punctuated(getTips("net_break_islink"), '?'),
                                             [](bool again) {
                                                 ChangeState(false, kForced);
                                                 again ? tryToReconnect() : NetController::above().exit();
                                             },
                                             {.buttons = UISystemTips::OkCancel});
}

void UIModalLayer::ReconnectFailed() {
    if (!state().attempt.running() && !UISystemTips::isDlgOpen(state().dialog)) ShowReconnectDlg();
}
