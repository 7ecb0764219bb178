#include "settlement/DMFailureAction.h"

#include "battle/BattleM.h"
#include "effects/cae.h"
#include "engine/Layers.h"
#include "menu/GameGuideM.h"
#include "uikit/TeamLvM.h"

namespace {

constexpr double kUnit = 0.2;  // seconds
constexpr Color kShade{5, 6, 26};
constexpr int kShadeOpacity = 180;
constexpr Vec2 kTitle{480, 520};
constexpr float kTitleRise = 300, kCaptionsFrom = 3, kCardsFrom = 0.1f;
// When the steps begin, in seconds
constexpr double kRise = 1.8, kPlate = 1.96, kCaption = 2.06;

bool isArena() {
    const BattleM::BattleType type = BattleM::getBattleType();
    return type == BattleM::TYPE_ARENA || type == BattleM::TYPE_ARENA_PLAYBACK;
}

}  // namespace

void DMFailureAction::onEnter() {
    ColorLayer& shade = root().add<ColorLayer>(kShade);
    shade.setZ(-2);
    shade.setOpacity(0);
    shade.run(fadeTo(kUnit, kShadeOpacity));
    performWithDelay([this] { showTitle(); }, kUnit);
    performWithDelay([this] { showPlate(); }, kPlate);
    performWithDelay([this] { showCaption(); }, kCaption);
    if (cards_.cards().empty()) return void(performWithDelay([this] { end(); }, kCaption));
    performWithDelay([this] { showCards(); }, kCaption + kUnit);
    performWithDelay([this] { cards_.turn(kUnit / 2); }, kCaption + 0.9);
    performWithDelay(
        [this] {
            cards_.showCounts(false);
            end();
        },
        kCaption + 1.9);
}

void DMFailureAction::showTitle() {
    constexpr float kSpeed = 0.7f;
    Node& title = root().add<Node>();
    title.setPosition(kTitle);
    animationOf(cae::BattleLose({.node = title})).setAnimationSpeed(kSpeed);
    title.run(sequence({delay(kRise - kUnit), together({moveBy(0.16, {0, kTitleRise}), fadeOut(0.16)}), removeSelf()}));
}

/// "Fight again" lies where "Skip" was. It comes only now, or a hasty finger's second tap would cost another fight.
void DMFailureAction::showPlate() {
    get("ChallengeBtn").setVisible(BattleM::getBattleType() == BattleM::TYPE_INSTANCE);
    Node& plate = get("FailureBgBack");
    plate.setVisible(true);
    plate.setOpacity(0);
    plate.run(fadeIn(kUnit));
}

void DMFailureAction::showCaption() {
    if (!isArena()) return;
    popIn("Caption", {&get("rewardText")}, kCaptionsFrom);
    popIn("AwardPlate", {&get("AwardPlaneMin")}, kCaptionsFrom);
}

void DMFailureAction::showCards() {
    std::vector<CAFadeScale::Unit> all;
    for (const Ref<Node>& card : cards_.cards()) all.emplace_back(&*card);
    popIn("Cards", std::move(all), kCardsFrom);
}

/// From now on the player can leave.
void DMFailureAction::end() {
    GameGuideM::stepUpdate("Fight");
    get("BackBtn").setVisible(true);
    BattleM::resultSeen();
    TeamLvM::showTeamLvUp();  // the player may have gone on from a victory before he was told of his new level
}

void DMFailureAction::popIn(const char* name, std::vector<CAFadeScale::Unit> things, float from) {
    addComponentAs<CAFadeScale>(
        root(), name,
        CAFadeScale::Param{
            .obList = std::move(things), .unitBigScale = from, .scaleTime = kUnit / 2, .unitFadeTime = kUnit / 2});
}
