#include "shop/ShopPropsBar.h"

#include "menu/GameGuideM.h"
#include "shop/Shelf.h"
#include "shop/ShopPopBar.h"

#include <algorithm>

namespace {

struct Tab {
    ShopM::StoreType type;
    const char* button;
};
constexpr Tab kTabs[] = {{ShopM::Weapons, "Button_weapons"},
                         {ShopM::Armour, "Button_armor"},
                         {ShopM::Gems, "Button_gem"},
                         {ShopM::Materials, "Button_material"}};

}  // namespace

void ShopPropsBar::onEnter() {
    for (const Tab& tab : kTabs)
        onTap(tab.button, [this, type = tab.type] {
            if (type == ShopM::Gems)
                GameGuideM::stepUpdate("GemShelf", {.StartFunc = [this] { PropListTouchEnabled(false); }});
            openShelf(type);
        });
    listen<UpDateShopGoods>([this](const UpDateShopGoods& news) { showGoods(news); });
    listen<GuideEnded>([this] { PropListTouchEnabled(true); });
    openShelf(ShopM::Weapons);
}

void ShopPropsBar::PropListTouchEnabled(bool enabled) {
    get("ScrollView_prop").setTouchable(enabled);
}

void ShopPropsBar::openShelf(ShopM::StoreType type) {
    type_ = type;
    for (const Tab& tab : kTabs) get(tab.button).get("IconTop").setVisible(tab.type == type);
    get<ListView>("ScrollView_prop").setOffset({});
    showGoods({});
}

void ShopPropsBar::showGoods(const UpDateShopGoods& news) {
    ListView& list = get<ListView>("ScrollView_prop");
    const std::vector<ShopM::StoreGoods> shown = ShopM::screeningWithType(type_);
    if (news.ItemID != 0) {
        for (std::size_t i = 0; i < shown.size(); ++i)
            if (Node* place = list.cell(static_cast<int>(i)); place && shown[i].GoodID == news.ItemID)
                showPlace(*place, shown[i]);
        return;
    }
    shelf::fill(list, get<Slider>("shopPropsSlider"), static_cast<int>(shown.size()),
                [this, shown](Node& place, int index) { showPlace(place, shown[static_cast<std::size_t>(index)]); });
}

void ShopPropsBar::showPlace(Node& place, const ShopM::StoreGoods& goods) {
    const Ware ware{.id = goods.GoodID,
                    .count = fmt::format("{}/{}", goods.left(), goods.CoinNum),
                    .money = goods.price.sign(),
                    .price = goods.price.of(),
                    .tenths = goods.price.tenths(),
                    .isHot = goods.IsRecommend,
                    .isSold = goods.left() == 0};
    shelf::show(*this, place, ware, [this, goods] { touchGoods(goods); });
}

void ShopPropsBar::touchGoods(const ShopM::StoreGoods& goods) {
    GameGuideM::stepUpdate("Ware", {.StartFunc = [this] { PropListTouchEnabled(true); }});
    const auto isOffered = [goods] {
        const std::vector<ShopM::StoreGoods> shelf = ShopM::screeningWithType(goods.Type);
        return std::ranges::find(shelf, goods) != shelf.end();
    };
    SceneM::open<ShopPopBar>(ShopPopBar::PropsPopUpWin, goods.GoodID, goods.left(), goods.price, isOffered,
                             [id = goods.GoodID](int count) { ShopM::buyGoods(id, count); });
}
