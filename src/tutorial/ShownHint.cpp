#include "tutorial/ShownHint.h"

#include "base/Log.h"
#include "effects/HeroGrowth.h"
#include "engine/Timers.h"
#include "framework/SceneM.h"
#include "menu/MainCityM.h"
#include "menu/MenuM.h"
#include "player/PlayerM.h"
#include "tutorial/UIGGArrow.h"
#include "tutorial/UIGGCreateName.h"
#include "tutorial/UIGGSettlement.h"
#include "tutorial/UIGGdialogue.h"

using shownHint::Ways;

namespace {

constexpr double kCalm = 0.2;  // seconds after a celebration until its words come

Owner waiting;  // for the end of a celebration

std::optional<UIGGdialogue::Hole> brightPlace(const StateParam& param, int shape) {
    const Node* control = param.target ? param.target() : nullptr;
    const std::string mask = UIGGArrow::maskOf(shape);
    if (mask.empty() || (!control && !param.ArrowPos)) return {};
    const Vec2 middle = control ? control->worldCenter() : *param.ArrowPos;
    return UIGGdialogue::Hole{mask, middle, param.Scale.value_or(Vec2{1, 1})};
}

void speak(const GuideHint& hint, const StateParam& param, const Ways& ways) {
    enum Place { Left = 1, LeftRaised = 3, RightRaised = 4 };  // everywhere else the sprite speaks on the right
    UIGGdialogue::Line line{.text = hint.Context};
    if (hint.NpcMenuPos == Left) line.id = ways.leftSpeaker();
    if (hint.NpcMenuPos == LeftRaised || hint.NpcMenuPos == RightRaised) line.id = PlayerM::getCaptainID();
    if (hint.NpcMenuPos == Left || hint.NpcMenuPos == LeftRaised) line.pos = UIGGdialogue::Left;
    UIGGdialogue::Dialog dialog{.dialog = {line},
                                .raised = hint.NpcMenuPos == LeftRaised || hint.NpcMenuPos == RightRaised,
                                .hole = brightPlace(param, hint.Shape),
                                .callback = ways.onward,
                                .showCloseBtn = param.showBtns};
    if (param.showBtns) dialog.jumpFunc = [menu = hint.ModuleForward] { NotificationCenter::postEvent(Menu{menu}); };
    UIGGdialogue::onScene().createDialog(std::move(dialog));
}

/// Says a line once no celebration is on the screen, and no answer is awaited that could bring one.
void speakWhenCalm(const GuideHint& hint, const StateParam& param, const Ways& ways) {
    timers::everyFrame(waiting, [=, calm = 0.0](double seconds) mutable {
        const bool busy = SceneM::isNetLayerOpen() || SceneM::curScene().find(kCelebration);
        calm = busy ? 0 : calm + seconds;
        if (calm <= kCalm) return;
        waiting.endAll();
        speak(hint, param, ways);
    });
}

void point(const GuideHint& hint, const StateParam& param, const Ways& ways) {
    if (!param.target && !param.ArrowPos) echoError("A guide points at {}, which has no place", hint.Name);
    UIGGArrow::Pointer pointer{.param = param,
                               .direction = cae::Side(hint.NpcMenuPos),
                               .shape = hint.Shape,
                               .hand = hint.ContextType == GuideHint::Hand,
                               .lost = ways.lost};
    if (hint.ContextType == GuideHint::TextArrow) {
        pointer.strText = hint.Context;
        pointer.func = ways.onward;
    }
    UIGGArrow::onScene().point(std::move(pointer));
}

void operate(const GuideHint& hint, const Ways& ways) {
    Scene& scene = SceneM::curScene();
    if (hint.NpcMenuPos == GuideHint::AskName) addComponent<UIGGCreateName>(scene, ways.onward);
    if (hint.NpcMenuPos == GuideHint::EndPanel) addComponent<UIGGSettlement>(scene);
    if (hint.NpcMenuPos == GuideHint::Wait) MainCityM::setMoveCity(true);
}

}  // namespace

void shownHint::show(const GuideHint& hint, const StateParam& param, const Ways& ways) {
    switch (hint.ContextType) {
        case GuideHint::Line:
            return param.afterCelebration ? speakWhenCalm(hint, param, ways) : speak(hint, param, ways);
        case GuideHint::Arrow:
        case GuideHint::TextArrow:
        case GuideHint::Hand:
            return point(hint, param, ways);
        case GuideHint::Other:
            return operate(hint, ways);
    }
}

void shownHint::clear() {
    waiting.endAll();
    if (auto* arrow = getComponent<UIGGArrow>(SceneM::curScene())) arrow->clearArrowChild();
}
