#include "shop/ShopPopBar.h"

#include "engine/Button.h"
#include "framework/ResM.h"
#include "framework/functions.h"
#include "menu/GameGuideM.h"
#include "shop/Shelf.h"
#include "store/AppCall.h"
#include "uikit/UICommModule.h"

#include <algorithm>

namespace {

constexpr float kLower = 58;  // a window without a choice needs so much less height

}  // namespace

void ShopPopBar::onEnter() {
    const bool chooses = kind_ == PropsPopUpWin;
    if (!chooses) {
        for (const char* part : {"Img_Box", "Sheet"})
            get(part).setSize(get(part).size().width, get(part).size().height - kLower);
        get("Top").setY(-kLower);
    }
    get<Label>("ExplainLabel").setText(punctuated(getTips(chooses ? "str_prop_des" : "item_des"), ':'));
    UICommModule::put(get("ItemBack"), UICommModule::createItemImg(id_));
    get<Label>("NameText").setText(shelf::nameOf(id_));
    get<Label>("NameText").setColor(shelf::colorOf(id_));
    get<Label>("BuyDec").setText(shelf::descriptionOf(id_));
    get("buyNumber").setVisible(chooses);
    get("buySingle").setVisible(chooses);
    get("buyTogether").setVisible(!chooses);
    get<Label>("BuyCountValue").setText(num_);
    for (const char* caption : {"BuyCountExplain", "NumberExplain"})
        get<Label>(caption).setText(punctuated(getTips("buy_numbers"), ':'));
    get<Label>("SingleExplain").setText(punctuated(getTips("buy_price"), ':'));
    get<Label>("AllExplain").setText(punctuated(getTips("buy_total_price"), ':'));
    get<Label>("singleValueLabel").setText(price_.of());
    for (const char* sign : {"singleIconImg", "AllIconImg"}) get<Sprite>(sign).setPicture(res::common(price_.sign()));

    onBack("Btn_Close", [this] { close(); });
    onTap("ReduceBtn", [this] { choose(count_ - 1); });
    onTap("AddBtn", [this] { choose(count_ + 1); });
    onTap("MaxBtn", [this] {
        GameGuideM::stepUpdate("MaxAmount");
        choose(num_);
    });
    onTap("Btn_OK", [this] {
        AppCall::td_PageAction("PName_Main", "BuyItem");
        buy_(count_);
    });
    listen<UpDateMysterGoods>([this] {
        if (!isOffered_()) close();
    });
    listen<UpDateShopGoods>([this](const UpDateShopGoods& news) {
        if (news.ItemID != 0) GameGuideM::stepUpdate("Buy");
        if (!isOffered_()) close();
    });
    choose(1);
}

void ShopPopBar::choose(int count) {
    count_ = kind_ == PropsPopUpWin ? std::clamp(count, std::min(1, num_), num_) : 1;
    get<Label>("NumValue").setText(fmt::format("{}/{}", count_, num_));
    get<Label>("AllValueLabel").setText(price_.of(count_));
    get<Button>("ReduceBtn").setEnabled(count_ > 1);
    get<Button>("AddBtn").setEnabled(count_ < num_);
    get<Button>("MaxBtn").setEnabled(count_ < num_);
}
