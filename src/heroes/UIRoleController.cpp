#include "heroes/UIRoleController.h"

#include "dialogs/UISystemTips.h"
#include "effects/HeroGrowth.h"
#include "framework/Audio.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "heroes/DMRole.h"
#include "heroes/HeroAdvance.h"
#include "heroes/HeroAttributes.h"
#include "heroes/HeroBonds.h"
#include "heroes/HeroGear.h"
#include "heroes/HeroList.h"
#include "heroes/HeroPotions.h"
#include "heroes/HeroShow.h"
#include "heroes/HeroSkills.h"
#include "heroes/HeroStars.h"
#include "heroes/HeroValues.h"
#include "menu/GameGuideM.h"
#include "menu/MainCityM.h"
#include "menu/MenuM.h"
#include "messages/Constants.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "uikit/InfoPanels.h"
#include "uikit/UITopPanel.h"

namespace {

/// The tabs over the left panel, each with the panel that it opens.
constexpr std::pair<const char*, const char*> kTabs[] = {
    {"Btn_Attr", "Panel_AttrInfo"}, {"Btn_Skill", "Panel_SkillBar"}, {"Btn_History", "Panel_Fetters_left"}};

}  // namespace

void UIRoleController::onEnter() {
    const TopBar bar = UITopPanel::addTopPanel(*this, [] { GameGuideM::stepUpdate("LeaveHeroes"); });
    title_ = bar.title;
    backToCity_ = bar.back;
    showPage(false);
    Node& page = root();
    addComponent<HeroList>(page, *this);
    addComponent<HeroShow>(page);
    addComponent<HeroGear>(page, *this);
    addComponent<HeroSkills>(page, *this);
    addComponent<HeroAttributes>(page);
    addComponent<HeroPotions>(page, *this);
    addComponent<HeroValues>(page);
    addComponent<HeroStars>(page, *this);
    addComponent<HeroAdvance>(page, *this);
    addComponent<HeroBonds>(page, *this);
    wireButtons();

    fettersJustOpened_ = lastState_.isJumpFirst;
    get("Btn_History").setVisible(false);  // until the heroes are here
    get("Btn_History_bg").setVisible(false);

    listen<HeroShown>([this] {
        showSides();
        showFetterButton();
    });
    listen<OnJumpToInstance>([this](const OnJumpToInstance& jump) {
        leaveFor(MenuM::eMenu_Battle, {{"nType", jump.nType}, {"bLogo", true}, {"tbFormType", jump.tbFormType}});
    });
    on(
        msgid_P_OPROLETAB_ACK, [this](const Reply& reply) { showHeroes(reply.data); },
        [this](const Reply& reply) {
            NetController::refused(reply);
            close();
        });
    keepFresh([] { NetController::sendMsg(msgid_P_OPROLETAB_REQ); });
}

void UIRoleController::wireButtons() {
    onTap("Btn_Pub", [this] { leaveFor(MenuM::eMenu_DHero); });
    onTap("Btn_Emb", [this] { leaveFor(MenuM::eMenu_Emb); });
    onTap("Btn_Copy", [this] { leaveFor(MenuM::eMenu_Battle); });
    onTap("Btn_Back", [this] { showList(); });
    for (const auto& [button, way] : {std::pair{"Btn_Last", -1}, {"Btn_Next", 1}})
        onTap(button, [this, way = way] {
            clickHeroHandle(DMRole::chosenPlace() + way);
            NotificationCenter::postEvent(HeroPageLeft{});
        });
    onControl("Btn_Attr", [this] {
        state_.bSkill = false;
        changeSkillOrAttrPanel(false);
    });
    onTap("Btn_AddSkillP", [this] { askForSkillPoints(); });
}

void UIRoleController::onControl(Node& widget, std::function<void()> function, const char* sound) {
    const auto act = [this, function = std::move(function), sound] {
        if (getComponent<HeroBonds>(root())->closeStory()) return;
        if (*sound) Audio::playSound(sound);
        function();
    };
    onTap(widget, act, "");
}

void UIRoleController::showHeroes(const Value& reply) {
    const bool again = std::exchange(loaded_, true);
    if (again) lastState_ = state_;
    DMRole::InitData(reply);
    getComponent<HeroSkills>(root())->onHeroesLoaded();
    again ? DMRole::choose(DMRole::getOwnHeroIdx(state_.nSelectHeroID)) : restore();
    getComponent<HeroList>(root())->createHeroList();
    reportToGuides();
}

