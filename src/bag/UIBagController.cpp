#include "bag/UIBagController.h"

#include "bag/UIBagAction.h"
#include "bag/UIBagDetail.h"
#include "catalogue/HeroM.h"
#include "effects/cae.h"
#include "engine/Layout.h"
#include "framework/Audio.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "menu/MenuM.h"
#include "messages/MsgID.h"
#include "player/PlayerM.h"
#include "uikit/UITopPanel.h"

namespace {

struct Tab {
    BagM::Page page;
    const char* widget;
};
constexpr Tab kTabs[] = {{BagM::All, "ImageView_all"},
                         {BagM::Equipment, "ImageView_equip"},
                         {BagM::Fragments, "ImageView_props"},
                         {BagM::Consumables, "ImageView_consumption"},
                         {BagM::Materials, "ImageView_material"}};
constexpr float kTab = 118, kChosenTab = 123;  // widths
constexpr Color kIdle{0xb4, 0xc0, 0xe4};
constexpr float kCaptain = 1.28f;

}  // namespace

void UIBagController::onEnter() {
    UITopPanel::addTopPanel(*this).title.setText(getTips("str_bag"));
    Node& captain = get("Captain");
    cae::CreateRole(captain, HeroM::getAnimationName(PlayerM::getCaptainID()));
    captain.setScale(kCaptain);
    grid_.emplace(get<ScrollView>("ScrollView_Center"), [this](int id) {
        Audio::playSound("SFX_002");
        showItem(id);
    });
    for (const Tab& tab : kTabs)
        onTap(
            tab.widget,
            [this, page = tab.page] {
                if (!page_ || page_ == page) return;
                Audio::playSound("SFX_002");
                showPage(page);
            },
            "");
    listen(msgid_P_OPENBAG_ACK, [this] { page_ ? showAnew() : showContents(); });
    listen(msgid_P_SELLITEM_ACK, [this] { refresh(); });
    listen(msgid_P_USEGOODS_ACK, [this] {
        closeItem();
        refresh();
        SceneM::open<UIBagAction>();
    });
    keepFresh(BagM::requestItems);
    // Other windows may lie over the open bag, and change what it holds. The bag hears of its own closing, too, but is
    // gone before it would ask.
    listen<ExitGUI>([this] { performWithDelay(BagM::requestItems, 0); });
}

void UIBagController::onExit() {
    NotificationCenter::postEvent(ExitGUI{});
}

void UIBagController::showContents() {
    const int page = state_["nClickType"].integer(BagM::All), item = state_["SelectInfo"].integer();
    showPage(page >= BagM::All && page <= BagM::Materials ? BagM::Page(page) : BagM::All);
    get<ScrollView>("ScrollView_Center").setOffset({0, static_cast<float>(state_["nPer"].number())});
    if (BagM::getNum(item) > 0) showItem(item, true);
}

void UIBagController::showPage(BagM::Page page) {
    page_ = page;
    if (detail_) detail_->hideList();
    grid_->open(page);
    get("Empty").setVisible(grid_->isEmpty());
    for (const Tab& tab : kTabs) {
        const bool chosen = tab.page == page;
        auto& panel = get<Panel>(tab.widget);
        panel.setBackground(res::common(chosen ? "comm_bag_down" : "comm_bag_btnGb"));
        panel.setSize(Size{chosen ? kChosenTab : kTab, panel.size().height});
        panel.get("Image_btnType").setColor(chosen ? Color{} : kIdle);
        panel.get("Image_lebType").setColor(chosen ? Color{} : kIdle);
        if (chosen) get<Label>("PageName").setText(panel.get<Label>("Image_lebType").text());
    }
}

void UIBagController::refresh() {
    grid_->refresh();
    get("Empty").setVisible(page_ && grid_->isEmpty());
}

/// Shows contents that have come for a second time, and what they say of the chosen thing.
void UIBagController::showAnew() {
    refresh();
    if (!detail_) return;
    const bool listOpen = detail_->get("Panel_BoxDetail").visible();
    BagM::getNum(item_) > 0 ? showItem(item_, listOpen) : closeItem();
}

void UIBagController::showItem(int id, bool listOpen) {
    const bool slides = !detail_;
    closeItem();
    std::unique_ptr<Node> panel = layout::read(UIBagDetail::kLayout);
    if (!panel) return;
    item_ = id;
    grid_->mark(id);
    detail_ = addComponent<UIBagDetail>(
        root().attach(std::move(panel)), id,
        UIBagDetail::Answers{.closed = [this] { closeItem(); }, .jump = [this](int idx) { gotoStronghold(idx); }});
    if (slides) detail_->slideIn();
    if (listOpen) detail_->openList();
}

void UIBagController::closeItem() {
    if (!detail_) return;
    detail_->root().remove();
    detail_ = nullptr;
    grid_->mark(0);
}

void UIBagController::gotoStronghold(int idx) {
    const Value state{
        {"SelectInfo", item_}, {"nClickType", *page_}, {"nPer", get<ScrollView>("ScrollView_Center").offset().y}};
    close();
    MenuM::gotoMenu(MenuM::eMenu_Battle, state, {{"nType", idx}, {"bLogo", true}, {"tbFormType", "repeat"}});
}
