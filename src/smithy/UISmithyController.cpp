#include "smithy/UISmithyController.h"

#include "dialogs/UISystemTips.h"
#include "engine/Label.h"
#include "menu/GameGuideM.h"
#include "menu/MainCityM.h"
#include "menu/MenuM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "smithy/SmBagBar.h"
#include "smithy/SmFuseBar.h"
#include "smithy/SmHeroListBar.h"
#include "smithy/SmInlayBar.h"
#include "smithy/SmIntensifyBar.h"
#include "smithy/SmPopupWin.h"
#include "smithy/SmithyEvents.h"
#include "smithy/SmithyM.h"
#include "uikit/InfoPanels.h"
#include "uikit/UITopPanel.h"

namespace {

constexpr int kSmithy = 4, kStrengthening = 24, kInlay = 18;  // buildings and features
constexpr int kGuidedHero = 7;                                // on whose gear the guide shows how it is done

struct TabParts {
    UISmithyController::Tab tab;
    const char* button;
    std::vector<const char*> panels;
};
const TabParts kTabs[] = {
    {UISmithyController::Strengthen, "IntensifyBtn", {"SmIntensifyBar", "HeroListPanel", "SmBagPanel"}},
    {UISmithyController::Inlay, "InlayBtn", {"SmInlayBar", "HeroListPanel", "SmBagPanel"}},
    {UISmithyController::Fuse, "FuseBtn", {"SmFuseBar", "FuseCorner"}},
};

}  // namespace

UISmithyController::UISmithyController(const Value& params)
    : tab_(Tab(std::clamp(params["planeIdx"].integer(Strengthen), int(Strengthen), int(Fuse)))),
      heroId_(params["heroID"].integer()),
      equipId_(params["equipIdx"].integer()) {}

void UISmithyController::onEnter() {
    UITopPanel::addTopPanel(*this, [] {
        GameGuideM::stepUpdate("LeaveSmithy");
    }).title.setText(MainCityM::getBuildingName(kSmithy));
    reportGuides();

    fusion_ = addComponent<SmFuseBar>(get("SmFuseBar"), *this);
    addComponent<SmInlayBar>(get("SmInlayBar"), *this);
    addComponent<SmIntensifyBar>(get("SmIntensifyBar"), *this);
    heroes_ = addComponent<SmHeroListBar>(get("HeroListPanel"), *this);
    addComponent<SmBagBar>(get("SmBagPanel"), *this);
    windows_ = addComponent<SmPopupWin>(get("SmPopupWin"), *this);

    onTap("IntensifyBtn", [this] { openTab(Strengthen); });
    onTap("InlayBtn", [this] {
        const bool isLed = GameGuideM::stepUpdate("InlayTab");
        openTab(Inlay);
        if (isLed) showGemPlace();
    });
    onTap("FuseBtn", [this] {
        GameGuideM::stepUpdate("FuseTab", {.StartFunc = [this] { fusion_->GemTypeListTouchEnabled(false); }});
        openTab(Fuse);
    });
    listen<OnJumpToInstance>([this](const OnJumpToInstance& jump) {
        MenuM::gotoMenu(MenuM::eMenu_Battle, state(),
                        {{"nType", jump.nType}, {"bLogo", true}, {"tbFormType", "repeat"}});
        close();
    });
    on(msgid_P_OPEN_SMITHY_ACK, [this](const Reply& reply) { showContents(reply.data); });
    keepFresh([] { NetController::sendMsg(msgid_P_OPEN_SMITHY_REQ); });
    openTab(tab_);
}

void UISmithyController::onExit() {
    NotificationCenter::postEvent(ExitGUI{});
}

/// A running guide opens the first tab. The one about strengthening speaks of a hero.
void UISmithyController::reportGuides() {
    GameGuideM::stepUpdate("Smithy", {.func = [this](int feature) {
                               if (feature != kStrengthening && feature != kInlay) return;
                               tab_ = Strengthen;
                               if (feature == kStrengthening) heroId_ = kGuidedHero;
                           }});
}

/// The guide about gems goes on where one can be set.
void UISmithyController::showGemPlace() {
    const std::optional<GemPlace> place = data_.findGemPlace();
    SmithyM::setGemPlace(place);
    if (place) heroes_->show(place->hero);
}

/// The reply comes again when what it told may have changed. The panels hold records of the reply before, so they all
/// choose anew.
void UISmithyController::showContents(const Value& reply) {
    const bool again = !data_.heroes().empty();
    data_.InitData(reply);
    heroes_->upDateHeroList(heroId_, equipId_);
    windows_->renew();
    again ? fusion_->showAnew() : fusion_->initPanel();
}

void UISmithyController::openTab(Tab tab) {
    tab_ = tab;
    UISystemTips::dropTips2();  // they speak of the gems of the tab before
    if (tab == Fuse) fusion_->upDatepane();
    for (const TabParts& other : kTabs)
        for (const char* panel : other.panels) get(panel).setVisible(false);
    for (const TabParts& one : kTabs) {
        const bool chosen = one.tab == tab;
        get(one.button).get("Chosen").setVisible(chosen);
        if (!chosen) continue;
        for (const char* panel : one.panels) get(panel).setVisible(true);
    }
    if (tab == Fuse) return;
    NotificationCenter::postEvent(UpDateHeroList{});
    NotificationCenter::postEvent(UpDateBagForPage{});
}

bool UISmithyController::isReady(const HeroEquip& piece) const {
    return tab_ == Inlay ? data_.checkInlay(piece) : data_.checkEquipCanIntensify(piece);
}

Value UISmithyController::state() const {
    return {{"planeIdx", tab_}, {"heroID", heroId_}, {"equipIdx", equipId_}};
}
