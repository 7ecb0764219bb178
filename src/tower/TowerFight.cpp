#include "tower/TowerFight.h"

#include "battle/BattleM.h"
#include "dialogs/UISystemTips.h"
#include "engine/Digits.h"
#include "engine/Sprite.h"
#include "formation/EmbattleM.h"
#include "formation/RuneRequests.h"
#include "formation/TeamBoard.h"
#include "menu/MenuM.h"
#include "messages/MsgID.h"
#include "player/PlayerM.h"
#include "tower/TowerFloors.h"
#include "tower/TowerM.h"
#include "uikit/UITopPanel.h"

namespace {

// The boards clash under the head. Then its claws close on them.
constexpr float kHeadFrom = 130, kClawsFrom = 60;
constexpr double kPause = 0.07, kClaws = 0.12;

/// Lets a node come from somewhere to the place where it stands.
void comeFrom(Node& node, Vec2 way, double after, double seconds, Ease ease) {
    const Vec2 place = node.position();
    node.setPosition(place + way);
    node.run(sequence({delay(after), moveTo(seconds, place).ease(ease)}));
}

FightTeam teamOf(const std::vector<TowerHeroEntry>& heroes, const std::vector<RuneRecord>& runes) {
    FightTeam team;
    for (const TowerHeroEntry& hero : heroes)
        team.fighters.push_back(
            {{.id = hero.id, .color = hero.color, .star = hero.star, .level = hero.level}, hero.fomtIdx});
    for (const RuneRecord& rune : runes) team.runes.push_back(rune.id);
    return team;
}

}  // namespace

void TowerFight::onEnter() {
    Node& menu = UITopPanel::createMainMenu(root());
    menu.setVisible(false);
    uiMainMenu_ = menu;
    onBack("Button_return", [this] { hide(); });
    onTap(
        "Button_embattle", [] { MenuM::clickMenu(MenuM::eMenu_Emb); }, "");
    onTap("Button_Fight", [this] { climbTower(); });
    const auto redraw = [this] {
        if (get("Panel_Fight").visible()) loadFight();
    };
    listen<ReLoadFight>(redraw);
    listen<UpdateTowerRune>(redraw);
}

void TowerFight::show() {
    for (const char* behind : {"Home", "ScrollView_Scene", "Panel_Scene"}) get(behind).setVisible(false);
    get("Panel_Fight").setVisible(true);
    uiMainMenu_->setVisible(true);
    floor_ = TowerM::getCurFloor();
    loadFight();
    swingIn();
}

void TowerFight::renew() {
    if (!get("Panel_Fight").visible()) return;
    const bool canFight = TowerM::getCurFloor() == floor_ && !TowerM::getOpenBox() && !TowerM::getTopFloorWin();
    canFight ? loadFight() : hide();
}

void TowerFight::hide() {
    for (const char* behind : {"Home", "ScrollView_Scene", "Panel_Scene"}) get(behind).setVisible(true);
    get("Panel_Fight").setVisible(false);
    uiMainMenu_->setVisible(false);
}

void TowerFight::swingIn() {
    if (swinging_.running()) return;
    constexpr double kClose = TeamBoard::kMeet + kPause;
    swinging_ = lockTouches();
    TeamBoard::swingIn(get("Panel_myHeroList"), get("Panel_enHeroList"));
    comeFrom(get("Guard"), {0, kHeadFrom}, 0, TeamBoard::kMeet, Ease::SineOut);
    comeFrom(get("GuardPlate"), {0, kHeadFrom}, 0, TeamBoard::kMeet, Ease::SineOut);
    for (const char* claw : {"Claw1", "Claw2"}) {
        get(claw).setOpacity(0);
        get(claw).run(sequence({delay(kClose), fadeIn(0.05)}));
        comeFrom(get(claw), {0, kClawsFrom}, kClose, kClaws, Ease::SineIn);
    }
    get("Panel_Fight").run(sequence({delay(kClose + kClaws), call([this] { swinging_.end(); })}));
}

void TowerFight::loadFight() {
    const int floor = TowerM::getCurFloor();
    Sprite& guard = get<Sprite>("Guard");
    guard.setPicture(TowerFloors::headOf(TowerFloors::kGuard, floor));
    guard.setRotation(TowerFloors::turnOf(floor));
    get<Digits>("GuardNum").setNumber(floor);

    FightTeam own = teamOf(TowerM::getMFHeroList(), TowerM::getMyRuneList());
    own.name = PlayerM::getName();
    own.level = PlayerM::getPlayLevel();
    own.power = TowerM::getFightValue();
    own.callsOthers = true;
    TeamBoard::show(*this, get("Panel_myHeroList"), own);

    FightTeam guards = teamOf(TowerM::getEFHeroList(), TowerM::getEnRuneList());
    guards.name = TowerM::getEnDispName();
    guards.level = TowerM::getEnLv();
    guards.power = TowerM::getEnPower();
    TeamBoard::show(*this, get("Panel_enHeroList"), guards);
}

void TowerFight::climbTower() {
    if (TowerM::getMFHeroList().empty()) return UISystemTips::SystemTips("hero_is_not_empty");
    const int floor = TowerM::getCurFloor();
    BattleM::request(msgid_P_CLIMBTOWER_REQ, {{"ID", floor}}, floor);
}
