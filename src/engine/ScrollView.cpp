#include "engine/ScrollView.h"

#include "engine/Renderer.h"
#include "engine/Slider.h"
#include "engine/Timers.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float kDragStart = 8;     // points a finger goes before a tap becomes a drag
constexpr float kBeyond = 0.4f;     // how much of its way the content follows beyond its border
constexpr float kFriction = 3;      // a free swing loses its speed by e^-3 a second
constexpr float kPull = 14;         // of the spring towards a border or a page
constexpr float kSlow = 20;         // points a second below which a swing has ended
constexpr double kSpeedSpan = 0.1;  // seconds of the finger's trail that tell its speed
constexpr double kToSlider = 0.1;   // seconds that the content takes to where the slider is
constexpr float kBarMargin = 3, kShortestBar = 24;

}  // namespace

/// Moves the content without a finger: to a place in a given time, or in a free swing. In a swing each axis slows down,
/// or is pulled to its goal once it has one.
struct ScrollView::Motion {
    struct Axis {
        float speed = 0;
        std::optional<float> goal;

        bool resting(float at) const {
            return goal ? std::abs(*goal - at) < 0.5f && std::abs(speed) < kSlow : std::abs(speed) < kSlow;
        }
        float next(float at, float passed) {
            if (!goal) {
                const float left = std::exp(-kFriction * passed);
                const float way = speed * (1 - left) / kFriction;
                speed *= left;
                return at + way;
            }
            // a spring that doesn't swing, solved for the whole step so that long frames can't blow it up
            const float far = at - *goal, push = (speed + kPull * far) * passed, left = std::exp(-kPull * passed);
            speed = (speed - kPull * push) * left;
            return *goal + (far + push) * left;
        }
    };

    Axis x, y;
    double seconds = 0, done = 0;
    Vec2 from, to;
    Ease ease = Ease::Line;

    bool timed() const { return seconds > 0; }
};

ScrollView::ScrollView() {
    setTouchable(true);
}

ScrollView::~ScrollView() = default;

ScrollView::ScrollView(Size size, Direction direction) : ScrollView() {
    ScrollView::setSize(size);
    state_.direction = direction;
}

Panel& ScrollView::inner() {
    if (!inner_) {
        inner_ = add<Panel>(size());
        inner_->setAnchor(0, 0);
    }
    return *inner_;
}

void ScrollView::setInnerSize(Size wanted) {
    const Size large{std::max(wanted.width, size().width), std::max(wanted.height, size().height)};
    inner().setSize(large);
    place(within(state_.offset));
}

void ScrollView::setSize(Size size) {
    Node::setSize(size);
    setInnerSize(inner().size());
}

void ScrollView::setScrollBar(std::string_view knob, std::string_view track) {
    if (!track_) track_ = add<Sprite>();
    if (!bar_) bar_ = add<Sprite>();
    track_->setZ(1);
    track_->setPicture(track);
    bar_->setZ(1);
    bar_->setPicture(knob);
    showOffset();
}

float ScrollView::barRoom() const {
    const float thick = bar_ ? bar_->picture().size.width : 0;
    return thick > 0 ? thick + 2 * kBarMargin : 0;
}

void ScrollView::setSlider(Slider& slider) {
    slider_ = slider;
    following_.end();
    following_ = slider.onChange(*this, [this](float percent) {
        scrollToPercent({percent, percent}, kToSlider);
        bySlider_ = motion_;
    });
    showOffset();
}

Vec2 ScrollView::offset() const {
    return state_.offset;
}

Vec2 ScrollView::largestOffset() const {
    if (!inner_) return {};
    return {inner_->size().width - size().width, inner_->size().height - size().height};
}

Vec2 ScrollView::within(Vec2 offset) const {
    const Vec2 most = largestOffset();
    return {std::clamp(offset.x, 0.0f, most.x), std::clamp(offset.y, 0.0f, most.y)};
}

void ScrollView::place(Vec2 next) {
    const Vec2 before = state_.offset, most = largestOffset();
    state_.offset = next;
    inner().setPosition(-next.x, next.y - most.y);
    showOffset();
    if (before == next) return;
    Ref<ScrollView> still(*this);
    auto tellIf = [&](bool happened, Event event) {
        if (happened && still) events_.call(event);
    };
    tellIf(true, Event::Scrolling);
    tellIf(before.y > 0 && next.y <= 0, Event::Top);
    tellIf(before.y < most.y && next.y >= most.y, Event::Bottom);
    tellIf(before.x > 0 && next.x <= 0, Event::Left);
    tellIf(before.x < most.x && next.x >= most.x, Event::Right);
}

