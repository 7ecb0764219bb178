#include "recharge/VipPages.h"

#include "bag/BagM.h"
#include "catalogue/ItemM.h"
#include "db/DB.h"
#include "dialogs/UISystemTips.h"
#include "engine/Button.h"
#include "engine/Digits.h"
#include "engine/PageView.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/RewardEntry.h"
#include "recharge/VipTexts.h"
#include "uikit/UICommModule.h"

namespace {

constexpr float kLine = 28, kMargin = 10, kTitle = 30;
constexpr int kInRow = 3;
constexpr float kIcon = 72, kRow = 104, kBelow = 8;  // of the gifts; the name stands under the icon
constexpr Size kNameRoom{176, 18};                   // scaled down with the icon, less than a third of the page
const TextStyle kName{.size = 14, .color = ccs::kInk};
const MarkedStyle kText{{.size = 16, .color = ccs::kInk}, {.size = 17, .color = ccs::kGainInk}};

}  // namespace

void VipPages::onAwake() {
    auto& pages = get<PageView>("PageViewShow");
    onBack("pri_closeBtn", [this] { root().setVisible(false); });
    onTap("left_btn", [&pages] { pages.turnTo(pages.current() - 1); });
    onTap("right_btn", [&pages] { pages.turnTo(pages.current() + 1); });
    pages.onTurned(*this, [this](int) { showArrows(); });
    on(msgid_P_OPVIPBAG_ACK, [this](const Reply& reply) {
        const bool closedMeanwhile = std::exchange(renewing_, false) && !root().visible();
        if (!closedMeanwhile) createPriPanel(reply["ItemInfo"]);
    });
    listen<AskAgain>([this] {
        if (!root().visible()) return;
        renewing_ = true;
        NetController::sendMsg(msgid_P_OPVIPBAG_REQ, Value::object({}));
    });
    listen<NetConnectEvent>([this] { renewing_ = false; });  // that answer got lost
    on(msgid_P_GIVEVIPBAG_ACK, [this](const Reply&) {
        UISystemTips::SystemTips("receive_success");
        BagM::requestItems();  // the garden may lie over the open bag
        if (claimed_) showGift(*claimed_, {{"GiftFlag", 1}});
    });
}

/// While the window is open, only its gifts can change.
void VipPages::createPriPanel(const Value& gifts) {
    auto& pages = get<PageView>("PageViewShow");
    if (!root().visible()) {
        pages.clear();
        for (const Value& row : DB::getTable("vipprop"))
            if (row["ID"].integer() > 0) fillPage(pages.addPage(get("tempLayout").clone()), row);
        root().setVisible(true);
        pages.turnTo(std::max(level_() - 1, 0), 0);
        showArrows();
    }
    for (int i = 0; i < pages.pages(); ++i) pages.page(i)->get("pri_getBtn").setVisible(false);
    for (const Value& gift : gifts.items())
        if (Node* page = pages.page(gift["VipLevel"].integer() - 1)) showGift(page->get("pri_getBtn"), gift);
}

void VipPages::fillPage(Node& page, const Value& row) {
    const int level = row["ID"].integer();
    page.setVisible(true);
    page.get<Digits>("vip_prv").setNumber(level);

    const std::vector<std::string> lines = privilegesOf(level);
    const std::vector<RewardEntry> content = [&] {
        std::vector<RewardEntry> all;
        for (const Value& thing : ItemM::getBoxByIndex(row["BoxId"].integer()))
            all.push_back({.kind = thing["EncResID"].integer(),
                           .count = thing["Num"].integer(),
                           .id = thing["SubGoodsID"].integer()});
        return all;
    }();
    auto& scroll = page.get<ScrollView>("pri_scrollView");
    const float width = scroll.size().width;
    const int rows = (static_cast<int>(content.size()) + kInRow - 1) / kInRow;
    scroll.setInnerSize(
        {width, kLine * static_cast<float>(lines.size()) + kMargin + kTitle + kRow * static_cast<float>(rows)});
    float y = scroll.inner().size().height;
    for (const std::string& text : lines) {
        scroll.inner().attach(markedLine(text, kText)).setPosition(kMargin, y - kLine / 2);
        y -= kLine;
    }
    y -= kMargin;
    Label& title = scroll.inner().add<Label>(getDispText(row, "BoxDescL1"), TextStyle{.size = 18, .color = ccs::kInk});
    title.setPosition(width / 2, y - kTitle / 2);
    y -= kTitle;
    for (std::size_t i = 0; i < content.size(); ++i) {
        std::unique_ptr<Icon> icon = UICommModule::createImgByParams(content[i]);
        if (!icon) continue;
        icon->setCount(content[i].count);
        icon->showName();
        if (Label* name = icon->find<Label>("name")) {
            name->setStyle(kName);
            name->setBox(kNameRoom, true);
        }
        Node& place = scroll.inner().add<Node>();
        place.setSize(kIcon, kIcon);
        place.setPosition(width * (static_cast<float>(i % kInRow) + 0.5f) / kInRow,
                          y - kBelow - kIcon / 2 - kRow * static_cast<float>(i / kInRow));
        UICommModule::put(place, std::move(icon));
        UICommModule::explain(*this, place, content[i]);
    }
}

void VipPages::showGift(Node& node, const Value& gift) {
    auto& button = dynamic_cast<Button&>(node);
    const bool open = gift["GiftFlag"].integer() == 0;
    button.setVisible(true);
    button.setEnabled(open);
    if (!open) return button.setCaption(getTips("已领取"));
    onTap(button, [this, &button, bag = gift["BagId"]] {
        claimed_ = button;
        NetController::sendMsg(msgid_P_GIVEVIPBAG_REQ, {{"BagID", bag}});
    });
}

void VipPages::showArrows() {
    const auto& pages = get<PageView>("PageViewShow");
    get("left_btn").setVisible(pages.current() > 0);
    get("right_btn").setVisible(pages.current() < pages.pages() - 1);
}
