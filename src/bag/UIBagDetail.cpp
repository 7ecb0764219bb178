#include "bag/UIBagDetail.h"

#include "bag/BagM.h"
#include "bag/UIBagPop.h"
#include "bag/Wearers.h"
#include "catalogue/EquipM.h"
#include "engine/Button.h"
#include "engine/ListView.h"
#include "engine/Progress.h"
#include "engine/RichText.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "uikit/InfoPanels.h"
#include "uikit/UICommModule.h"

namespace {

constexpr Color kQuiet{0xc3, 0xcf, 0xee};
constexpr double kSlide = 0.3, kListSlide = 0.2;
constexpr float kOutside = -240, kPlace = 230;    // the way of this panel
constexpr float kBehind = 350, kListPlace = 646;  // that of the second panel
constexpr int kColumns = 3;

void slide(Node& panel, float from, float to, double seconds) {
    panel.stopActions();
    panel.setX(from);
    panel.run(moveTo(seconds, {to, panel.position().y}).ease(Ease::SineOut));
}

}  // namespace

void UIBagDetail::onEnter() {
    onBack("Button_DetailClose", [this] { answers_.closed(); });
    onTap("Button_EquipDetail", [this] { openList(); });
    onTap("Button_BoxContent", [this] { openList(); });
    onTap("Button_Use1", [this] { NetController::sendMsg(msgid_P_USEGOODS_REQ, {{"ID", id_}, {"Num", 1}}); });
    onTap("Button_Sell1", [this] {
        SceneM::open<UIBagPop>(id_);
        answers_.closed();
    });

    UICommModule::put(get("Icon"), UICommModule::createItemImg(id_));
    Label& name = get<Label>("Label_DetailItemName");
    name.setText(ItemM::getChinaName(id_));
    name.setColor(ccs::legible(ItemM::getColorById(id_)));
    get<RichText>("Label_HaveNum")
        .text(getTips("str_have") + " ", ccs::outlined(16, kQuiet, 1.6f))
        .text(std::to_string(BagM::getNum(id_)), ccs::outlined(18, ccs::COLOR_WHITE, 1.8f))
        .text(" " + getTips("str_piece"), ccs::outlined(16, kQuiet, 1.6f));
    showButtons();
    showPrice();
    ItemM::isItem(id_) ? showGoods() : showEquipment();
}

void UIBagDetail::slideIn() {
    slide(get("Panel_detailBg"), kOutside, kPlace, kSlide);
}

void UIBagDetail::showButtons() {
    const bool box = ItemM::isItem(id_) && ItemM::getIsBox(id_), sells = !ItemM::getIsUse(id_);
    get("Button_Use1").setVisible(box);
    get("Button_BoxContent").setVisible(box);
    get("Button_Sell1").setVisible(sells);
    Node& find = get("Button_EquipDetail");
    find.setVisible(!box);
    if (!sells) find.setX(find.parent()->size().width / 2);
}

void UIBagDetail::showPrice() {
    const bool sells = !ItemM::getIsUse(id_);
    get("Price").setVisible(sells);
    get<Label>("Label_MoneyTip").setText(sells ? getTips("str_sell_price") : getTips("cannot_sell"));
    get<Label>("Label_Money").setText(ItemM::getMoneyById(id_));
}

void UIBagDetail::showGoods() {
    get("Panel_equip").setVisible(false);
    get("Chips").setVisible(false);
    get<Label>("Label_Tip").setText(getTips("str_prop_des"));
    get<Label>("Label_goodDesc").setText(ItemM::getChinaDesc(id_));
}

void UIBagDetail::showEquipment() {
    get("Panel_goods").setVisible(false);
    get<RichText>("Label_needLv")
        .text(punctuated(getTips("str_need_level"), ':') + " ", ccs::outlined(16, kQuiet, 1.6f))
        .text(std::to_string(ItemM::getUseLvById(id_)), ccs::outlined(18, ccs::COLOR_WHITE, 1.8f));
    get<Label>("Label_equipAttrTip").setText(getTips("str_equip_arrrib"));
    get<Label>("Label_descTip").setText(getTips("str_equip_des"));
    get<Label>("Label_ItemDsc").setText(ItemM::getChinaDesc(id_));
    int row = 0;
    for (const auto& [attribute, amount] : EquipM::getEquipBaseAttr(id_)) {
        if (amount == 0 || row == 2) continue;
        Node& place = get(fmt::format("Attribute{}", ++row));
        place.get<Sprite>("Sign").setPicture(ResM::getAttrIconPath(attribute));
        place.get<Label>("Name").setText(AttribM::getAttribDispName(attribute));
        place.get<Label>("Value").setText(fmt::format("+{}", amount));
    }
    while (row < 2) get(fmt::format("Attribute{}", ++row)).setVisible(false);
    showChips();
}

/// Green equipment has fragments as well, but nobody collects them.
void UIBagDetail::showChips() {
    const int needed = BagM::getChipNumById(id_), held = BagM::getChipEdByid(id_);
    const bool collected = needed > 0 && !ItemM::getQuat(id_);
    get("Chips").setVisible(collected);
    if (!collected) return;
    get<Label>("Label_Current").setText(getTips("getloadper"));
    get<Label>("ChipCount").setText(fmt::format("{}/{}", held, needed));
    get<Progress>("Image_prog").setPercent(static_cast<float>(std::min(100, (100 * held + needed - 1) / needed)));
}

void UIBagDetail::openList() {
    Node& panel = get("Panel_BoxDetail");
    if (panel.visible()) return;
    const bool box = ItemM::isItem(id_) && ItemM::getIsBox(id_);
    showList(true);
    slide(panel, kBehind, kListPlace, kListSlide);
    get("ScrollView_BoxList").setVisible(box);
    get("ScrollView_CopyList").setVisible(!box);
    if (box) return showContent();
    ItemM::getItemOutputSource(*this, id_, ItemM::Item,
                               [this](const std::vector<ItemM::ItemSource>& sources) { showSources(sources); });
}

void UIBagDetail::hideList() {
    showList(false);
}

/// The button that opens the list is grey while that is open, because it does nothing then.
void UIBagDetail::showList(bool open) {
    get("Panel_BoxDetail").setVisible(open);
    for (const char* opener : {"Button_EquipDetail", "Button_BoxContent"}) get<Button>(opener).setBright(!open);
}

/// Doesn't tell how many of each the box holds.
void UIBagDetail::showContent() {
    std::vector<RewardEntry> content = rewardsOf(Value(ItemM::getBoxByIndex(id_)));
    for (RewardEntry& reward : content) reward.count = 0;
    UICommModule::putRewards(*this, get("ScrollView_BoxList"), content, kColumns);
}

void UIBagDetail::showSources(const std::vector<ItemM::ItemSource>& sources) {
    auto& list = get<ListView>("ScrollView_CopyList");
    list.clear();
    if (!ItemM::isItem(id_)) addWearers(list, id_);
    addHeading(list, getTips("str_the_way_get"));
    for (const ItemM::ItemSource& source : sources)
        UICommModule::showSource(*this, list.addCell(), source, [this](int idx) { answers_.jump(idx); });
}
