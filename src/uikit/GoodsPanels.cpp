#include "engine/Sprite.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "uikit/InfoPanel.h"
#include "uikit/InfoPanels.h"
#include "uikit/UICommModule.h"
#include "uikit/UnlessGone.h"

namespace {

class ItemSellPanel : public Behavior {
public:
    static constexpr UIScreen kScreen{
        "uiItemSellPanel", "res/asset/common/atlas/uiComm/uiItemSellPanel.json", {.touch = true}};

    ItemSellPanel(int id, std::function<void()> sell) : id_(id), sell_(std::move(sell)) {}
    void onEnter() override {
        get<Sprite>("Title").setPicture(getLanguagePath(res::common("comm_sellTitle_cn")));
        UICommModule::put(get("Icon"), UICommModule::createItemImg(id_));
        get<Label>("Name").setText(ItemM::getChinaName(id_));
        UICommModule::showPrice(get("Price"), RewardEntry::Coins, ItemM::getMoneyById(id_));
        onBack("Btn_Close", [this] { close(); });
        onTap("Btn_OK", [this] {
            const std::function<void()> sell = sell_;
            close();
            sell();
        });
    }

private:
    int id_;
    std::function<void()> sell_;
};

class BoxInfoPanel : public InfoPanel {
public:
    static constexpr UIScreen kScreen{
        "uiBoxInfoPanel", "res/asset/common/atlas/uiComm/uiBoxInfoPanel.json", {.touch = true}};

    explicit BoxInfoPanel(int id) : id_(id) {}
    void onEnter() override {
        constexpr int kColumns = 3;
        get<Label>("Inside").setText(ItemM::getChinaName(id_));
        UICommModule::putRewards(*this, get("Content"), rewardsOf(Value(ItemM::getBoxByIndex(id_))), kColumns);
        onBack("Btn_Close", [this] { close(); });
        onTap("Btn_Info", [this] { slide(); });
    }

private:
    int id_;
};

}  // namespace

void UICommModule::createItemSellPanel(Owner& asks, int goodsId, std::function<void()> sell) {
    SceneM::open<ItemSellPanel>(goodsId, unlessGone(asks, std::move(sell)));
}

void UICommModule::createBoxInfoPanel(int boxId) {
    SceneM::open<BoxInfoPanel>(boxId);
}
