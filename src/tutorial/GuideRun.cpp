#include "tutorial/GuideRun.h"

#include "base/Clock.h"
#include "dialogs/UISystemTips.h"
#include "engine/Timers.h"
#include "framework/SceneM.h"
#include "menu/GameM.h"
#include "menu/MainCityM.h"
#include "network/ResumedEvent.h"
#include "player/PlayerM.h"
#include "player/game.h"
#include "tutorial/DMGameGuide.h"
#include "tutorial/ShownHint.h"
#include "tutorial/UIGGArrow.h"
#include "uikit/UIPopupWinController.h"

namespace {

constexpr double kOutside = 1;  // seconds after which a window counts as left, and not as changing to the next one
constexpr double kAnswer = 2;   // seconds after a touch in which a tip is an answer to it
constexpr double kDoubt = 1;    // seconds that a guide still gets after such a tip

struct State {
    Guide* guide = nullptr;
    GuideRun::Manager manager{};
    double outside = 0;           // seconds since the feature's window was left, or its answer got lost
    double touched = 0;           // when the player has touched the screen last
    double doubtful = 0;          // seconds since a tip has answered his touch; 0 for none
    bool interrupted = false;     // the connection was lost since the hint came, and panels may have closed with it
    int coins = 0, diamonds = 0;  // that the player had when the hint came
};
State state;
Owner watching;

void showNext(const GuideReport& report);
void stuck();

/// Goes on from the hint that is shown now. Nothing happens when that one isn't shown any more.
std::function<void()> onward() {
    return [guide = state.guide, idx = state.guide->Idx] {
        if (state.guide == guide && guide->Idx == idx) showNext({});
    };
}

void showNext(const GuideReport& report) {
    Guide& guide = *state.guide;
    shownHint::clear();
    state.outside = state.doubtful = 0;
    state.interrupted = false;
    state.coins = PlayerM::getCoin();
    state.diamonds = PlayerM::getGold();
    const GuideHint hint = guide.next();
    const StateParam param = DMGameGuide::selectStepsProcessing(guide, guide.Idx);
    if (hint.ContextType == GuideHint::Finish) return state.manager.finished(param.ClearUp);
    ++guide.Idx;
    if (report.func) report.func(guide.FuncID);  // the city turns before its buildings are pointed at
    if (report.startFunc) report.startFunc(param.HeroID);
    shownHint::show(hint, param, {state.manager.leftSpeaker, onward(), stuck});
}

/// Goes back to the hint that the player saw last, if he can still follow it from here.
void resume(Guide& guide) {
    if (guide.Idx <= guide.leftOut + 1 || guide.next().ContextType == GuideHint::Finish) return;
    --guide.Idx;
    const StateParam::Target target = DMGameGuide::selectStepsProcessing(guide, guide.Idx).target;
    const Node* control = target ? target() : nullptr;
    const bool gone =
        (guide.next().InOutFlag && !DMGameGuide::isInside(guide)) || (target && !(control && control->shown()));
    if (gone) guide.Idx = guide.leftOut + 1;
}

/// Goes back to the last hint in the feature's window whose control can be touched. Says whether there is one.
bool goBack(Guide& guide) {
    while (--guide.Idx > guide.leftOut && guide.next().InOutFlag)
        if (guide.next().waits() && UIGGArrow::canBeTouched(DMGameGuide::selectStepsProcessing(guide, guide.Idx)))
            return true;
    return false;
}

/// Called when the player can't follow the shown hint. Goes back to an earlier one, or ends the guide.
void stuck() {
    if (!state.interrupted) return state.manager.giveUp();
    // A panel closes when the connection is lost, and the player can open it again.
    const bool pointsAtControl = state.guide->shown().ContextType != GuideHint::Other;
    if (pointsAtControl && DMGameGuide::isInside(*state.guide) && goBack(*state.guide)) return showNext({});
    // The server may have done what the guide wanted, so the next one leads on.
    state.manager.giveUp();
    NotificationCenter::postEvent(CreateGuide{});
}

/// Whether the guide waits for an answer that got lost: the player is back at the control that had asked for it.
bool waitsInVain() {
    const Guide& guide = *state.guide;
    return state.interrupted && guide.shown().ContextType == GuideHint::Other &&
           UIGGArrow::canBeTouched(DMGameGuide::selectStepsProcessing(guide, guide.Idx - 2));
}

/// Whether the player has paid for what the hint points at, and only the answer got lost. Going back to an earlier
/// hint, or staying at this one, would lead him to pay once more.
bool hasPaid() {
    const GuideHint& hint = state.guide->shown();
    const bool hasLess = PlayerM::getCoin() < state.coins || PlayerM::getGold() < state.diamonds;
    return state.interrupted && hasLess && hint.waits() && hint.ContextType != GuideHint::Other;
}

bool cantGoOn(double seconds) {
    const bool inCity = game::LoadComplete && SceneM::getCurSceneName() == "mainScene" && !SceneM::isChanging();
    const GuideHint& hint = state.guide->shown();
    if (!inCity || SceneM::isNetLayerOpen() || !hint.waits()) return false;
    const bool pointsAtControl = hint.ContextType != GuideHint::Other;
    if (state.doubtful > 0 && pointsAtControl) state.doubtful += seconds;
    const bool left = hint.InOutFlag && !DMGameGuide::isInside(*state.guide);
    state.outside = left || waitsInVain() ? state.outside + seconds : 0;
    return state.outside > kOutside || state.doubtful > kDoubt ||
           (pointsAtControl && SceneM::isOpen<UIPopupWinController>());
}

void watch() {
    watching.endAll();
    timers::everyFrame(watching, [](double seconds) {
        if (!state.guide) return;
        if (hasPaid()) return showNext({});
        if (cantGoOn(seconds)) stuck();
    });
    touches::listen(watching, {.priority = std::numeric_limits<int>::min(),
                               .swallow = false,
                               .claim =
                                   [](const Touch&) {
                                       state.touched = timing::now();
                                       return false;
                                   },
                               .follow = nullptr});
    NotificationCenter::listen<ResumedEvent>(watching, [] { state.interrupted = true; });
    // Whatever speaks against what the player wanted to do is told by a tip.
    NotificationCenter::listen<TipShown>(watching, [] {
        if (timing::now() - state.touched < kAnswer) state.doubtful = std::numeric_limits<double>::min();
    });
}

}  // namespace

void GuideRun::start(Guide& guide, const Manager& manager, const GuideReport& report) {
    state = {.guide = &guide, .manager = manager};
    resume(guide);
    watch();
    showNext(report);
}

bool GuideRun::report(const Guide& guide, std::string_view hint, const GuideReport& report) {
    if (state.guide != &guide || guide.shown().Name != hint) return false;
    if (report.StartFunc) report.StartFunc();
    showNext(report);
    return true;
}

void GuideRun::end() {
    if (!state.guide) return;
    state = {};
    watching.endAll();
    shownHint::clear();
    MainCityM::setMoveCity(true);
    NotificationCenter::postEvent(GuideEnded{});
}

const Guide* GuideRun::running() {
    return state.guide;
}

void GuideRun::showCity() {
    GameM::ClearAllScene();
    SceneM::returnMainCCSUI();
}
