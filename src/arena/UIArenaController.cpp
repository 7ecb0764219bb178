#include "arena/UIArenaController.h"

#include "arena/ArenaAward.h"
#include "arena/ArenaFightLog.h"
#include "arena/ArenaM.h"
#include "arena/ArenaPanel.h"
#include "arena/ArenaPurchase.h"
#include "arena/ArenaRankUI.h"
#include "arena/ArenaRest.h"
#include "arena/ArenaRivals.h"
#include "arena/ArenaRules.h"
#include "arena/UIArenaWorship.h"
#include "arena/UIRule.h"
#include "dialogs/UISystemTips.h"
#include "engine/Digits.h"
#include "engine/RichText.h"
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
#include "uikit/Portrait.h"
#include "uikit/UITopPanel.h"

#include <algorithm>

namespace {

constexpr int kManyPoints = 10000;
constexpr float kRankRoom = 86;

/// Many points are told in whole ten thousands.
std::string skillPoints(int points) {
    if (points < kManyPoints) return captioned(getTips("cur_skill_point"), points);
    return captioned(getTips("cur_skill_point"), points / kManyPoints) + getTips("million");
}

}  // namespace

void UIArenaController::onAwake() {
    ArenaM::registerMsg(*this);
}

void UIArenaController::onEnter() {
    EmbattleM::setHeroType(*this, EmbType::Normal);
    TopBar top = UITopPanel::addTopPanel(*this);
    top.title.setText(MainCityM::getBuildingName(buildId::ARENA));
    bar_ = top.bar;
    get<Label>("Label_CurRankTip").setText(getTips("myranknow"));
    get<Label>("Label_CurFight").setText(getTips("myfightvaluenow"));
    get<Label>("Label_NumTip").setText(getTips("todayremaintime"));
    get<Label>("Label_TimeTip").setText(getTips("canchaagain"));
    auto* rivals = addComponent<ArenaRivals>(root());
    addComponent<ArenaRest>(root(), [rivals = Ref(*rivals)](bool rests) {
        if (rivals) rivals->light(!rests);
    });
    addComponent<ArenaFightLog>(root());
    wireButtons();

    listen(msgid_P_OPENRACE_ACK, [this] {
        if (ArenaChallenge* panel = challenge_.pointer()) panel->leave();  // other rivals have come
        showOwn();
        if (const auto night = ArenaM::getRewardDesc()) openPanel<ArenaAward>(root(), *night);
    });
    listen(msgid_P_BUY_CHLG_ACK, [this] {
        showAttempts();
        if (ArenaM::getChaAmount() == 0 && ArenaM::getCanBuyNum() == 0) UISystemTips::SystemTips("canbuyamountnoen");
    });
    listen<UpdateRoleInfo>([this] { showSkillPoints(); });
    listen(msgid_P_TOPRANK_ACK, [this] { openPanel<ArenaRankUI>(root()); });
    listen(msgid_P_OPRACE_CHALLENGEBUTTON_ACK,
           [this](const Value& reply) { reply["bNeedReset"].integer() == 1 ? startAnew() : prepareFight(); });
    listen(msgid_P_CHALLENGE_ACK, [this] { startAnew(); });
    listen<RefreshArean>([this] { get<Label>("Label_CurFightValue").setText(ArenaM::getMyPower()); });
    GameGuideM::stepUpdate("Arena");
    keepFresh([this] { ask(); });
}

/// Each answer brings other rivals. The one whom the player is about to fight stays until he has decided.
void UIArenaController::ask() {
    asksLater_ = static_cast<bool>(challenge_);
    if (asksLater_) return;
    NetController::sendMsg(msgid_P_OPENRACE_REQ);
    NetController::sendMsg(msgid_P_GET_RACELOG_REQ);
}

void UIArenaController::wireButtons() {
    get("Button_buyNum").setVisible(false);
    onTap("Button_buyNum", [this] { offerAttempts(*this); });
    onTap("Btn_Rank", [] { NetController::sendMsg(msgid_P_TOPRANK_REQ); });
    onTap(
        "Btn_Log",
        [this] {
            if (MenuM::clickMenu(MenuM::eMenu_ArenaShop)) close();
        },
        "");
    onTap("Btn_Worship", [] { SceneM::open<UIArenaWorship>(); });
    onTap("Button_Look", [this] { openPanel<UIRule>(root()); });
}

void UIArenaController::showOwn() {
    showPortrait(get<Panel>("Image_head"), PlayerM::getCaptainID());
    get<Label>("Label_Lv").setText(PlayerM::getPlayLevel());
    get<Label>("Label_MainHeroName").setText(PlayerM::getName());
    get<Label>("Label_CurFightValue").setText(ArenaM::getMyPower());
    Digits& rank = get<Digits>("Label_CurRank");
    rank.setNumber(ArenaM::getCurRank());
    rank.setScale(std::min(1.0f, kRankRoom / std::max(rank.size().width, 1.0f)));
    showSkillPoints();
    showAttempts();
}

void UIArenaController::showSkillPoints() {
    get<Label>("Label_SkillTip").setText(skillPoints(PlayerM::getSkillp()));
}

void UIArenaController::showAttempts() {
    const int left = ArenaM::getChaAmount();
    get<RichText>("Label_Num").clear();
    get<RichText>("Label_Num")
        .text(std::to_string(left), ccs::outlined(20, left > 0 ? ccs::COLOR_WHITE : ccs::kLack))
        .text(fmt::format(" / {}", ArenaM::getChaMax()), ccs::outlined(20, ccs::COLOR_WHITE));
    get("Button_buyNum").setVisible(left == 0);
}

/// The challenge panel has its own way back, so the bar makes room for it.
void UIArenaController::prepareFight() {
    challenge_ = openPanel<ArenaChallenge>(root(), [this] {
        bar_->setVisible(true);
        challenge_ = nullptr;
        if (asksLater_) ask();
    });
    bar_->setVisible(false);
}

void UIArenaController::startAnew() {
    UISystemTips::SystemDlg("nocompisreset", [screen = Ref(*this)](bool) {
        if (!screen) return;
        screen->close();
        MenuM::clickMenu(MenuM::eMenu_Arena);
    });
}
