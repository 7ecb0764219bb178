#include "localworld/Mail.h"

#include "base/Clock.h"
#include "messages/Constants.h"
#include "messages/MsgID.h"

#include <fmt/format.h>

#include <algorithm>

namespace localworld {

namespace {

constexpr int kMailButton = 1, kShow = 0, kHide = 1;  // of the red dots
constexpr const char* kWaiting = "WaitingMail";       // the player's entry: letters without room, the oldest first

std::string now() {
    const timing::Date date = timing::date();
    return fmt::format("{}-{:02}-{:02} {:02}:{:02}", date.year, date.month, date.day, date.hour, date.minute);
}

/// Lets the oldest letter without a prize go when the mailbox is full. Gives false when there is none.
bool makeRoom(Value::List& mails) {
    if (mails.size() < G_DEF::MAX_MAIL_NUM) return true;
    const auto oldest =
        std::find_if(mails.rbegin(), mails.rend(), [](const Value& mail) { return mail["FileFlag"].integer() == 0; });
    if (oldest == mails.rend()) return false;
    mails.erase(std::next(oldest).base());
    return true;
}

}  // namespace

void sendMail(Player& player, const Letter& letter) {
    Value mail{{"Idx", player.add("LastMail", 1)},
               {"MailType", letter.fromFriend ? 1 : 0},
               {"ReadFlag", 0},
               {"MailTitle", letter.title},
               {"FromDspName", letter.from},
               {"SendTime", now()},
               {"MailContent", letter.content},
               {"FileFlag", letter.rewards.empty() ? 0 : 1}};
    for (std::size_t i = 0; i < letter.rewards.size() && i < G_DEF::MAX_MAIL_ENC_NUM; ++i) {
        const std::string slot = "EncResID" + std::to_string(i + 1);
        mail.set(slot, static_cast<int>(letter.rewards[i].kind));
        mail.set(slot + "Param1", letter.rewards[i].amount);
        mail.set(slot + "Param2", letter.rewards[i].id);
    }
    player.set(kWaiting, Value(player[kWaiting]).push(std::move(mail)));
    deliverMail(player);
}

void deliverMail(Player& player) {
    if (player[kWaiting].empty()) return;
    Value::List waiting = player[kWaiting].items(), mails = player["MailLst"].items();
    while (!waiting.empty() && makeRoom(mails)) {
        mails.insert(mails.begin(), waiting.front());
        waiting.erase(waiting.begin());
    }
    player.set(kWaiting, waiting.empty() ? Value() : Value(std::move(waiting)));
    player.set("MailLst", Value(std::move(mails)));
    tellOfMail(player);
}

void tellOfMail(Player& player) {
    const Value::List& mails = player["MailLst"].items();
    const bool unread = std::ranges::any_of(mails, [](auto& mail) { return mail["ReadFlag"] == Value(0); });
    player.tell(msgid_P_GS_TIP_NTF, {{"ErrCode", 0}, {"TypeVec", kMailButton}, {"ShowFlag", unread ? kShow : kHide}});
}

}  // namespace localworld
