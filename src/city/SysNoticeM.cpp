#include "city/SysNoticeM.h"

#include "messages/MsgID.h"
#include "network/NetController.h"

namespace {

constexpr int kPlaces = 4;

Value notice;  // it outlives the log-in, until the next one comes
bool isAwaited = false;
Owner started;

/// Keeps the first notice of a log-in, also one that was refused. True when it was the first.
bool keep(const Reply& news) {
    if (!std::exchange(isAwaited, false)) return false;
    notice = news["NoticeInfo"];
    return true;
}

void onNotice(const Reply& news) {
    if (keep(news)) NetController::tell(news);
}
void onRefused(const Reply& news) {
    if (keep(news)) NetController::refused(news);
}

const NetController::Handlers kHandlers{{msgid_P_NOTICE_NTF, onNotice, onRefused}};

}  // namespace

void SysNoticeM::init() {
    isAwaited = true;
    NetController::registerMsg(started, kHandlers);
}

void SysNoticeM::cleanup() {
    started.endAll();
}

std::string SysNoticeM::getNoticeTitle() {
    return notice["NoticeTitle"].text();
}
std::string SysNoticeM::getNoticeDesc() {
    return notice["NoticeContent"].text();
}
int SysNoticeM::getNoticeFlag() {
    return notice["FileFlag"].integer();
}

int SysNoticeM::getAmount() {
    int amount = 0;
    for (int place = 1; place <= kPlaces; ++place) amount += getParamsByIndex(place).has_value();
    return amount;
}

std::optional<RewardEntry> SysNoticeM::getParamsByIndex(int place) {
    const std::string key = fmt::format("EncResID{}", place);
    if (place < 1 || place > kPlaces || !notice.has(key)) return {};
    return RewardEntry{.kind = notice[key].integer(),
                       .count = notice[key + "Param1"].integer(),
                       .id = notice[key + "Param2"].integer()};
}
