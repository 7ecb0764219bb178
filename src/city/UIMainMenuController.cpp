#include "city/UIMainMenuController.h"

#include "engine/Preferences.h"
#include "login/LoginRequestM.h"
#include "menu/GameGuideM.h"
#include "menu/GameM.h"
#include "menu/MenuM.h"
#include "menu/TaskM.h"
#include "menu/TriggerGuideM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "uikit/MarkM.h"

namespace {

constexpr double kTime = 0.3;  // seconds for every movement
constexpr const char* kColumn[] = {MenuM::eMenu_Task, MenuM::eMenu_Bag, MenuM::eMenu_Emb, MenuM::eMenu_Role,
                                   MenuM::eMenu_Soc};  // from below
constexpr float kLowest = 84, kHighest = 504;          // how far the first and the last one stand over the corner
constexpr float kApart = (kHighest - kLowest) / (std::size(kColumn) - 1);
constexpr const char* kFriends = "UIFriend";            // the screen on which messages are read
constexpr const char* kUnreadMessages = "SIGN_FRIEND";  // a preference

void askForGear() {
    NetController::sendMsg(msgid_P_TODRESS_PROMPT_REQ, Value::object({{"Ext", 0}}), false);
}

}  // namespace

void UIMainMenuController::onAwake() {
    get("MaskPanel").onTouch(*this, [this](const Touch& touch) {
        if (touch.began() && !guided_) changeMenu();
    });
    onTap("ImageView_Menu", [this] { onMenuButton(); });
    for (const std::string name : kColumn) onTap(name, [this, name] { onEntry(name); });
}

void UIMainMenuController::onEnter() {
    const auto showGear = [this](const Value& reply) {
        showPrompt(MenuM::eMenu_Role, reply["IsPrompt"].integer() == 1);
    };
    listen(msgid_P_TODRESS_PROMPT_ACK, showGear);
    listen(msgid_P_TODRESS_PROMPT_NTF, showGear);
    listen<UpdateTaskTip>([this] { showPrompt(MenuM::eMenu_Task, TaskM::getTaskTip()); });
    listen<OnTipNtfEmbattle>([this](const OnTipNtfEmbattle& news) { showPrompt(MenuM::eMenu_Emb, news.show); });
    listen<UpdateMainTip>([this] { refreshMenuTip(); });
    listen<CloseallTip>([this] { showPrompt(MenuM::eMenu_Emb, false); });
    listen(msgid_P_PRIV_MSG_NTF, [this] {
        if (!SceneM::isOpen(kFriends)) tellOfMessages();
    });
    listen(msgid_P_GET_OFLMSG_LST_ACK, [this](const Value& reply) {
        if (reply["PlayerNum"].integer() > 0 && !SceneM::isOpen(kFriends)) tellOfMessages();
    });
    // The journey's map has a menu of its own, which may have led the player to his friends.
    listen<Menu>([this](const Menu& chosen) {
        if (chosen.name != MenuM::eMenu_Soc) return;
        preferences::set(kUnreadMessages, false);
        showPrompt(chosen.name, false);
    });
    listen<ExitGUI>([] { askForGear(); });
    listen<GuideEnded>([this] { guided_ = false; });
    listen<FuncGuideTask>([](const FuncGuideTask& due) { NotificationCenter::postEvent(TgCreateGuide{due.step}); });
    showPrompt(MenuM::eMenu_Soc, preferences::boolean(kUnreadMessages));
    askForGear();
    refreshMenuTip();
}

void UIMainMenuController::onMenuButton() {
    if (!guided_) guided_ = GameGuideM::stepUpdate("Menu");
    changeMenu();
    touches::dropSecondTap();  // it would undo the first one
}

void UIMainMenuController::onEntry(const std::string& name) {
    if (std::exchange(guided_, false)) GameGuideM::stepUpdate("Formation");
    changeMenu();
    NotificationCenter::postEvent(Menu{name});
}

void UIMainMenuController::changeMenu() {
    open_ = !open_;
    get("Runner").stopActions();
    get("Runner").run(rotateTo(kTime, open_ ? 90 : 0));
    get("MaskPanel").setVisible(open_);
    get("MaskPanel").setTouchable(open_);
    const Vec2 corner = get("Menu").position();
    float above = kLowest;
    for (const char* name : kColumn) {
        Node& entry = get(name);
        entry.stopActions();
        entry.setTouchable(open_);
        if (open_) entry.setVisible(true);
        const Vec2 place = open_ ? corner + Vec2{-3, above} : corner;
        entry.run(sequence({moveTo(kTime, place), call([&entry, open = open_] { entry.setVisible(open); })}));
        above += kApart;
    }
    UpdateMenuRightExclamation();
}

void UIMainMenuController::refreshMenuTip() {
    showPrompt(MenuM::eMenu_Task, TaskM::getTaskTip());
    showPrompt(MenuM::eMenu_Emb, GameM::getIsTipsInfo(GameM::Embattle));
}

void UIMainMenuController::tellOfMessages() {
    preferences::set(kUnreadMessages, true);
    showPrompt(MenuM::eMenu_Soc, true);
}

void UIMainMenuController::showPrompt(const std::string& name, bool shown) {
    shown ? MarkM::addExclamation(get(name)) : MarkM::clearExclamation(get(name));
    UpdateMenuRightExclamation();
}

void UIMainMenuController::UpdateMenuRightExclamation() {
    const bool any =
        std::ranges::any_of(kColumn, [this](const char* name) { return MarkM::hasShowExclamation(get(name)); });
    Node& button = get("ImageView_Menu");
    any && !open_ ? MarkM::addExclamation(button) : MarkM::clearExclamation(button);
}
