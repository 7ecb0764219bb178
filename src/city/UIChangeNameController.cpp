#include "city/UIChangeNameController.h"

#include "base/Text.h"
#include "db/DB.h"
#include "dialogs/UISystemTips.h"
#include "engine/EditBox.h"
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "network/ResumedEvent.h"
#include "player/PlayerM.h"
#include "uikit/PopWinM.h"

namespace {

constexpr float kGap = 7;  // between the words of the price

int price() {
    return DB::getTable("commonprop")[1]["ChgNameCost"].integer();
}

}  // namespace

void UIChangeNameController::onEnter() {
    get<EditBox>("NameBox").setPlaceholder(PlayerM::getName());
    showPrice();
    onTap(
        "Behind", [this] { close(); }, "");
    onTap("CloseBtn", [this] { close(); });
    onTap("ConfirmBtn", [this] { confirm(); });
    on(
        msgid_P_SET_DSPNAME_ACK,
        [this](const Reply& reply) {
            PlayerM::takeNameAnswer(reply);
            close();
        },
        [this](const Reply& reply) {
            PlayerM::takeNameAnswer(reply);
            asked_.clear();
            PopWinM::JudgeMoneyFor(reply.errCode(), getTips("change_name"));
        });
    listen<ResumedEvent>([this] {
        if (!asked_.empty()) PlayerM::askForName(asked_, price());
    });
}

void UIChangeNameController::showPrice() {
    Node& place = get("Price");
    const TextStyle ink = ccs::plain(20, ccs::COLOR_G_BROWNNESS), blue = ccs::plain(20, {27, 88, 180});
    std::unique_ptr<Node> parts[] = {
        std::make_unique<Label>(getTips("cost"), ink), std::make_unique<Sprite>(res::picture("home_gem")),
        std::make_unique<Label>(std::to_string(price()), blue), std::make_unique<Label>(getTips("can_change"), ink)};
    float width = -kGap;
    for (auto& part : parts) width += part->size().width + kGap;
    float x = (place.size().width - width) / 2;
    for (auto& part : parts) {
        part->setAnchor(0, 0.5f);
        part->setPosition(x, place.size().height / 2);
        x += part->size().width + kGap;
        place.attach(std::move(part));
    }
}

void UIChangeNameController::confirm() {
    const std::string name = get<EditBox>("NameBox").text();
    if (name.empty()) return UISystemTips::SystemTips("namenochange");
    if (name == PlayerM::getName()) return UISystemTips::addTips(punctuated(getTips("input_new_name"), '!'));
    if (textUnits(name) > PlayerM::kLongestName)
        return UISystemTips::addTips(
            joined(getTips("name_too_long"), ',',
                   getTips("donot_exceed_text", {PlayerM::kLongestName / 2, PlayerM::kLongestName})));
    if (name == " ") return UISystemTips::SystemTips("invalid_character");
    asked_ = name;
    PlayerM::askForName(name, price());
}
