#include "soultree/UIYGodController.h"

#include "catalogue/HeroM.h"
#include "dialogs/UISystemTips.h"
#include "engine/Button.h"
#include "formation/EmbattleM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "menu/GameGuideM.h"
#include "menu/MainCityM.h"
#include "menu/MenuM.h"
#include "messages/Constants.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "soultree/UIYGodModeController.h"
#include "soultree/YGodM.h"
#include "uikit/GoldenButton.h"
#include "uikit/PopWinM.h"
#include "uikit/UICommModule.h"
#include "uikit/UITopPanel.h"

namespace {

constexpr int kChoosesFrom = 20;  // the team level from which the player chooses a difficulty
constexpr int kMembers = 5;
constexpr float kStarsApart = 15;
constexpr float kNumber = 158, kBesidePlus = 128;  // where the number of refreshes ends
constexpr Color kSome{};

void askForTree() {
    NetController::sendMsg(msgid_P_OPYGOD_REQ);
}

}  // namespace

void UIYGodController::onEnter() {
    EmbattleM::setHeroType(*this, EmbType::SoulTree);
    foes_ = addComponent<TreeFoes>(root());
    UITopPanel::addTopPanel(*this).title.setText(MainCityM::getBuildingName(buildId::SOUL_TREE));
    writeCaptions();
    onTap("Button_Adjust", [this] { onAdjust(); });
    GameGuideM::stepUpdate("SoulTree");

    listen(msgid_P_OPYGOD_ACK, [this](const Value& opened) {
        showTeam(opened);
        foes_->show();
        refreshRefresh();
        wireButtons();
    });
    listen(msgid_P_REFRESH_ACK, [this] {
        matchTapped_ = false;
        foes_->reveal();
        refreshRefresh();
        GameGuideM::stepUpdate("OtherFoes");
    });
    listen<YGodRefreshRefused>([this] { foes_->show(); });
    listen(msgid_P_BUYREFRESH_ACK, [this] { refreshRefresh(); });
    listen(msgid_P_YGODBCHALCLRCD_ACK, [this] { refreshRefresh(); });
    listen<YGodRefresh>([this](const YGodRefresh& chosen) { refresh(chosen.idx); });
    keepFresh(askForTree);
}

void UIYGodController::onUpdate(double) {
    updateCD();
}

void UIYGodController::writeCaptions() {
    const auto caption = [this](const char* label, const char* text) {
        get<Label>(label).setText(punctuated(getTips(text), ':'));
    };
    caption("Label_NumDsc", "str_last_times");
    caption("Label_PsyDsc", "str_cost_phy");
    caption("Label_CDDsc", "str_cooling_cd");
    for (const char* panel : {"Panel_Player", "Panel_Monster"})
        get(panel).get("Image_Power").get<Label>("Label_Str").setText(punctuated(getTips("fighting_value"), ':'));
}

/// The buttons work from the moment that the server has told how the player stands.
void UIYGodController::wireButtons() {
    onTap("Button_Match", [this] { onMatch(); });
    onTap("Button_Refresh", [this] { onRefresh(); });
    onTap("Button_Challenge", [this] { onChallenge(); });
    onTap("Button_Add", [this] { onAdd(); });
    onTap("Button_Sub", [this] { onSub(); });
    for (const char* small : {"Button_Add", "Button_Sub"}) ccs::enlargeTouch(get(small));
}

void UIYGodController::showTeam(const Value& opened) {
    Node& self = get("Image_Self");
    UICommModule::put(self.get("Image_Icon"), UICommModule::createHeroImg(PlayerM::getCaptainID(), 0));
    self.get<Label>("Label_Name").setText(PlayerM::getName());
    self.get<Label>("Label_Level").setText(fmt::format("LV{}", PlayerM::getPlayLevel()));
    UICommModule::showVip(self.get("Image_VIP"), PlayerM::getVipLv());
    get("Panel_Player").get("Image_Power").get<Label>("Label_Value").setText(opened["Power"].amount());

    const auto team = entriesOf(opened, "MyIf", "MyNum");
    for (std::size_t i = 0; i < kMembers; ++i) {
        Node& place = get(fmt::format("Image_Member_{}", i + 1));
        place.setVisible(i < team.size());
        if (!place.visible()) continue;
        const int hero = team[i]["HeroID"].integer();
        UICommModule::put(place.get("Image_Icon"), UICommModule::createHeroImg(hero, team[i]["Color"].amount()));
        UICommModule::showStars(place.get("Star"), team[i]["Star"].within(0, HeroM::kMostStars), kStarsApart);
    }
}

