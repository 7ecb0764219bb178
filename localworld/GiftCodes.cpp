// Codes that players trade for gifts, each once.

#include "base/Text.h"
#include "db/DB.h"
#include "localworld/Activity.h"
#include "localworld/Handlers.h"
#include "localworld/Mail.h"
#include "localworld/People.h"
#include "localworld/Prizes.h"

#include <algorithm>

namespace localworld {

namespace {

constexpr const char* kUsed = "GiftCodes";  // the player's entry

struct GiftCode {
    const char* code;  // ten characters at most
    Rewards gifts;
    bool isOver = false;
};
const GiftCode kCodes[] = {
    {"WELCOME", {{Kind::Item, 10, 20001}, {Kind::Coin, 10000}, {Kind::PhyStrength, 60}}},
    {"STARLIGHT",
     {{Kind::Coin, 20000}, {Kind::Gold, 100}, {Kind::PhyStrength, 60}, {Kind::Item, 5, 20001}, {Kind::Souls, 10, 33}}},
    {"HARVEST", {{Kind::Coin, 10000}}, true},
};

/// Tells somebody of a code once his team has that level.
struct CodeLetter {
    int level;
    Words title, content, from;
};
const CodeLetter kLetters[] = {
    {3,
     {"一份礼物在等你", "A present is waiting"},
     {"集市上有一份写着你名字的礼物。\n打开“活动”，在“礼包码”一页输入：WELCOME",
      "There is a present with your name on it at the fair.\nOpen Events, choose Gift Code, and type: WELCOME"},
     {"集市总管", "The Fair"}},
    {12,
     {"星星里的字", "A word in a star"},
     {"我接住了一颗星星，里面写着一个词：STARLIGHT\n把它输入“活动”里的“礼包码”，看看会发生什么。",
      "I caught a star, and there was a word in it: STARLIGHT\nType it at the fair, under Events and Gift Code. Do "
      "tell me what happens."},
     {"观星者", "A star gazer"}},
};

}  // namespace

AFTERWARDS(writeOfCodes) {
    constexpr const char* kTold = "CodesTold";
    const auto next = static_cast<std::size_t>(player[kTold].integer());
    if (!request.world.isLively || next >= std::size(kLetters) || player["Level"].integer() < kLetters[next].level)
        return;
    const CodeLetter& letter = kLetters[next];
    player.set(kTold, next + 1);
    sendMail(player, {.title = said(request.world, letter.title),
                      .content = said(request.world, letter.content),
                      .from = said(request.world, letter.from)});
}

ACTIVITY(Activity::GiftCode, giftCode) {
    return {};
}

ANSWER(msgid_P_ACTIVATION_CODE_REQ) {
    const std::string typed = upper(trim(request["ActCode"].text()));
    const auto code = std::ranges::find(kCodes, typed, &GiftCode::code);
    if (code == std::end(kCodes)) return refusal(errcode::act_code_not_exist);
    if (code->isOver) return refusal(errcode::act_code_out_time);
    if (player[kUsed].has(typed)) return refusal(errcode::act_code_already_use);
    player.set(kUsed, Value(player[kUsed]).set(typed, true));
    Value gifts = Value::list();
    for (const Reward& gift : code->gifts)
        gifts.push({{"ID", gift.kind}, {"Param1", gift.amount}, {"Param2", gift.id}});
    grant(player, code->gifts);
    tellTotals(player);
    return {{"EncNum", gifts.size()}, {"EncLst", gifts}};
}

}  // namespace localworld
