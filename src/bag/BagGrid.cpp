#include "bag/BagGrid.h"

#include "engine/Sprite.h"
#include "framework/ResM.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr std::size_t kColumns = 3;
constexpr float kRow = 100, kColumn = 104, kLeft = 55, kUp = 50;
constexpr float kScale = 80.0f / 84;

}  // namespace

BagGrid::BagGrid(ScrollView& view, std::function<void(int id)> chosen) : view_(view), chosen_(std::move(chosen)) {
    view.onEvent(*this, [this](ScrollView::Event event) {
        if (event == ScrollView::Event::Scrolling) place();
    });
    frame_ = view.inner().add<Sprite>(res::picture("bag_chosen"));
    frame_->setVisible(false);
}

void BagGrid::open(BagM::Page page) {
    page_ = page;
    view_.setOffset({});
    refresh();
}

void BagGrid::refresh() {
    const std::vector<BagM::BagEntry>& all = BagM::getAllList();
    content_.clear();
    std::size_t places = 0;
    for (std::size_t i = 0; i < all.size(); ++i) {
        if (page_ != BagM::All && all[i].nType != page_) continue;
        ++places;
        if (all[i].nNum > 0) content_.push_back(i);
    }
    const std::size_t rows = (places + kColumns - 1) / kColumns;
    view_.setInnerSize({view_.size().width, kRow * static_cast<float>(rows)});
    lastRow_ = 0;
    place();
}

void BagGrid::mark(int id) {
    marked_ = id;
    lastRow_ = 0;
    place();
}

void BagGrid::place() {
    const float offset = std::max(view_.offset().y, 0.0f);
    const auto first = static_cast<std::size_t>(offset / kRow);
    const auto last = static_cast<std::size_t>(std::ceil((offset + view_.size().height) / kRow));
    if (first == firstRow_ && last == lastRow_) return;
    firstRow_ = first;
    lastRow_ = last;
    showRows(first, last);
}

void BagGrid::showRows(std::size_t first, std::size_t last) {
    for (auto& [entry, shown] : icons_) shown.icon->setVisible(false);
    frame_->setVisible(false);
    const float top = view_.inner().size().height - kUp;
    for (std::size_t i = first * kColumns; i < std::min(last * kColumns, content_.size()); ++i) {
        Icon& icon = iconOf(content_[i]);
        icon.setVisible(true);
        icon.setPosition(kLeft + kColumn * static_cast<float>(i % kColumns),
                         top - kRow * static_cast<float>(i / kColumns));
        if (BagM::getAllList()[content_[i]].id != marked_) continue;
        frame_->setVisible(true);
        frame_->setPosition(icon.position());
    }
}

Icon& BagGrid::iconOf(std::size_t entry) {
    const auto [id, count, page] = BagM::getAllList()[entry];
    Shown& shown = icons_[entry];
    if (!shown.icon || shown.id != id) {  // another one when the contents were asked for anew
        shown.icon->remove();
        shown = {};
        shown.id = id;
        shown.icon = view_.inner().attach(UICommModule::createItemImg(id));
        shown.icon->setName(fmt::format("Item{}", id));
        shown.icon->setScale(kScale);
        shown.icon->onTap(*this, [this, id = id] { chosen_(id); });
    }
    if (shown.count != count) shown.icon->setCount(count);
    shown.count = count;
    return *shown.icon;
}
