#include "engine/ListView.h"

#include "engine/Timers.h"
#include "engine/TouchDispatch.h"

#include <algorithm>

namespace {

constexpr std::size_t kCellsAFrame = 4;

}  // namespace

ListView::ListView() = default;
ListView::~ListView() = default;

ListView::ListView(Size size, Direction direction, float spacing) : ScrollView(size, direction) {
    state_.spacing = spacing;
}

void ListView::setSpacing(float spacing) {
    state_.spacing = spacing;
    arrange();
}

void ListView::setColumns(int columns, float spacing) {
    state_.columns = static_cast<std::size_t>(std::max(columns, 1));
    state_.crossSpacing = spacing;
    arrange();
}

void ListView::setTemplate(std::unique_ptr<Node> cell) {
    template_ = std::move(cell);
}

const std::vector<Ref<Node>>& ListView::cells() const {
    std::erase_if(cells_, [this](const Ref<Node>& cell) { return !content() || cell->parent() != content(); });
    return cells_;
}

Node& ListView::append(std::unique_ptr<Node> cell) {
    Node& added = inner().attach(std::move(cell));
    cells_.push_back(added);
    return added;
}

Node& ListView::addCell() {
    if (!template_) echoError("the list '{}' has no template for its cells", name());
    return addCell(template_ ? template_->clone() : std::make_unique<Node>());
}

Node& ListView::addCell(std::unique_ptr<Node> cell) {
    Node& added = append(std::move(cell));
    arrange();
    return added;
}

void ListView::moveCell(Node& cell, int index) {
    const int from = indexOf(cell);
    if (from < 0) return;
    cells_.erase(cells_.begin() + from);
    cells_.insert(cells_.begin() + std::clamp(index, 0, count()), cell);
    arrange();
}

void ListView::removeCell(Node& cell) {
    if (indexOf(cell) < 0) return;
    cell.remove();
    arrange();
}

void ListView::clear() {
    filling_.end();
    made_ = wanted_ = 0;
    for (const Ref<Node>& cell : std::vector(cells())) cell->remove();
    arrange();
}

int ListView::count() const {
    return static_cast<int>(cells().size());
}

Node* ListView::cell(int index) const {
    return index >= 0 && index < count() ? cells_[static_cast<std::size_t>(index)].pointer() : nullptr;
}

int ListView::indexOf(const Node& cell) const {
    for (int i = 0; i < count(); ++i)
        if (this->cell(i) == &cell) return i;
    return -1;
}

void ListView::fill(int count, std::function<void(Node&, int)> prepare) {
    clear();
    if (count <= 0) return;
    if (!template_) return echoError("the list '{}' has no template for its cells", name());
    wanted_ = static_cast<std::size_t>(count);
    prepare_ = std::move(prepare);
    filling_ = timers::everyFrame(*this, [this](double) { fillSome(kCellsAFrame); });

    const Rect cell = template_->box();
    const bool upright = direction() != Direction::Horizontal;
    const float pitch = (upright ? cell.height : cell.width) + state_.spacing;
    const float room = upright ? size().height : size().width;
    const std::size_t rows = pitch > 0 ? static_cast<std::size_t>(room / pitch) + 1 : kCellsAFrame;
    fillSome(rows * state_.columns);
}

void ListView::finishFilling() {
    if (filling_.running()) fillSome(wanted_ - made_);
}

bool ListView::isHeld() const {
    const Node* holder = TouchDispatch::holder();
    return holder && (holder == this || holder->isInside(*this));
}

void ListView::whenFree(std::function<void()> function) {
    waiting_.end();
    if (!isHeld()) return function();
    waiting_ = timers::everyFrame(*this, [this, function = std::move(function)](double) {
        if (isHeld()) return;
        const auto call = function;  // ending the timer destroys what it holds
        waiting_.end();
        call();
    });
}

