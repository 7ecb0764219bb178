#include "shop/Shelf.h"

#include "catalogue/ItemM.h"
#include "config/GlobalConfig.h"
#include "engine/RichText.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "uikit/UICommModule.h"

#include <algorithm>

namespace {

constexpr int kInRow = 5, kRowsInView = 2;
constexpr float kPriceWidth = 96, kSign = 0.72f;
constexpr Color kBlueInk{0x1c, 0x4f, 0xb0}, kSold{0xa9, 0xb6, 0xda};
constexpr double kBetweenTags = 0.05, kTurn = 0.12;
constexpr bool kSouls = true;  // no shop sells a whole hero

/// Writes the price behind its sign, in the middle of the tag.
void showPrice(Node& place, const Ware& ware) {
    const bool diamonds = ware.money == std::string_view("comm_gem");
    RichText& price = place.get<RichText>("Label_ItemPriceDsc");
    price.clear();
    price.picture(res::common(ware.money), kSign)
        .text(" " + Value(ware.price).text(), ccs::plain(17, diamonds ? kBlueInk : ccs::kInk));
    price.setScale(std::min(1.0f, kPriceWidth / std::max(price.size().width, 1.0f)));
}

/// The red corner tells of a lower price, or that many buy this.
void showCorner(Node& place, const Ware& ware) {
    const bool cheaper = ware.tenths != 10;
    Node& corner = place.get("Corner");
    corner.setVisible(!ware.isSold && (cheaper || ware.isHot));
    corner.get("Hot").setVisible(!cheaper);
    // Chinese tells how many tenths of the price are left, and English how much lower it is.
    const int told = config::LANGUAGE == "EN" ? 10 - ware.tenths : ware.tenths;
    corner.get<Label>("Pay").setText(cheaper ? getTips("shoppay", {told}) : "");
}

}  // namespace

void shelf::fill(ListView& list, Slider& slider, int wares, std::function<void(Node& place, int index)> show) {
    const int rows = std::max(kRowsInView, (wares + kInRow - 1) / kInRow);
    list.setSlider(slider);
    const Vec2 offset = list.offset();
    list.fill(rows * kInRow, [wares, show = std::move(show)](Node& place, int index) {
        index < wares ? show(place, index) : clear(place);
    });
    list.setOffset(offset);
}

void shelf::show(Behavior& screen, Node& place, const Ware& ware, std::function<void()> tapped) {
    Node& goods = place.get("Goods");
    goods.setGrey(ware.isSold);
    UICommModule::put(goods.get("ImageView_ItemBG"), UICommModule::createItemImg(ware.id));
    Label& name = goods.get<Label>("lebGoodsName");
    name.setText(nameOf(ware.id));
    name.setColor(ware.isSold ? kSold : colorOf(ware.id));
    goods.get<Label>("Label_ItenNum").setText(ware.count);
    showPrice(place, ware);
    showCorner(place, ware);
    place.get("soldOutSign").setVisible(ware.isSold);
    place.setTouchable(!ware.isSold);
    if (!ware.isSold) screen.onTap(place, std::move(tapped));
}

void shelf::clear(Node& place) {
    for (const char* part : {"Goods", "Tag", "Corner", "soldOutSign"}) place.get(part).setVisible(false);
    place.setTouchable(false);
}

void shelf::turnTags(ListView& list) {
    list.finishFilling();
    list.setOffset({});
    for (int i = 0; i < list.count(); ++i) {
        Node& tag = list.cell(i)->get("Tag");
        tag.run(sequence({delay(i * kBetweenTags), scaleTo(kTurn, 1, 0), scaleTo(kTurn, 1, 1).ease(Ease::BackOut)}));
    }
}

std::string shelf::nameOf(int id) {
    return ItemM::getChinaName(id, kSouls);
}

std::string shelf::descriptionOf(int id) {
    return ItemM::getChinaDesc(id, kSouls);
}

Color shelf::colorOf(int id) {
    if (ItemM::getTypeById(id) == ItemM::Hero) return ccs::legible(ccs::COLOR_G_BLUE);
    return ccs::legible(ItemM::getColorById(id));
}
