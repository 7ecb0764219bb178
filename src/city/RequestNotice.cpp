#include "city/RequestNotice.h"

#include "config/ChannelConfig.h"
#include "config/GlobalConfig.h"
#include "framework/SceneM.h"
#include "login/LoginRequestM.h"
#include "login/UserCenterRequest.h"
#include "uikit/UINoticeController.h"

namespace {

constexpr double kLongest = 10;  // seconds; whoever waits for the board then goes on without it
constexpr Opening kOverTheCity{.touch = true, .priority = -100, .z = 5000};

}  // namespace

void RequestNotice::onAwake() {
    if (!LoginRequestM::isOnesNotice()) return goOn();
    LoginRequestM::setOnesNotice(false);
    ask();
}

void RequestNotice::ask() {
    const Value appId = config::APP_ID, account = LoginRequestM::getCountId(), channel = config::CHANNEL_ID;
    const Value fields{
        {"appId", appId},
        {"accountId", account},
        {"serverId", LoginRequestM::getServerId()},
        {"channelId", channel},
        {"sign", UserCenterRequest::sign({{"accountId", account}, {"channelId", channel}, {"appId", appId}})}};
    SceneM::createNetLayer();
    asking_ = true;
    UserCenterRequest::send(
        config::NOTICE_URL, fields, *this,
        [this](const UserCenterRequest::Answer& answer) {
            answered();
            if (!answer.ok() || (*answer.reply)["flag"].integer() != 1) return goOn();
            SceneM::close<UINoticeController>();
            SceneM::openAt<UINoticeController>(kOverTheCity, *answer.reply, [this] { goOn(); });
        },
        kLongest);
}

void RequestNotice::onExit() {
    answered();
}

void RequestNotice::answered() {
    if (std::exchange(asking_, false)) SceneM::destroyNetLayer();
}

void RequestNotice::goOn() {
    if (auto func = std::exchange(func_, nullptr)) func();
}
