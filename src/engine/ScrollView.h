#pragma once

#include "engine/Panel.h"

#include <optional>

class Slider;

/// Shows a part of something larger, which a finger can move. After a quick drag the content swings on, and it bounces
/// back from its borders. Add everything to `inner()`. A drag that begins on a button inside moves the view once it
/// goes in the view's direction. With touching switched off the view doesn't move, but what is inside can still be
/// tapped.
class ScrollView : public Node {
public:
    enum class Direction { None, Vertical, Horizontal, Both };
    enum class Event { Scrolling, Settled, Top, Bottom, Left, Right, BounceTop, BounceBottom, BounceLeft, BounceRight };

    ScrollView();
    ScrollView(Size size, Direction direction);
    ~ScrollView() override;

    Panel& inner();
    /// Sets the size of the content, which is at least as large as the view. A vertical view shows the upper end first.
    void setInnerSize(Size size);
    void setDirection(Direction direction) { state_.direction = direction; }
    Direction direction() const { return state_.direction; }
    void setBounce(bool bounce) { state_.bounce = bounce; }
    void setInertia(bool inertia) { state_.inertia = inertia; }
    /// Adds a bar at the right or lower border that shows how far the view is scrolled, on a track if it
    /// has one. The bar hides while everything fits.
    void setScrollBar(std::string_view knob, std::string_view track = {});
    /// Connects a slider beside the view: the slider follows the view, and moves it when a finger moves the slider. It
    /// hides while everything fits into the view.
    void setSlider(Slider& slider);

    /// How far the content is scrolled, in points. It is 0, 0 at the beginning, and grows to the right and down.
    Vec2 offset() const;
    /// Scrolls at once. With `beyond` the content may go past its borders and leave a part of the view empty, until a
    /// finger moves it.
    void setOffset(Vec2 offset, bool beyond = false);
    Vec2 largestOffset() const;
    void scrollTo(Vec2 offset, double seconds, Ease ease = Ease::SineOut);
    /// Scrolls to a part of the way: 0 is the beginning and 100 the end.
    void scrollToPercent(Vec2 percent, double seconds = 0, Ease ease = Ease::SineOut);
    /// Scrolls as little as possible to show the node whole.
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
    std::unique_ptr<Node> blank() const override { return std::make_unique<ScrollView>(); }
    void copy(const Node& from) override;

    const Panel* content() const { return inner_.pointer(); }
    /// The room that the scroll bar takes from the width, or from the height of a horizontal view. It is 0 while
    /// everything fits.
    float barRoom() const;
    /// Tells where the content must stop when a drag ends with this velocity. When it gives nothing, the content swings
    /// out.
    virtual std::optional<Vec2> restingPlace(Vec2, Vec2 /*velocity*/) { return {}; }
    /// Called when the content has come to rest after a drag or a timed scroll.
    virtual void settled() {}
    /// Called at a tap inside the view, unless something in the content takes the touch.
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
    Ref<Sprite> bar_, track_;
    Ref<Slider> slider_;
    Handle following_;
    bool dragged_ = false;
    std::vector<std::pair<double, Vec2>> trail_;  // of the finger in the last moments, for its speed
    std::shared_ptr<Motion> motion_, bySlider_;
    Handle ticking_;
    Listeners<Event> events_;
};
