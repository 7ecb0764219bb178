#include "startup/Console.h"

#include "engine/Label.h"
#include "engine/Panel.h"
#include "engine/Touch.h"

namespace {

constexpr int kTrackPriority = -10000, kPriority = -9999;
constexpr Size kSize{620, 420};
constexpr float kRow = 40, kBetweenLines = 4, kNear = 30;
constexpr int kLongestCommand = 10;
// The points that the secret track touches in this order. No player draws it by chance.
constexpr Vec2 kTrack[] = {{80, 560}, {480, 560}, {880, 560}, {480, 320}, {80, 80}, {480, 80}, {880, 80}};

Panel& addButton(Node& parent, const char* caption, Vec2 at) {
    Panel& button = parent.add<Panel>(Size{70, kRow});
    button.setBackground({70, 90, 130});
    button.setPosition(at);
    button.setName(caption);
    button.add<Label>(caption, 20).setPosition(35, kRow / 2);
    return button;
}

}  // namespace

Console::Console(std::function<void(const std::string&)> execute)
    : TouchLayer(kPriority), execute_(std::move(execute)) {
    setZ(kTrackPriority * -1);
    setVisible(false);
    build();
    const auto begin = [this](const Touch&) {
        onTrack_ = !isOpen();
        reached_ = 0;
        return onTrack_;
    };
    touches::listen(*this, {kTrackPriority, false, begin, [this](const Touch& touch) { follow(touch); }});
}

void Console::build() {
    Panel& window = add<Panel>(kSize);
    window.setAnchor(0, 0);
    window.setPosition(0, 0);
    window.setBackground({20, 24, 36}, 230);
    window.setTouchable(true);
    window.setName("Console");

    input_ = &window.add<EditBox>(Size{420, kRow});
    input_->setPosition(220, 25);
    input_->setPlaceholder("Please input order...");
    input_->setLongest(kLongestCommand);
    input_->setName("ConsoleInput");
    addButton(window, "OK", {480, 25}).onTap(*this, [this] { execute_(input_->text()); });
    addButton(window, "Close", {kSize.width - 35, kSize.height - kRow / 2}).onTap(*this, [this] { setOpen(false); });

    lines_ =
        &window.add<ScrollView>(Size{kSize.width - 20, kSize.height - 2 * kRow - 20}, ScrollView::Direction::Vertical);
    lines_->setPosition(kSize.width / 2, kRow + 10 + lines_->size().height / 2);
    clear();
}

void Console::setOpen(bool open) {
    setVisible(open);
}

void Console::print(const std::string& line) {
    Label& label = lines_->inner().add<Label>(line, 16);
    label.setAnchor(0, 1);
    label.setAlign(AlignX::Left, AlignY::Top);
    label.setWrap(lines_->size().width);
    height_ += label.size().height + kBetweenLines;
    lines_->setInnerSize({lines_->size().width, height_});
    // Positions count from the lower end, so all lines move when the content grows.
    float y = lines_->inner().size().height;
    for (const std::unique_ptr<Node>& one : lines_->inner().children()) {
        one->setPosition(0, y);
        y -= one->size().height + kBetweenLines;
    }
    lines_->setOffset(lines_->largestOffset());
}

void Console::clear() {
    height_ = 0;
    lines_->inner().removeChildren();
    lines_->setInnerSize(lines_->size());
}

void Console::follow(const Touch& touch) {
    if (!touch.moved()) return;
    const auto isNear = [&](Vec2 point) {
        return std::abs(point.x - touch.at.x) < kNear && std::abs(point.y - touch.at.y) < kNear;
    };
    const auto point = std::ranges::find_if(kTrack, isNear);
    if (!onTrack_ || point == std::end(kTrack)) return;
    const auto number = static_cast<std::size_t>(point - std::begin(kTrack));
    if (number > reached_) onTrack_ = false;
    if (number != reached_) return;
    if (++reached_ == std::size(kTrack)) setOpen(true);
}
