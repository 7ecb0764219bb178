#pragma once

#include "engine/Panel.h"

/// A window onto something larger that the finger moves, with a swing at the end and a bounce at the borders.
/// Everything is added to `inner()`.
class ScrollView : public Node {
public:
    enum class Direction { None, Vertical, Horizontal, Both };
    enum class Event { Scrolling, Settled, Top, Bottom, Left, Right, BounceTop, BounceBottom, BounceLeft, BounceRight };

    ScrollView();
    ScrollView(Size size, Direction direction);

    Panel& inner() { return *inner_; }
    /// At least as large as the view. A vertical view shows the upper end first.
    void setInnerSize(Size size);
    void setDirection(Direction direction) { direction_ = direction; }
    Direction direction() const { return direction_; }
    void setBounce(bool bounce) { bounce_ = bounce; }
    void setInertia(bool inertia) { inertia_ = inertia; }
    void setScrollBar(std::string_view knob);

    /// How far the upper left corner has been scrolled, in points: 0, 0 at the beginning, growing right and
    /// down.
    Vec2 offset() const;
    void setOffset(Vec2 offset);
    Vec2 largestOffset() const;
    void scrollTo(Vec2 offset, double seconds, Ease ease = Ease::SineOut);
    /// 0 is the beginning, 100 the end.
    void scrollToPercent(Vec2 percent, double seconds = 0, Ease ease = Ease::SineOut);
    /// Moves only as far as it must to show the node whole.
    void show(Node& node, double seconds = 0.2);
    bool scrolling() const;
    void stopScrolling();

    Handle onEvent(Owner& owner, std::function<void(Event)> function);

    void setSize(Size size) override;
    using Node::setSize;
    bool hit(Vec2 world) const override;

protected:
    void onEnter() override;
    void visit(Renderer& renderer, const Paint& parent) override;
    void touched(const Touch& touch) override;
    bool takesOver(const Touch& touch) override;
    std::unique_ptr<Node> blank() const override;
    void copy(const Node& from) override;

    virtual Vec2 restingPlace(Vec2 offset, Vec2 velocity) const;
    void tell(Event event) { events_.call(event); }

private:
    Panel* inner_ = nullptr;
    Direction direction_ = Direction::Vertical;
    bool bounce_ = true, inertia_ = true;
    Listeners<Event> events_;
    struct Drag;
    std::shared_ptr<Drag> drag_;
};

/// Equal cells one after another, made from a template or added as they are. A long list fills itself over
/// several frames.
class ListView : public ScrollView {
public:
    ListView() = default;
    ListView(Size size, Direction direction, float spacing = 0);

    void setSpacing(float spacing);
    /// More than one cell a row, or a column when horizontal.
    void setColumns(int columns, float spacing = 0);
    /// What `addCell` copies; the node itself leaves the stage.
    void setTemplate(std::unique_ptr<Node> cell);
    Node& addCell();
    Node& addCell(std::unique_ptr<Node> cell);
    void removeCell(Node& cell);
    void clear();
    int count() const;
    Node* cell(int index) const;
    int indexOf(const Node& cell) const;

    /// Makes `count` cells from the template and calls `prepare` for each, a few a frame; the first screenful
    /// at once.
    void fill(int count, std::function<void(Node& cell, int index)> prepare);

    /// A cell was tapped where nothing inside it took the touch.
    Handle onCell(Owner& owner, std::function<void(int index, Node& cell)> function);

protected:
    std::unique_ptr<Node> blank() const override;
    void copy(const Node& from) override;

private:
    void arrange();

    std::unique_ptr<Node> template_;
    float spacing_ = 0, crossSpacing_ = 0;
    int columns_ = 1;
    std::vector<Ref<Node>> cells_;
    Listeners<int, Node&> tapped_;
    Handle filling_;
};

/// Pages side by side, of which one is shown. Drags across it turn pages, others reach scroll views in the
/// pages.
class PageView : public ScrollView {
public:
    PageView() { setDirection(Direction::Horizontal); }
    explicit PageView(Size size);

    Node& addPage();
    Node& addPage(std::unique_ptr<Node> page);
    void removePage(int index);
    void clear();
    int pages() const;
    Node* page(int index) const;

    int current() const;
    void turnTo(int index, double seconds = 0.3);
    /// A page has come to rest.
    Handle onTurned(Owner& owner, std::function<void(int index)> function);

protected:
    Vec2 restingPlace(Vec2 offset, Vec2 velocity) const override;
    std::unique_ptr<Node> blank() const override;
    void copy(const Node& from) override;

private:
    std::vector<Ref<Node>> pages_;
    Listeners<int> turned_;
    int current_ = 0;
};
