#include "bag/UIBagPop.h"

#include "bag/BagM.h"
#include "catalogue/ItemM.h"
#include "engine/Button.h"
#include "engine/RichText.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "uikit/UICommModule.h"

#include <algorithm>

void UIBagPop::onEnter() {
    held_ = BagM::getNum(id_);
    UICommModule::put(get("Icon"), UICommModule::createItemImg(id_));
    get<Label>("Label_ItemName").setText(ItemM::getChinaName(id_));
    get<Label>("Label_ItemName").setColor(ccs::legible(ItemM::getColorById(id_)));
    get<RichText>("Label_haveNumTotal")
        .text(getTips("str_have") + " ", ccs::outlined(16, ccs::kQuiet, 1.6f))
        .text(std::to_string(held_), ccs::outlined(18, ccs::kGain, 1.8f))
        .text(" " + getTips("str_piece"), ccs::outlined(16, ccs::kQuiet, 1.6f));
    get<Label>("Label_SellPriceOne").setText(ItemM::getMoneyById(id_));
    get<Label>("Label_sellTip").setText(punctuated(getTips("str_sell_price"), ':'));
    get<Label>("Label_sellNumTip").setText(punctuated(getTips("bagsellnum"), ':'));
    get<Label>("Label_SellPriceTotalTip").setText(punctuated(getTips("bagselltotalprice"), ':'));

    onBack("Button_sellClose", [this] { close(); });
    onTap("btnEAdd", [this] { choose(count_ + 1); });
    onTap("btnEDes", [this] { choose(count_ - 1); });
    onTap("btnEMax", [this] { choose(held_); });
    onTap("Button_Sell2", [this] {
        NetController::sendMsg(msgid_P_SELLITEM_REQ, {{"ItemID", id_}, {"SellNum", count_}});
    });
    listen(msgid_P_SELLITEM_ACK, [this] { close(); });
    // The contents come anew after a lost connection, too. The sale has been made then if the player has fewer.
    listen(msgid_P_OPENBAG_ACK, [this] {
        if (BagM::getNum(id_) != held_) close();
    });
    choose(1);
}

void UIBagPop::choose(int count) {
    count_ = std::clamp(count, 1, std::max(held_, 1));
    get<Button>("btnEDes").setBright(count_ > 1);
    for (const char* more : {"btnEAdd", "btnEMax"}) get<Button>(more).setBright(count_ < held_);
    get<Label>("lebENum").setText(fmt::format("{}/{}", count_, held_));
    get<Label>("Label_SellPrice").setText(static_cast<double>(ItemM::getMoneyById(id_)) * count_);
}
