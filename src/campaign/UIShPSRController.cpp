#include "campaign/UIShPSRController.h"

#include "base/Text.h"
#include "campaign/JourneyM.h"
#include "engine/Button.h"
#include "engine/RichText.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "uikit/UICommModule.h"

namespace {

constexpr const char* kChests[] = {"wooden", "silver", "gold"};
constexpr float kFirstX = 42, kApart = 120;

}  // namespace

void UIShPSRController::onAwake() {
    const auto prize = JourneyM::getBoxDBByMap(chapter_, chest_);
    if (!prize) return close();
    get<RichText>("Condition")
        .text(trim(getTips("achieve")) + " ", ccs::plain(20, ccs::kInk))
        .text(std::to_string(prize->passStar), ccs::plain(20, ccs::kInk))
        .picture(res::common("comm_stars"), 0.62f)
        .text(" " + trim(getTips("can_receive")), ccs::plain(20, ccs::kInk));
    showContent(prize->content);
    showState();
    onBack("btnGoBack", [this] { close(); });
    onTap(
        "btnReceive", [this] { JourneyM::receiveBox(chapter_, chest_); }, "SFX_003");
    listen<UpDateBox>([this] { close(); });
}

void UIShPSRController::showState() {
    const auto chest = static_cast<std::size_t>(chest_ - 1);
    const ChestState state = JourneyM::journey().getMapBoxOpenInfo(chapter_)[chest];
    get<Sprite>("Chest").setPicture(
        res::common(fmt::format("comm_{}Reward{}", kChests[chest], static_cast<int>(state))));
    get("Rays").setVisible(state == ChestState::Claimable);
    get("TooEarly").setVisible(state == ChestState::NotEarned);
    get("btnReceive").setVisible(state != ChestState::NotEarned);
    get<Button>("btnReceive").setEnabled(state == ChestState::Claimable);
    get<Sprite>("ReceiveText")
        .setPicture(res::picture(state == ChestState::Claimed ? "comm_received_cn" : "comm_receive_cn"));
}

void UIShPSRController::showContent(const std::vector<RewardEntry>& content) {
    Node& place = get("Content");
    float x = kFirstX;
    for (const RewardEntry& prize : content) {
        std::unique_ptr<Icon> made = UICommModule::createImgByParams(prize);
        if (!made) continue;
        made->showName();
        made->setCount(prize.count);
        Icon& icon = place.attach(std::move(made));
        icon.setPosition(x, place.size().height - icon.size().height / 2);
        x += kApart;
        UICommModule::explain(*this, icon, prize);
    }
}
