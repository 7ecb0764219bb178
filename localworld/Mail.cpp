#include "localworld/Mail.h"

#include "base/Clock.h"
#include "messages/Constants.h"
#include "messages/MsgID.h"

#include <fmt/format.h>

#include <algorithm>

namespace localworld {

namespace {

constexpr int kMailButton = 1, kShow = 0, kHide = 1;  // of the red dots

std::string now() {
    const timing::Date date = timing::date();
    return fmt::format("{}-{:02}-{:02} {:02}:{:02}", date.year, date.month, date.day, date.hour, date.minute);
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
    Value::List all = player["MailLst"].items();
    all.insert(all.begin(), std::move(mail));
    if (all.size() > G_DEF::MAX_MAIL_NUM) all.resize(G_DEF::MAX_MAIL_NUM);
    player.set("MailLst", Value(std::move(all)));
    tellOfMail(player);
}

void tellOfMail(Player& player) {
    const Value::List& mails = player["MailLst"].items();
    const bool unread = std::any_of(mails.begin(), mails.end(), [](auto& mail) { return mail["ReadFlag"] == Value(0); });
    player.tell(msgid_P_GS_TIP_NTF,
                {{"ErrCode", 0}, {"TypeVec", kMailButton}, {"ShowFlag", unread ? kShow : kHide}});
}

}  // namespace localworld
