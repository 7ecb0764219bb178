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
    void setDirection(Direction direction) { direction_ = direction; }
    Direction direction() const { return direction_; }
    void setBounce(bool bounce) { bounce_ = bounce; }
    void setInertia(bool inertia) { inertia_ = inertia; }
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

    Ref<Panel> inner_;
    Ref<Sprite> bar_;
    Ref<Slider> slider_;
    Handle following_;
    Direction direction_ = Direction::Vertical;
    bool bounce_ = true, inertia_ = true, dragged_ = false;
    Vec2 offset_;
    std::vector<std::pair<double, Vec2>> trail_;  // of the finger in the last moments, for its speed
    std::shared_ptr<Motion> motion_, bySlider_;
    Handle ticking_;
    Listeners<Event> events_;
};

/// Cells one after another, made from a template or added as they are. The order is kept up when cells come, go
/// or change their size. A long list fills itself over several frames.
class ListView : public ScrollView {
public:
    ListView() = default;
    ListView(Size size, Direction direction, float spacing = 0);

    void setSpacing(float spacing);
    /// More than one cell a row, or a column when horizontal.
    void setColumns(int columns, float spacing = 0);
    /// What `addCell` copies.
    void setTemplate(std::unique_ptr<Node> cell);
    Node& addCell();
    Node& addCell(std::unique_ptr<Node> cell);
    /// To another place in the order, 0 for the first: `list.moveCell(list.addCell(), 0)`.
    void moveCell(Node& cell, int index);
    void removeCell(Node& cell);
    void clear();
    int count() const;
    Node* cell(int index) const;
    /// -1 for what is no cell of this list.
    int indexOf(const Node& cell) const;

    /// Makes `count` cells from the template and calls `prepare` for each, a few a frame; the first screenful
    /// at once.
    void fill(int count, std::function<void(Node& cell, int index)> prepare);

    /// One for each of these, which are kept for that:
    /// `list.fill(mails, [this](Node& row, const Mail& mail) { showMail(row, mail); });`
    template <class Items>
    void fill(Items items, std::function<void(Node& cell, const typename Items::value_type& item)> prepare) {
        const int many = static_cast<int>(items.size());
        fill(many, [items = std::move(items), prepare = std::move(prepare)](Node& cell, int index) {
            prepare(cell, items[static_cast<std::size_t>(index)]);
        });
    }

    /// A cell was tapped where nothing inside it took the touch.
    Handle onCell(Owner& owner, std::function<void(int index, Node& cell)> function);

protected:
    void visit(Renderer& renderer, const Paint& parent) override;
    void tapped(Vec2 world) override;
    std::unique_ptr<Node> blank() const override;
    void copy(const Node& from) override;

private:
    const std::vector<Ref<Node>>& cells() const;
    Node& append(std::unique_ptr<Node> cell);
    void fillSome(std::size_t most);
    void arrange();

    std::unique_ptr<Node> template_;
    float spacing_ = 0, crossSpacing_ = 0;
    std::size_t columns_ = 1, made_ = 0, wanted_ = 0;  // of the cells that it fills itself with
    mutable std::vector<Ref<Node>> cells_;
    std::function<void(Node&, int)> prepare_;
    Handle filling_;
    Listeners<int, Node&> tapped_;
};

/// Pages side by side, of which one is shown. Drags across it turn pages, others reach scroll views in the
/// pages.
class PageView : public ScrollView {
public:
    PageView() { setDirection(Direction::Horizontal); }
    explicit PageView(Size size) : ScrollView(size, Direction::Horizontal) {}

    /// A new page is an empty Panel as large as the view.
    Node& addPage();
    Node& addPage(std::unique_ptr<Node> page);
    void removePage(int index);
    void clear();
    int pages() const;
    Node* page(int index) const;

    /// The page that is shown or being turned to, from 0.
    int current() const { return current_; }
    void turnTo(int index, double seconds = 0.3);
    /// A page has come to rest, after a drag or a turn; it may be the one that was there before.
    Handle onTurned(Owner& owner, std::function<void(int index)> function);

    void setSize(Size size) override;
    using Node::setSize;

protected:
    std::optional<Vec2> restingPlace(Vec2 offset, Vec2 velocity) override;
    void settled() override;
    std::unique_ptr<Node> blank() const override;
    void copy(const Node& from) override;

private:
    void arrange();

    int current_ = 0;
    Listeners<int> turned_;
};
