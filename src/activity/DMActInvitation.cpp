#include "activity/DMActInvitation.h"

#include "activity/ActivityMainController.h"
#include "base/Text.h"
#include "config/GlobalConfig.h"
#include "framework/NotificationCenter.h"
#include "login/LoginRequestM.h"
#include "login/UserCenterRequest.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"

#include <algorithm>
#include <tuple>

namespace {

struct State {
    std::vector<Task> tasks;
    std::string code;
    std::vector<InvitedPlayer> invited;
};
State state;
Owner started;

void onTasks(const Reply& reply) {
    state.tasks.clear();
    for (const Value& record : entriesOf(reply.data, "TaskInfo", "TaskNum")) {
        Task task = Task::read(record);
        const bool isShown = task.TState == Task::Accepted || task.TState == Task::Finished;
        if (isShown && !task.db.isNothing()) state.tasks.push_back(std::move(task));
    }
    const auto place = [](const Task& task) {
        return std::tuple(task.TState == Task::Finished ? 0 : 1, task.TLineID, task.TIdx);
    };
    std::ranges::sort(state.tasks, {}, place);
    NetController::tell(reply);
}

void onCode(const Reply& reply) {
    state.code = oneLine(reply["InvitationCode"].text());
    NetController::tell(reply);
}

void onAccepted(const Reply& reply) {
    ActivityMainController::showInvitationName(reply["PlayerName"].text());
}

const NetController::Handlers kHandlers{{msgid_P_OPINVITATIONTASK_ACK, onTasks},
                                        {msgid_P_OPACTIVITYINVITATIONCODE_ACK, onCode},
                                        {msgid_P_INPUTINVITATIONCODE_ACK, onAccepted},
                                        // The user centre tells who was invited, and not the game server.
                                        {msgid_P_OPINVITATIONPLAYERLIST_ACK, NetController::tell}};

void loadInvitation(const Value& list) {
    state.invited.clear();
    for (const Value& one : list.items())
        state.invited.push_back({.dspName = oneLine(one["dspName"].text()),
                                 .channelName = oneLine(one["channelName"].text()),
                                 .serverName = oneLine(one["serverName"].text()),
                                 .level = one["level"].integer(),
                                 .vipLevel = one["vipLevel"].integer(),
                                 .mhero = one["mhero"].integer()});
    NotificationCenter::postEvent(OpenInvitaionedList{});
}

}  // namespace

void DMActInvitation::init() {
    state = {};
    NetController::registerMsg(started, kHandlers);
}

void DMActInvitation::cleanup() {
    started.endAll();
}

void DMActInvitation::requestTasks() {
    NetController::sendMsg(msgid_P_OPINVITATIONTASK_REQ);
}

void DMActInvitation::requestCode() {
    NetController::sendMsg(msgid_P_OPACTIVITYINVITATIONCODE_REQ, {{"Ext", 0}, {"CliType", config::PLATFORM_ID}});
}

void DMActInvitation::sendCode(const std::string& code) {
    NetController::sendMsg(msgid_P_INPUTINVITATIONCODE_REQ, {{"InvitationCode", code}});
}

Handle DMActInvitation::requestInvited(Owner& asks) {
    const Value server = LoginRequestM::getServerId(), player = Value(PlayerM::getPlayerId()).whole(),
                account = LoginRequestM::getCountId(), app = config::APP_ID;
    const std::string sign =
        UserCenterRequest::sign({{"serverId", server}, {"playerId", player}, {"accountId", account}, {"appId", app}});
    return UserCenterRequest::send(
        config::INVITATIONLIST_URL,
        {{"appId", app}, {"playerId", player}, {"accountId", account}, {"serverId", server}, {"sign", sign}}, asks,
        [](const UserCenterRequest::Answer& answer) {
            if (answer.reply) loadInvitation((*answer.reply)["invList"]);
        });
}

const std::vector<Task>& DMActInvitation::getTasks() {
    return state.tasks;
}

void DMActInvitation::setClaimed(int line, int idx) {
    for (Task& task : state.tasks)
        if (task.TLineID == line && task.TIdx == idx) task.TState = Task::Claimed;
}

bool DMActInvitation::getInvitationTip() {
    return std::ranges::any_of(state.tasks, [](const Task& task) { return task.TState == Task::Finished; });
}

const std::string& DMActInvitation::getCode() {
    return state.code;
}

const std::vector<InvitedPlayer>& DMActInvitation::getInvited() {
    return state.invited;
}
