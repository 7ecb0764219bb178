#include "tutorial/UIGGArrow.h"

#include "engine/Button.h"
#include "engine/Stage.h"
#include "engine/TouchDispatch.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "tutorial/GuideLayer.h"

namespace {

constexpr float kMaskSize = 120;  // of the pictures, in points
constexpr float kMargin = 9;      // by which the bright place is larger than the control
constexpr float kToTip = 33;      // from the middle of the arrow, whose tip touches the edge of the bright place
constexpr float kArrow = 80;      // from the middle of the arrow to its end, with the way that it swings back
constexpr double kPatience = 4;   // seconds
constexpr double kPassing = 0.3;  // seconds after which what lies over a control is a window that the player may close

Size sizeOf(const Node& node) {
    const Vec2 low = node.toWorld({0, 0}), high = node.toWorld({node.size().width, node.size().height});
    return {std::round(std::abs(high.x - low.x)), std::round(std::abs(high.y - low.y))};
}

/// Whether the middle of the control lies on the screen, and no list cuts it off.
bool isInView(const Node& control) {
    const Vec2 middle = control.worldCenter();
    return control.onStage() && control.shown() && stage::visibleArea().contains(middle) &&
           !TouchDispatch::isCutOff(control, middle);
}

/// A grey button takes touches, too, but tells at most why it does nothing.
bool takesTouches(const Node& control) {
    const auto* button = dynamic_cast<const Button*>(&control);
    if (button && !button->bright()) return false;
    for (const Node* node = &control; node; node = node->parent())
        if (!node->enabled()) return false;
    return control.touchable();
}

/// Whether a finger would reach the control, and not something that lies over it.
bool isReached(const Node& control) {
    const Node* under = TouchDispatch::under(control.worldCenter());
    return under && (under->isInside(control) || control.isInside(*under));
}

/// Whether an arrow on that side of a place is seen whole.
bool hasRoom(cae::Side side, Vec2 at, float distance) {
    const Rect area = stage::visibleArea();
    switch (side) {
        case cae::Side::Above:
            return at.y + distance + kArrow <= area.top();
        case cae::Side::Below:
            return at.y - distance - kArrow >= area.y;
        case cae::Side::Left:
            return at.x - distance - kArrow >= area.x;
        default:
            return at.x + distance + kArrow <= area.right();
    }
}

/// The wished side of a place, or the other one when the arrow would leave the screen there.
cae::Side sideOf(cae::Side wished, Vec2 at, float distance) {
    using enum cae::Side;
    const cae::Side other = wished == Above ? Below : wished == Below ? Above : wished == Left ? Right : Left;
    return !hasRoom(wished, at, distance) && hasRoom(other, at, distance) ? other : wished;
}

}  // namespace

UIGGArrow& UIGGArrow::onScene() {
    Scene& scene = SceneM::curScene();
    auto* known = getComponent<UIGGArrow>(scene);
    return known ? *known : *addComponent<UIGGArrow>(scene);
}

std::string UIGGArrow::maskOf(int shape) {
    switch (shape) {
        case 1:
            return res::common("comm_circularMask");
        case 2:
            return res::common("comm_squareMask");
        case 3:
            return res::common("comm_rectangleMask");
        default:
            return {};
    }
}

bool UIGGArrow::canBeTouched(const StateParam& param) {
    const Node* control = param.target ? param.target() : nullptr;
    return control && isInView(*control) && takesTouches(*control) && isReached(*control);
}

void UIGGArrow::point(Pointer pointer) {
    clearArrowChild();
    pointer_ = std::move(pointer);
    last_ = {};
    missing_ = covered_ = 0;
    holdTouches(true);
}

void UIGGArrow::clearArrowChild() {
    hide();
    pointer_.reset();
    holdTouches(false);
}

void UIGGArrow::hide() {
    if (plane_) plane_->remove();
    plane_ = nullptr;
    window_.reset();
}

/// Nothing can be touched while the control is on its way, or the player would be somewhere else when it comes.
void UIGGArrow::holdTouches(bool hold) {
    if (hold == held_.running()) return;
    held_.end();
    if (hold) held_ = touches::listen(*this, {guideLayer::kPriority, true, [](const Touch&) { return true; }, nullptr});
}

void UIGGArrow::onUpdate(double seconds) {
    if (!pointer_ || SceneM::isNetLayerOpen() || SceneM::isChanging()) return;
    Place now;
    const Sight sight = look(now);
    if (sight == Sight::Free && now == last_) {
        missing_ = 0;
        if (!plane_) draw(now);
        return;
    }
    covered_ = sight == Sight::Covered && now == last_ ? covered_ + seconds : 0;
    last_ = now;
    hide();
    holdTouches(covered_ < kPassing);
    missing_ = sight == Sight::Covered ? 0 : missing_ + seconds;  // one that never stands still is no use either
    if (missing_ < kPatience) return;
    const auto lost = std::move(pointer_->lost);
    clearArrowChild();
    if (lost) lost();
}

UIGGArrow::Sight UIGGArrow::look(Place& place) const {
    const StateParam& param = pointer_->param;
    if (param.ArrowPos) {
        place.at = *param.ArrowPos;
        return Sight::Free;
    }
    const Node* control = param.target ? param.target() : nullptr;
    if (!control || !isInView(*control)) return Sight::Missing;
    place = {control->worldCenter(), {}, sizeOf(*control)};
    if (const Node* end = param.target2 ? param.target2() : nullptr) place.to = end->worldCenter();
    if (param.building) return TouchDispatch::isFree(place.at) ? Sight::Free : Sight::Covered;
    if (pointer_->func) return Sight::Free;
    if (!takesTouches(*control)) return Sight::Missing;
    return isReached(*control) ? Sight::Free : Sight::Covered;
}

void UIGGArrow::draw(const Place& place) {
    const Pointer& pointer = *pointer_;
    const StateParam& param = pointer.param;
    holdTouches(false);
    Node& plane = root().add<Node>();
    plane_ = plane;
    plane.setName("GuidePointer");
    plane.setZ(guideLayer::kZ);
    const Vec2 scale = param.Scale.value_or(
        Vec2{(place.size.width + 2 * kMargin) / kMaskSize, (place.size.height + 2 * kMargin) / kMaskSize});
    const Vec2 half = param.TouchSize.value_or(scale) * (kMaskSize / 2);
    cae::CreateZoneMask({.node = plane,
                         .img = maskOf(pointer.shape),
                         .pos = place.at,
                         .scale = scale,
                         .size = half,
                         .func = pointer.func});
    if (!pointer.func) window_ = Rect{place.at.x - half.x, place.at.y - half.y, 2 * half.x, 2 * half.y};
    const bool upright = pointer.direction == cae::Side::Above || pointer.direction == cae::Side::Below;
    const float distance = std::max(param.targetDistance, (upright ? half.y : half.x) + kToTip);
    if (pointer.hand)
        cae::CreateMoveArrow(plane, place.at, place.to == Vec2{} ? std::optional<Vec2>() : place.to);
    else
        cae::CreateArrow({.node = plane,
                          .pos = place.at,
                          .offset = distance,
                          .direction = sideOf(pointer.direction, place.at, distance),
                          .strText = pointer.strText});
}
