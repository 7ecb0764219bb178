#include "shop/UIArenaShop.h"

#include "engine/Button.h"
#include "framework/functions.h"
#include "menu/MenuM.h"
#include "network/NetController.h"
#include "player/RewardEntry.h"
#include "shop/Shelf.h"
#include "shop/UIArenaDetail.h"
#include "uikit/UIRefreshControl.h"
#include "uikit/UITopPanel.h"

namespace {

constexpr double kEyesOpen = 3, kEyesClosed = 0.13;

}  // namespace

void UIArenaShop::onEnter() {
    const TopBar bar = UITopPanel::addTopPanel(*this);
    bar.title.setText(getTips("shop_arena"));
    onTap(
        bar.back,
        [this] {
            close();
            MenuM::clickMenu(MenuM::eMenu_Arena);
        },
        "SFX_003");
    get<Label>("Label_nextTime").setText(DMArenaShop::getRefreshTime());
    get<Label>("Label_merittip").setText(punctuated(getTips("honorvalue"), ':'));
    get("ClosedEyes").run(sequence({hide(), delay(kEyesOpen), show(), delay(kEyesClosed)}).forever());
    addComponent<UIArenaDetail>(get("Panel_detail"));
    onTap("Button_refresh", [this] { askRefresh(); });
    listen<UpDateArenaGoods>([this](const UpDateArenaGoods& news) { refreshShop(news); });
    refreshShop({});
    NetController::askAgainAt(*this, DMArenaShop::refreshHours());
    keepFresh(DMArenaShop::open);
}

void UIArenaShop::refreshShop(const UpDateArenaGoods& news) {
    const bool known = DMArenaShop::canRefresh();
    get<Button>("Button_refresh").setEnabled(known);
    get<Label>("Label_merit").setText(known ? Value(DMArenaShop::getLastFeat()).text() : "");
    ListView& list = get<ListView>("ScrollView_shop");
    const std::vector<DMArenaShop::ArenaShopGoods>& all = DMArenaShop::getDataList();
    if (news.GridID != 0) {
        for (std::size_t i = 0; i < all.size(); ++i)
            if (Node* place = list.cell(static_cast<int>(i)); place && all[i].GridID == news.GridID)
                showPlace(*place, all[i]);
        return;
    }
    SceneM::close<UIRefreshControl>();  // it asks about the old goods, at their price
    shelf::fill(list, get<Slider>("Slider_arenashop"), static_cast<int>(all.size()),
                [this, all](Node& place, int index) { showPlace(place, all[static_cast<std::size_t>(index)]); });
}

void UIArenaShop::showPlace(Node& place, const DMArenaShop::ArenaShopGoods& goods) {
    if (goods.isEmpty()) return shelf::clear(place);
    const Ware ware{.id = goods.GoodID,
                    .count = std::to_string(goods.GoodNum),
                    .money = "comm_merit",
                    .price = static_cast<double>(goods.Feats),
                    .isSold = goods.IsBuyOut};
    shelf::show(*this, place, ware,
                [this, goods] { getComponent<UIArenaDetail>(get("Panel_detail"))->showGoods(goods); });
}

void UIArenaShop::askRefresh() {
    SceneM::open<UIRefreshControl>(getTips("refreshnowneed") + std::to_string(DMArenaShop::getRefreshFeats()),
                                   RewardEntry::Honour, [] { DMArenaShop::refresh(); });
}
