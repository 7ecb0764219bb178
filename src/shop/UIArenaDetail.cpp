#include "shop/UIArenaDetail.h"

#include "catalogue/EquipM.h"
#include "catalogue/ItemM.h"
#include "engine/RichText.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "shop/Shelf.h"
#include "uikit/UICommModule.h"

#include <algorithm>

namespace {

constexpr float kWindow = 464, kSheet = 176, kLower = 58;  // heights; without attributes it needs so much less

}  // namespace

void UIArenaDetail::onEnter() {
    get<Label>("Label_descTip").setText(punctuated(getTips("str_prop_des"), ':'));
    get<Label>("Label_attrTip").setText(punctuated(getTips("itemattrtip"), ':'));
    get<Label>("Label_numTip").setText(punctuated(getTips("buy_numbers"), ':'));
    get<Label>("Label_buyTip").setText(punctuated(getTips("buy_price"), ':'));
    onBack("Button_detailClose", [this] { root().setVisible(false); });
    onTap("Button_buy", [this] {
        root().setVisible(false);
        DMArenaShop::buy(goods_.GridID);
    });
    listen<UpDateArenaGoods>([this] {
        const std::vector<DMArenaShop::ArenaShopGoods>& all = DMArenaShop::getDataList();
        const bool isOffered = std::ranges::find(all, goods_) != all.end();
        if (!isOffered) root().setVisible(false);
    });
    root().setVisible(false);
}

void UIArenaDetail::showGoods(const DMArenaShop::ArenaShopGoods& goods) {
    goods_ = goods;
    UICommModule::put(get("Icon"), UICommModule::createItemImg(goods.GoodID));
    get<Label>("Name").setText(shelf::nameOf(goods.GoodID));
    get<Label>("Name").setColor(shelf::colorOf(goods.GoodID));
    get<Label>("Description").setText(shelf::descriptionOf(goods.GoodID));
    get<Label>("Price").setText(goods.Feats);
    get<Label>("Count").setText(goods.GoodNum);
    const bool isEquipment = !goods.isSouls && !ItemM::isItem(goods.GoodID);
    get("Panel_equip").setVisible(isEquipment);
    get("Panel_good").setVisible(!isEquipment);
    if (isEquipment) showAttributes(goods.GoodID);
    const float lower = isEquipment ? 0 : kLower;
    get("Panel_detailinfo").setSize(get("Panel_detailinfo").size().width, kWindow - lower);
    get("Sheet").setSize(get("Sheet").size().width, kSheet - lower);
    get("Top").setY(-lower);
    root().setVisible(true);
}

/// Lists what a piece of equipment gives before it is strengthened.
void UIArenaDetail::showAttributes(int equipId) {
    RichText& lines = get<RichText>("Attributes");
    lines.clear();
    for (const auto& [attribute, amount] : EquipM::getEquipBaseAttr(equipId)) {
        if (amount == 0) continue;
        if (!lines.plainText().empty()) lines.newLine();
        lines.text(AttribM::getAttribDispName(attribute) + " ", ccs::plain(17, ccs::kInk))
            .text("+" + Value(amount).text(), ccs::plain(17, ccs::kGainInk));
    }
}
