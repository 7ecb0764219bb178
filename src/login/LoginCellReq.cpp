#include "login/LoginCellReq.h"

#include "base/Log.h"
#include "dialogs/UISystemTips.h"
#include "framework/functions.h"
#include "login/LoginRequestM.h"
#include "login/UserCenterRequest.h"
#include "network/NetController.h"
#include "network/UIModalLayer.h"
#include "player/game.h"

namespace {

// The waiting layer opens with this number during the pause before the log-in begins again.
constexpr int kRetryWait = 2014;

struct Refusal {
    int result;
    const char* text;  // nullptr when another screen tells the player
};
constexpr Refusal kRefusals[] = {
    {0, "parameter_not_enough"},
    {-1, "system_error"},
    {-2, "param_validation_fails"},
    {-3, "signature_verification_not_pass"},
    {-4, "repeat_the_password"},
    {-5, "user_already_exists"},
    {-6, "user_disabled"},
    {-7, nullptr},
    {-8, nullptr},
    {-9, "operation_timed_out"},
    {-10, "channel_validation_fails"},
    {-11, "user_error"},
    {-12, "channel_configuration_error"},
    {-13, "当前游客帐号不存在"},
    {-14, "帐号已经绑定过"},
};

void tellRefusal(const Value& reply, const std::string& name) {
    const Value& result = reply["result"];
    for (const Refusal& refusal : kRefusals) {
        if (!result.isNumber() || result.integer() != refusal.result) continue;
        if (refusal.text) UISystemTips::SystemDlg(refusal.text);
        return;
    }
    UISystemTips::SystemDlg("用户中心%s数据请求失败，当前的错误码：%d", {}, {.arguments = {name, result.integer()}});
}

std::string transferError(int error) {
    switch (error) {
        case 7:
            return punctuated(getTips("link_fail_retry"), '?');
        case 12:
            return punctuated(getTips("link_time_out_retry"), '?');
        case 28:
            return punctuated(getTips("operation_time_out"), '?');
        default:
            return getTips("login_error_retry", {error});
    }
}

void retry() {
    UIModalLayer::ChangeState(true, kRetryWait);
    performWithDelay(
        [] {
            UIModalLayer::ChangeState(false, kRetryWait + 1);
            LoginRequestM::toBreakLineReconnection();
        },
        0.1);
}

}  // namespace

void LoginCellReq::request(const Value& fields, const std::string& url, const std::string& name, Owner& owner,
                           Callbacks callbacks) {
    echoInfo("{}: {} {}", name, url, UserCenterRequest::forLog(fields));
    UserCenterRequest::send(url, fields, owner, [name, callbacks](const UserCenterRequest::Answer& answer) {
        if (answer.error != 0) {
            echoInfo("{}: transfer error {}", name, answer.error);
            askToRetry(transferError(answer.error));
            return callbacks.netFail();
        }
        if (!answer.reply) {
            echoInfo("{}: the reply is no JSON", name);
            return callbacks.jsonFail();
        }
        echoInfo("{}: {}", name, UserCenterRequest::forLog(*answer.reply));
        if (answer.ok()) return callbacks.success(*answer.reply);
        tellRefusal(*answer.reply, name);
        callbacks.fbFail(*answer.reply);
    });
}

void LoginCellReq::serverRequest(int messageId, const Value& fields, const std::string& name) {
    echoInfo("{}", name);
    NetController::sendMsg(messageId, fields);
}

void LoginCellReq::askToRetry(const std::string& text) {
    UISystemTips::SystemDlg(text, [](bool again) { again ? retry() : game::exit(); },
                            {.buttons = UISystemTips::OkCancel});
}
