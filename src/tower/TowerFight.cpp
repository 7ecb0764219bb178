#include "tower/TowerFight.h"

#include "battle/BattleM.h"
#include "catalogue/HeroM.h"
#include "catalogue/RuneM.h"
#include "dialogs/UISystemTips.h"
#include "engine/Digits.h"
#include "engine/Label.h"
#include "formation/EmbattleM.h"
#include "formation/RuneRequests.h"
#include "framework/Audio.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "menu/MenuM.h"
#include "messages/MsgID.h"
#include "player/PlayerM.h"
#include "tower/TowerFloors.h"
#include "tower/TowerM.h"
#include "uikit/UICommModule.h"
#include "uikit/UITopPanel.h"

namespace {

constexpr int kPlaces = 6, kMostStars = 5;

// The boards swing in from both sides and clash under the head. Then its claws close on them.
constexpr float kBoardsFrom = 500, kRebound = 9, kHeadFrom = 130, kClawsFrom = 60;
constexpr double kBoards = 0.24, kBack = 0.07, kClaws = 0.12;

/// Lets a node come from somewhere to the place where it stands.
void comeFrom(Node& node, Vec2 way, double after, double seconds, Ease ease) {
    const Vec2 place = node.position();
    node.setPosition(place + way);
    node.run(sequence({delay(after), moveTo(seconds, place).ease(ease)}));
}

/// As comeFrom, for a board that is thrown back a little by the other one.
void clash(Node& board, float way) {
    const Vec2 place = board.position();
    board.setPosition(place + Vec2{way, 0});
    board.run(sequence({moveTo(kBoards, place).ease(Ease::SineIn),
                        moveTo(kBack, place + Vec2{way > 0 ? kRebound : -kRebound, 0}).ease(Ease::SineOut),
                        moveTo(kBack, place).ease(Ease::SineIn)}));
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
    swinging_ = lockTouches();
    clash(get("Panel_myHeroList"), -kBoardsFrom);
    clash(get("Panel_enHeroList"), kBoardsFrom);
    comeFrom(get("Guard"), {0, kHeadFrom}, 0, kBoards, Ease::SineOut);
    comeFrom(get("GuardPlate"), {0, kHeadFrom}, 0, kBoards, Ease::SineOut);
    for (const char* claw : {"Claw1", "Claw2"}) {
        get(claw).setOpacity(0);
        get(claw).run(sequence({delay(kBoards + kBack), fadeIn(0.05)}));
        comeFrom(get(claw), {0, kClawsFrom}, kBoards + kBack, kClaws, Ease::SineIn);
    }
    get("Panel_Fight").run(sequence({delay(kBoards + kBack + kClaws), call([this] { swinging_.end(); })}));
}

void TowerFight::loadFight() {
    const int floor = TowerM::getCurFloor();
    Sprite& guard = get<Sprite>("Guard");
    guard.setPicture(TowerFloors::headOf(TowerFloors::kGuard, floor));
    guard.setRotation(TowerFloors::turnOf(floor));
    get<Digits>("GuardNum").setNumber(floor);

    const int level = PlayerM::getPlayLevel();
    get<Label>("Label_MyName").setText(PlayerM::getName());
    get<Label>("Label_MyLVvalue").setText(fmt::format("LV{}", level));
    get<Digits>("Label_FightValue").setNumber(TowerM::getFightValue());
    showHeroes(get("Panel_myHeroList"), TowerM::getMFHeroList());
    showRune("PlayerRune", TowerM::getMyRuneList(), level);

    get<Label>("Label_EnName").setText(TowerM::getEnDispName());
    get<Label>("Label_EnLVvalue").setText(fmt::format("LV{}", TowerM::getEnLv()));
    get("Label_EnLVvalue").setVisible(TowerM::getEnLv() > 0);
    get<Digits>("Label_enFightValue").setNumber(TowerM::getEnPower());
    showHeroes(get("Panel_enHeroList"), TowerM::getEFHeroList());
    showRune("EnemyRune", TowerM::getEnRuneList(), TowerM::getEnLv());
}

void TowerFight::showHeroes(Node& board, const std::vector<TowerHeroEntry>& heroes) {
    for (int place = 1; place <= kPlaces; ++place) {
        Node& panel = board.get(fmt::format("Panel_Hero_{}", place));
        const auto hero = std::find_if(heroes.begin(), heroes.end(), [&](auto& one) { return one.fomtIdx == place; });
        panel.get("Hero").setVisible(hero != heroes.end());
        panel.get("Empty").setVisible(hero == heroes.end());
        if (hero != heroes.end()) createHeroItem(panel, *hero);
    }
}

void TowerFight::createHeroItem(Node& place, const TowerHeroEntry& hero) {
    const int grade = std::clamp(HeroM::getLevelParam(hero.color).grade, 1, 5);
    place.get<Sprite>("Card").setPicture(res::picture(fmt::format("tower_seat_{}", grade)));
    place.get<Sprite>("Image_Hero").setPicture(HeroM::getIconPath(hero.id));
    Label& name = place.get<Label>("Label_name");
    name.setText(HeroM::getDispName(hero.id));
    name.setColor(ccs::legible(HeroM::getLevelColor(hero.color)));
    place.get<Label>("Label_herolv").setText(fmt::format("LV{}", hero.level));
    const std::string career = HeroM::getCareerIDIcon(hero.id);
    place.get("Image_skill").setVisible(!career.empty());
    if (!career.empty()) place.get<Sprite>("Image_skill").setPicture(res::common(career));
    for (int star = 1; star <= kMostStars; ++star)
        place.get(fmt::format("Image_star_{}", star)).setVisible(star <= hero.star);
    UICommModule::explainHero(*this, place.get("Hero"),
                              {.id = hero.id, .color = hero.color, .star = hero.star, .level = hero.level});
}

void TowerFight::showRune(const std::string& slots, const std::vector<RuneRecord>& runes, int level) {
    for (int slot = 1; slot <= DMEmbattle::kRuneSlots; ++slot) {
        Node& place = get(fmt::format("{}{}", slots, slot));
        const RuneM::SlotState state = RuneM::JudgeUnlock(slot, level);
        RewardEntry shown;
        if (!state.open)
            shown = {.kind = RewardEntry::Locked, .count = state.level};
        else if (slot <= static_cast<int>(runes.size()))
            shown = {.kind = RewardEntry::Rune, .id = runes[static_cast<std::size_t>(slot) - 1].id};
        UICommModule::put(place, UICommModule::createImgByParams(shown));
    }
}

void TowerFight::climbTower() {
    if (TowerM::getMFHeroList().empty()) return UISystemTips::SystemTips("hero_is_not_empty");
    const int floor = TowerM::getCurFloor();
    BattleM::request(msgid_P_CLIMBTOWER_REQ, {{"ID", floor}}, floor);
}
