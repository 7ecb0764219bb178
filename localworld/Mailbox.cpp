// The player reads his letters, and takes what lies in them.

#include "localworld/Handlers.h"
#include "localworld/Mail.h"
#include "localworld/Prizes.h"

#include <algorithm>

namespace localworld {

namespace {

auto findMail(Value::List& mails, const Value& number) {
    return std::ranges::find_if(mails, [&](const Value& mail) { return mail["Idx"] == number; });
}

}  // namespace

ANSWER(msgid_P_OPMAILTAB_REQ) {
    const Value& mails = player["MailLst"];
    return {{"MailNum", mails.size()}, {"MailLst", mails.isList() ? mails : Value::list()}};
}

ANSWER(msgid_P_MAIL_READ_REQ) {
    Value::List mails = player["MailLst"].items();
    const auto mail = findMail(mails, request["Idx"]);
    if (mail == mails.end()) return refusal(errcode::mail_not_exist);
    mail->set("ReadFlag", 1);
    player.set("MailLst", Value(std::move(mails)));
    tellOfMail(player);
    return {};
}

/// A letter goes when its content is taken.
ANSWER(msgid_P_GETMAILFILE_REQ) {
    Value::List mails = player["MailLst"].items();
    const auto mail = findMail(mails, request["Idx"]);
    if (mail == mails.end()) return refusal(errcode::mail_not_exist);
    const Granted granted = grant(player, prizesIn(*mail));
    mails.erase(mail);
    player.set("MailLst", Value(std::move(mails)));
    deliverMail(player);
    return {
        {"EncNum", granted.EncInfo.size()},   {"EncInfo", granted.EncInfo}, {"HeroPopNum", granted.HeroPopInfo.size()},
        {"HeroPopInfo", granted.HeroPopInfo}, {"CurCoin", player["Coin"]},  {"CurGold", player["Gold"]}};
}

}  // namespace localworld