void ListView::fillSome(std::size_t most) {
    const Ref<ListView> still(*this);
    const Handle mine = filling_;
    auto prepare = prepare_;
    for (std::size_t i = 0; i < most && made_ < wanted_; ++i) {
        Node& cell = append(template_->clone());
        const int index = static_cast<int>(made_++);
        if (prepare) prepare(cell, index);
        if (!still || !mine.running()) return;
    }
    if (made_ >= wanted_) mine.end();
    arrange();
}

void ListView::arrange() {
    bool upright = direction() != Direction::Horizontal;
    const auto& all = cells();
    auto along = [&](const Rect& box) { return upright ? box.height : box.width; };
    auto across = [&](const Rect& box) { return upright ? box.width : box.height; };

    const float room = upright ? size().width : size().height;
    std::vector<Rect> boxes;
    std::vector<Vec2> places;  // of the upper left corners, from the upper left corner and downward
    std::vector<bool> alone;
    float length = 0, breadth = 0, row = 0, side = 0;
    std::size_t inRow = 0;
    for (const Ref<Node>& cell : all) {
        boxes.push_back(cell->box());
        alone.push_back(state_.columns > 1 && across(boxes.back()) >= room);
        if (cell->visible() && inRow > 0 && (inRow >= state_.columns || alone.back())) {
            length += row + state_.spacing;
            row = side = 0;
            inRow = 0;
        }
        places.push_back(upright ? Vec2{side, length} : Vec2{length, side});
        if (!cell->visible()) continue;
        row = std::max(row, along(boxes.back()));
        inRow = alone.back() ? state_.columns : inRow + 1;
        if (alone.back()) continue;
        breadth = std::max(breadth, side + across(boxes.back()));
        side += across(boxes.back()) + state_.crossSpacing;
    }
    length += row;
    // A few cells begin where full rows do.
    if (!all.empty() && all.size() < state_.columns)
        breadth += static_cast<float>(state_.columns - all.size()) * (across(boxes.back()) + state_.crossSpacing);
    if (made_ < wanted_ && template_) {
        const std::size_t later = all.size() + wanted_ - made_;
        const std::size_t rows =
            (later + state_.columns - 1) / state_.columns - (all.size() + state_.columns - 1) / state_.columns;
        length += static_cast<float>(rows) * (along(template_->box()) + state_.spacing);
    }

    const Size content = upright ? Size{breadth, length} : Size{length, breadth};
    const Size least{std::max(content.width, size().width), std::max(content.height, size().height)};
    const float bar = length > (upright ? size().height : size().width) ? barRoom() : 0;
    const float inset = std::max(0.0f, room - bar - breadth) / 2;
    for (std::size_t i = 0; i < all.size(); ++i) {
        const float aside = alone[i] ? 0 : inset;
        const Vec2 corner = places[i] + (upright ? Vec2{aside, 0} : Vec2{0, aside});
        const Vec2 way = Vec2{corner.x, least.height - corner.y - boxes[i].height} - Vec2{boxes[i].x, boxes[i].y};
        if (way.length() > 0.001f) all[i]->setPosition(all[i]->position() + way);
    }
    // This comes last: it may scroll, and listeners that hear of that may add cells.
    if (!(inner().size() == least)) setInnerSize(content);
}

void ListView::visit(Renderer& renderer, const Paint& parent) {
    arrange();
    ScrollView::visit(renderer, parent);
}

void ListView::tapped(Vec2 world) {
    for (int i = 0; i < count(); ++i) {
        if (!cell(i)->hit(world)) continue;
        tapped_.call(i, *cell(i));
        return;
    }
}

Handle ListView::onCell(Owner& owner, std::function<void(int, Node&)> function) {
    return tapped_.add(owner, std::move(function));
}

void ListView::copy(const Node& from) {
    ScrollView::copy(from);
    auto& other = static_cast<const ListView&>(from);
    template_ = other.template_ ? other.template_->clone() : nullptr;
    state_ = other.state_;
    cells_.clear();
    for (const Ref<Node>& cell : other.cells()) {
        const auto& siblings = cell->parent()->children();
        auto place = std::ranges::find_if(siblings, [&](auto& one) { return cell == one.get(); });
        cells_.push_back(*inner().children()[static_cast<std::size_t>(place - siblings.begin())]);
    }
}
