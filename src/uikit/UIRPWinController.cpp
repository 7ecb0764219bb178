#include "uikit/UIRPWinController.h"

#include "engine/Label.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "player/EncourageM.h"
#include "uikit/Money.h"
#include "uikit/UICommModule.h"

namespace {

constexpr float kApart = 100;
constexpr double kLid = 0.3;  // seconds in which the chest opens

/// Where the next of so many stands, in a row whose middle is the middle of its place.
Vec2 inRow(const Node& place, std::size_t index, std::size_t many) {
    return {place.size().width / 2 + kApart * (static_cast<float>(index) - static_cast<float>(many - 1) / 2),
            place.size().height / 2};
}

/// Rises out of the open chest.
void addResource(Node& place, const RewardEntry& reward, Vec2 at) {
    constexpr float kDeep = 60;
    Node& resource = place.add<Node>();
    Sprite& picture = resource.add<Sprite>(res::common(moneyOf(*reward.kind)->picture));
    picture.setPosition(0, 14);
    Label& count = resource.add<Label>(fmt::format("x{}", reward.count), ccs::outlined(21, ccs::COLOR_WHITE, 2.4f));
    count.setPosition(0, -38);
    resource.setPosition(at - Vec2{0, kDeep});
    resource.setOpacity(0);
    resource.run(sequence({delay(kLid), together({fadeIn(0.2), moveTo(0.3, at).ease(Ease::BackOut)})}));
}

/// Drops onto the front of the chest, one thing after the other.
void drop(Node& item, Vec2 at, std::size_t index) {
    constexpr float kHigh = 40;
    item.setPosition(at + Vec2{0, kHigh});
    item.setOpacity(0);
    item.run(sequence({delay(kLid + 0.3 + 0.1 * static_cast<double>(index)),
                       together({fadeIn(0.1), moveTo(0.2, at).ease(Ease::BounceOut)})}));
}

}  // namespace

void UIRPWinController::onAwake() {
    std::vector<RewardEntry> resources, items;
    for (const RewardEntry& reward : rewardsOf(EncourageM::getEncourageInfo())) {
        // The experience of a hero has his id, and isn't shown.
        if (reward.kind == RewardEntry::Item)
            items.push_back(reward);
        else if (moneyOf(*reward.kind) && reward.id == 0)
            resources.push_back(reward);
    }
    Node &above = get("Resources"), &front = get("Items");
    for (std::size_t i = 0; i < resources.size(); ++i)
        addResource(above, resources[i], inRow(above, i, resources.size()));
    for (std::size_t i = 0; i < items.size(); ++i) {
        std::unique_ptr<Icon> icon = UICommModule::createImgByParams(items[i]);
        if (!icon) continue;
        if (items[i].count > 1) icon->setCount(items[i].count);
        icon->showName();
        drop(front.attach(std::move(icon)), inRow(front, i, items.size()), i);
    }
    if (items.empty()) {
        get<Sprite>("WinBack").setPicture(res::common("comm_rewardFrontLow"));
        get("ornamentImage_1").setVisible(false);
    }
    get("Lid").setScale(1, 0.1f);
    get("Lid").run(scaleTo(kLid, 1).ease(Ease::BackOut));
    get("Rays").run(rotateBy(180, 360).forever());
    onBack("PopUpWin", [this] { close(); });
}
