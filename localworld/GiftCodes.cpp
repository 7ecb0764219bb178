// Codes that players trade for gifts, each once.

#include "db/DB.h"
#include "localworld/Activity.h"
#include "localworld/Handlers.h"
#include "localworld/Prizes.h"

#include <algorithm>
#include <cctype>

namespace localworld {

namespace {

constexpr const char* kUsed = "GiftCodes";  // the player's entry

struct GiftCode {
    const char* code;  // ten characters at most
    Rewards gifts;
    bool isOver = false;
};
const GiftCode kCodes[] = {
    {"WELCOME", {{Kind::Item, 1, 30001}}},
    {"STARLIGHT",
     {{Kind::Coin, 20000}, {Kind::Gold, 100}, {Kind::PhyStrength, 60}, {Kind::Item, 5, 20001}, {Kind::Souls, 10, 33}}},
    {"HARVEST", {{Kind::Coin, 10000}}, true},
};

std::string inCapitals(std::string text) {
    std::transform(text.begin(), text.end(), text.begin(), [](unsigned char letter) { return std::toupper(letter); });
    return text;
}

}  // namespace

ACTIVITY(Activity::GiftCode, giftCode) {
    return {};
}

ANSWER(msgid_P_ACTIVATION_CODE_REQ) {
    const std::string typed = inCapitals(request["ActCode"].text());
    const auto code =
        std::find_if(std::begin(kCodes), std::end(kCodes), [&](const GiftCode& known) { return known.code == typed; });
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