void ScrollView::setOffset(Vec2 offset, bool beyond) {
    stopScrolling();
    place(beyond ? offset : within(offset));
}

void ScrollView::scrollTo(Vec2 offset, double seconds, Ease ease) {
    const Vec2 goal = within(offset);
    Motion motion;
    motion.seconds = std::max(seconds, 0.0);
    motion.from = state_.offset;
    motion.to = goal;
    motion.ease = ease;
    if (motion.timed()) return move(motion);
    setOffset(goal);
    rest();
}

void ScrollView::scrollToPercent(Vec2 percent, double seconds, Ease ease) {
    scrollTo(largestOffset() * percent * 0.01f, seconds, ease);
}

void ScrollView::show(Node& node, double seconds) {
    if (!node.isInside(inner())) return;
    const Affine toInner = inner().worldTransform().inverse() * node.worldTransform();
    const Rect box = toInner(Rect{0, 0, node.size().width, node.size().height});
    const float top = inner().size().height - box.top(), bottom = inner().size().height - box.y;
    Vec2 goal = state_.offset;
    goal.x = std::min(std::max(goal.x, box.right() - size().width), box.x);
    goal.y = std::min(std::max(goal.y, bottom - size().height), top);
    if (!(goal == state_.offset)) scrollTo(goal, seconds);
}

bool ScrollView::scrolling() const {
    return dragged_ || motion_;
}

void ScrollView::stopScrolling() {
    motion_ = nullptr;
    ticking_.end();
}

Handle ScrollView::onEvent(Owner& owner, std::function<void(Event)> function) {
    return events_.add(owner, std::move(function));
}

bool ScrollView::goes(bool horizontally) const {
    if (state_.direction == Direction::None) return false;
    if (state_.direction != Direction::Both && (state_.direction == Direction::Horizontal) != horizontally)
        return false;
    return (horizontally ? largestOffset().x : largestOffset().y) > 0;
}

bool ScrollView::takesOver(const Touch& touch) {
    if (touch.began()) {
        const bool moving = motion_ && (motion_->timed() || std::hypot(motion_->x.speed, motion_->y.speed) > kSlow * 3);
        dragged_ = moving && (goes(true) || goes(false));
    } else {
        const Vec2 way = fromWorld(touch.at) - fromWorld(touch.start);
        const float x = std::abs(way.x), y = std::abs(way.y);
        dragged_ = (goes(true) && x > kDragStart && (x > y || goes(false))) ||
                   (goes(false) && y > kDragStart && (y >= x || goes(true)));
    }
    if (!dragged_) return false;
    stopScrolling();
    trail_ = {{touch.time, touch.at}};
    return true;
}

void ScrollView::touched(const Touch& touch) {
    if (touch.moved() && dragged_) pull(touch);
    if (!touch.ended() && !touch.cancelled()) return;
    if (dragged_) return letGo(touch);
    if (touch.ended() && touch.inside) tapped(touch.at);
}

void ScrollView::pull(const Touch& touch) {
    stopScrolling();
    const Vec2 way = fromWorld(touch.at) - fromWorld(trail_.back().second), most = largestOffset();
    trail_.emplace_back(touch.time, touch.at);
    auto next = [&](bool horizontally, float at, float by, float end) {
        if (!goes(horizontally)) return at;
        const bool beyond = (at <= 0 && by < 0) || (at >= end && by > 0);
        const float there = at + (beyond && state_.bounce ? by * kBeyond : by);
        return state_.bounce ? there : std::clamp(there, 0.0f, end);
    };
    place({next(true, state_.offset.x, -way.x, most.x), next(false, state_.offset.y, way.y, most.y)});
}

void ScrollView::letGo(const Touch& touch) {
    dragged_ = false;
    Vec2 speed;
    auto first = std::ranges::find_if(trail_, [&](auto& one) { return touch.time - one.first <= kSpeedSpan; });
    if (touch.ended() && first != trail_.end() && touch.time > first->first) {
        const Vec2 way = fromWorld(touch.at) - fromWorld(first->second);
        const float seconds = static_cast<float>(touch.time - first->first);
        speed = {goes(true) ? -way.x / seconds : 0, goes(false) ? way.y / seconds : 0};
    }
    Motion motion;
    if (std::optional<Vec2> goal = restingPlace(state_.offset, speed)) {
        motion.x.goal = goal->x;
        motion.y.goal = goal->y;
    }
    if (state_.inertia || motion.x.goal) {
        motion.x.speed = speed.x;
        motion.y.speed = speed.y;
    }
    move(motion);
}