void UIRoleController::restore() {
    const int place = DMRole::getOwnHeroIdx(lastState_.nSelectHeroID);
    if (place != 0) {
        clickHeroHandle(place);
        if (lastState_.nSelectEquipSlot != 0)
            getComponent<HeroGear>(root())->onClickEquipSlotHandle(lastState_.nSelectEquipSlot);
    }
    if (lastState_.bSkill) changeSkillOrAttrPanel(true);
}

void UIRoleController::reportToGuides() {
    GameGuideM::stepUpdate("Heroes", {.startFunc = [this](int heroId) {
                               HeroList& list = *getComponent<HeroList>(root());
                               list.heroListTouchEnabled(false);
                               return list.getHeroPosValue(heroId);
                           }});
}

void UIRoleController::clickHeroHandle(int place) {
    if (!DMRole::getHero(place)) return;
    showPage(true);
    DMRole::choose(place);
    state_.nSelectHeroID = DMRole::chosen().id;
    showUpLevelPanel(false);
}

void UIRoleController::showPage(bool hero) {
    get("Panel_One").setVisible(!hero);
    get("Panel_Two").setVisible(hero);
    get("Btn_Back").setVisible(hero);
    backToCity_->setVisible(!hero);
    title_->setText(getTips(hero ? "role_hero_info" : "role_hero_list"));
    if (hero) HeroGrowth::readAhead(*this);
}

void UIRoleController::showList() {
    GameGuideM::stepUpdate("LeaveHero");
    if (getComponent<HeroAdvance>(root())->closeConditions()) return;
    showPage(false);
    state_.nSelectHeroID = 0;
    NotificationCenter::postEvent(HeroPageLeft{});
}

void UIRoleController::showSides() {
    const int place = DMRole::chosenPlace();
    get("Btn_Last").setVisible(place != 1);
    get("Btn_Next").setVisible(place == 1 || DMRole::getHero(place + 1));
    get<Button>("Btn_Next").setBright(DMRole::getHero(place + 1));  // grey for a player with a single hero
}

/// Bonds may become a feature of the game while the screen is open.
void UIRoleController::showFetterButton() {
    get("Btn_History").setVisible(PlayerM::getPlayLevel() >= MainCityM::getBuildingOpenLevel(buildId::BONDS));
    Node& light = get("Btn_History_bg");
    if (DMRole::chosen().isHistoryShow) {
        if (get("Btn_History").visible()) light.setVisible(true);
        return;
    }
    light.setVisible(get("Btn_History").visible() && std::exchange(fettersJustOpened_, false));
}

void UIRoleController::showUpLevelPanel(bool show) {
    for (const char* panel : {"Panel_EquipBar", "Panel_Info", "Panel_Btn"}) get(panel).setVisible(!show);
    for (const char* panel : {"Img_Bg3", "Panel_UpAttr", "Panel_UpInfo", "Panel_UpExp"}) get(panel).setVisible(show);
    NotificationCenter::postEvent(LevelUpModeChanged{.on = show});
}

void UIRoleController::changeSkillOrAttrPanel(bool skills) {
    showTab(skills ? "Btn_Skill" : "Btn_Attr");
}

void UIRoleController::showTab(std::string_view chosen) {
    for (const auto& [tab, panel] : kTabs) {
        const bool open = tab == chosen;
        get(panel).setVisible(open);
        get<Button>(tab).setPictures(res::common(open ? "kit_tab_chosen" : "kit_tab"));
    }
}

void UIRoleController::askForSkillPoints() {
    const std::string question =
        punctuated(getTips("skill_point_fron_aren"), '.') + "\n" + punctuated(getTips("is_go_now"), '?');
    UISystemTips::SystemDlg(question,
                            [screen = Ref<UIRoleController>(*this)](bool go) {
                                if (go && screen) screen->leaveFor(MenuM::eMenu_Arena);
                            },
                            {.buttons = UISystemTips::OkCancel});
}

void UIRoleController::leaveFor(const char* menuId, const Value& params) {
    MenuM::gotoMenu(menuId, state_.toValue(), params);
    close();
}
