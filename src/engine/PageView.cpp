#include "engine/PageView.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float kFlick = 250;  // points a second that turn a page however short the drag was

}  // namespace

Node& PageView::addPage() {
    return addPage(std::make_unique<Panel>(size()));
}

Node& PageView::addPage(std::unique_ptr<Node> page) {
    Node& added = inner().attach(std::move(page));
    arrange();
    return added;
}

void PageView::removePage(int index) {
    Node* gone = page(index);
    if (!gone) return;
    gone->remove();
    if (index < current_ || current_ >= pages()) current_ = std::max(0, current_ - 1);
    arrange();
    if (scrolling()) turnTo(current_);
}

void PageView::clear() {
    inner().removeChildren();
    current_ = 0;
    arrange();
}

int PageView::pages() const {
    return content() ? static_cast<int>(content()->children().size()) : 0;
}

Node* PageView::page(int index) const {
    return index >= 0 && index < pages() ? content()->children()[static_cast<std::size_t>(index)].get() : nullptr;
}

void PageView::arrange() {
    setInnerSize({size().width * static_cast<float>(pages()), size().height});
    for (int i = 0; i < pages(); ++i) {
        const Rect box = page(i)->box();
        const Vec2 middle{size().width * (static_cast<float>(i) + 0.5f), size().height / 2};
        page(i)->setPosition(page(i)->position() + middle - box.center());
    }
    if (!scrolling()) setOffset({size().width * static_cast<float>(current_), 0});
}

void PageView::setSize(Size size) {
    ScrollView::setSize(size);
    arrange();
    if (scrolling()) turnTo(current_);
}

void PageView::turnTo(int index, double seconds) {
    if (pages() == 0) return;
    current_ = std::clamp(index, 0, pages() - 1);
    scrollTo({size().width * static_cast<float>(current_), 0}, seconds);
}

/// A tap doesn't stop a page that is being turned, or it would fall back. A drag does.
bool PageView::takesOver(const Touch& touch) {
    return !touch.began() && ScrollView::takesOver(touch);
}

std::optional<Vec2> PageView::restingPlace(Vec2 offset, Vec2 velocity) {
    if (pages() == 0 || size().width <= 0) return {};
    const float at = offset.x / size().width;
    float next = std::round(at);
    if (std::abs(velocity.x) > kFlick) next = velocity.x > 0 ? std::floor(at) + 1 : std::ceil(at) - 1;
    const int page = std::clamp(static_cast<int>(next), current_ - 1, current_ + 1);
    current_ = std::clamp(page, 0, pages() - 1);
    return Vec2{size().width * static_cast<float>(current_), 0};
}

void PageView::settled() {
    if (pages() > 0) turned_.call(current_);
}

Handle PageView::onTurned(Owner& owner, std::function<void(int)> function) {
    return turned_.add(owner, std::move(function));
}

void PageView::copy(const Node& from) {
    ScrollView::copy(from);
    current_ = static_cast<const PageView&>(from).current_;
}
