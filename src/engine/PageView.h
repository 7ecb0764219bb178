#pragma once

#include "engine/ScrollView.h"

/// Pages side by side, of which one is shown. A drag to the side turns the page. Drags up and down reach scroll views
/// inside the pages.
class PageView : public ScrollView {
public:
    PageView() { setDirection(Direction::Horizontal); }
    explicit PageView(Size size) : ScrollView(size, Direction::Horizontal) {}

    /// Adds an empty Panel as large as the view.
    Node& addPage();
    Node& addPage(std::unique_ptr<Node> page);
    void removePage(int index);
    void clear();
    int pages() const;
    Node* page(int index) const;

    /// The index of the page that is shown or being turned to, from 0.
    int current() const { return current_; }
    void turnTo(int index, double seconds = 0.3);
    /// Hears when a page has come to rest after a drag or a turn. It may be the page that was shown before.
    Handle onTurned(Owner& owner, std::function<void(int index)> function);

    void setSize(Size size) override;
    using Node::setSize;

protected:
    bool takesOver(const Touch& touch) override;
    std::optional<Vec2> restingPlace(Vec2 offset, Vec2 velocity) override;
    void settled() override;
    std::unique_ptr<Node> blank() const override { return std::make_unique<PageView>(); }
    void copy(const Node& from) override;

private:
    void arrange();

    int current_ = 0;
    Listeners<int> turned_;
};
