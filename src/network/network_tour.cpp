#include "config/GlobalConfig.h"
#include "dialogs/UISystemTips.h"
#include "engine/Stage.h"
#include "engine/Tour.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "network/UIModalLayer.h"

WALK(network) {
    config::LANGUAGE = language;
    auto scene = std::make_unique<Scene>();
    scene->add<ColorLayer>(Color{92, 140, 196}, Color{38, 52, 96}, Vec2{0, -1});
    stage::replace(std::move(scene));
    UIModalLayer::init();
    UISystemTips::init();
    NetController::init();

    UISystemTips::SystemTips("buy_successful");
    UISystemTips::addTips(getTips("have_new_item"), ccs::qualityColor(4));
    UISystemTips::SystemTips(errcode::phy_full);
    hand::wait(0.5);
    picture("tips");
    hand::wait(4);

    UISystemTips::SystemDlg(errcode::relogin_need);
    hand::wait(0.2);
    picture("dialog");
    hand::tap("SystemDlg/OkBtn");

    UISystemTips::SystemDlg(errcode::version_too_old, {},
                            {.buttons = UISystemTips::OkCancel, .title = getTips("for_tips")});
    hand::wait(0.2);
    picture("dialog-title");
    hand::tap("SystemDlg/CancelBtn");

    UIModalLayer::ShowReconnectDlg();
    hand::wait(0.2);
    picture("reconnect");

    UISystemTips::ChangeDlgState(false);
    UIModalLayer::ChangeState(true, msgid_P_OPENBAG_REQ);
    hand::wait(0.5);
    picture("waiting");
    UIModalLayer::ChangeState(false, msgid_P_OPENBAG_ACK);

    SceneM::createNetLayer();
    hand::wait(0.5);
    picture("spinner");
    SceneM::destroyNetLayer();
}
