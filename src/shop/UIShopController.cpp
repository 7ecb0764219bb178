#include "shop/UIShopController.h"

#include "engine/Label.h"
#include "framework/functions.h"
#include "menu/GameGuideM.h"
#include "menu/MenuM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "shop/ShopM.h"
#include "shop/ShopMysteriousBar.h"
#include "shop/ShopPropsBar.h"
#include "uikit/UITopPanel.h"

void UIShopController::onEnter() {
    UITopPanel::addTopPanel(*this, [] { GameGuideM::stepUpdate("LeaveShop"); });
    addComponent<ShopMysteriousBar>(get("ShopMysteriousBar"));
    addComponent<ShopPropsBar>(get("ShopPropsBar"));
    for (const ShopType shown : {MysteriousShop, PropsShop})
        onTap(get(shown == MysteriousShop ? "ShopMysteriousBar" : "ShopPropsBar").get("shopSwitchBtn"), [this, shown] {
            GameGuideM::stepUpdate("OtherShop");
            switchChange(shown == MysteriousShop ? PropsShop : MysteriousShop);
        });
    switchChange(first_.integer() == PropsShop ? PropsShop : MysteriousShop);
    GameGuideM::stepUpdate("Shop");

    NotificationCenter::postEvent(ShopCloseTinyPrompt{});
    NetController::askAgainAt(*this, ShopM::refreshHours());
    keepFresh(ShopM::open);
}

void UIShopController::onExit() {
    NotificationCenter::postEvent(ExitGUI{});
    NetController::sendMsg(msgid_P_LOAD_REQ, Value::object({}), false);
}

void UIShopController::switchChange(ShopType shown) {
    get("ShopMysteriousBar").setVisible(shown == MysteriousShop);
    get("ShopPropsBar").setVisible(shown == PropsShop);
    get<Label>("BarTitle").setText(getTips(shown == MysteriousShop ? "shop_mysterious" : "shop_props"));
}