void ScrollView::move(Motion motion) {
    stopScrolling();
    motion_ = std::make_shared<Motion>(motion);
    ticking_ = timers::everyFrame(*this, [this](double seconds) { advance(seconds); });
}

void ScrollView::advance(double seconds) {
    const std::shared_ptr<Motion> motion = motion_;
    if (!motion) return;
    Vec2 next, most = largestOffset();
    std::vector<Event> bounced;
    bool done;
    if (motion->timed()) {
        motion->done += seconds;
        const float way = static_cast<float>(std::min(1.0, motion->done / motion->seconds));
        next = motion->from + (motion->to - motion->from) * eased(motion->ease, way);
        done = way >= 1;
        if (done) next = motion->to;
        if (within(motion->to) != motion->to) next = within(next);  // the content has shrunk meanwhile
    } else {
        auto step = [&](Motion::Axis& axis, float at, float end, Event low, Event high) {
            if (axis.goal) axis.goal = std::clamp(*axis.goal, 0.0f, end);
            const float there = axis.next(at, static_cast<float>(seconds));
            if (there >= 0 && there <= end) return there;
            float border = std::clamp(there, 0.0f, end);
            if (!state_.bounce) {
                axis = {0, border};
                return border;
            }
            if (!axis.goal) {
                axis.goal = border;
                bounced.push_back(there < 0 ? low : high);
            }
            return there;
        };
        next.x = step(motion->x, state_.offset.x, most.x, Event::BounceLeft, Event::BounceRight);
        next.y = step(motion->y, state_.offset.y, most.y, Event::BounceTop, Event::BounceBottom);
        done = motion->x.resting(next.x) && motion->y.resting(next.y);
        if (done) next = {motion->x.goal.value_or(next.x), motion->y.goal.value_or(next.y)};
    }
    const Ref<ScrollView> still(*this);
    place(next);
    for (const Event event : bounced)
        if (still) events_.call(event);
    if (!done || !still || motion_ != motion) return;  // or a listener wanted something else
    stopScrolling();
    rest();
}

void ScrollView::rest() {
    const Ref<ScrollView> still(*this);
    settled();
    if (still) events_.call(Event::Settled);
}

void ScrollView::showOffset() {
    const bool upright = state_.direction != Direction::Horizontal;
    const Vec2 most = largestOffset();
    const float all = upright ? size().height : size().width, end = upright ? most.y : most.x;
    const float share = end > 0 ? std::clamp((upright ? state_.offset.y : state_.offset.x) / end, 0.0f, 1.0f) : 0;
    const bool follows = motion_ && motion_ == bySlider_;
    if (slider_) slider_->setVisible(end > 0);
    if (slider_ && !follows) slider_->setPercent(share * 100);
    if (!bar_) return;
    bar_->setVisible(end > 0);
    track_->setVisible(end > 0);
    if (end <= 0) return;
    const float thick = bar_->picture().size.width;
    const float length = std::max(kShortestBar, all * all / (all + end));
    const float way = share * (all - length) + length / 2;
    bar_->setSize(upright ? Size{thick, length} : Size{length, thick});
    track_->setSize(upright ? Size{thick, all} : Size{all, thick});
    const float side = kBarMargin + thick / 2;
    bar_->setPosition(upright ? Vec2{size().width - side, all - way} : Vec2{way, side});
    track_->setPosition(upright ? Vec2{size().width - side, all / 2} : Vec2{all / 2, side});
}

bool ScrollView::opensAt(Vec2 own) const {
    return Rect{0, 0, size().width, size().height}.contains(own);
}

void ScrollView::visit(Renderer& renderer, const Paint& parent) {
    const Paint own = paintFrom(parent);
    renderer.pushClip(own, {0, 0, size().width, size().height});
    visitInside(renderer, own);
    renderer.popClip();
}

void ScrollView::copy(const Node& from) {
    Node::copy(from);
    auto& other = static_cast<const ScrollView&>(from);
    inner_ = twin(from, other.inner_.pointer());
    bar_ = twin(from, other.bar_.pointer());
    track_ = twin(from, other.track_.pointer());
    state_ = other.state_;
}
