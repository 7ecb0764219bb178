#include "social/EmailM.h"

#include "base/Text.h"
#include "menu/GameM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/EncourageM.h"
#include "social/Friend.h"

#include <algorithm>

namespace {

constexpr int kSlots = 6;

struct State {
    std::vector<MailRecord> mails;
};
State state;
Owner started;

MailRecord mailOf(const Value& mail) {
    MailRecord record{.Idx = mail["Idx"].integer(),
                      .MailType = mail["MailType"].integer(),
                      .ReadFlag = mail["ReadFlag"].integer(),
                      .MailTitle = oneLine(mail["MailTitle"].text()),
                      .FromDspName = oneLine(mail["FromDspName"].text()),
                      .SendTime = oneLine(mail["SendTime"].text()),
                      .MailContent = mail["MailContent"].text(),
                      .hasFile = mail["FileFlag"].integer() == 1,
                      .rewards = {}};
    for (int slot = 1; slot <= kSlots; ++slot) {
        const std::string name = "EncResID" + std::to_string(slot);
        const int kind = mail[name].integer(), id = mail[name + "Param2"].integer();
        if (kind != 0)
            record.rewards.push_back(
                {.kind = rewardKind(kind, id), .count = mail[name + "Param1"].integer(), .id = id});
    }
    return record;
}

auto find(int idx) {
    return std::ranges::find(state.mails, idx, &MailRecord::Idx);
}

void onOpened(const Reply& reply) {
    state.mails.clear();
    for (const Value& mail : entriesOf(reply.data, "MailLst", "MailNum")) state.mails.push_back(mailOf(mail));
    NetController::tell(reply);
}

void onTaken(const Reply& reply) {
    EncourageM::createEncourage(reply["EncInfo"]);
    NetController::tell(reply);
}

const NetController::Handlers kHandlers{{msgid_P_OPMAILTAB_ACK, onOpened},
                                        {msgid_P_MAIL_READ_ACK, NetController::tell},
                                        {msgid_P_GETMAILFILE_ACK, onTaken}};

}  // namespace

void EmailM::init() {
    state = {};
    NetController::registerMsg(started, kHandlers);
}

void EmailM::cleanup() {
    started.endAll();
}

std::vector<MailRecord> EmailM::getMails(Page page) {
    std::vector<MailRecord> shown;
    for (const int read : {0, 1})
        for (const MailRecord& mail : state.mails)
            if (mail.ReadFlag == read && (!GameM::isGivePhy() || mail.MailType == page)) shown.push_back(mail);
    return shown;
}

const MailRecord* EmailM::getMail(int idx) {
    const auto found = find(idx);
    return found == state.mails.end() ? nullptr : &*found;
}

bool EmailM::checkFriList() {
    return GameM::isGivePhy() &&
           std::ranges::any_of(state.mails, [](auto& mail) { return mail.MailType == Friends && mail.ReadFlag == 0; });
}

void EmailM::setReadEmail(int idx) {
    if (const auto found = find(idx); found != state.mails.end()) found->ReadFlag = 1;
}

void EmailM::delByid(int idx) {
    if (const auto found = find(idx); found != state.mails.end()) state.mails.erase(found);
}
