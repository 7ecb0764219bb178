#include "shop/ShopMysteriousBar.h"

#include "engine/Button.h"
#include "framework/functions.h"
#include "player/RewardEntry.h"
#include "shop/Shelf.h"
#include "shop/ShopPopBar.h"
#include "uikit/UIRefreshControl.h"

#include <algorithm>

namespace {

// The merchant's stall is never quite still.
constexpr float kSwing = 3, kTurn = 7;  // degrees of the lantern, and of the ware in his hand
constexpr double kSwingTime = 4, kTurnTime = 3;
constexpr double kEyesOpen = 3.4, kEyesClosed = 0.13;

Action swing(float degrees, double seconds) {
    return sequence({rotateTo(seconds / 2, degrees).ease(Ease::SineInOut),
                     rotateTo(seconds / 2, -degrees).ease(Ease::SineInOut)})
        .forever();
}

}  // namespace

void ShopMysteriousBar::onEnter() {
    get<Label>("lebRefreshTip").setText(punctuated(getTips("next_update_time"), ':'));
    get<Label>("Refesh_0").setText(punctuated(getTips("refresh_now"), ':'));
    get<Label>("RefeshPrice_0").setText(punctuated(getTips("cost"), ':'));
    onTap("Button_Refesh", [this] { askRefresh(); });
    listen<UpDateMysterGoods>([this](const UpDateMysterGoods& news) { showData(news); });
    showData({});
    enliven();
}

void ShopMysteriousBar::enliven() {
    for (const char* swinging : {"Lantern", "LampLight"}) get(swinging).run(swing(kSwing, kSwingTime));
    get("HeldWare").run(swing(kTurn, kTurnTime));
    get("ClosedEyes").run(sequence({hide(), delay(kEyesOpen), show(), delay(kEyesClosed)}).forever());
}

void ShopMysteriousBar::showData(const UpDateMysterGoods& news) {
    const bool known = ShopM::canRefresh();
    get<Button>("Button_Refesh").setEnabled(known);
    get<Label>("shop_lebRefreshTime").setText(known ? fmt::format("{}:00", ShopM::getRefreshTime()) : "");
    get<Label>("Label_RefeshPriceDsc").setText(known ? Value(ShopM::getRefeshCoin()).text() : "");

    ListView& list = get<ListView>("MysteriousScrollView");
    const std::vector<ShopM::ShopGrid>& grids = ShopM::getShopMysterData();
    if (news.place != 0) {
        for (std::size_t i = 0; i < grids.size(); ++i)
            if (Node* place = list.cell(static_cast<int>(i)); place && grids[i].place == news.place)
                showPlace(*place, grids[i]);
        return;
    }
    SceneM::close<UIRefreshControl>();  // it asks about the old goods, at their price
    shelf::fill(list, get<Slider>("MysteriousSlider"), static_cast<int>(grids.size()),
                [this, grids](Node& place, int index) { showPlace(place, grids[static_cast<std::size_t>(index)]); });
    if (news.isRefresh) shelf::turnTags(list);
}

void ShopMysteriousBar::showPlace(Node& place, const ShopM::ShopGrid& grid) {
    const Ware ware{.id = grid.KindID,
                    .count = std::to_string(grid.Num),
                    .money = grid.price.sign(),
                    .price = grid.price.of(),
                    .tenths = grid.price.tenths(),
                    .isSold = grid.Num == 0};
    shelf::show(*this, place, ware, [grid] {
        const auto isOffered = [grid] {
            const std::vector<ShopM::ShopGrid>& all = ShopM::getShopMysterData();
            return std::ranges::find(all, grid) != all.end();
        };
        SceneM::open<ShopPopBar>(ShopPopBar::MystPopUpWin, grid.KindID, grid.Num, grid.price, isOffered,
                                 [place = grid.place](int) { ShopM::buyGrid(place); });
    });
}

void ShopMysteriousBar::askRefresh() {
    SceneM::open<UIRefreshControl>(getTips("refreshnowneed") + std::to_string(ShopM::getRefeshCoin()),
                                   RewardEntry::Diamonds, [] { ShopM::refresh(); });
}
