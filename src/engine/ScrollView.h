#pragma once

#include "engine/Panel.h"

#include <optional>

class Slider;

/// A window onto something larger that the finger moves, with a swing at the end and a bounce at the borders.
/// Everything is added to `inner()`. A drag that begins on something inside is taken over once it goes the
/// view's way; with touching switched off the view stands still and what is inside can still be tapped.
class ScrollView : public Node {
public:
    enum class Direction { None, Vertical, Horizontal, Both };
    enum class Event { Scrolling, Settled, Top, Bottom, Left, Right, BounceTop, BounceBottom, BounceLeft, BounceRight };

    ScrollView();
    ScrollView(Size size, Direction direction);

    Panel& inner();
    /// At least as large as the view. A vertical view shows the upper end first.
    void setInnerSize(Size size);
    void setDirection(Direction direction) { state_.direction = direction; }
    Direction direction() const { return state_.direction; }
    void setBounce(bool bounce) { state_.bounce = bounce; }
    void setInertia(bool inertia) { state_.inertia = inertia; }
    /// Shows how far it is scrolled, at the right or lower border; gone while everything fits.
    void setScrollBar(std::string_view knob);
    /// A slider beside the view goes with it, and takes it along when a finger moves the slider.
    void setSlider(Slider& slider);

    /// How far the upper left corner has been scrolled, in points: 0, 0 at the beginning, growing right and
    /// down.
    Vec2 offset() const;
    /// `beyond` the borders it may leave a part of the view empty, until a finger moves it.
    void setOffset(Vec2 offset, bool beyond = false);
    Vec2 largestOffset() const;
    void scrollTo(Vec2 offset, double seconds, Ease ease = Ease::SineOut);
    /// 0 is the beginning, 100 the end.
    void scrollToPercent(Vec2 percent, double seconds = 0, Ease ease = Ease::SineOut);
    /// Moves only as far as it must to show the node whole.
    void show(Node& node, double seconds = 0.2);
    bool scrolling() const;

    Handle onEvent(Owner& owner, std::function<void(Event)> function);

    void setSize(Size size) override;
    using Node::setSize;

protected:
    bool opensAt(Vec2 own) const override;
    void visit(Renderer& renderer, const Paint& parent) override;
    void touched(const Touch& touch) override;
    bool takesOver(const Touch& touch) override;
    std::unique_ptr<Node> blank() const override;
    void copy(const Node& from) override;

    const Panel* content() const { return inner_.pointer(); }
    /// What the scroll bar takes of the width, or of the height when horizontal, while there is more than fits.
    float barRoom() const;
    /// Where a drag that ends here must come to rest; nothing lets it swing out.
    virtual std::optional<Vec2> restingPlace(Vec2, Vec2 /*velocity*/) { return {}; }
    /// It came to rest after a drag or a timed scroll.
    virtual void settled() {}
    /// A finger went down and up again without scrolling, on nothing that took the touch.
    virtual void tapped(Vec2 /*world*/) {}

private:
    struct Motion;  // what moves the content when no finger does

    bool goes(bool horizontally) const;
    /// The nearest that isn't beyond a border.
    Vec2 within(Vec2 offset) const;
    void place(Vec2 offset);
    void pull(const Touch& touch);
    void letGo(const Touch& touch);
    void move(Motion motion);
    void stopScrolling();
    void advance(double seconds);
    void rest();
    void showOffset();

    /// All that a copy takes along.
    struct State {
        Direction direction = Direction::Vertical;
        bool bounce = true, inertia = true;
        Vec2 offset;
    } state_;
    Ref<Panel> inner_;
    Ref<Sprite> bar_;
    Ref<Slider> slider_;
    Handle following_;
    bool dragged_ = false;
    std::vector<std::pair<double, Vec2>> trail_;  // of the finger in the last moments, for its speed
    std::shared_ptr<Motion> motion_, bySlider_;
    Handle ticking_;
    Listeners<Event> events_;
};