void UIYGodController::refreshRefresh() {
    const YIf& tree = YGodM::getYGodIf();
    const bool none = tree.RefreshNum <= 0;
    get("Button_Add").setVisible(none);
    get<Label>("Label_Num").setText(tree.RefreshNum);
    get<Label>("Label_Num").setColor(none ? ccs::kLack : kSome);
    get("Label_Num").setX(none ? kBesidePlus : kNumber);
    const bool matches = YGodM::RefreshFlag() && !matchTapped_;
    get("Button_Match").setVisible(matches);
    get("Button_Refresh").setVisible(!matches);
    // The golden button is the next step: foes have to be found before they can be fought.
    makeGolden(get<Button>("Button_Refresh"), tree.MIdx <= 0);
    makeGolden(get<Button>("Button_Challenge"), !matches && tree.MIdx > 0);
    get<Label>("Cost").setText(YGodM::getFightCost());
    updateCD();
}

void UIYGodController::updateCD() {
    const int left = YGodM::getCD();
    if (left == std::exchange(shownCD_, left)) return;
    get("Panel_Sub").setVisible(left > 0);
    get("Panel_Phy").setVisible(left == 0);
    get<Label>("Label_CD").setText(fmt::format("{}:{}", left / 60, left % 60));
    if (left == 0) UISystemTips::closeDlg(std::exchange(skipping_, 0));
}

void UIYGodController::onMatch() {
    onRefresh();
    matchTapped_ = true;
}

void UIYGodController::onRefresh() {
    const bool learns = YGodM::isFirst() || GameGuideM::judgeHaveGuide(GameGuideM::Soul);
    if (PlayerM::getPlayLevel() < kChoosesFrom || learns) return refresh(1);
    SceneM::openAnew<UIYGodModeController>();
}

void UIYGodController::refresh(int difficulty) {
    if (YGodM::getCD() > 0) return ask("cool_time_buy", &UIYGodController::onSub);
    if (YGodM::getYGodIf().RefreshNum <= 0) return ask("refush_over_buy", &UIYGodController::onAdd);
    foes_->wait();
    NetController::sendMsg(msgid_P_REFRESH_REQ, {{"NoGoldFlag", 0}, {"TypeID", difficulty}});
}

void UIYGodController::onChallenge() {
    const YIf& tree = YGodM::getYGodIf();
    if (YGodM::RefreshFlag()) return ask("match_then_chance", &UIYGodController::onMatch);
    if (YGodM::getCD() > 0) return ask("cool_time_buy", &UIYGodController::onSub);
    if (tree.MIdx <= 0 && tree.RefreshNum <= 0) return ask("refush_over_buy", &UIYGodController::onAdd);
    if (tree.MIdx <= 0) return ask("need_refush_buy", &UIYGodController::onRefresh);
    YGodM::fight();
}

void UIYGodController::onSub() {
    const int left = YGodM::getCD();
    if (left == 0) return UISystemTips::SystemTips(punctuated(getTips("no_cd_time"), '.'));
    // Without foes and refreshes, the end of the team's rest would bring nothing.
    const YIf& tree = YGodM::getYGodIf();
    if (tree.MIdx <= 0 && tree.RefreshNum <= 0) return ask("refush_over_buy", &UIYGodController::onAdd);
    const std::optional<int> price = YGodM::getGoldByTime(left);
    if (!price) return;
    skipping_ = UISystemTips::SystemDlg(punctuated(getTips("clean_need_gem", {*price}), '?'),
                                        [](bool ok) {
                                            if (ok) NetController::sendMsg(msgid_P_YGODBCHALCLRCD_REQ);
                                        },
                                        {.buttons = UISystemTips::OkCancel});
}

/// Another day brings refreshes for nothing, so the server is asked once more before any are sold.
void UIYGodController::onAdd() {
    once(msgid_P_OPYGOD_ACK, [] {
        if (YGodM::getYGodIf().RefreshNum <= 0) PopWinM::open(PopWinM::BuyRefresh);
    });
    askForTree();
}

/// Opens the formation while this screen is open: once it has closed, the menu opens the normal line-up again.
void UIYGodController::onAdjust() {
    if (MenuM::gotoMenu(MenuM::eMenu_Emb)) close();
}

void UIYGodController::ask(const std::string& question, void (UIYGodController::*then)()) {
    const int asked = UISystemTips::SystemDlg(punctuated(getTips(question), '?'),
                                              [me = Ref(*this), then](bool ok) {
                                                  if (ok && me) ((*me).*then)();
                                              },
                                              {.buttons = UISystemTips::OkCancel});
    if (then == &UIYGodController::onSub) skipping_ = asked;
}
