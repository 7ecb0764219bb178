#include "worldboss/UIBossShopBuyDlgController.h"

#include "catalogue/ItemM.h"
#include "dialogs/UISystemTips.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "messages/MsgID.h"
#include "shop/Shelf.h"
#include "uikit/UICommModule.h"
#include "worldboss/BossSceneM.h"

namespace {

constexpr Color kTooDear{0xc2, 0x1f, 0x2c};

/// What lies on a place of the shelves now; nothing when the place is gone.
const BossShopItem* itemAt(int grid) {
    const std::vector<BossShopItem>& all = BossSceneM::data().shopItems;
    return grid < 1 || grid > static_cast<int>(all.size()) ? nullptr : &all[static_cast<std::size_t>(grid) - 1];
}

}  // namespace

void UIBossShopBuyDlgController::onEnter() {
    onBack("Button_Close", [this] { close(); });
    onTap(
        "Button_OK", [this] { buy(); }, "");
    get<Label>("Label_Desc").setText(punctuated(getTips("item_des"), ':'));
    get<Label>("Label_BuyNumDesc").setText(punctuated(getTips("buy_number"), ':'));
    get<Label>("Label_BuyPriceDesc").setText(punctuated(getTips("buy_price"), ':'));
    const BossShopItem* item = itemAt(grid_);
    if (!item) return;
    for (const int news : {msgid_P_OPBSSP_ACK, msgid_P_OPBSSPREFRESH_ACK})
        listen(news, [this, offered = *item] {
            const BossShopItem* now = itemAt(grid_);
            if (!now || *now != offered) close();
        });
    UICommModule::put(get("Image_Item"), UICommModule::createItemImg(item->itemID));
    const bool souls = item->MainType == BossShopItem::Souls;
    get<Label>("Label_Name").setText(ItemM::getChinaName(item->itemID, souls));
    get<Label>("Label_Name").setColor(shelf::colorOf(item->itemID));
    get<Label>("Label_ItemDesc").setText(ItemM::getChinaDesc(item->itemID, souls));
    get<Label>("Label_BuyNumValue").setText(item->itemNum);
    get<Label>("Label_BuyPriceValue").setText(item->dragonSoulPrice);
    if (BossSceneM::data().dragonSoulNum < item->dragonSoulPrice) get<Label>("Label_BuyPriceValue").setColor(kTooDear);
}

void UIBossShopBuyDlgController::buy() {
    const BossShopItem* item = itemAt(grid_);
    if (!item) return UISystemTips::SystemTips("item_donot_exist");
    if (BossSceneM::data().dragonSoulNum < item->dragonSoulPrice)
        UISystemTips::SystemDlg("donot_have_enough_to_buy");
    else
        BossSceneM::buy(grid_);
    close();
}
