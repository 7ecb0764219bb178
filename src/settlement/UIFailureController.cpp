#include "settlement/UIFailureController.h"

#include "battle/BattleM.h"
#include "catalogue/HeroM.h"
#include "effects/cae.h"
#include "engine/Label.h"
#include "engine/ScrollView.h"
#include "engine/Timers.h"
#include "formation/EmbattleM.h"
#include "framework/functions.h"
#include "menu/MainCityM.h"
#include "menu/MenuM.h"
#include "player/PlayerM.h"
#include "settlement/BattleResult.h"
#include "settlement/DMFailureAction.h"
#include "settlement/Gains.h"

namespace {

constexpr float kCardsApart = 110;

/// A way to grow stronger. It shows once the building that it needs is open; until then its place is empty.
struct Way {
    const char *button, *name, *explanation;
    int building;
    const char* menuId;
};
constexpr Way kWays[] = {{"FuncBtn1", "skill_up", "skill_level_improve", 7, MenuM::eMenu_Role},
                         {"FuncBtn2", "dress_equip", "dress_equip_improve", 27, MenuM::eMenu_Role},
                         {"FuncBtn3", "battle_change", "battle_change_improve", 2, MenuM::eMenu_Emb},
                         {"FuncBtn4", "start_change", "start_change_improve", 4, MenuM::eMenu_Role}};

/// The formation screen opens the line-up that has lost.
void meanLineUpOfFight(Owner& screen) {
    if (BattleM::getBattleType() == BattleM::TYPE_TOWER) EmbattleM::setHeroType(screen, EmbType::Tower);
    if (BattleM::getBattleType() == BattleM::TYPE_YGOD) EmbattleM::setHeroType(screen, EmbType::SoulTree);
}

/// The hero who lies in the light: one who fell, or else the first.
int fallenHero() {
    const Value& heroes = BattleM::reply()["MyInfo"]["ObjInfo"];
    for (const Value& hero : heroes.items())
        if (hero["DieFlag"].integer() == 1) return hero["KindID"].integer();
    return heroes[0]["KindID"].integer();
}

}  // namespace

void UIFailureController::onAwake() {
    meanLineUpOfFight(*this);
    showWays();
    showFallen();
    wireButtons();
    const std::vector<RewardEntry> items = gains::itemsOf(BattleM::reply()["EncInfo"], false);
    ScrollView& view = get<ScrollView>("Items");
    view.setInnerSize({kCardsApart * static_cast<float>(items.size()), view.size().height});
    RewardCards& cards = *addComponent<RewardCards>(view.inner(), items, kCardsApart);
    addComponent<DMFailureAction>(root(), cards);
}

void UIFailureController::wireButtons() {
    onBack("BackBtn", [] { NotificationCenter::postEvent(ExitCallBack{}); });
    onTap("ChallengeBtn", [] { NotificationCenter::postEvent(RebattleCallBack{}); });
    onTap("PlaybackBtn", [] { NotificationCenter::postEvent(ReplayCallBack{}); });
}

void UIFailureController::showWays() {
    get<Label>("ExplainLabel").setText(punctuated(getTips("failure_set_first"), ':'));
    for (const Way& way : kWays) {
        Node& card = get(way.button);
        card.setVisible(PlayerM::getPlayLevel() >= MainCityM::getBuildingOpenLevel(way.building));
        card.get<Label>("NameLabel").setText(getTips(way.name));
        card.get<Label>("ExplainLabel_0").setText(punctuated(getTips(way.explanation), '.'));
        onTap(card, [menuId = way.menuId] { NotificationCenter::postEvent(Menu{menuId}); });
    }
}

void UIFailureController::showFallen() {
    const int hero = fallenHero();
    if (hero == 0) return;
    Skeleton& figure = cae::CreateRole(get("Fallen"), HeroM::getAnimationName(hero));
    animationOf(figure).play("die", WrapMode::Once);
    // Heroes fall on their back or on their face. Those on their face are mirrored, so that every head lies under the
    // stars. The window appears only after the fall, so the player doesn't see how they turn.
    timers::everyFrame(figure, [&figure](double) {
        const bool onFace = figure.bonePosition("head").x > figure.size().width / 2;
        figure.setScale(onFace ? -1 : 1, 1);
    });
}
