#include "dialogs/UISystemTips.h"

#include "base/Log.h"
#include "dialogs/MessageBox.h"
#include "dialogs/TipStack.h"
#include "framework/NotificationCenter.h"
#include "framework/SceneM.h"
#include "framework/functions.h"

namespace {

struct State {
    Ref<TipStack> tips;
    Ref<MessageBox> box;
    Owner owner;
};

State& state() {
    static State one;
    return one;
}

}  // namespace

void UISystemTips::init() {
    State& all = state();
    all.owner.endAll();
    if (all.tips) all.tips->remove();
    if (all.box) all.box->remove();
    all.tips = SceneM::createGlobalNode().add<TipStack>();
    all.box = SceneM::createGlobalNode().add<MessageBox>();
    NotificationCenter::listen<LeavingScene>(all.owner, [] {
        state().tips->settle();  // a change of scene stops all movements
        ChangeDlgState(false);
    });
}

void UISystemTips::SystemTips(const Value& text, const std::vector<Value>& arguments) {
    if (!text.isNothing()) return addTips(getTips(text, arguments));
    echoError("a tip without a text");
    NotificationCenter::postEvent(TipWithoutText{});
}

void UISystemTips::addTips(std::string text, Color color) {
    state().tips->add(std::move(text), color);
    NotificationCenter::postEvent(TipShown{});
}

void UISystemTips::addTips2(const RisingTip& tip) {
    state().tips->rise(tip);
}
void UISystemTips::dropTips2() {
    state().tips->dropRising();
}

int UISystemTips::SystemDlg(const Value& text, std::function<void(bool)> answer, Dialog dialog) {
    return state().box->ask(getTips(text, dialog.arguments), std::move(answer), dialog);
}

void UISystemTips::ChangeDlgState(bool open) {
    open ? state().box->openAgain() : state().box->close();
}

void UISystemTips::closeDlg(int number) {
    if (isDlgOpen(number)) state().box->close();
}

bool UISystemTips::isDlgOpen(int number) {
    return number > 0 && state().box->number() == number && state().box->visible();
}
